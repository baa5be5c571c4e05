#pragma once

#include "QORZEQDeviationFields.h"
#include "QORZEQDeviationRootDlg.h"

// Takes the picks of its command: the product, the reference frame and the points. In creation OK is sensitive while
// it holds enough points.
class QORZEQDeviationListDlg : public QORZEQDeviationRootDlg {
public:
  // Name, product and positioning system.
  void InitFromAnnotation() override;

  HRESULT SetElement(QORBaseUnknown* product);
  void ClearElement();
  int GetElementCount() const { return Element ? 1 : 0; }
  HRESULT SetPositioningSystem(QORBaseUnknown* frame);
  void ClearPositioningSystem();

  virtual bool CanTake(const QORPathElement&) { return true; }
  // With `redo` the point comes back as it was when it was removed.
  virtual HRESULT AddPoint(QORIConnector* connector, bool redo) = 0;
  // Adds them in order, up to the first that fails.
  HRESULT SetPointList(const QORListValQORISpecObject_var& connectors, bool redo);
  // The last one.
  virtual HRESULT RemovePoint() = 0;

  void CheckSetAsDefault();

protected:
  QORZEQDeviationListDlg(QORIZEQ* annotation, const char* name, Mode mode);

  // "FramePty" with the rows of name, product and positioning system.
  QORDlgFrame* AddProperties(QORDialog* page);
  void AddSetAsDefault(QORDialog* parent);
  QORUnicodeString TypedName() const { return QORZEQNameTyped(*name_, Annotation); }
  void RefreshDisplay();
  // The number of points; in edition the name of the object. Fails in a dialog without `ElementText`.
  HRESULT UpdateElementText(QORBaseUnknown* object);

  const QORIZEQ_var Annotation;
  QORDlgEditor* ElementText = nullptr;
  QORIProduct_var Element;
  QORISpecObject_var PositioningSystem;
  QORListValQORISpecObject_var Points;  // their connectors

private:
  QORDlgEditor* name_ = nullptr;
  QORDlgEditor* element_ = nullptr;
  QORDlgEditor* positioningSystem_ = nullptr;
  QORDlgCheckButton* setAsDefault_ = nullptr;
};
