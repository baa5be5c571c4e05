#pragma once

#include <array>

#include "QORZEQCGFrameSelect.h"
#include "constructed/ConstructedGeometry.h"
#include "dialog/ParameterEditor.h"

// Shows how a plane is built, and edits the one that it is given. A value or a reference with which the plane can't be
// built is taken back at once.
class QORZEQCGFramePlane : public QORDlgFrame {
public:
  QORZEQCGFramePlane(QORDialog* parent, const char* name, QORITTRS* ttrs, int style);
  ~QORZEQCGFramePlane() override;

  void ShowIntersect() { ShowMethod(QORPlaneLinePlane); }
  void ShowMethod(QORConstructionCode code);

  // Null puts the editors back on their temporary parameters.
  void SetPlaneCG(QORBaseUnknown* plane);
  void SetCircleCG(QORBaseUnknown* circle) { circle_ = circle; }

  // For the method of the cone only.
  HRESULT SetType(QORConePlaneType type);
  QORConePlaneType GetType() const { return type_; }
  QORNotification* GetTypeChangeNotification() { return &typeChanged_; }

  QORZEQCGFrameSelect* GetRefSelector() const { return reference_; }
  QORZEQCGFrameSelect* GetFirstRefSelector() const { return firstReference_; }
  QORZEQCGFrameSelect* GetSecondRefSelector() const { return secondReference_; }
  HRESULT SetReference(bool isSecond, QORITTRS* ttrs);

  // The plane, then its circle.
  HRESULT UpdateFeatures();

private:
  struct Editor {
    const char* attribute;
    QORVbeParamFrame* control = nullptr;
    int subscription = 0;
    double accepted = 0;
  };

  void Build() override;
  void BuildOffsetFrame(QORDlgFrame* parent);
  void BuildTwoPlanesFrame(QORDlgFrame* parent);
  void BuildDiameterFrame(QORDlgFrame* parent);
  void FillTypeCombo();
  void AddEditor(QORDlgFrame* parent, int row, const char* label, Editor& editor);
  void Bind(Editor& editor, QORIVbeParm* standIn);
  void ShowParts();
  void ShowReferences();

  void OnTypeSelected();
  void OnReverseDirection();
  void OnParameterChanged(Editor& editor);

  QORIVbeParm_var temporaryLength_, temporaryAngle_;
  QORISpecObject_var plane_, circle_;
  QORConstructionCode method_ = QORNoConstruction;
  QORConePlaneType type_ = QORNoConePlane;

  QORDlgCombo* typeCombo_ = nullptr;
  std::array<QORDlgFrame*, QORNoConePlane> typeFrames_{};
  QORDlgFrame* angleFrame_ = nullptr;
  std::vector<QORDlgLabel*> images_;
  QORZEQCGFrameSelect *reference_ = nullptr, *firstReference_ = nullptr, *secondReference_ = nullptr;
  Editor offset_{"Offset"}, upDiameter_{"UpDiameter"}, downDiameter_{"DownDiameter"}, diameter_{"Diameter"};
  Editor angle_{"Angle"};
  QORNotification typeChanged_;
};
