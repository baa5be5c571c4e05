#include "QORZEQDeviationTabPageStatLaw.h"

#include "component/Registration.h"
#include "services/CreationSequence.h"

QORZEQDeviationTabPageStatLaw::QORZEQDeviationTabPageStatLaw(QORDlgTabContainer* container, const char* name,
                                                             QORIZEQ* annotation, int commandMode, PageMode pageMode)
    : QORDlgTabPage(container, name), annotation_(annotation), isEdition_(commandMode == QORZEQModeEdition) {
  if (pageMode == LawChooser) {
    Chooser = new QORZEQDeviationFrmMultiListLaw(this, "MultiLawFrm", annotation, commandMode);
    Attach4Sides(Chooser);
  } else {
    Attach4Sides(new QORDlgFrame(this, "SampleMVFrm"));
  }
}

HRESULT QORZEQDeviationTabPageStatLaw::Apply() {
  if (!Chooser || !annotation_) return E_FAIL;
  if (Chooser->HasNothingToWrite()) return S_OK;
  QORISpecObject_var law;
  if (FAILED(Chooser->GetLaw(law.Out()))) return E_FAIL;
  return isEdition_ ? S_OK : annotation_->SetLaw(law);
}

QOR_CLASS(QORZEQDeviationTabPageStatLaw, QORDlgTabPage)
