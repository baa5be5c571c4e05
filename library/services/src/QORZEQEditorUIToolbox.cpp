/*
 * Finds the owner of an annotation and warns about it, builds parameter editors, reads reference
 * geometry and draws hole outlines as sketches. For an owned annotation the path runs from the
 * objects that point at it, through the list that a candidate keeps, to a message box built from
 * the owner's prefix. For a hole, HoleOutline interprets the caller's numbers, a Pen collects the
 * curves, and an attempt keeps the sketch only when all of them were drawn. The toolbox stores
 * nothing between calls.
 */
#include "QORZEQEditorUIToolbox.h"

#include "QORZEQEditorUIServices.h"
#include "annotation/Annotation.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "dialog/ParameterEditor.h"
#include "dialog/Windows.h"
#include "geometry/Sketch.h"
#include "model/Attempt.h"
#include "services/ContextServices.h"
#include "ttrs/EarlySpec.h"

namespace {

constexpr int EditorWidth = 6;
// Applies to the direction as well as to the point: a stored 1000 comes out as 1 in both.
constexpr double EarlySpecScale = 0.001;
constexpr double Quarter = QORPI / 2;

bool Owns(QORIZEQAnnotationOwner* owner, IUnknown* annotation) {
  // QORComCmp compares objects and not pointers, since two interfaces of one object may have
  // different addresses.
  return std::ranges::any_of(ItemsOf(Ask(owner, &QORIZEQAnnotationOwner::GetOwnedAnnotations)),
                             [&](QORBaseUnknown* owned) { return QORComCmp(owned, annotation); });
}

QORUnicodeString OwnerText(const QORUnicodeString& key) {
  return QORMsgCatalog::BuildMessage("QORZEQOwnerMessage", key.Utf8().c_str());
}

// Draws curves about the origin of a sketch, and keeps them.
class Pen {
public:
  explicit Pen(QORISketch* sketch) : edition_(sketch) {}

  void Line(const QORMathPoint2D& start, const QORMathPoint2D& end) {
    // The slot is added before drawing, so a curve that fails, or a missing sketch, leaves a null
    // that Finish finds. The reference holds only until the next curve is added.
    QORI2DCurve_var& line = curves_.emplace_back();
    if (edition_) edition_->CreateLine(start, end, line.Out());
  }
  // The arc's ends are counted in quarter turns.
  void Arc(const QORMathPoint2D& centre, double radius, int start, int end) {
    QORI2DCurve_var& arc = curves_.emplace_back();
    if (edition_) edition_->CreateArc(centre, radius, start * Quarter, end * Quarter, arc.Out());
  }

  // Gives the open curves their end points. False when one of the curves couldn't be drawn.
  bool Finish() const {
    if (std::ranges::any_of(curves_, [](const QORI2DCurve_var& curve) { return !curve; })) return false;
    for (const QORI2DCurve_var& curve : curves_) {
      // A full circle has no ends to fix. For the others the returned points are dropped; asking
      // for them is what matters.
      if (curve->IsClosed()) continue;
      Ask(curve, &QORI2DCurve::GetStartPoint);
      Ask(curve, &QORI2DCurve::GetEndPoint);
    }
    return true;
  }

private:
  QORSketchEdition edition_;
  std::vector<QORI2DCurve_var> curves_;
};

// `a` is half the straight length and `b` half the width, so length 20 and width 10 give an
// outline 30 long and 10 wide. The right arc runs from 3 to 5 quarters, not to 1, so that it
// passes through 0 with its end above its start.
void DrawElongated(Pen& pen, double a, double b) {
  pen.Line({a, b}, {-a, b});
  pen.Line({-a, -b}, {a, -b});
  pen.Arc({-a, 0}, b, 1, 3);
  pen.Arc({a, 0}, b, 3, 5);
}

// The corners lie outside the straight sides: with length 20, width 10 and radius 2, `a` is 10 and
// `b` is 5, and the outline measures 24 by 14.
void DrawRoundedRectangle(Pen& pen, double a, double b, double r) {
  pen.Line({a, b + r}, {-a, b + r});
  pen.Line({-a, -b - r}, {a, -b - r});
  pen.Line({-a - r, b}, {-a - r, -b});
  pen.Line({a + r, -b}, {a + r, b});
  pen.Arc({-a, b}, r, 1, 2);
  pen.Arc({-a, -b}, r, 2, 3);
  pen.Arc({a, -b}, r, 3, 4);
  pen.Arc({a, b}, r, 4, 5);
}

// The twelve numbers of a hole, by what they mean.
class HoleOutline {
public:
  // Keeps the pointer without reading it, so the caller can still test it for null afterwards;
  // IsKnown doesn't read it either. The array must outlive the outline.
  HoleOutline(int canonicity, const double* numbers) : canonicity_(canonicity), numbers_(numbers) {}

