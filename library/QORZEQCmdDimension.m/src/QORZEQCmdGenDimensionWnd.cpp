/*
 * Keeps one row per parameter of the picked features and turns the marked rows into dimensions, or
 * removes their dimensions, when the user applies. Picks in the viewer and clicks in the list
 * change only the marks and the status of rows; Apply then acts on the status. RefreshList carries
 * the rows to the screen, so it has to follow changes to them: it rebuilds the list, the
 * highlights and the sensitivity of the buttons. A set of keys runs alongside the rows to
 * recognise features and parameters that are already listed, and both must be changed together.
 */
#include "QORZEQCmdGenDimensionWnd.h"

#include "QORZEQDimensionUIServices.h"
#include "command/Application.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "geometry/Product.h"
#include "services/Placement.h"
#include "visual/GraphicProperties.h"

namespace {

constexpr int DialogStyle = 0x1042C00, ListStyle = 0x40000, FrameStyle = 0x80000;
constexpr int ColumnWidths[] = {20, 12, 8};
constexpr double SmallestValue = 0.0001;
// ShowRow gives the second look to the constraint of a row whose dimension couldn't be made, which
// then can't be picked in the viewer.
constexpr QORVisPropertiesValues Possible{.color = 0x00FF00, .pickable = 1}, Failed{.color = 0, .pickable = 0};

// Pairs the object with its product instance, so that a bore seen in Plate.1 and in Plate.2 gives
// two keys. The second half is null when the path has no product.
std::pair<QORBaseUnknown*, QORBaseUnknown*> AsListed(QORBaseUnknown* object, const QORPathElement& path) {
  const auto instance = path.Find<QORIProduct>();
  return {object->GetImpl(), instance ? instance->GetImpl() : nullptr};
}

// The sign doesn't matter: -5 counts as a value, while 0.00005 lies below the limit and gets no
// row.
bool HasValue(const QORIVbeParm_var& parameter) {
  double value = 0;
  return parameter && SUCCEEDED(parameter->GetReal(&value)) && std::abs(value) >= SmallestValue;
}

// As "Plate.2\" for what lies in an instance of the product in work.
QORUnicodeString InstancesOn(const QORPathElement& path) {
  const QORPathElement inWork = QORFrmEditor::GetCurrentEditor()->GetUIActiveObject();
  QORUnicodeString names;
  // Nested instances are joined in path order, as "Frame.1\Plate.2\", and those on the way to the
  // active object are left out.
  for (const QORBaseUnknown_var& object : path)
    if (Is<QORIProduct>(object) && std::ranges::find(inWork, object) == inWork.end())
      names += QORISpecObject_var(object)->GetDisplayName() + "\\";
  return names;
}

// With its owner, as "Bore\Diameter": most features have a diameter or a depth.
QORUnicodeString NameOf(const QORIVbeParm_var& parameter, const QORPathElement& path) {
  QORUnicodeString name;
  // The publisher is the element just before the leaf, so the path needs at least two elements.
  // With three, it is the one at index 1.
  parameter->GetName(QORIParmPublisher_var(path[path.GetSize() - 2]), name);
  return name;
}

}  // namespace

QORZEQCmdGenDimensionWnd::QORZEQCmdGenDimensionWnd() : QORDlgDialog(QORMainWindow(), "ZEQSetVisuPanel", DialogStyle) {}

void QORZEQCmdGenDimensionWnd::Build() {
  list_ = new QORDlgMultiList(this, "ZEQDimList", ListStyle);
  const QORUnicodeString titles[] = {TextOf("FeatureName"), TextOf("DimensionName"), TextOf("Status")};
  list_->SetColumnTitles(std::size(titles), titles);
  list_->SetVisibleColumnCount(std::size(titles));
  for (int column = 0; const int width : ColumnWidths) list_->SetColumnTextWidth(column++, width);
  auto* buttons = new QORDlgFrame(this, "frame0", FrameStyle);
  selectAll_ = new QORDlgPushButton(buttons, "SelectAllButton");
  unselectAll_ = new QORDlgPushButton(buttons, "UnselectAllButton");
  buttons->SetHorizontalAttachment(0, 0, {selectAll_, unselectAll_});
  SetVerticalAttachment(0, 0, {list_, buttons});

  AddAnalyseNotificationCB(list_, list_->GetListSelectNotification(), [this](auto...) { OnRowsChosen(); });
  for (QORDlgPushButton* button : {selectAll_, unselectAll_})
    AddAnalyseNotificationCB(button, button->GetPushBActivateNotification(),
                             [=, this](auto...) { MarkAll(button == selectAll_); });
  AddAnalyseNotificationCB(this, GetDiaAPPLYNotification(), [this](auto...) { Apply(); });
  // Applies before passing the notification on, because the father may end the command and release
  // this panel.
  AddAnalyseNotificationCB(this, GetDiaOKNotification(), [this](QORCommand*, QORNotification* ok, void*) {
    Apply();
    SendNotification(GetFather(), ok);
  });
  // With no rows yet, this disables both buttons and Apply.
  RefreshList();
  SetVisibility(QORDlgShow);
}

