/*
 * Creates text and weld annotations on selected geometry, and text on an existing dimension, each
 * with a drawing and links. The two geometry calls check their arguments, open a toolbar bracket
 * and hand CreateOnGeometry a member pointer that makes the annotation and a callback that draws
 * it. From there the data runs from selection to product, TTRS, annotation, view, place, drawing
 * and links, and each step relies on what earlier ones filled in. A QORAttempt spans the work, and
 * a step that reports failure returns before KeepIf is reached. Views remembers which view was
 * active and which was made, so that both can be put right at the end.
 */
#include "QORZEQFactoryAdvanced.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQEditorUIServices.h"
#include "annotation/View.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"
#include "drafting/Text.h"
#include "model/Attempt.h"
#include "services/Toolbar.h"

namespace {

constexpr const char* AdvancedStyle = "Text";
constexpr const char* WeldStyle = "WeldingSymbol";

// Steps from the anchor along the direction: anchor (10, 20) and direction (0, 1) give (10, 20 +
// QORTextDistance). A direction that is not of unit length scales the distance.
QORMathPoint2D LabelPosition(const QORPlace& place) { return place.anchor + place.direction * QORTextDistance; }

QORIZEQView_var NewViewOn(const QORIZEQViewFactory_var& set, QORMathPlane plane) {
  // The origin becomes the projection of one fixed point, so it depends on the plane alone and not
  // on the origin the caller chose. The plane is a copy, so the caller's own does not change.
  plane.SetOrigin(plane.Project(QORMathO));
  QORIZEQView_var view;
  // The result of CreateView is not looked at; an empty view is the sign of failure, and
  // FindOrCreateView turns it into E_FAIL.
  if (set) set->CreateView(view.Out(), plane, QORZEQFrontView);
  return view;
}

}  // namespace

HRESULT QORZEQFactoryAdvanced::CreateTextOnGeometry(const QORSO* selection, const QORMathPlane* plane,
                                                    const QORUnicodeString* text, QORIZEQ** annotation) {
  // Empty text is turned away like a missing one, before the toolbar or the document is touched.
  if (!selection || !annotation || !text || text->IsEmpty()) return Give(annotation, nullptr);
  // Its destructor cancels the toolbar update on every way out, failures included.
  const ToolbarBracket toolbar(AdvancedStyle);
  // Captures by reference, which holds because CreateOnGeometry calls it before it returns.
  const auto draw = [&](const QORPlace& place) { return CreateTextRepresentation(place, *text); };
  return CreateOnGeometry(*selection, plane, &QORZEQFactoryAdvanced::CreateTextAnnotation, draw, annotation);
}

HRESULT QORZEQFactoryAdvanced::CreateWeld(const QORSO* selection, const QORMathPlane* plane, QORIZEQ** annotation) {
  if (!selection || !annotation) return Give(annotation, nullptr);
  const ToolbarBracket toolbar(WeldStyle);
  // The weld drawing needs nothing but the place, so the static function serves as the callback
  // directly; text needs a lambda to bring its string along.
  return CreateOnGeometry(*selection, plane, &QORZEQFactoryAdvanced::CreateWeldAnnotation, CreateWeldRepresentation,
                          annotation);
}

HRESULT QORZEQFactoryAdvanced::CreateOnGeometry(const QORSO& selection, const QORMathPlane* plane, Make make,
                                                const Draw& draw, QORIZEQ** annotation) const {
  *annotation = nullptr;
  // Checked once for all steps: CreateTextRepresentation and PlaceAnnotation use leaders_ and
  // links_ without a test of their own.
  if (!placement_ || !leaders_ || !links_) return E_FAIL;
  // Starts before the first step that may change the document. An early return below leaves
  // without KeepIf, so a half-made annotation does not stay.
  QORAttempt attempt;
  QORIProduct_var product;
  QORPathElement_var path;
  QORITTRS_var ttrs;
  QORPickData pick;
  if (FAILED(GetProductOfSelection(&selection, product.Out(), path.Out()))) return E_FAIL;
  // Also fills pick, from which the placement service works out the place further down.
  if (FAILED(CreateTTRSFromSelection(&selection, product, path, ttrs.Out(), pick))) return E_FAIL;

  QORIZEQ_var made;
  // The order within the condition matters: made may be dereferenced only once make has succeeded.
  if (FAILED((this->*make)(made.Out(), product)) || FAILED(SetAnnotationTTRS(ttrs, *made))) return E_FAIL;

  Views views;
  QORPlace place;
  // Without a plane, views stays empty, and the restoring and removing below then have nothing to
  // do.
  if (FAILED(FindOrCreateView(made, plane, views))) return E_FAIL;
  if (FAILED(placement_->PlaceAnnotation(made, pick, place))) return E_FAIL;
  // A drawing callback reports failure by an empty handle, which AttachRepresentation turns into
  // E_FAIL.
  if (FAILED(AttachRepresentation(draw(place), place.depth, made))) return E_FAIL;
  if (FAILED(PlaceAnnotation(made, place.anchor)) || FAILED(ApplyPropertiesToolbar(made))) return E_FAIL;

  // The former view, if there was one, is activated first, so that the new view is no longer the
  // active one when it gets deleted.
  if (FAILED(RestoreActiveView(views.formerlyActive)) || FAILED(RemoveUnusedView(made, views.created))) return E_FAIL;
  // RemoveUnusedView has emptied views.created if it deleted that view, so a deleted view is not
  // shown here.
  RefreshDisplay(made, views.formerlyActive, views.created);
  return attempt.KeepIf(Give(annotation, made));
}