  bool IsKnown() const {
    return IsRound() || canonicity_ == QORCanonicityElongatedPinHole ||
           canonicity_ == QORCanonicityRoundedRectangularPinHole;
  }
  QORMathPoint Centre() const { return QORMathO + VectorAt(IsRound() ? 3 : 6); }
  QORMathVector FirstDirection() const {
    if (!IsRound()) return VectorAt(3);
    return (Normal().IsParallel(QORMathI) ? QORMathJ : QORMathI) ^ Normal();
  }
  QORMathVector SecondDirection() const { return Normal() ^ FirstDirection(); }

  bool DrawInto(QORISketch* sketch) const {
    Pen pen(sketch);
    if (IsRound())
      pen.Arc({}, numbers_[6], 0, 4);
    else if (canonicity_ == QORCanonicityElongatedPinHole)
      DrawElongated(pen, numbers_[11] / 2, numbers_[10] / 2);
    else
      DrawRoundedRectangle(pen, numbers_[11] / 2, numbers_[10] / 2, numbers_[9]);
    return pen.Finish();
  }

private:
  bool IsRound() const { return canonicity_ == QORCanonicityCylindricalPinHole; }
  QORMathVector VectorAt(int first) const { return {numbers_[first], numbers_[first + 1], numbers_[first + 2]}; }
  QORMathVector Normal() const { return VectorAt(0).Normalized(); }

  int canonicity_;
  const double* numbers_;
};

}  // namespace

QORZEQEditorUIToolbox::~QORZEQEditorUIToolbox() = default;

HRESULT QORZEQEditorUIToolbox::GetOwnerOfAnnotation(IUnknown* annotation, QORIZEQAnnotationOwner** owner) {
  const QORISpecAttrAccess_var access = annotation;
  if (!access || !owner) return E_FAIL;
  const std::unique_ptr<QORListValQORBaseUnknown_var> candidates(
      access->ListPointingObjects(QORIZEQAnnotationOwner::InterfaceId));
  if (!candidates) return E_FAIL;
  // Pointing at the annotation isn't enough to own it; the first candidate that also lists it
  // wins.
  for (const QORIZEQAnnotationOwner_var candidate : *candidates)
    if (Owns(candidate, annotation)) return Give(owner, candidate);
  return E_FAIL;
}

HRESULT QORZEQEditorUIToolbox::WarnIfOwnedAnnotation(IUnknown* annotation, const char* actionKey) {
  return ConfirmActionOnOwnedAnnotation(annotation, actionKey, nullptr, nullptr);
}

HRESULT QORZEQEditorUIToolbox::ConfirmActionOnOwnedAnnotation(IUnknown* annotation, const char* actionKey,
                                                              unsigned char* proceed,
                                                              const QORListValQORBaseUnknown_var* objects) {
  // Set first, so that a way out without a question, such as no owner, means go ahead.
  if (proceed) *proceed = 1;
  QORIZEQAnnotationOwner_var owner;
  if (FAILED(GetOwnerOfAnnotation(annotation, owner.Out()))) return S_OK;
  if (objects && QORBaseUnknown_Locate(*objects, owner)) return S_OK;
  if (QORUnicodeString prefix; SUCCEEDED(owner->GetMessagePrefix(actionKey, &prefix)))
    DisplayOwnedAnnotationWarning(prefix, proceed);
  return S_OK;
}

