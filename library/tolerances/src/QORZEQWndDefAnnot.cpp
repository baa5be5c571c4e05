/*
 * Lets the user say which surfaces a default annotation covers, by a list that can be shortened or
 * by a family of faces that is searched for. The constructor only builds controls and hooks up
 * callbacks, so Refresh has to follow before they show anything. From then on each callback writes
 * straight to annotation_ or search_ and ends in UpdateSensitivity, which derives from the
 * controls what may be used next. The list has no data of its own: its rows stand for the surfaces
 * in the order in which Surfaces() returns them.
 */
#include "QORZEQWndDefAnnot.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQBoundSize.h"
#include "QORZEQDefaultAnnotations.h"
#include "QORZEQFeatureHelpers.h"
#include "QORZEQWndDiagnosticReport.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "dialog/MenuControls.h"
#include "dialog/ParameterEditor.h"
#include "model/FeatureInterfaces.h"
#include "services/Placement.h"

namespace {

constexpr int DefaultWindowStyle = 0x1440C00, DefaultGridStyle = 1, DefaultListStyle = 0x40001, MenuStyle = 0x20000;
constexpr int RadiusFrameStyle = 0x80001;
constexpr double RadiusStep = 0.01;

// By family.
constexpr const char* FamilyKeys[] = {"NameAllFaces",       "NamePlanarFaces",       "NameCylindricalFaces",
                                      "NameSphericalFaces", "NameNonCanonicalFaces", "NameFilletsFaces"};

// The rules that the annotation violates on that surface; none when it is valid there.
QORUnicodeString FaultsOn(const QORIZEQValidity_var& annotation, const QORITTRS_var& surface) {
  // Callers take empty text to mean that the surface is valid, so the rule ids alone decide both
  // the validity column and the diagnostic.
  QORReceivedText ruleIds;
  int code = 0;
  annotation->GetValidity(ruleIds.Out(), &code, surface);
  return ruleIds.Text();
}

// Without a drawing the list stays null.
QORListValQORBaseUnknown_var LeadersOf(const QORIDftElementWithLeader_var& drawing) {
  QORListValQORBaseUnknown_var leaders;
  if (drawing) drawing->GetLeaders(&leaders);
  return leaders;
}

}  // namespace

// search_ and families_ are both set from the annotation while members are initialised, so
// annotation_ must stay the first of them in the class.
QORZEQWndDefAnnot::QORZEQWndDefAnnot(QORIZEQ* annotation)
    : QORDlgDialog(QORMainWindow(), "QORZEQWndDefAnnot", DefaultWindowStyle),
      annotation_(annotation),
      isInSchema_(QORZEQIsInSchema(annotation)),
      families_(QORZEQFamiliesFor(annotation)) {
  auto* frame = new QORDlgFrame(this, "QORZEQFrameDefAnnot", DefaultGridStyle);
  manual_ = new QORDlgRadioButton(frame, "QORZEQRaButManualDefAnnot");
  // One callback serves both directions, since OnSearchModeChange reads from manual_ whether the
  // manual mode went on or off.
  AddAnalyseNotificationCB(manual_, manual_->GetRadBModifyNotification(), [this](auto...) { OnSearchModeChange(); });
  BuildSurfaceList(*frame);
  automatic_ = new QORDlgRadioButton(frame, "QORZEQRaButAutomaticDefAnnot");
  // Without a family the search would find nothing, and cost the annotation its surfaces.
  automatic_->SetSensitivity(QORDlgEnabledIf(!isInSchema_ && !families_.empty()));
  BuildFamilies(*frame);
  // BuildRadius runs inside this list, after the pointers before it were read. Each of those must
  // therefore be set by the lines above.
  frame->SetVerticalAttachment(0, 0, {manual_, surfaces_, remove_, automatic_, family_, BuildRadius(*frame)});
}

