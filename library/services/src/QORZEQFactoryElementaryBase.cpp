/*
 * Creates texts, notes, flag notes and copies of annotations on a surface, in the set that this
 * object itself represents. The creators differ in two callbacks: one makes the annotation, the
 * other draws it. Create puts the toolbar update around the work and CreateInSet does it: make,
 * attach the surface, find view and place, draw, link, and seek a free place. The draw callback
 * returns nothing, so an annotation is kept even if no drawing came about. CreateAnnotationOnSet
 * takes none of this path and asks the set directly.
 */
#include "QORZEQFactoryElementaryBase.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQFactoryAdvancedBase.h"
#include "annotation/Note.h"
#include "drafting/Text.h"
#include "model/Attempt.h"
#include "services/LeaderServices.h"

namespace {

constexpr double LabelDistance = 10;
constexpr const char* TextStyle = "Text";
constexpr int NewNote = 1, NoteInstance = 0;

// Nothing without a leader.
std::optional<QORMathPoint2D> EndOfFirstLeader(const QORIDrwEltWithLeader_var& drawing) {
  QORIDrwLeader_var leader;
  QORMathPoint2D end;
  // An empty optional keeps "no leader" apart from a leader that ends at (0, 0).
  if (!drawing || FAILED(drawing->GetLeader(1, leader.Out())) || FAILED(leader->GetPoint(1, &end))) return std::nullopt;
  return end;
}

// From the end of its first leader; without one, from the origin of its view.
QORMathVector2D OffsetOfText(const QORIDrwAnnotation_var& drawing) {
  QORMathPoint2D position;
  drawing->GetPosition(&position);
  // A text at (30, 20) whose leader ends at (10, 5) has the offset (20, 15). Without a leader it
  // is (30, 20).
  return position - EndOfFirstLeader(drawing).value_or(QORMathPoint2D());
}

// The duplicate still points at what its source points at. One leader to the new surface takes the place of those.
void LinkCopyToItsSurface(QORIZEQ* copy, const QORMathPoint2D& anchor) {
  const auto leaders = QORService<QORIZEQLeaderServices>();
  const auto links = QORService<QORIZEQLinkServices>();
  if (!leaders || !links) return;
  leaders->BreakOrientationLink(QORIZEQDrawable_var(copy));
  // Asked before the leaders are removed, since both the replacement and the kind of anchor depend
  // on it.
  const bool hasLeader = EndOfFirstLeader(copy).has_value();
  if (hasLeader) {
    QORIDrwEltWithLeader_var(copy)->RemoveLeader(0);
    leaders->CreateLeader(copy, anchor, -1);
    links->LinkLeader(copy, {.end = &anchor});
  }
  // A copy with a leader is tied by its own point; one without is tied in the plane.
  links->LinkElement(copy, {.anchor = hasLeader ? QORAnchorOwnPoint : QORAnchorInPlane});
}

// To the annotation's own surface, so that they stay on it.
void LinkLooseLeaders(QORIZEQ* annotation) {
  const auto links = QORService<QORIZEQLinkServices>();
  QORListValQORBaseUnknown_var leaders;
  if (!links || FAILED(links->ListLeaders(QORIDrwEltWithLeader_var(annotation), leaders))) return;
  // Leaders that already have a link keep it, among them any that the draw step has linked.
  for (const QORIDftLeader_var leader : leaders)
    if (!Ask(leader, &QORIDrwLeader::GetLink)) links->LinkLeader(annotation, {.leader = leader});
}

HRESULT MakeInstanceOf(QORIZEQ* source, QORIZEQFactory& set, QORIZEQ** instance) {
  const auto services = QORService<QORIZEQLeaderServices>();
  // The instance exists before its contents are copied. If the copy fails, CreateInSet returns
  // without keeping the attempt, and the instance does not stay.
  if (!services || FAILED(set.CreateNoa(instance, NoteInstance))) return E_FAIL;
  // The flag is passed on only if the source can tell it, so the initial true does not reach the
  // instance by itself.
  if (bool flag = true; SUCCEEDED(source->GetFlag(&flag))) (*instance)->SetFlag(flag);
  return services->CopyNoa(QORIZEQNoa_var(source), QORIZEQNoa_var(*instance));
}

}  // namespace