HRESULT QORZEQFactoryAdvanced::CreateTextOnDimension(QORIZEQ* dimension, const QORUnicodeString* text,
                                                     QORIZEQ** annotation) {
  Give(annotation, nullptr);
  if (!dimension || !annotation || !text || text->IsEmpty() || !links_) return E_FAIL;
  const ToolbarBracket toolbar(AdvancedStyle);
  const QORIZEQFactory_var set = Ask(dimension, &QORIZEQ::GetSet);
  const QORIDrwAnnotationFactory_var drafting = Ask(dimension, &QORIZEQDrawable::GetDraftingObject);
  if (!set || !drafting) return E_FAIL;

  QORAttempt attempt;
  const QORIZEQ_var made = Ask(set, &QORIZEQFactory::CreateText);
  QORIDrwText_var drawing;
  // The text takes over the TTRS list of the dimension, so both refer to the same geometry; no
  // selection is needed.
  if (!made || FAILED(made->SetTTRSList(Ask(dimension, &QORIZEQ::GetTTRSList)))) return E_FAIL;
  // No QORPlace is worked out here: the drawing starts at a default point and gets depth 0.
  if (FAILED(drafting->CreateText({}, *text, drawing.Out()))) return E_FAIL;
  if (FAILED(AttachRepresentation(QORIDftAnnotation_var(drawing), 0, made))) return E_FAIL;
  if (FAILED(ApplyPropertiesToolbar(made))) return E_FAIL;

  // Only something that offers QORIDrwDimDimension has a value to hang the text on; other
  // annotations are linked by their own point.
  const int anchor = Is<QORIDrwDimDimension>(dimension) ? QORAnchorDimensionValue : QORAnchorOwnPoint;
  const QORIDrwMarkupable_var master = dimension;
  if (FAILED(links_->LinkElement(made, {.anchor = anchor, .master = master}))) return E_FAIL;
  if (FAILED(links_->LinkDimensionText(dimension, made))) return E_FAIL;
  RefreshDisplay(made, Ask(made, &QORIZEQDrawable::GetView), nullptr);
  return attempt.KeepIf(Give(annotation, made));
}

// Views

HRESULT QORZEQFactoryAdvanced::FindOrCreateView(QORIZEQ* annotation, const QORMathPlane* plane, Views& views) {
  // Leaves before views is reset, so without a plane the caller's struct keeps its contents.
  if (!annotation || !plane) return OkIf(annotation);
  const QORIXOVSet_var set = Ask(annotation, &QORIZEQ::GetSet);
  if (!set) return E_FAIL;
  const QORIZEQView_var active = Ask(set, &QORIXOVSet::GetActiveView);
  views = {};
  set->FindView(*plane, views.used.Out());
  // The wanted view is already active. formerlyActive stays empty, which tells RestoreActiveView
  // that there is nothing to undo.
  if (views.used && views.used == active) return S_OK;

  views.formerlyActive = active;
  // created is set only for a new view. If an inactive view was found instead, created stays empty
  // and RemoveUnusedView cannot delete a view that was there before.
  if (!views.used) views.used = views.created = NewViewOn(set, *plane);
  return views.used ? set->SetActiveView(views.used) : E_FAIL;
}

// Takes the set from the view itself, so an empty formerlyActive is the only case to tell apart:
// nothing was switched, and that counts as success.
HRESULT QORZEQFactoryAdvanced::RestoreActiveView(QORIZEQView* view) {
  if (!view) return S_OK;
  const QORIXOVSet_var set = Ask(view, &QORIZEQView::GetSet);
  return set ? set->SetActiveView(view) : E_FAIL;
}

