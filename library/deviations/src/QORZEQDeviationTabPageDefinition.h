#pragma once

#include "QORZEQDeviationFields.h"

// Name, positioning system, point and direction of a deviation.
class QORZEQDeviationTabPageDefinition : public QORDlgTabPage {
public:
  // Only the first kind is filled from the annotation.
  enum Kind { OnePoint = 0, StartAndEnd = 1, ListOfPoints = 2 };
  // Without an annotation it stays empty.
  QORZEQDeviationTabPageDefinition(QORDlgTabContainer* container, const char* name, QORIZEQ* annotation,
                                   int commandMode, Kind kind);

  // An annotation without a frame gets this one at once; an edited one keeps its own.
  HRESULT ShowPositioningSystem(QORBaseUnknown* frame);
  void ShowPointName();
  HRESULT Apply();

private:
  void Build() override;
  void Fill();

  const QORIZEQ_var annotation_;
  const bool isEdition_;
  const bool keepsFrame_;
  const Kind kind_;
  QORDlgEditor* name_ = nullptr;
  QORDlgEditor* positioningSystem_ = nullptr;
  QORDlgEditor* point_ = nullptr;
  QORZEQDeviationDirectionFields direction_;
};