HRESULT QORZEQFactoryElementaryBase::CreateText(QORITTRS* surface, QORIZEQ** annotation) {
  return Create(TextStyle, surface, annotation, &QORIZEQFactory::CreateText, DrawEmptyText);
}

HRESULT QORZEQFactoryElementaryBase::CreateNoa(QORITTRS* surface, QORIZEQ** annotation) {
  const auto make = [](QORIZEQFactory* set, QORIZEQ** note) { return set->CreateNoa(note, NewNote); };
  return Create(TextStyle, surface, annotation, make, DrawEmptyText);
}

HRESULT QORZEQFactoryElementaryBase::CreateFlagNote(QORITTRS* surface, QORIZEQ** annotation) {
  const auto draw = [this](QORIZEQ* note, QORIDrwAnnotationFactory& drafting, const QORPlace& place) {
    // Stays "1" when the set offers no proposal.
    QORUnicodeString number = "1";
    if (const QORIZEQSetServices_var set = this) set->ProposeFlagNoteText(note, &number);
    QORIDrwText_var drawing;
    if (FAILED(drafting.CreateFlagNote(place.anchor, drawing.Out())) || FAILED(drawing->SetString(number))) return;
    // The drawing is attached first, because the frame below is set through the note and not
    // through the drawing.
    LinkDrawingRepresentation(note, drawing, place.depth);
    if (const QORIDrwTextProperties_var look = note) {
      look->SetFrameType(QORIDrwTextProperties::FlagFrame);
      look->Refresh();
    }
  };
  return Create(TextStyle, surface, annotation, &QORIZEQFactory::CreateFlagNote, draw);
}

HRESULT QORZEQFactoryElementaryBase::CreateNoaFromAnnotation(QORIZEQ* source, QORITTRS* surface, QORIZEQ** annotation) {
  // A copy needs a drawing to duplicate; without one nothing is made.
  const QORIDftAnnotation_var original = Ask(source, &QORIZEQDrawable::GetRepresentation);
  if (!original) return Give(annotation, nullptr);
  const auto make = [&](QORIZEQFactory* set, QORIZEQ** instance) { return MakeInstanceOf(source, *set, instance); };
  const auto draw = [&](QORIZEQ* instance, QORIDrwAnnotationFactory&, const QORPlace& place) {
    const QORIDftAnnotDuplicator_var duplicator = place.draftingView;
    QORIDftAnnotation_var drawing;
    if (!duplicator || FAILED(duplicator->Duplicate(original, drawing.Out()))) return;
    if (FAILED(LinkDrawingRepresentation(instance, drawing, place.depth))) return;
    LinkCopyToItsSurface(instance, place.anchor);
    // Comes after the relinking, so that the copy is measured from its new leader end. If the
    // original has offset (20, 15) and the copy (50, 5), it moves by (-30, 10) and stands to its
    // surface as the original does.
    drawing->Move(OffsetOfText(original) - OffsetOfText(drawing));
    if (const QORIZEQSetServices_var set = this) set->Insert(instance);
    QORZEQRedraw(this);
  };
  return Create(TextStyle, surface, annotation, make, draw);
}

HRESULT QORZEQFactoryElementaryBase::CreateAnnotationOnSet(QORIZEQ** annotation) {
  const QORIZEQFactory_var set = this;
  const HRESULT result = set && annotation ? set->CreateAnnotation(annotation) : E_FAIL;
  // The annotation is read only after success, and shown only if it supports the display
  // interface.
  if (const QORIZEQDisplayUpdate_var display = SUCCEEDED(result) ? *annotation : nullptr) display->Show();
  return result;
}

HRESULT QORZEQFactoryElementaryBase::ActivateToolbarUpdate(const QORUnicodeString& kind) {
  return QORZEQFactoryAdvancedBase::ActivateToolbarUpdate(kind);
}

HRESULT QORZEQFactoryElementaryBase::CancelToolbarUpdate() { return QORZEQFactoryAdvancedBase::CancelToolbarUpdate(); }