HRESULT QORZEQFactoryAdvanced::RemoveUnusedView(QORIZEQ* annotation, QORIZEQView_var& created) const {
  if (!annotation || !placement_) return E_FAIL;
  if (!created || created == Ask(annotation, &QORIZEQDrawable::GetView)) return S_OK;
  // Empties the caller's handle in the same step, so that it is not used after the deletion.
  return placement_->Delete(std::exchange(created, nullptr));
}

// The steps of a creation

QORIZEQFactory_var QORZEQFactoryAdvanced::FactoryOf(QORIProduct* product) const {
  QORIXOVSet_var set;
  if (sets_) sets_->GetSetOfProduct(product, QORIXOVSetAccess::FindOrMake, set.Out(), nullptr);
  return set;
}

HRESULT QORZEQFactoryAdvanced::CreateTextAnnotation(QORIZEQ** annotation, QORIProduct* product) const {
  return Give(annotation, Ask(FactoryOf(product), &QORIZEQFactory::CreateText));
}

HRESULT QORZEQFactoryAdvanced::CreateWeldAnnotation(QORIZEQ** annotation, QORIProduct* product) const {
  return Give(annotation, Ask(FactoryOf(product), &QORIZEQFactory::CreateWeld));
}

HRESULT QORZEQFactoryAdvanced::SetAnnotationTTRS(QORITTRS* ttrs, QORIZEQ& annotation) {
  return annotation.SetTTRSList(QORCreateQORITTRSList({ttrs}));
}

QORIDftAnnotation_var QORZEQFactoryAdvanced::CreateTextRepresentation(const QORPlace& place,
                                                                      const QORUnicodeString& text) const {
  const QORIDrwAnnotationFactory_var drafting = place.draftingView;
  QORIDrwText_var drawing;
  if (!drafting || FAILED(drafting->CreateText(LabelPosition(place), text, drawing.Out()))) return nullptr;
  // Stays -1 if the style call does not write a symbol, and CreateLeader then receives -1.
  int symbol = -1;
  QORZEQEditorUIServices::GetCurrentStyleLeaderSymbol(AdvancedStyle, symbol);
  return SUCCEEDED(leaders_->CreateLeader(drawing, place.anchor, symbol)) ? drawing : nullptr;
}

QORIDftAnnotation_var QORZEQFactoryAdvanced::CreateWeldRepresentation(const QORPlace& place) {
  const QORIDftAnnotationFactory_var drafting = place.draftingView;
  QORIDftWelding_var weld;
  if (!drafting || FAILED(drafting->CreateWelding(LabelPosition(place), weld.Out()))) return nullptr;
  const QORIDftElementWithLeader_var withLeader = weld;
  QORIDrwLeader_var leader;
  // The leader is taken from the welding drawing instead of being made through leaders_. Moving
  // its point 1 to the anchor makes it reach the geometry while the symbol stands at the label
  // position.
  if (!withLeader || FAILED(withLeader->GetLeader(1, leader.Out()))) return nullptr;
  leader->SetPoint(1, place.anchor);
  return weld;
}

HRESULT QORZEQFactoryAdvanced::AttachRepresentation(QORIDftAnnotation* drawing, double depth, QORIZEQ* annotation) {
  const QORIZEQDrawable_var drawable = annotation;
  if (!drawing || !drawable || FAILED(drawable->SetRepresentation(drawing))) return E_FAIL;
  return drawable->SetDepth(depth);
}

HRESULT QORZEQFactoryAdvanced::PlaceAnnotation(QORIZEQ* annotation, const QORMathPoint2D& anchor) const {
  if (FAILED(links_->LinkElement(annotation))) return E_FAIL;
  return links_->LinkLeader(annotation, {.end = &anchor});
}

// Both creations treat a failure here as their own, so the annotation is then not kept.
HRESULT QORZEQFactoryAdvanced::ApplyPropertiesToolbar(QORIZEQ* annotation) {
  return QORZEQPropTBToolbox::ApplyTBOnObject(QORFrmEditor::GetCurrentEditor(), annotation,
                                              QORZEQPropTBToolbox::ByFactory);
}

void QORZEQFactoryAdvanced::RefreshDisplay(QORIZEQ* annotation, QORIZEQView* existing, QORIZEQView* created) {
  QORZEQRedisplay(existing);
  QORShowNew(created);
  QORShowNew(annotation);
}

QOR_COMPONENT(QORZEQFactoryAdvanced, QORIZEQFactoryAdvanced)
