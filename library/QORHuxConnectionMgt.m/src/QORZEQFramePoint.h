#pragma once

#include <array>

#include "dialog/ListControls.h"
#include "dialog/ParameterEditor.h"
#include "ttrs/Respecification.h"

// What a TTRS counts as, in numbers: origin, direction, second direction, size. The editors write into the TTRS at
// once. The frame also keeps its dialog's class combo and canonicity field in step.
class QORZEQFramePoint : public QORDlgFrame {
public:
  QORZEQFramePoint(QORDialog* parent, QORITTRS* ttrs, QORDlgCombo* classCombo, QORDlgEditor* canonicityField);
  ~QORZEQFramePoint() override;

  // The editors go over to the parameters of this TTRS, which has been prepared.
  void SetTTRS(QORITTRS* ttrs);
  // Shows the stored class and status, and answers the stored mode.
  int ReadRespecification();
  // Writes the mode with the class and status that are shown.
  HRESULT ApplyRespecification(int mode);

  void SetEditable(bool editable);
  // One that the user can choose: spherical, cylindrical or planar. No value changes.
  void SetClass(QORMmrTTRSClass code);
  QORMmrTTRSClass GetClass() const { return layout_; }
  // Class, values, canonicity and status are those that the TTRS has now.
  void ResetFromGeometry();

private:
  enum Column { OriginColumn, DirectionColumn, SecondDirectionColumn, Columns };
  static constexpr int Axes = 3;

  void Build() override;
  void CreateTemporaryParameters();
  void BuildEditors();
  QORVbeParamFrame* NewEditor(Column column, int row, const char* name, const char* labelKey, QORIVbeParm* parameter);
  QORIVbeParm_var GetParameter(int index) const;
  QORIVbeParm_var ParameterAt(int column, int axis) const;
  void SetValuesFromGeometry();

  void ShowLayout(QORMmrTTRSClass code);
  void ShowChosenCanonicity();
  void UpdateSensitivity();

  QORITTRS_var ttrs_;
  QORDlgCombo* classCombo_;
  QORDlgEditor* canonicityField_;
  std::array<QORDlgFrame*, Columns> columns_{};
  std::vector<QORDlgLabel*> headers_;
  QOROwned<QORVbeParamFrame> editors_[Columns][Axes];
  QOROwned<QORVbeParamFrame> sizeEditor_;
  QORDlgCheckButton* featureOfSize_ = nullptr;
  std::array<QORIVbeParm_var, Axes> secondDirection_;  // for display only; they go with the frame
  QORMmrTTRSClass layout_ = QORClassPlanar;
  bool editable_ = false;
  bool locked_ = false;
};
