/*
 * Gives scripts a way to create annotations, with every surface checked to belong to the set's
 * document. The simple methods convert their arguments and go through Create, which refuses
 * missing ones, calls the elementary factory and hands out the result. The methods that take
 * coordinates go through CreateAt, which first runs one of those simple methods and then sets
 * depth, position and, on request, a leader. An attempt spans each of these sequences and is
 * confirmed only at its end. Text on an existing annotation takes a separate way through its own
 * service.
 */
#include "QORUserSurfaceImpl.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQFactoryElementaryBase.h"
#include "QORZEQResolvedReference.h"
#include "annotation/Datum.h"
#include "annotation/Note.h"
#include "component/Registration.h"
#include "model/Attempt.h"
#include "services/LeaderServices.h"
#include "services/LinkPoints.h"
#include "services/TextOnAnnotation.h"

// Lets scripts make annotations in a set: it turns their arguments into those of the elementary factory.
class QOREAAnnotationFactory : public QORZEQFactoryElementaryBase, public QORIAAnnotationFactory {
  using Base = QORZEQFactoryElementaryBase;
  using Surface = QORIAUserSurface;
  using Annotation = QORIAAnnotation;
  using Variant = QORScriptVariant;

public:
  HRESULT get_Application(IUnknown**) override { return E_FAIL; }
  HRESULT get_Parent(IUnknown** parent) override {
    // Parent and name are those of the set that this object extends.
    const QORIAAnnotationSet_var set = this;
    return set ? set->get_Parent(parent) : E_FAIL;
  }
  HRESULT get_Name(QORScriptString* name) override {
    const QORIAAnnotationSet_var set = this;
    return set ? set->get_Name(name) : E_FAIL;
  }
  HRESULT put_Name(const QORScriptString&) override { return E_FAIL; }
  HRESULT GetItem(const QORScriptString&, IUnknown**) override { return E_FAIL; }

  HRESULT CreateText(Surface* surface, Annotation** text) override {
    return Create(text, &Base::CreateText, SupportOf(surface));
  }
  HRESULT CreateDatum(Surface* surface, Annotation** datum) override {
    return Create(datum, &Base::CreateDatumFeature, SupportOf(surface));
  }
  HRESULT CreateRoughness(Surface* surface, Annotation** roughness) override {
    return Create(roughness, &Base::CreateRoughness, SupportOf(surface));
  }
  HRESULT CreateFlagNote(Surface* surface, Annotation** flagNote) override {
    return Create(flagNote, &Base::CreateFlagNote, SupportOf(surface));
  }
  HRESULT CreateNoa(Surface* surface, Annotation** note) override {
    return Create(note, &Base::CreateNoa, SupportOf(surface));
  }
  HRESULT CreateNoaFromAnnotation(Annotation* source, Surface* surface, Annotation** note) override {
    // The source is asked for QORIZEQNoa first, so any other kind of annotation becomes an empty
    // handle, which Create refuses.
    return Create(note, &Base::CreateNoaFromAnnotation, QORIZEQ_var(QORIZEQNoa_var(source)), SupportOf(surface));
  }
  HRESULT CreateDatumTarget(Surface* surface, Annotation* datum, Annotation** target) override {
    return Create(target, &Base::CreateDatumTarget, SupportOf(surface), QORIZEQDatum_var(datum));
  }
  HRESULT CreateAnnotationOnSet(Annotation** annotation) override {
    return Create(annotation, &Base::CreateAnnotationOnSet);
  }

  HRESULT CreateNonSemanticDimension(Surface* surface, const Variant& type, const Variant& subtype,
                                     Annotation** dimension) override {
    return Create(dimension, &Base::CreateNonSemanticDimension, SupportOf(surface), Code(type), Code(subtype));
  }
  HRESULT CreateNonSemanticDimension2(Surface* surface, const Variant& type, const Variant& subtype,
                                      Annotation** dimension) override {
    return Create(dimension, &Base::CreateNonSemanticDimension2, SupportOf(surface), Code(type), Code(subtype));
  }
  HRESULT CreateToleranceWithoutReferenceFrame(const Variant& category, Surface* surface,
                                               Annotation** tolerance) override {
    return Create(tolerance, &Base::CreateToleranceWithoutReferenceFrame, Code(category), SupportOf(surface));
  }
  HRESULT CreateToleranceWithReferenceFrame(const Variant& category, Surface* surface, Annotation* frame,
                                            Annotation** tolerance) override {
    return Create(tolerance, &Base::CreateToleranceWithReferenceFrame, Code(category), SupportOf(surface),
                  QORIZEQReferenceFrame_var(frame));
  }

