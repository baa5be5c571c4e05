/*
 * Fills annotations that hold distances and deviations of points, and creates or links such
 * points. Creation and edition share one path: GiveFoundations attaches law, positioning system
 * and points when `edition` is false, and directions, values and name follow in both cases. Point
 * creation runs inside an attempt, whereas the two updates have none, so what they wrote before a
 * failure stays.
 */
#include <algorithm>
#include <cmath>

#include "QORZEQEditorUIToolbox.h"
#include "QORZEQLengthSpinner.h"
#include "annotation/Deviations.h"
#include "dialog/Controls.h"
#include "geometry/Points.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "parameters/StatisticalLaws.h"
#include "parameters/Units.h"
#include "visual/GraphicProperties.h"

namespace {

// Points are appended in the order of the list, so for a distance the first comes before the
// second. Evaluation stops at the first refusal and leaves the earlier parts set.
bool GiveFoundations(QORBaseUnknown* annotation, QORISpecObject* law, QORISpecObject* positioningSystem,
                     const QORListValQORISpecObject_var& points) {
  const QORIZEQStatisticalLaw_var withLaw = annotation;
  const QORIZEQPositioningSystem_var positioned = annotation;
  const QORIZEQPointList_var list = annotation;
  return withLaw && SUCCEEDED(withLaw->SetLaw(law)) && positioned &&
         SUCCEEDED(positioned->SetPositioningSystem(positioningSystem)) && list &&
         std::ranges::all_of(points, [&](const QORIConnector_var& point) {
           return SUCCEEDED(list->AddConnector(point, QORIZEQPointList::AtEnd));
         });
}

HRESULT GiveAlias(const QORIAlias_var& object, const QORUnicodeString& name) {
  if (object) object->SetAlias(name);
  // Tells only whether the object can carry an alias, not whether the name was accepted.
  return OkIf(object);
}

// The factory takes metres, so a coordinate of 25 becomes a length of 0.025.
QORIVbeParm_var CoordinateParameter(QORIVbeParmFactory& factory, const char* name, double millimetres) {
  QORIVbeParm_var parameter;
  factory.CreateLength(name, millimetres / QORZEQMillimetresPerMetre, parameter.Out());
  return parameter;
}

}  // namespace

HRESULT QORZEQEditorUIToolbox::UpdateDistancePtPt(QORIZEQDistancePtPt* annotation, const QORUnicodeString& name,
                                                  QORIProduct* product, QORISpecObject* first, QORISpecObject* second,
                                                  QORISpecObject* positioningSystem, QORISpecObject* law,
                                                  const QORMathVector& direction, bool edition) {
  const QORIXOVAnnotationTas_var directed = annotation;
  if (!directed) return E_FAIL;
  // In edition the null tests are skipped along with the foundations; only the direction and the
  // name are written.
  if (!edition &&
      !(product && positioningSystem && law && first && second &&
        GiveFoundations(annotation, law, positioningSystem, {QORISpecObject_var(first), QORISpecObject_var(second)})))
    return E_FAIL;
  return SUCCEEDED(directed->SetDirection(UnitDirection(direction))) ? GiveAlias(annotation, name) : E_FAIL;
}

HRESULT QORZEQEditorUIToolbox::UpdateDeviationCorrelated(
    QORIZEQDeviationCorrelated* annotation, const QORUnicodeString& name, QORIProduct* product,
    const QORListValQORISpecObject_var& points, QORISpecObject* positioningSystem, const std::vector<double>& values,
    QORISpecObject* law, const std::vector<QORMathVector>& directions, int type, bool edition) {
  const QORIZEQDeviationType_var typed = annotation;
  const QORIStatLawParam_var sample = law;
  if (!typed) return E_FAIL;
  // The law learns its number of variables before the points are added: three points give a
  // VariableCount of 3. `sample` is tested before it is used, because it is null for a law that
  // takes no parameters.
  if (!edition &&
      !(product && positioningSystem && sample && SUCCEEDED(sample->SetParameter("VariableCount", points.Size())) &&
        GiveFoundations(annotation, law, positioningSystem, points)))
    return E_FAIL;
  // Written in creation and edition alike, in this order; the first failure skips the rest and the
  // name.
  if (FAILED(annotation->SetValues(values)) || FAILED(annotation->SetDirections(directions)) ||
      FAILED(typed->SetType(type)))
    return E_FAIL;
  return GiveAlias(annotation, name);
}

