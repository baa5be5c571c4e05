#pragma once

#include "annotation/Annotation.h"
#include "dialog/Windows.h"

class QORZEQDeviationTabPageAnalysis;
class QORZEQDeviationTabPageDefinition;
class QORZEQDeviationTabPageStatLaw;

// The dialog of a deviation. A new one can't be confirmed before it has its reference frame.
class QORZEQDeviationDlgAnnotTasBase : public QORFrmDialog {
public:
  // Of the last three the first that is set counts.
  enum Pages { Definition = 1, StatLaw = 2, Analysis = 4, OnePoint = 8, TwoPoints = 16, ListOfPoints = 32 };
  QORZEQDeviationDlgAnnotTasBase(int pages, int commandMode, const char* resourceName, QORIZEQ* annotation);

  void Build() override;
  HRESULT SetPositioningSystem(QORBaseUnknown* frame);
  void ShowPointName();
  // Fails when any page does.
  HRESULT Apply();

private:
  const int pages_;
  const int commandMode_;
  const QORIZEQ_var annotation_;
  QORZEQDeviationTabPageDefinition* definition_ = nullptr;
  QORZEQDeviationTabPageStatLaw* law_ = nullptr;
  QORZEQDeviationTabPageAnalysis* analysis_ = nullptr;
};
