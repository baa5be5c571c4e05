// The annotations, kind by kind. One that fails is deleted, and the others go on.

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDuplication.h"
#include "QORZEQFactoryAdvanced.h"
#include "QORZEQToleranceCreationTypes.h"
#include "annotation/Deviations.h"
#include "annotation/RestrictedArea.h"
#include "annotation/Tolerance.h"
#include "model/FeatureInterfaces.h"
#include "services/LeaderServices.h"

// Says how annotations of one type are recognised, made and counted, and in which step they are
// copied. The steps run in the order of the enumeration, so moving an enumerator changes which
// copies a later step can find.
struct QORZEQDuplication::Kind {
  // Each step finds the copies of the earlier ones.
  enum Step { Notes, Targets, Dimensions, Frames, Tolerances, Others, StepCount };
  using Create = std::function<HRESULT(QORIZEQFactory&, QORIZEQ**)>;

  // Null in the two kinds that KindOf returns on its own. They must stay out of its table, where
  // the search dereferences each identifier.
  const IID* identifier;
  Step step;
  Tally::Category category;
  Create create;  // empty for tolerances, whose type depends on their support, and for what no factory makes
  bool keepsName = true;
};

namespace {

auto SemanticDimension(QORZEQDimensionType type) {
  return [=](QORIZEQFactory& factory, QORIZEQ** made) {
    return factory.CreateSemanticDimension(made, type, QORZEQDistanceSubType);
  };
}

HRESULT CreateReferenceNote(QORIZEQFactory& factory, QORIZEQ** made) { return factory.CreateNoa(made, 1); }

bool MayLackDrawing(QORBaseUnknown* member) {
  return Is<QORIZEQReferenceFrame>(member) || Is<QORIZEQRestrictedArea>(member) || Is<QORIXOVAnnotationTas>(member) ||
         Is<QORIZEQDeviationType>(member) || Is<QORIXOVCapture>(member);
}

}  // namespace

// Tolerances are told by their interface before the identifier is asked for. An annotation without
// a descriptor keeps the general identifier, which no row has, and so falls to the last step,
// where CreateLike makes the copy.
const QORZEQDuplication::Kind& QORZEQDuplication::KindOf(QORIZEQ* annotation) {
  namespace Id = QORZEQKind;
  using Factory = QORIZEQFactory;
  using enum Kind::Step;
  static const Kind tolerance{nullptr, Tolerances, Tally::Tolerance, nullptr, false};
  static const Kind other{nullptr, Others, Tally::Other, nullptr};
  static const Kind kinds[] = {
      {&Id::Datum, Notes, Tally::Datum, &Factory::CreateDatum},
      {&Id::Text, Notes, Tally::Text, &Factory::CreateText},
      {&Id::FlagNote, Notes, Tally::FlagNote, &Factory::CreateFlagNote},
      {&Id::Noa, Notes, Tally::Noa, &CreateReferenceNote},
      {&Id::Roughness, Notes, Tally::Roughness, &Factory::CreateRoughness},
      {&Id::NonSemanticDimension, Notes, Tally::NonSemanticDimension, &Factory::CreateNonSemanticDimension, false},
      {&Id::NonSemanticDatum, Notes, Tally::Datum, &Factory::CreateNonSemanticDatum},
      {&Id::NonSemanticTarget, Notes, Tally::Target, &Factory::CreateNonSemanticDatumTarget},
      {&Id::NonSemanticGDT, Notes, Tally::Other, &Factory::CreateNonSemanticTolerance},
      {&Id::Weld, Notes, Tally::Other, &Factory::CreateWeld},
      {&Id::CoordinateDimension, Notes, Tally::Other, &Factory::CreateCoordinateDimension},
      {&Id::RestrictedArea, Notes, Tally::Other, &Factory::CreateRestrictedArea},
      {&Id::Target, Targets, Tally::Target, &Factory::CreateDatumTarget},
      {&Id::LinearDimension, Dimensions, Tally::Dimension, SemanticDimension(QORZEQLinearDimension), false},
      {&Id::AngularDimension, Dimensions, Tally::Dimension, SemanticDimension(QORZEQAngularDimension), false},
      {&Id::AssociatedLinearDimension, Dimensions, Tally::Dimension, SemanticDimension(QORZEQAssociatedLinearDimension),
       false},
      {&Id::ChamferDimension, Dimensions, Tally::Dimension, SemanticDimension(QORZEQChamferDimension), false},
      {&Id::BasicDimension, Dimensions, Tally::Dimension, &Factory::CreateBasicDimension, false},
      {&Id::ReferenceFrame, Frames, Tally::Other, &Factory::CreateReferenceFrame, false},
  };
  if (Is<QORIZEQToleranceValue>(annotation)) return tolerance;
  const IID* identifier = &Id::Annotation;
  if (const QORIZEQDescriptor_var descriptor = annotation) descriptor->GetType(&identifier);
  const auto found = std::ranges::find_if(kinds, [&](const Kind& each) { return *each.identifier == *identifier; });
  return found != std::end(kinds) ? *found : other;
}

