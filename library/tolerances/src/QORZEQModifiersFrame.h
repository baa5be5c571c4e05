#pragma once

#include <array>

#include "QORZEQToleranceEditFrame.h"

// The modifiers of a tolerance: material condition of the feature and of the datums, tangent plane, free state.
class QORZEQModifiersFrame : public QORZEQToleranceEditFrame {
public:
  QORZEQModifiersFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style);

private:
  // The buttons for maximum material, least material and no actual size, which exclude each other.
  struct Conditions {
    const char* label;
    std::array<const char*, 3> names;
    const char* applicabilityLabel;
    void (QORZEQModifiersFrame::*write)(int code);
    QORZEQApplicability applicability = QORZEQApplicability::None;
    std::array<QORDlgCheckButton*, 3> buttons{};
  };

  void BuildConditions(Conditions& group, QORZEQApplicability applicability, const std::vector<int>& carried);
  void AddRow(const char* label, QORDlgCheckButton* button);
  void OnCondition(Conditions& group, int code, bool checked);
  void SetFeatureCondition(int code);
  void SetDatumCondition(int code);
  void OnFreeState(bool checked);

  int ConditionOf(QORIZEQ* datumOrNull) const;
  std::vector<QORIZEQ_var> CollectDatums() const;

  Conditions feature_{"MaterialConditionLabel",
                      {"MaterialCondition", "LeastMaterial", "NoActualSize"},
                      "MaterialConditionApplicableLabel",
                      &QORZEQModifiersFrame::SetFeatureCondition};
  Conditions datums_{"DatumModifiers",
                     {"DatumMaxMaterial", "DatumLeastMaterial", "DatumNoActualSize"},
                     "DatumLabelApp",
                     &QORZEQModifiersFrame::SetDatumCondition};
  int rows_ = 0;
};