HRESULT QORZEQEditorUIToolbox::DisplayOwnedAnnotationWarning(const QORUnicodeString& prefix, unsigned char* proceed) {
  const int style = proceed ? QORDlgNfyWarning | QORDlgNfyOKCancel : QORDlgNfyWarning;
  const int answer =
      QORDlgNotify::Show("WarningModifyOwnedZEQ", style, OwnerText(prefix + "Message"), OwnerText(prefix + "Title"));
  if (proceed && answer == QORDlgNotify::Cancelled) *proceed = 0;
  return OkIf(answer != 0);
}

HRESULT QORZEQEditorUIToolbox::CreateParmEditor(QORDialog* dialog, QORISpecAttrAccess* attributes,
                                                const char* attributeName, const char* resourceKey, QORDialog* parent,
                                                QOREventSubscriber::Callback valueChanged, QORIVbeParm** parameter,
                                                QORVbeParamFrame** editor, int* callbackId, int displayMode,
                                                QORIVbeParm* existing) {
  if (!dialog || !attributeName || !resourceKey || !parent || !parameter || !editor) return E_FAIL;
  // The attribute wins over `existing`, which counts only when `attributes` is null.
  const QORIVbeParm_var edited =
      attributes ? QORIVbeParm_var(attributes->GetSpecObject(attributes->GetAttributeKey(attributeName)))
                 : QORIVbeParm_var(existing);
  if (FAILED(Give(parameter, edited))) return E_FAIL;

  // Other display modes add no option to the editor.
  const int unitOption = displayMode == QORVbeDisplayWithUserDefinedUnit ? displayMode : 0;
  *editor = new QORVbeParamFrame(parent, resourceKey, edited, QORVbeWithSpinner | QORVbeLabel | unitOption);
  (*editor)->SetVisibleTextWidth(EditorWidth);
  if (QORUnicodeString label; SUCCEEDED(dialog->GetResourceValueFromKey(resourceKey, label)))
    (*editor)->SetTitle(label);
  if (const QORIParmEvents_var events = edited; events && valueChanged)
    events->AddValueChangeCallback(dialog, std::move(valueChanged), nullptr, callbackId);
  // A missing help text doesn't fail the call, so the result isn't looked at.
  QORZEQEditorUIServices::SetParmEditorHelp(attributeName, dialog->GetName(), edited, *editor);
  return S_OK;
}

HRESULT QORZEQEditorUIToolbox::GetEarlySpecValues(IUnknown* object, QORString attributeName, double* x, double* y,
                                                  double* z, double* dx, double* dy, double* dz) {
  const std::array outputs{x, y, z, dx, dy, dz};
  const QORIEarlySpec_var earlySpec = object;
  std::array<double, 6> values;
  // All checks come before the first write, which keeps the six outputs either all written or all
  // untouched.
  if (!earlySpec || std::ranges::count(outputs, nullptr) || FAILED(earlySpec->GetValues(attributeName, values)))
    return E_FAIL;
  for (std::size_t each = 0; each < values.size(); ++each) *outputs[each] = values[each] * EarlySpecScale;
  return S_OK;
}

HRESULT QORZEQEditorUIToolbox::CreateSketchForGeometryType(int canonicity, const double* numbers, QORISketch** sketch) {
  const HoleOutline outline(canonicity, numbers);
  if (!numbers || !sketch || !outline.IsKnown()) return E_FAIL;
  const QORISketchFactory_var factory =
      Ask(QORService<QORIZEQContextServices>(), &QORIZEQContextServices::GetSketchFactory);
  if (!factory) return E_FAIL;

  QORAttempt attempt;
  QORISketch_var made;
  factory->CreateSketch(outline.Centre(), outline.FirstDirection(), outline.SecondDirection(), made.Out());
  // Also catches a sketch that couldn't be made: a null one yields only null curves. Returning
  // before KeepIf drops the attempt.
  if (!outline.DrawInto(made)) return E_FAIL;
  if (const QORISpecUpdate_var update = made) QORXHContext::Run([&] { update->Update(); });
  return attempt.KeepIf(Give(sketch, made));
}