// A missing resource shows the key itself.
QORUnicodeString QORZEQCmdGenDimensionWnd::TextOf(const char* key) { return FindResource(key).value_or(key); }

// The rows

HRESULT QORZEQCmdGenDimensionWnd::AddFeature(QORBaseUnknown* object, QORPathElement* path) {
  const QORIZEQFeatureDimensioning_var feature = object;
  if (!feature || !path) return E_FAIL;
  // `erase` returns 1 for a feature that was listed, which makes a second pick a removal.
  if (listed_.erase(AsListed(feature, *path))) {
    RemoveRows(feature, path);
  } else if (SUCCEEDED(feature->Prepare())) {
    // The key goes in only after Prepare has succeeded. Otherwise the feature stays unlisted, and
    // the next pick tries again.
    listed_.insert(AsListed(feature, *path));
    AddRows(feature, path);
  }
  return S_OK;
}

// The two parameters of a chamfer make one dimension. A pattern has those of its original, which may be listed.
void QORZEQCmdGenDimensionWnd::AddRows(QORIZEQFeatureDimensioning* feature, QORPathElement* path) {
  const std::size_t first = rows_.size();
  for (const QORISpecObject_var& parameter : feature->GetParameters()) {
    // A row beyond `first` means that this chamfer already has one, so the next parameter only
    // extends its name, as in "Chamfer.1\Length X Chamfer.1\Angle". If the first parameter had no
    // value, the second starts the row.
    if (Is<QORIChamfer>(feature) && rows_.size() > first) {
      rows_.back().name += " X " + NameOf(parameter, *path);
    } else if (HasValue(parameter) && listed_.insert(AsListed(parameter, *path)).second) {
      // Reached only when the parameter's key was new. The value is tested before the insertion,
      // so a parameter without one leaves no key behind.
      Row& row = rows_.emplace_back(Row{{feature, path, parameter}, InstancesOn(*path) + NameOf(parameter, *path)});
      feature->GetConstraint(parameter, row.constraint.Out());
      row.dimension = row.FindDimension();
      // A dimension that exists already shows as marked, yet its status makes Apply leave it
      // alone.
      row.marked = row.dimension != nullptr;
      row.status = row.dimension ? Nothing : None;
    }
  }
}

void QORZEQCmdGenDimensionWnd::RemoveRows(QORIZEQFeatureDimensioning* feature, QORPathElement* path) {
  std::erase_if(rows_, [&](const Row& row) {
    if (row.feature != feature || !(*row.path == *path)) return false;
    if (row.constraint) row.constraint->SetShown(false);
    // Without this, the parameter would still count as listed, and picking the feature again would
    // give no row for it.
    listed_.erase(AsListed(row.parameter, *row.path));
    return true;
  });
}

void QORZEQCmdGenDimensionWnd::RefreshList() {
  std::vector<int> marked;
  QORSO highlighted;
  list_->ClearLine();
  for (int line = 0; line < std::ssize(rows_); ++line) {
    const Row& row = rows_[line];
    ShowRow(row, line);
    if (!row.marked) continue;
    marked.push_back(line);
    // A marked row highlights its dimension, or the constraint as long as there is none. What has
    // no path is skipped.
    const QORBaseUnknown_var shown =
        row.dimension ? QORBaseUnknown_var(row.dimension) : QORBaseUnknown_var(row.constraint);
    if (const QORPathElement_var path = QORPathOf(shown, row.path)) highlighted.AddElement(path);
  }
  // The selection in the list is set from the marks, so it shows the state of the rows rather than
  // the last click.
  list_->SetSelect(marked.data(), static_cast<int>(marked.size()));
  if (GetEditor()) GetEditor()->GetHSO()->Replace(highlighted);
  selectAll_->SetSensitivity(QORDlgEnabledIf(marked.size() < rows_.size()));
  unselectAll_->SetSensitivity(QORDlgEnabledIf(!marked.empty()));
  SetApplySensitivity(QORDlgEnabledIf(!marked.empty()));
}

// The constraint stands in the viewer until the dimension takes its place.
void QORZEQCmdGenDimensionWnd::ShowRow(const Row& row, int line) {
  const QORIAlias_var dimension = row.dimension;
  const QORUnicodeString none;
  list_->SetColumnItem(0, row.name);
  list_->SetColumnItem(1,
                       dimension                   ? dimension->GetAlias()
                       : row.status == NotPossible ? TextOf("NotPossible")
                                                   : none,
                       line);
  // Only work still to be done is named; the other three statuses leave the column blank.
  list_->SetColumnItem(2,
                       row.status == Create   ? TextOf("Create")
                       : row.status == Delete ? TextOf("Delete")
                                              : none,
                       line);
  if (row.constraint) row.constraint->SetShown(!row.dimension);
  if (const QORIVisProperties_var look = row.constraint)
    look->SetProperties(row.status == NotPossible ? Failed : Possible, QORIVisProperties::All);
}

