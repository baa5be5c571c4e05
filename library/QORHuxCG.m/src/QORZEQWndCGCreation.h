#pragma once

#include <set>

#include "QORZEQCGFramePlane.h"
#include "dialog/Windows.h"

// Announces the plane of a cone, for which references can be picked.
class QORZEQCreateCGPlaneNotif : public QORNotification {};
// Announces any other change.
class QORZEQCreateCGExceptPlaneNotif : public QORNotification {};

// One check button for each kind of geometry that a TTRS allows. A tick makes the geometry at once, and taking the
// tick away deletes it; the command decides whether that stays.
class QORZEQWndCGCreation : public QORDlgDialog {
public:
  // The reference TTRS is the axis of a reference cylinder. In edition, the edited geometry tells it instead.
  QORZEQWndCGCreation(QORITTRS* ttrs, QORITTRS* referenceTTRS, QORBaseUnknown* edited);
  void Build() override;

  QORZEQCGFrameSelect* GetPlaneRefSelector() const { return planeFrame_->GetRefSelector(); }
  QORZEQCGFrameSelect* GetPlaneFirstRefSelector() const { return planeFrame_->GetFirstRefSelector(); }
  QORZEQCGFrameSelect* GetPlaneSecondRefSelector() const { return planeFrame_->GetSecondRefSelector(); }
  QORBaseUnknown_var GetPlaneCG() const { return plane_.geometry; }
  HRESULT SetPlaneReference(bool isSecond, QORITTRS* ttrs) { return planeFrame_->SetReference(isSecond, ttrs); }

private:
  // A kind of geometry, and the one of it that exists.
  struct Kind {
    std::vector<QORConstructionCode> codes;  // the best first
    QORDlgCheckButton* button = nullptr;
    QORIZEQTTRSComponent_var geometry;
  };
  using Handler = void (QORZEQWndCGCreation::*)();

  void ReadAvailability();
  void InitFromExistingCG();
  void Record(const QORIZEQTTRSComponent_var& geometry);
  QORIZEQTTRSComponent_var FindAxisCG(const Kind& cylinder) const;
  QORConstructionCode ChooseCode(const Kind& kind) const;

  void LayoutPointAndAxis();
  void LayoutCircle();
  void LayoutPlanes();
  void LayoutCylinders();
  void LayoutThreadAndNone();
  QORDlgCheckButton* AddButton(QORDialog* parent, const char* name, Kind& kind, Handler handler);
  void AttachRow(bool shown, QORDialog* buttons, QORDialog* method);
  void UpdateVisibility();

  void OnPointButton() { Toggle(point_); }
  void OnAxisButton() { Toggle(axis_); }
  void OnPlaneButton() { TogglePlane(plane_, secondPlane_); }
  void OnSecondPlaneButton() { TogglePlane(secondPlane_, plane_); }
  void OnCircleButton() { Toggle(circle_, plane_.geometry); }
  void OnIntersectionCircleButton() { Toggle(intersectionCircle_); }
  void OnCylinderButton() { ToggleCylinder(cylinder_, cylinderAxis_); }
  void OnRefCylinderButton() { ToggleCylinder(refCylinder_, refCylinderAxis_); }
  void OnCylinderAxisButton() { ToggleAxisOf(cylinder_, cylinderAxis_); }
  void OnRefCylinderAxisButton() { ToggleAxisOf(refCylinder_, refCylinderAxis_); }
  void OnThreadButton() { Toggle(thread_); }

  void Toggle(Kind& kind, QORBaseUnknown* with = nullptr);
  void TogglePlane(Kind& plane, Kind& other);
  void ToggleCylinder(Kind& cylinder, Kind& axis);
  void ToggleAxisOf(const Kind& cylinder, Kind& axis);
  void Create(Kind& kind, QORConstructionCode code, QORITTRS* on, QORBaseUnknown* with);
  void Delete(Kind& kind);

  const QORITTRS_var ttrs_;
  QORITTRS_var referenceTTRS_;
  const QORBaseUnknown_var edited_;
  const QORIXOVGeometryFactory_var factory_ = QORService<QORIXOVGeometryFactory>();
  std::set<QORConstructionCode> available_;

  Kind point_{{QORConePoint, QORPlaneLinePoint, QORCirclePoint, QORSpherePoint, QORTorusPoint}};
  Kind axis_{{QORCylinderLine, QORConeLine, QORTorusLine, QORRevoluteLine, QORPlanePlaneLine}};
  Kind plane_{{QORConePlane, QORMedianPlane, QORElementsPlane, QORPlaneLinePlane, QORTorusPlane}};
  Kind secondPlane_{{QORPlaneLinePlane}};
  Kind circle_{{QORConePlaneCircle}};
  Kind intersectionCircle_{{QORIntersectionCircle}};
  Kind cylinder_{{QORElementsCylinder}};
  Kind refCylinder_{{QORReferenceCylinder}};
  Kind thread_{{QORThreadCylinder}};
  Kind cylinderAxis_, refCylinderAxis_;

  QORDlgFrame* mainFrame_ = nullptr;
  QORZEQCGFramePlane *planeFrame_ = nullptr, *secondPlaneFrame_ = nullptr;
  int rows_ = 0;
  QORZEQCreateCGPlaneNotif planeNotification_;
  QORZEQCreateCGExceptPlaneNotif otherNotification_;
};