  HRESULT CreateEvoluateText(Surface* surface, double x, double y, double depth, bool withLeader,
                             Annotation** text) override {
    // The script method is passed on rather than the elementary one, so the surface goes through
    // the same checks as in a plain creation.
    return CreateAt(&QORIAAnnotationFactory::CreateText, surface, {{x, y}, depth, withLeader}, text);
  }
  HRESULT CreateEvoluateDatum(Surface* surface, double x, double y, double depth, bool withLeader,
                              Annotation** datum) override {
    return CreateAt(&QORIAAnnotationFactory::CreateDatum, surface, {{x, y}, depth, withLeader}, datum);
  }
  HRESULT CreateTextOnAnnotation(const QORScriptString& content, Annotation* annotation, Annotation** text) override;

private:
  struct Placement {
    QORMathPoint2D position;
    double depth;
    bool withLeader;
  };

  static std::optional<int> Code(const Variant& variant);
  // Empty for what belongs to another document than the set.
  template <class Interface>
  QORHandle<Interface> IfOwn(QORBaseUnknown* object) {
    // The empty handle makes Create fail, so a foreign object is refused without a check in each
    // method.
    return QORZEQShareDocument(object, this) ? object : nullptr;
  }
  QORITTRS_var SupportOf(Surface* surface) { return IfOwn<QORITTRS>(QORUserSurfaceImpl::TTRSOf(surface)); }

  // Every argument must be there: a handle that isn't empty, a code that could be converted.
  template <class Operation, class... Arguments>
  HRESULT Create(Annotation** created, Operation operation, const Arguments&... arguments) {
    // An optional is tested for having a value, not for being nonzero: code 0 passes, and only a
    // failed conversion stops the call.
    if (!created || (... || !arguments)) return E_FAIL;
    // Opened before the operation, so that it covers whatever that makes. A return before KeepIf
    // leaves it unconfirmed.
    QORAttempt attempt;
    QORIZEQ_var annotation;
    if (FAILED((this->*operation)(Passed(arguments)..., annotation.Out()))) return E_FAIL;
    return attempt.KeepIf(Give(created, annotation));
  }
  // The dereference relies on Create having refused empty codes beforehand.
  static int Passed(const std::optional<int>& code) { return *code; }
  template <class Interface>
  static Interface* Passed(const QORHandle<Interface>& object) {
    // The plain pointer stays valid during the call, because the handle in the caller's arguments
    // still holds the object.
    return object;
  }

  HRESULT CreateAt(HRESULT (QORIAAnnotationFactory::*create)(Surface*, Annotation**), Surface* surface,
                   const Placement& placement, Annotation** created);
  static bool MeetsItsGeometry(QORIZEQDrawable* annotation);
  static HRESULT PositionAnnotation(QORIZEQDrawable* annotation, const Placement& placement);
  static QORMathPoint2D LeaderEndOf(QORIZEQDrawable* annotation);
  static HRESULT AddLeader(QORIZEQDrawable* annotation);
};

std::optional<int> QOREAAnnotationFactory::Code(const Variant& variant) {
  int code = 0;
  // A variant that can't be converted gives nothing rather than 0, which could pass for a real
  // code.
  return SUCCEEDED(ConvertVariant(variant, code)) ? std::optional(code) : std::nullopt;
}

HRESULT QOREAAnnotationFactory::CreateTextOnAnnotation(const QORScriptString& content, Annotation* annotation,
                                                       Annotation** text) {
  const auto texts = QORService<QORIZEQTextOnAnnotation>();
  const QORIZEQ_var master = annotation;
  QORIZEQ_var made;
  // Everything is checked before the service runs, so no text is made that couldn't be handed out.
  if (!text || !master || content.IsEmpty() || !texts) return E_FAIL;
  return SUCCEEDED(texts->CreateAnnotationFromText(master, content, made.Out())) ? Give(text, made) : E_FAIL;
}

HRESULT QOREAAnnotationFactory::CreateAt(HRESULT (QORIAAnnotationFactory::*create)(Surface*, Annotation**),
                                         Surface* surface, const Placement& placement, Annotation** created) {
  // This attempt encloses the one that Create opens within the script method, so it also covers
  // the placement that follows.
  QORAttempt attempt;
  QORIAAnnotation_var annotation;
  if (FAILED((this->*create)(surface, annotation.Out()))) return E_FAIL;
  const HRESULT placed = PositionAnnotation(QORIZEQDrawable_var(annotation), placement);
  // A failed placement returns its own code, and the attempt is not confirmed even though the
  // annotation was made.
  return FAILED(placed) ? placed : attempt.KeepIf(Give(created, annotation));
}