void QORZEQWndDefAnnot::BuildSurfaceList(QORDialog& frame) {
  const QORUnicodeString titles[] = {Text("FunctionalSurfaces"), Text("Validity")};
  surfaces_ = new QORDlgMultiList(&frame, "QORZEQTTRSMultiListDefAnnot", DefaultListStyle);
  surfaces_->SetColumnTitles(2, titles);
  surfaces_->SetVisibleColumnCount(2);
  surfaces_->SetColumnTextWidth(0, 10);
  surfaces_->SetColumnTextWidth(1, 4);
  surfaces_->SetVisibleLineCount(6);
  // The selection matters to the Remove button alone, which UpdateSensitivity enables only while a
  // row is selected.
  AddAnalyseNotificationCB(surfaces_, surfaces_->GetListSelectNotification(), [this](auto...) { UpdateSensitivity(); });

  auto* menu = new QORDlgContextualMenu(surfaces_, "QORZEQTTRSCtxMenuDefAnnot", MenuStyle);
  AddAnalyseNotificationCB(menu, menu->GetVisibilityNotification(), [=, this](auto...) { OnContextMenu(*menu); });
  remove_ = new QORDlgPushButton(&frame, "QORZEQButRemoveDefAnnot");
  AddAnalyseNotificationCB(remove_, remove_->GetPushBActivateNotification(), [this](auto...) { OnRemove(); });
}

void QORZEQWndDefAnnot::BuildFamilies(QORDialog& frame) {
  family_ = new QORDlgCombo(&frame, "QORZEQComboTypeSearchDefAnnot", DefaultListStyle);
  // The line number in the combo is the index into families_, which SelectedFamily relies on, so
  // each family adds exactly one line. FamilyKeys is indexed by the family's own value: a new
  // family needs its key at that place. Fillets of a given radius have no line here, as they are
  // the fillets line plus the check button.
  for (const QORZEQSurfaceFamily family : families_) family_->SetLine(Text(FamilyKeys[family]));
  AddAnalyseNotificationCB(family_, family_->GetComboSelectNotification(), [this](auto...) { WriteFamily(); });
}

QORDlgFrame* QORZEQWndDefAnnot::BuildRadius(QORDialog& parent) {
  auto* frame = new QORDlgFrame(&parent, "QORZEQFrameDefAnnotRadius", RadiusFrameStyle);
  ofRadius_ = new QORDlgCheckButton(frame, "Radius");
  AddAnalyseNotificationCB(ofRadius_, ofRadius_->GetChkBModifyNotification(), [this](auto...) { WriteFamily(); });
  // The field is given the annotation's own parameter, so no callback here carries the radius
  // over. WriteFamily only says whether the radius counts.
  const QORIVbeParm_var radius = QORZEQAttributes(annotation_).GetObject("Radius");
  QORZEQBoundSize(radius, RadiusStep);
  radius_ = new QORVbeParamFrame(frame, "RadiusVbe", radius, QORVbeWithSpinner);
  radius_->SetVisibleTextWidth(6);
  frame->SetHorizontalAttachment(0, 0, {ofRadius_, radius_});
  return frame;
}

// A key that the catalogue lacks is shown as it stands, so a missing text leaves a readable column
// or line and not a blank.
QORUnicodeString QORZEQWndDefAnnot::Text(const char* key) { return FindResource(key).value_or(key); }

// From the annotation to the controls

void QORZEQWndDefAnnot::Refresh(bool isNew) {
  RefreshSurfaceList();
  const bool isAutomatic = QORZEQSearchesAutomatically(annotation_);
  (isAutomatic ? automatic_ : manual_)->SetState(QORDlgCheck);
  // Even a refresh writes here: in manual mode the stored family is reset, to the first one
  // offered for a new annotation and otherwise to all faces. In automatic mode it is left alone,
  // being the user's choice. ShowFamily reads the family back, so it has to come after.
  if (!isAutomatic) search_->SetFamily(isNew && !families_.empty() ? families_.front() : QORZEQAllFaces);
  ShowFamily();
  UpdateSensitivity();
}