// An annotation may point at one that is copied later, so in the end all links are looked at again.
void QORZEQDuplication::CopyAnnotations() {
  QORBaseUnknown_var constructed;
  for (QORBaseUnknown* geometry : ItemsOf(Ask(source_, &QORIZEQSetMembers::GetGeometryList)))
    contents_->CopyConstructed(geometry, constructed.Out());

  const Objects annotations = ItemsOf(Ask(source_, &QORIXOVSet::GetAnnotationList));
  // Within a step the order of the source is kept. A source that lists a tolerance, a linear
  // dimension and a datum is copied as datum, dimension, tolerance.
  std::vector<std::pair<QORIZEQ_var, const Kind*>> steps[Kind::StepCount];
  for (const QORIZEQ_var annotation : annotations) {
    const Kind& kind = KindOf(annotation);
    steps[kind.step].emplace_back(annotation, &kind);
  }
  for (const auto& step : steps)
    for (const auto& [annotation, kind] : step) CopyAnnotation(annotation, *kind);
  for (QORBaseUnknown* annotation : annotations) {
    const QORBaseUnknown_var copy = list_.FindCopy(annotation);
    contents_->CopyLinks(annotation, copy);
    if (contents_->HasLostModifier(annotation, copy)) tally_.NoteLostModifier(NameOf(copy));
    if (migration_) migration_->ForgetEarlierData(copy);
  }
}

// Reference frames are neither counted nor reported: their tolerances are.
void QORZEQDuplication::CopyAnnotation(QORIZEQ* original, const Kind& kind) {
  QORIZEQ_var copy;
  const bool hasSupports = MapSupports(original);
  if (hasSupports && kind.create)
    kind.create(*factory_, copy.Out());
  else if (hasSupports)
    copy = kind.step == Kind::Tolerances ? CreateTolerance(original) : QORIZEQ_var(CreateLike(original));
  // From here on an empty copy stands for a failure at whatever point; the exchange empties it and
  // hands the partial object over for deletion.
  if (copy && !Fill(original, copy, kind)) Delete(std::exchange(copy, nullptr));
  list_.Add(original, copy);
  if (kind.step == Kind::Frames) return;

  tally_.Count(kind.category, copy != nullptr);
  // HasAssociates reads this list too, so a failed tolerance has to be in it before the next one
  // is tried.
  if (!copy) failedAnnotations_.emplace_back(original);
  QORZEQG7G9MigrationReport(original, copy, copy != nullptr, Tally::ReportTextOf(kind.category))
      .WriteInMigrationReport();
}

QORIZEQ_var QORZEQDuplication::CreateTolerance(QORIZEQ* original) {
  // The type follows from the original and the support that the copy will get. Without a type the
  // copy stays empty and counts as failed.
  const std::optional<int> type = QORZEQCreationTypeOf(original, MapTTRS(QORZEQSupportOf(original)));
  QORIZEQ_var copy;
  if (type && HasAssociates(original))
    Is<QORIZEQToleranceWithDRF>(original) ? factory_->CreateToleranceWithDRF(copy.Out(), *type)
                                          : factory_->CreateToleranceWithoutDRF(copy.Out(), *type);
  return copy;
}

// A tolerance that is associated with others needs one of them, copied or still to come.
bool QORZEQDuplication::HasAssociates(QORIZEQ* original) const {
  // Take two tolerances associated only with each other. The first is made because the second
  // hasn't failed yet. If the first fails after all, it has no copy and is in failedAnnotations_,
  // so the second is refused. Among several associates one that passes is enough.
  const auto comes = [&](const QORBaseUnknown_var& each) {
    return list_.FindCopy(each) || (Is<QORIZEQToleranceValue>(each) && !std::ranges::count(failedAnnotations_, each));
  };
  const Objects associates = ItemsOf(Ask(original, &QORIZEQAssociatedAnnotations::GetAnnotations));
  return associates.empty() || std::ranges::any_of(associates, comes);
}