bool QOREAAnnotationFactory::MeetsItsGeometry(QORIZEQDrawable* annotation) {
  const auto places = QORService<QORIZEQLinkPoints>();
  QORMathSetOfPoints found;
  // Without the service nothing can be said about the geometry, and the requested depth is left in
  // force.
  if (!places) return true;
  places->SetAnnotation(QORIZEQ_var(annotation));
  // An annotation meets its geometry only if the computation succeeds and yields at least one
  // point.
  return SUCCEEDED(places->Compute()) && SUCCEEDED(places->GetPoints(&found)) && !found.points.empty();
}

// The depth counts from the view in which the macro was recorded. In another one it may lead into the material.
HRESULT QOREAAnnotationFactory::PositionAnnotation(QORIZEQDrawable* annotation, const Placement& placement) {
  const QORIDrwAnnotation_var drawing = annotation;
  double ownDepth = 0;
  // The annotation's own depth is read before it is overwritten, as it is needed for the way back.
  // With an own depth of 0 and a requested 25 that finds no points, the annotation returns to 0.
  if (!drawing || FAILED(annotation->GetDepth(&ownDepth)) || FAILED(annotation->SetDepth(placement.depth)))
    return E_FAIL;
  // The test works on the annotation as it stands, so the requested depth must already be set.
  if (!MeetsItsGeometry(annotation)) annotation->SetDepth(ownDepth);
  if (FAILED(drawing->SetPosition(placement.position))) return E_FAIL;
  // The link is made after depth and position are final, and before the leader, whose end is
  // computed from that position.
  LinkPosition(QORIZEQ_var(annotation));
  return placement.withLeader ? AddLeader(annotation) : S_OK;
}

// Well inside the support: the origin of the view may lie in the plane of a face, and yet far from the face. A leader
// from far off would run across the part to its middle, and ends where it meets the support.
QORMathPoint2D QOREAAnnotationFactory::LeaderEndOf(QORIZEQDrawable* annotation) {
  constexpr double Longest = 100;
  const auto analysis = QORService<QORIZEQPlacementAnalysis>();
  const QORITTRS_var support = Ask(annotation, &QORIZEQSingleTTRS::GetTTRS);
  QORPickData pick;
  QORMathPlane plane;
  // On failure the leader ends at the origin of the annotation's plane coordinates.
  if (!analysis || FAILED(analysis->Analyse(support, pick)) || FAILED(annotation->GetPlane(&plane))) return {};
  QORMathPoint2D text;
  QORIDrwAnnotation_var(annotation)->GetPosition(&text);
  // From the text to the analysed point, in the coordinates of the annotation's plane.
  const QORMathVector2D way = plane.To2D(pick.point) - text;
  // With the text at (0, 0) and the point at (300, 0) the way is 300 long, over the limit. The
  // support is then analysed near the point that lies QORTextDistance from the text in that
  // direction. At (60, 0) the first point is kept.
  if (way.Norm() > Longest) analysis->AnalyseNear(support, plane.To3D(text + way.Normalized() * QORTextDistance), pick);
  return plane.To2D(pick.point);
}

// A datum comes with its leader, and needs no second one.
HRESULT QOREAAnnotationFactory::AddLeader(QORIZEQDrawable* annotation) {
  constexpr int StyleSymbol = -1;
  const auto leaders = QORService<QORIZEQLeaderServices>();
  const auto links = QORService<QORIZEQLinkServices>();
  const QORIDftAnnotation_var drawing = Ask(annotation, &QORIZEQDrawable::GetRepresentation);
  if (!leaders || !links) return E_FAIL;
  // The count comes first and short-circuits the creation, so an annotation that already has a
  // leader skips LeaderEndOf as well.
  if (QORZEQLeaderCountOf(drawing) == 0 && FAILED(leaders->CreateLeader(drawing, LeaderEndOf(annotation), StyleSymbol)))
    return E_FAIL;
  // Reached for a leader that was just made and for one that was there before; both need the link.
  return links->LinkLeader(QORIZEQ_var(annotation));
}

QOR_EXTENSION(QOREAAnnotationFactory, "QORZEQSet", QORIAAnnotationFactory, QORIABase)
