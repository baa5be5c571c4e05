#include "dialog/Dialog.h"

#include <algorithm>
#include <ranges>

#include "command/Engine.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"

namespace {

constexpr int Margin = 5;

struct Keyboard {
  QORWeak<QORDialog> focused;
};

}  // namespace

QORDialog::QORDialog(QORDialog* parent, const char* name, int style)
    : QORCommand(NotStarted(), parent, name), parent_(parent), style_(style) {
  if (!parent) return;
  std::erase_if(parent->children_, [](const auto& child) { return !child; });
  parent->children_.emplace_back(this);
}

// A child whose destruction was asked for is the engine's to destroy.
QORDialog::~QORDialog() {
  for (QORDialog* child : children_ | std::views::reverse)
    if (child && !std::exchange(child->Life()->gone, true)) child->Release();
}

std::vector<QORDialog*> QORDialog::GetChildren() const {
  std::vector<QORDialog*> children;
  for (QORDialog* child : children_)
    if (child && !child->QORCommand::IsGone()) children.push_back(child);
  return children;
}

bool QORDialog::IsGone() const { return QORCommand::IsGone() || (parent_ && parent_->IsGone()); }

bool QORDialog::IsShown() const { return visibility_ == QORDlgShow && (IsWindow() || !parent_ || parent_->IsShown()); }

bool QORDialog::IsSensitive() const {
  return sensitivity_ == QORDlgEnable && (IsWindow() || !parent_ || parent_->IsSensitive());
}

QORUnicodeString QORDialog::GetTitle() {
  if (title_) return *title_;
  if (const auto own = IsWindow() ? FindResource("Title") : std::nullopt) return *own;
  QORUnicodeString title = GetName();
  if (FAILED(GetResourceValueFromKey(host::Concat(GetName(), ".Title").c_str(), title)))
    GetResourceValueFromKey(GetName(), title);
  return title;
}

HRESULT QORDialog::GetResourceValueFromKey(const char* key, QORUnicodeString& text) {
  if (const auto found = FindResource(key)) return GiveValue(&text, *found);
  return parent_ && !IsWindow() ? parent_->GetResourceValueFromKey(key, text) : E_FAIL;
}

void QORDialog::SetFocus() { host::InSession<Keyboard>().focused = this; }
QORDialog* QORDialog::GetFocused() { return host::InSession<Keyboard>().focused; }

int QORDialog::NextFreePlace(int Cell::*line, int tab, int Cell::*place) const {
  int next = 0;
  for (QORDialog* child : GetChildren())
    if (child->cell_ && *child->cell_.*line == tab) next = std::max(next, *child->cell_.*place + 1);
  return next;
}

void QORDialog::SetHorizontalAttachment(int tab, int style, std::initializer_list<QORDialog*> children) {
  for (QORDialog* child : children)
    if (child) child->SetGridConstraints(tab, NextFreePlace(&Cell::row, tab, &Cell::column), 1, 1, style);
}

void QORDialog::SetVerticalAttachment(int tab, int style, std::initializer_list<QORDialog*> children) {
  for (QORDialog* child : children)
    if (child) child->SetGridConstraints(NextFreePlace(&Cell::column, tab, &Cell::row), tab, 1, 1, style);
}

void QORDialog::Attach4Sides(QORDialog* child) {
  constexpr int AllFourSides = 30;
  if (child) child->SetGridConstraints(0, 0, 1, 1, AllFourSides);
}

void QORDialog::InsertAttachment(QORDialog* child, int tab, QORDialog* beside) {
  if (!child || !beside || !beside->cell_) return SetHorizontalAttachment(tab, 0, {child});
  const Cell after = *beside->cell_;
  for (QORDialog* other : GetChildren())
    if (other->cell_ && other->cell_->row == after.row && other->cell_->column > after.column) ++other->cell_->column;
  child->SetGridConstraints(after.row, after.column + 1, 1, 1, 0);
}

void QORDialog::RemoveAttachment(QORDialog* child) {
  if (child) child->cell_.reset();
}

// Each row begins at the margin, however wide the others are. Children without a cell stand below, a row each.
std::vector<QORDialog::Placed> QORDialog::Arrange() {
  std::vector<Placed> placed;
  int looseRow = 1 << 20;
  for (QORDialog* child : GetChildren())
    if (!child->IsWindow() && child->visibility_ == QORDlgShow)
      placed.push_back({child, child->cell_.value_or(Cell{looseRow++}), child->GetSize()});
  std::ranges::stable_sort(placed, {}, [](const Placed& each) { return std::pair(each.cell.row, each.cell.column); });

  int x = Margin, y = Margin, rowHeight = 0, row = placed.empty() ? 0 : placed.front().cell.row;
  for (Placed& each : placed) {
    if (std::exchange(row, each.cell.row) != each.cell.row) {
      y += std::exchange(rowHeight, 0) + Margin;
      x = Margin;
    }
    each.x = std::exchange(x, x + each.size.width + Margin);
    each.y = y;
    rowHeight = std::max(rowHeight, each.size.height);
  }
  return placed;
}

QORDialog::Size QORDialog::GetSize() {
  Size size{2 * Margin, 2 * Margin};
  for (const Placed& each : Arrange())
    size = {std::max(size.width, each.x + each.size.width + Margin),
            std::max(size.height, each.y + each.size.height + Margin)};
  return size;
}

void QORDialog::GetRectDimensions(int& x, int& y, int& width, int& height) {
  Placed own{this, {}, GetSize()};
  if (parent_ && !IsWindow())
    for (const Placed& each : parent_->Arrange())
      if (each.child == this) own = each;
  std::tie(x, y, width, height) = std::tuple(own.x, own.y, own.size.width, own.size.height);
}

QOR_CLASS(QORDialog, QORCommand)
QOR_CLASS(QORDlgFrame, QORDialog)
QOR_CLASS(QORDlgTabContainer, QORDialog)
QOR_CLASS(QORDlgTabPage, QORDialog)