bool QORZEQDuplication::Fill(QORIZEQ* original, QORIZEQ* copy, const Kind& kind) {
  // Links are tried only on a copy that has its values and its place. Annotations of the last step
  // come from CreateLike and skip CopyValues. The copy is shown at the very end, so one that fails
  // on the way is deleted by CopyAnnotation without having been shown here.
  if ((kind.step != Kind::Others && FAILED(contents_->CopyValues(original, copy))) || !Place(original, copy) ||
      FAILED(contents_->CopyLinks(original, copy)))
    return false;
  if (kind.keepsName) CopyName(original, copy);
  NoteFormatOfProperties(original);
  Stamp(copy);
  if (migration_ && !ConvertAnnotation(original, copy)) return false;
  QORShowNew(copy);
  return true;
}

void QORZEQDuplication::NoteFormatOfProperties(QORIZEQ* original) {
  CORBAAny value;
  // Only S_FALSE is noted; success and error codes both pass. An original can be noted twice, once
  // for each property.
  for (const char* name : {"ZEQExtLineLength", "ZEQTolNumDisplay"})
    if (QORIProperty_var(original)->GetProperty(value, name) == S_FALSE) tally_.NoteConvertedFormat();
}

// Anything else without its drawing would be an annotation that nobody sees.
bool QORZEQDuplication::Place(QORBaseUnknown* original, QORBaseUnknown* copy) {
  const QORIZEQDrawable_var drawable = original;
  const QORIDftAnnotation_var drawing = Ask(drawable, &QORIZEQDrawable::GetRepresentation);
  // Without a drawing there is nothing to place: a reference frame succeeds as it is, while a type
  // that MayLackDrawing doesn't list makes Fill fail.
  if (!drawing) return MayLackDrawing(original);
  double depth = 0;
  return SUCCEEDED(drawable->GetDepth(&depth)) && Place(drawing, Ask(drawable, &QORIZEQDrawable::GetView), depth, copy);
}

// What is drawn in a view of another set goes into one with the same directions, whose origin may lie elsewhere.
bool QORZEQDuplication::Place(QORBaseUnknown* drawing, QORIZEQView* view, double depth, QORBaseUnknown* copy) {
  QORMathPlane wanted, found;
  if (!view || FAILED(view->GetPlane(&wanted))) return false;
  wanted = placement_ * wanted.AtDepth(depth);
  // A view that has a copy is used directly. Only without one does FindOrCreateView look for a
  // view, and the one that was active before is then put back.
  QORZEQFactoryAdvanced::Views views{.formerlyActive = {}, .created = {}, .used = list_.FindCopy<QORIZEQView>(view)};
  if (!views.used) QORZEQFactoryAdvanced::FindOrCreateView(QORIZEQ_var(copy), &wanted, views);
  QORZEQFactoryAdvanced::RestoreActiveView(views.formerlyActive);
  Stamp(views.created);
  if (FAILED(contents_->CopyDrawing(drawing, copy, views.used))) return false;

  views.used->GetPlane(&found);
  // The distance within the plane becomes the shift, and the distance along its normal the depth.
  // With found at the origin, its axes along x and y, and wanted at (10, 5, 3), the drawing moves
  // by (10, 5) and gets depth 3. In a view that CopyViews made from this same plane the shift is
  // about zero, and only the depth remains.
  const QORMathVector2D shift = found.To2D(wanted.GetOrigin() - found.GetOrigin());
  const auto leaders = QORService<QORIZEQLeaderServices>();
  // The leader service is needed only when there is a shift to make; if it is missing then, the
  // placement fails.
  if (shift.Norm() > QORFunctionEpsg() && (!leaders || FAILED(QORIDrwAnnotation_var(copy)->Move(shift)) ||
                                           FAILED(leaders->MoveRepresentation(copy, shift.x, shift.y))))
    return false;
  return SUCCEEDED(QORIZEQDrawable_var(copy)->SetDepth(found.DepthOf(wanted.GetOrigin())));
}
