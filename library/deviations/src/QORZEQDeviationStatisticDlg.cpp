#include "QORZEQDeviationStatisticDlg.h"

#include "QORZEQDeviationTabPageStatLawPub.h"
#include "component/Registration.h"

void QORZEQDeviationStatisticDlg::Build() {
  SetDefaultButton(QORDlgWndOK);
  auto* tabs = new QORDlgTabContainer(this, "TabContainer");
  Attach4Sides(tabs);
  DefinitionPage = new QORDlgTabPage(tabs, "TabPageDef");
  LawPage = new QORZEQDeviationTabPageStatLawPub(tabs, "TabPageStatLaw", Annotation, IsEdition() ? Edition : Creation,
                                                 QORZEQDeviationTabPageStatLaw::LawChooser);
}

QOR_CLASS(QORZEQDeviationStatisticDlg, QORZEQDeviationListDlg)