// Asked anew at each call. Callers that match rows with surfaces depend on the list having been
// refreshed since the last change.
std::vector<QORBaseUnknown_var> QORZEQWndDefAnnot::Surfaces() const {
  return ItemsOf(Ask(annotation_, &QORIZEQ::GetTTRSList));
}

void QORZEQWndDefAnnot::RefreshSurfaceList() {
  surfaces_->ClearLine();
  for (QORBaseUnknown* surface : Surfaces()) {
    // The line count before the insertion is the index of the new row: 0 for the first surface, 1
    // for the second. It is taken once, so that both columns land in the same row.
    const int row = surfaces_->GetLineCount();
    const QORUnicodeString name = QORZEQNameOf(surface);
    surfaces_->SetColumnItem(0, name.IsEmpty() ? Text("NoName") : name, row);
    surfaces_->SetColumnItem(1, Text(FaultsOn(annotation_, surface).IsEmpty() ? "ValidityOK" : "ValidityKO"), row);
  }
  // The highlight follows the list, so surfaces that were just removed lose theirs.
  QORZEQHighlightOnly(Surfaces());
}

// Turns one stored value into two controls. Fillets of a radius select the plain fillets line and
// check the button; any other family selects its own line and clears the button. WriteFamily is
// the way back.
void QORZEQWndDefAnnot::ShowFamily() {
  int family = QORZEQNoFaces;
  search_->GetFamily(&family);
  const bool isOfRadius = family == QORZEQFilletsOfRadius;
  ofRadius_->SetState(QORDlgCheckedIf(isOfRadius));
  family_->SetSelect(std::ranges::find(families_, isOfRadius ? QORZEQFillets : family) - families_.begin());
}

// The order counts, because each later control asks the one before it. In manual mode family_ goes
// off, so ofRadius_ goes off, and so does radius_. In a schema the list can still be selected
// from, but neither removal nor another family is possible.
void QORZEQWndDefAnnot::UpdateSensitivity() {
  const bool isManual = manual_->IsChecked();
  surfaces_->SetSensitivity(QORDlgEnabledIf(isManual));
  remove_->SetSensitivity(QORDlgEnabledIf(isManual && !isInSchema_ && surfaces_->GetSelectCount()));
  family_->SetSensitivity(QORDlgEnabledIf(!isManual && !isInSchema_));
  ofRadius_->SetSensitivity(QORDlgEnabledIf(family_->IsSensitive() && SelectedFamily() == QORZEQFillets));
  radius_->SetSensitivity(QORDlgEnabledIf(ofRadius_->IsSensitive() && ofRadius_->IsChecked()));
}

// The search

QORZEQSurfaceFamily QORZEQWndDefAnnot::SelectedFamily() const {
  // With nothing selected the combo gives a negative line, which must not reach families_ as an
  // index.
  return family_->GetSelect() < 0 ? QORZEQNoFaces : families_[family_->GetSelect()];
}

void QORZEQWndDefAnnot::WriteFamily() {
  // The check button counts only together with the fillets line. It keeps its state while another
  // family is chosen, so going back to fillets brings the radius back too.
  const bool isOfRadius = SelectedFamily() == QORZEQFillets && ofRadius_->IsChecked();
  search_->SetFamily(isOfRadius ? QORZEQFilletsOfRadius : SelectedFamily());
  UpdateSensitivity();
}

void QORZEQWndDefAnnot::OnSearchModeChange() {
  QORIZEQDefaultAnnotation_var(annotation_)->SetAutomaticFlag(!manual_->IsChecked());
  if (manual_->IsChecked()) return UpdateSensitivity();
  family_->SetSelect(std::max(family_->GetSelect(), 0));
  WriteFamily();
}

// The list