HRESULT QORZEQEditorUIToolbox::GetLawFactory(QORIZEQ* annotation, QORBaseUnknown** factory) {
  const QORILinkableObject_var set = Ask(annotation, &QORIZEQ::GetSet);
  return set ? Give(factory, Ask(set->GetDocument(), &QORIZEQDocumentRoot::GetLawFactoryObject)) : E_FAIL;
}

HRESULT QORZEQEditorUIToolbox::GetDeviationDirection(QORIZEQ*, int, QORMathVector&) { return S_OK; }

// A unit vector stays to its last digit, so that confirming a dialog changes nothing by itself.
QORMathVector QORZEQEditorUIToolbox::UnitDirection(const QORMathVector& vector) {
  // Neighbouring doubles near 1 lie about 2.2e-16 apart, so this admits only a few rounding steps.
  constexpr double Rounding = 1e-15;
  const double length = std::hypot(vector.x, vector.y, vector.z);
  // NaN and infinite lengths take the same default as zero. Otherwise (3, 0, 4) has length 5 and
  // gives (0.6, 0, 0.8).
  if (length == 0 || !std::isfinite(length)) return QORMathI;
  if (std::abs(length - 1) < Rounding) return vector;
  return {vector.x / length, vector.y / length, vector.z / length};
}

void QORZEQEditorUIToolbox::SetLengthUnit(QORDlgControl* control, int precision) {
  if (!control) return;
  control->SetUnit(QORZEQCodeOfLengthUnit());
  if (precision > 0) control->SetPrecision(precision);
}

HRESULT QORZEQEditorUIToolbox::GetPointConnector(QORDocument* document, QORILinkableObject* point,
                                                 QORIConnector** connector, QORIProduct* context) {
  if (!document || !point) return E_FAIL;
  return Give(connector, QORLinkTargetFor(PrdGiveDocRootProduct(document), point, context));
}

HRESULT QORZEQEditorUIToolbox::CreatePointFromCoordinates(const QORUnicodeString& name, QORIProduct* product,
                                                          const QORMathPoint& coordinates, QORILinkableObject** point) {
  const QORISpecObject_var part = Ask(product, &QORIProduct::GetRepresentation);
  const QORIPQNFactory_var points = part ? part->GetFeatContainer() : nullptr;
  const QORIVbeParmFactory_var lengths = points;
  // One test covers a missing part, a missing container and one that can't make lengths, since
  // each leaves `lengths` null.
  if (!lengths) return E_FAIL;

  QORAttempt attempt;
  const QORIVbeParm_var x = CoordinateParameter(*lengths, "X", coordinates.x);
  const QORIVbeParm_var y = CoordinateParameter(*lengths, "Y", coordinates.y);
  const QORIVbeParm_var z = CoordinateParameter(*lengths, "Z", coordinates.z);
  QORISpecObject_var made;
  points->CreatePointCoord(x, y, z, made.Out());
  const QORIPQNProceduralView_var member = made;
  // The null test also catches a point that wasn't made. Returning here drops the attempt, and the
  // three coordinate parameters with it.
  if (!member || FAILED(member->InsertInProceduralView())) return E_FAIL;
  if (const QORVisPropertiesValues look{.color = 0xEBF57D, .symbol = 5}; const QORIVisProperties_var shown = made)
    shown->SetProperties(look, QORIVisProperties::All);
  if (!name.IsEmpty()) GiveAlias(made, name);
  // The point is updated with its name and look in place, before it is handed out and the attempt
  // is kept.
  made->Update();
  return attempt.KeepIf(Give(point, made));
}