HRESULT QORZEQFactoryElementaryBase::Create(const char* kind, QORITTRS* surface, QORIZEQ** annotation, const Make& make,
                                            const Draw& draw) {
  Give(annotation, nullptr);
  if (!surface || !annotation) return E_FAIL;
  // There is no return between this call and the cancelling below, so the toolbar is released
  // after failures as well. Further steps that may fail belong in CreateInSet.
  ActivateToolbarUpdate(kind);
  const HRESULT result = CreateInSet(surface, annotation, make, draw);
  CancelToolbarUpdate();
  return result;
}

HRESULT QORZEQFactoryElementaryBase::CreateInSet(QORITTRS* surface, QORIZEQ** annotation, const Make& make,
                                                 const Draw& draw) {
  const QORIZEQFactory_var set = this;
  if (!set) return E_FAIL;
  QORAttempt attempt;
  QORIZEQ_var made;
  // The code from make is passed on as it is, while later failures become E_FAIL.
  if (const HRESULT result = make(set, made.Out()); FAILED(result)) return result;
  // The surface is attached before PlaceInView gives the annotation to the view search.
  if (FAILED(made->SetTTRSList(QORCreateQORITTRSList({surface})))) return E_FAIL;

  // Without a place or a drafting factory the drawing is skipped, but the creation goes on.
  if (QORPlace place; SUCCEEDED(PlaceInView(surface, made, place)))
    if (const QORIDrwAnnotationFactory_var drafting = place.draftingView) draw(made, *drafting, place);
  LinkLooseLeaders(made);
  // Links the position only if drawing left it without a link, so that one set there is not
  // replaced.
  if (!Ask(made, &QORIDrwAnnotation::GetPositionLink)) LinkPosition(made);
  if (const auto placement = QORService<QORIZEQPlacement>()) placement->FindPlaceFor(made);
  return attempt.KeepIf(Give(annotation, made));
}

HRESULT QORZEQFactoryElementaryBase::PlaceInView(QORITTRS* surface, QORIZEQ* annotation, QORPlace& place) {
  const auto analysis = QORService<QORIZEQPlacementAnalysis>();
  QORPickData pick;
  // Nobody picked a point here, so the analysis of the surface supplies the pick data.
  if (!analysis || FAILED(analysis->Analyse(surface, pick))) return E_FAIL;
  return OkIf(QORZEQFactoryAdvancedBase::SearchView(annotation, pick, QORMathJ, &place));
}

HRESULT QORZEQFactoryElementaryBase::LinkDrawingRepresentation(QORIZEQ* annotation, QORBaseUnknown* drawing,
                                                               double depth) {
  const QORIZEQDrawable_var drawable = annotation;
  if (!drawable || FAILED(drawable->SetRepresentation(QORIDftAnnotation_var(drawing)))) return E_FAIL;
  // Regenerates only once the representation is set, and the annotation is shown last, with
  // contents and depth in place.
  if (const QORIZEQRegenerate_var contents = annotation) contents->Regenerate();
  drawable->SetDepth(static_cast<float>(depth));
  QORShowNew(annotation);
  return S_OK;
}

void QORZEQFactoryElementaryBase::LinkPosition(QORIZEQ* annotation) {
  if (const auto links = QORService<QORIZEQLinkServices>()) links->LinkElement(annotation);
}

QORMathPoint2D QORZEQFactoryElementaryBase::LabelPosition(const QORPlace& place) {
  return place.anchor + place.direction * LabelDistance;
}

void QORZEQFactoryElementaryBase::DrawEmptyText(QORIZEQ* annotation, QORIDrwAnnotationFactory& drafting,
                                                const QORPlace& place) {
  QORIDrwText_var text;
  if (FAILED(drafting.CreateText(text.Out()))) return;
  // The text starts right on the anchor; the placement at the end of CreateInSet then looks for a
  // free place.
  QORIDrwAnnotation_var(text)->SetPosition(place.anchor);
  LinkDrawingRepresentation(annotation, text, place.depth);
}