void QORZEQCmdGenDimensionWnd::ResetConstraints() {
  for (const Row& row : rows_)
    if (row.constraint) row.constraint->SetShown(false);
  if (GetEditor()) GetEditor()->GetHSO()->Empty();
}

// Goes by the order of the rows and returns null when none has a dimension.
QORIZEQ_var QORZEQCmdGenDimensionWnd::GetFirstDimension() const {
  const auto first = std::ranges::find_if(rows_, [](const Row& row) { return row.dimension != nullptr; });
  return first == rows_.end() ? nullptr : first->dimension;
}

// The marks

void QORZEQCmdGenDimensionWnd::Mark(Row& row, bool marked) {
  row.marked = marked;
  // A row with an existing dimension starts as Nothing. A first click unmarks it and gives None,
  // and a second marks it again, now as Delete.
  row.status = !marked ? None : row.dimension ? Delete : Create;
}

void QORZEQCmdGenDimensionWnd::MarkAll(bool marked) {
  // A row that failed keeps its status, so marking all doesn't make Apply try it again. A click on
  // that row does, since Mark sets it to Create.
  for (Row& row : rows_)
    if (row.status == NotPossible)
      row.marked = marked;
    else
      Mark(row, marked);
  RefreshList();
}

// A click marks its row or takes the mark off. Several rows that are chosen at once are all marked.
void QORZEQCmdGenDimensionWnd::OnRowsChosen() {
  const std::vector<int> lines = list_->GetSelectedRows();
  // If row 0 is marked and rows 0 to 2 are chosen together, 1 and 2 become marked and 0 keeps its
  // status. Row 0 chosen alone loses its mark.
  for (const int line : lines)
    if (Row& row = rows_[line]; lines.size() == 1 || !row.marked) Mark(row, !row.marked);
  RefreshList();
}

// The end iterator stands for no match: no mark changes, and the result is a failure.
HRESULT QORZEQCmdGenDimensionWnd::Toggle(std::vector<Row>::iterator row) {
  if (row != rows_.end()) Mark(*row, !row->marked);
  RefreshList();
  return OkIf(row != rows_.end());
}

HRESULT QORZEQCmdGenDimensionWnd::ToggleParameter(QORBaseUnknown* constraint) {
  return Toggle(std::ranges::find_if(rows_, [&](const Row& row) { return row.constraint == constraint; }));
}

// Where several rows share the dimension, the first is toggled; deleting it later clears them all.
HRESULT QORZEQCmdGenDimensionWnd::ToggleDimension(QORBaseUnknown* dimension) {
  return Toggle(std::ranges::find_if(rows_, [&](const Row& row) { return row.dimension == dimension; }));
}

// The generation

// The view filter would grey the annotations anew for each view that a dimension needs.
void QORZEQCmdGenDimensionWnd::Apply() {
  // Remembered so that it can be made active again after the loop, in case making dimensions has
  // switched the view.
  const QORIZEQView_var active = Ask(QORSetInWork(), &QORIXOVSet::GetActiveView);
  const auto filter = QORService<QORIZEQViewFilter>();
  const bool filters = filter && filter->GetState();
  if (filters) filter->Switch(0);
  for (Row& row : rows_) {
    // CreateDimension leaves Nothing or NotPossible, so the next test can't delete what was just
    // made.
    if (row.status == Create) CreateDimension(row);
    if (row.status == Delete) DeleteDimension(row);
  }
  if (active) Ask(active, &QORIZEQView::GetSet)->SetActiveView(active);
  if (filters) {
    filter->Switch(1);
    filter->Refresh();
  }
  RefreshList();
  // Has to follow RefreshList, which enables Apply as soon as any row is marked, and the rows just
  // created are.
  SetApplySensitivity(QORDlgDisable);
}

void QORZEQCmdGenDimensionWnd::CreateDimension(Row& row) {
  row.dimension = row.CreateDimension();
  row.marked = row.dimension != nullptr;
  // A failure leaves the row unmarked but listed, with its constraint shown in the failed look.
  row.status = row.dimension ? Nothing : NotPossible;
}

void QORZEQCmdGenDimensionWnd::DeleteDimension(const Row& row) {
  // Fetched first, since the dimension can't be asked for its set once it is gone.
  const QORIZEQDisplayUpdate_var set = Ask(row.dimension, &QORIZEQ::GetSet);
  // On failure the row keeps its dimension and the status Delete, so the next Apply tries again.
  if (FAILED(QORZEQDimensionUIServices::DeleteDimension(row.dimension))) return;
  if (set) set->Refresh(0);
  // `row` is itself an element of `rows_`, and the loop clears its dimension. Comparing with
  // `row.dimension` would from then on match the rows that have none.
  const QORIZEQ_var deleted = row.dimension;
  for (Row& each : rows_) {
    if (each.dimension != deleted) continue;
    each.dimension = nullptr;
    // The status becomes None, so Apply doesn't delete the same dimension again when it reaches
    // another row that shared it.
    Mark(each, false);
  }
}

QOR_CLASS(QORZEQCmdGenDimensionWnd, QORDlgDialog)
