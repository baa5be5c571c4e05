#pragma once

#include "services/CreationSequence.h"
#include "services/TTRSAgent.h"

class QORZEQTolZoneFrame;
class QORZEQToleranceWnd;

// What the commands of tolerances with and without a reference frame share: the drawn frame, the dialog, and the two
// picks that the dialog can ask for, of a zone direction and of the plane from which a zone is projected.
class QORZEQToleranceCmd : public QORZEQCmdCreationSequence {
public:
  HRESULT BuildGraph() override;

protected:
  static constexpr int NoCode = -1;

  // For the advisor: on the TTRS or, when there is one, on the context annotation.
  QORZEQToleranceCmd(int code, QORITTRS* support, QORBaseUnknown* context, const QORMathPoint& point, bool onPattern,
                     QORCommandMode commandMode);
  // For the edition, which the derived constructor opens with `Edit`.
  QORZEQToleranceCmd();
  void Edit(QORBaseUnknown* tolerance);

  // The dialog on `Annotation`, before its `Build`; null when that is not of the command's sort.
  virtual QORZEQToleranceWnd* NewPanel() = 0;

  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  HRESULT GetProjectModFromSel(QORPathElement* path, int& mode, int flag) override;
  HRESULT CreateDimVisuWitDimUI(QORIXOVSet* set, QORIProduct* product, int type, int subtype,
                                QORIZEQ** dimension) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT OverloadToolbar() override;
  HRESULT CreatePanel() override;
  bool ConfirmPanel() override;

  // Characteristic and role of the support, as the set's factory knows them.
  const int Code = NoCode;

private:
  using Taker = void (QORZEQToleranceCmd::*)(QORITTRS*);

  void QORZEQUpgradeGeomTolDisplay();
  QORZEQTTRSAgent* AddPick(QORZEQTolZoneFrame& frame, const char* acquisition, const QORListOfQORString& types,
                           Taker take);
  void PickOnlyWith(const QORZEQTTRSAgent* agent);
  void TakeDirection(QORITTRS* direction);
  void TakeProjectedPlane(QORITTRS* plane);
  // Writes the TTRS into the attribute. When `check` then objects, that is taken back and the user is told.
  bool Assign(const char* attribute, QORITTRS* picked, const std::function<const char*()>& check);

  QORWeak<QORZEQToleranceWnd> panel_;
  QOROwned<QORZEQTTRSAgent> directionAgent_;
  QOROwned<QORZEQTTRSAgent> projectedPlaneAgent_;
};
