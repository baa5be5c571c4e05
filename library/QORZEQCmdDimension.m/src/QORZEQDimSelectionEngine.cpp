/*
 * Feeds a dimension command with the elements of a given TTRS, as if they had been picked one by
 * one. The constructor fixes how the geometry is checked and whether a fillet is replaced by its
 * circle. ListElementsOfTTRS then fills the elements and their points for the present view, and
 * NextElementOfTTRS turns them into selection results in that order. The listing has to come
 * first, since without it there is nothing to feed.
 */
#include "QORZEQDimSelectionEngine.h"

#include "component/Registration.h"
#include "ttrs/TTRS.h"

QORZEQDimSelectionEngine::QORZEQDimSelectionEngine(QORQuickDimCmdExt& command, QORITTRS* ttrs,
                                                   const std::optional<QORMathPoint>& point, bool onPattern,
                                                   QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype)
    : QORZEQQuickDimSelectionEngine(command, point),
      ttrs_(ttrs),
      onPattern_(onPattern),
      type_(type),
      subtype_(subtype) {
  DimensionServices.SetCheckPQNGeometry(type != QORZEQAssociatedLinearDimension && type != QORZEQChamferDimension);
  if (type == QORZEQLinearDimension && subtype == QORZEQRadiusSubType && CanonicityOf(ttrs) == QORCanonicityFillet)
    SelectionMode = QORZEQDimensionUIServices::SubstituteCircle;
}

QORPathElementAgent* QORZEQDimSelectionEngine::CreateElementAgent() {
  return new QORPathElementAgent("ElementAgent", "QORZEQNoObject");
}

int QORZEQDimSelectionEngine::ListElementsOfTTRS() {
  // Without a point from the caller the origin serves as the place of selection.
  DimensionServices.GetSelectedElementsFromTTRS(ttrs_, onPattern_, SelectingPoint ? &*SelectingPoint : &QORMathO,
                                                GetViewPlane(View), elements_, points_, SelectionMode, nullptr);
  return elements_.Size();
}

// The length of a slot with round ends runs over their outlines.
QORAnnInfo QORZEQDimSelectionEngine::ReadAnnInfoOption() {
  const QORBaseUnknown_var measured = onPattern_ ? ComponentsOf(ttrs_).front() : QORBaseUnknown_var(ttrs_);
  if (type_ == QORZEQLinearDimension && subtype_ == QORZEQDistanceSubType &&
      CanonicityOf(measured) == QORCanonicityCylindricalTabSlot)
    return QORAnnExtremity;
  return type_ == QORZEQOrientedAngularDimension ? QORAnnOtherElement
                                                 : QORZEQQuickDimSelectionEngine::ReadAnnInfoOption();
}

bool QORZEQDimSelectionEngine::NextElementOfTTRS() {
  if (fed_ >= elements_.Size()) return false;
  // The list counts from 1 and the vector of points from 0: the first call raises fed_ to 1 and
  // takes elements_[1] with points_[0]. An element that gives no record also answers false, though
  // fed_ has moved on.
  const QORBaseUnknown_var element = elements_[++fed_];
  CurrentSelectionResult = ProcessSelectedElement(element, points_[fed_ - 1], ReadAnnInfoOption());
  // The tube of a torus has a type of dimension to itself.
  if (CurrentSelectionResult) CurrentSelectionResult->SetOnRing(type_ == QORZEQLinearDimension);
  return CurrentSelectionResult;
}

QOR_CLASS(QORZEQDimSelectionEngine, QORZEQQuickDimSelectionEngine)
