#pragma once

#include "QORZEQDeviationFrmMultiListLaw.h"

// The page on which the law is chosen.
class QORZEQDeviationTabPageStatLaw : public QORDlgTabPage {
public:
  enum PageMode { LawChooser = 0, Sample = 1 };
  QORZEQDeviationTabPageStatLaw(QORDlgTabContainer* container, const char* name, QORIZEQ* annotation, int commandMode,
                                PageMode pageMode);

  // A new annotation gets the chosen law; that of an edited one is written in place.
  HRESULT Apply();

protected:
  QORZEQDeviationFrmMultiListLaw* Chooser = nullptr;

private:
  const QORIZEQStatisticalLaw_var annotation_;
  const bool isEdition_;
};