void QORZEQWndDefAnnot::OnRemove() {
  std::vector<QORBaseUnknown_var> kept, removed;
  // Has to be read before RefreshSurfaceList clears the rows. The binary search below needs these
  // rows in ascending order: with A, B, C listed and rows 0 and 2 selected, only B is kept.
  const std::vector<int> selected = surfaces_->GetSelectedRows();
  for (int row = 0; const QORBaseUnknown_var& surface : Surfaces())
    (std::ranges::binary_search(selected, row++) ? removed : kept).push_back(surface);
  // The annotation gives up the surfaces first, then its drawing lets go of them, and their
  // supports are released last. The handles in `removed` are what the later steps work from, as
  // the annotation no longer lists these surfaces.
  annotation_->SetTTRSList(QORCreateQORITTRSList(kept));
  for (const QORITTRS_var surface : removed) DetachFromTTRS(surface);
  QORZEQReleaseSupports(removed);
  RefreshSurfaceList();
  UpdateSensitivity();
}

void QORZEQWndDefAnnot::DetachFromTTRS(QORITTRS* ttrs) {
  const QORIDrwAnnotationComponent_var drawing = annotation_;
  if (!drawing) return;
  // With a null ttrs this is true without a look at the link, even for a link that is null. That
  // is why the orientation link is tested for itself before its remove() is called.
  const auto isConcerned = [&](QORBaseUnknown* link) {
    return !ttrs || Ask(link, &QORIDrwAssociativeLink::GetTarget) == ttrs;
  };
  // Before the leaders: without these, a symbol that is still linked would go back onto its surface.
  if (const LifeCycleObject_var link = Ask(drawing, &QORIDrwAnnotation::GetOrientationLink);
      link && isConcerned(link)) {
    link->remove();
    // The angle went with the link, so it starts again from zero.
    drawing->SetAngle(0);
  }
  if (isConcerned(Ask(drawing, &QORIDrwAnnotation::GetPositionLink))) drawing->RemovePositionLink();
  for (const QORIDrwLeader_var leader : LeadersOf(drawing))
    if (isConcerned(Ask(leader, &QORIDrwLeader::GetLink))) QORIDftElementWithLeader_var(drawing)->RemoveLeader(leader);
  // Once, after all links are gone, so the drawing isn't computed from a half-detached state.
  drawing->Update();
}

// The diagnostic of a surface

void QORZEQWndDefAnnot::OnContextMenu(QORDlgContextualMenu& menu) {
  // A line under the pointer becomes the selection first, so the menu speaks of the line that was
  // clicked. Elsewhere the line is negative and the former selection stays.
  if (const int row = surfaces_->GetContextualLine(); row >= 0) surfaces_->SetSelect(&row, 1, 1);
  const std::vector<QORBaseUnknown_var> surfaces = Surfaces();
  const std::vector<int> selected = surfaces_->GetSelectedRows();
  // A diagnostic is about one surface. The second test covers a list that shows more rows than the
  // annotation now has surfaces.
  if (selected.size() != 1 || selected.front() >= std::ssize(surfaces)) return;
  const QORUnicodeString ruleIds = FaultsOn(annotation_, surfaces[selected.front()]);
  if (ruleIds.IsEmpty()) return;
  auto* item = new QORDlgPushItem(&menu, "Diagnostic");
  item->SetTitle(Text("Diagnostic"));
  // The callback holds its own copy of the rule ids, so the report shows the faults found when the
  // menu opened.
  AddAnalyseNotificationCB(item, item->GetPushIActivateNotification(), [=, this](auto...) { OpenDiagnostic(ruleIds); });
}

void QORZEQWndDefAnnot::OpenDiagnostic(const QORUnicodeString& ruleIds) {
  auto* report = new QORZEQWndDiagnosticReport(this, true);
  report->BuildWithRuleIds(ruleIds.Wide().c_str());
  // Whichever way the report is closed, it is destroyed. The destruction is delayed because the
  // request comes from within one of the report's own notifications.
  for (QORNotification* closing : report->GetClosingNotifications())
    AddAnalyseNotificationCB(report, closing, [=](auto...) { report->RequestDelayedDestruction(); });
}

QOR_CLASS(QORZEQWndDefAnnot, QORDlgDialog)
