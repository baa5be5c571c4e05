// The controls, and the end of the dialog.

#include "QORZEQConnectionMgtWnd.h"

#include <algorithm>

#include "QORZEQConnectionMgtServices.h"
#include "QORZEQTTRSGraphServices.h"
#include "command/Application.h"
#include "component/Catalogues.h"
#include "component/Registration.h"

namespace {

using Wnd = QORZEQConnectionMgtWnd;

constexpr const char* Name = "QORZEQConnectionMgtWnd";
constexpr int DialogStyle = 0x1000C00;
constexpr int FrameStyle = 0xC0000, GridFrameStyle = 0xC0001, ControlStyle = 0x40000, MenuStyle = 0x20000;
constexpr int AtTheLeft = 18, AtTheRight = 108;
constexpr int GraphWidth = 375, GraphHeight = 160, ListLines = 6;

constexpr struct {
  const char* key;
  int width;
} Columns[] = {{"Annotation", 8}, {"ImpactType", 6}, {"InitialValidity", 6}, {"ActualValidity", 6}};

}  // namespace

Wnd::QORZEQConnectionMgtWnd(QORIZEQ* annotation, QORITTRS* ttrs)
    : QORDlgDialog(QORMainWindow(), Name, DialogStyle),
      annotation_(annotation),
      ttrs_(ttrs ? QORITTRS_var(ttrs) : QORZEQConnectionMgtServices::GetTTRSOfAnnotation(annotation)),
      scope_(annotation ? Node::Unique : Node::Global) {
  SetTitle(Text("TitleNoAutoMode"));
  Wnd::Build();
  for (QORNotification* closing : GetClosingNotifications()) AddAnalyseNotificationCB(this, closing, &Wnd::OnClose);
}

void Wnd::Build() {
  QORDialog* left = BuildGraphFrame();
  auto* separator = new QORDlgSeparator(this, "SeparatorLeftRight");
  auto* right = new QORDlgFrame(this, "RightFrame", FrameStyle);
  QORDialog* scope = BuildScopeFrame(right);
  auto* belowScope = new QORDlgSeparator(right, "SeparatorScopeAndListLabelFrame");
  QORDialog* listLabel = BuildListLabelFrame(right);
  BuildList(right);
  auto* belowList = new QORDlgSeparator(right, "SeparatorListAndHighLightingFrame");
  right->SetVerticalAttachment(0, 0, {scope, belowScope, listLabel, list_, belowList, BuildHighlightingFrame(right)});
  SetHorizontalAttachment(0, 0, {left, separator, right});
  RebuildGraph();
}

QORDialog* Wnd::BuildGraphFrame() {
  auto* left = new QORDlgFrame(this, "LeftFrame", FrameStyle);
  auto* label = new QORDlgLabel(left, "GraphLabel");
  auto* frame = new QORDlgFrame(left, "GraphFrame", FrameStyle);
  viewer_ = new QORGraphViewer(frame, "QORSamMeasureGraphViewer", ControlStyle, GraphWidth, GraphHeight);
  frame->Attach4Sides(viewer_);
  left->SetVerticalAttachment(0, 0, {label, frame});
  AddAnalyseNotificationCB(viewer_, "QORGraphSelectNotification", [this](auto...) { OnNodeSelected(nullptr); });
  AddAnalyseNotificationCB(viewer_, "QORGraphContextNotification", [this](auto...) { OnGraphContextMenu(); });
  return left;
}

// A bare TTRS has no annotation to single out, and a local scope only where annotations rest on it directly.
QORDialog* Wnd::BuildScopeFrame(QORDialog* parent) {
  auto* frame = new QORDlgFrame(parent, "ScopeFrame", FrameStyle);
  const auto add = [&](const char* name, Node::Scope scope, bool offered) {
    auto* button = AddChoice(frame, name, scope == scope_, [this, scope] { OnScopeChanged(scope); });
    button->SetSensitivity(QORDlgEnabledIf(offered));
    return button;
  };
  frame->SetHorizontalAttachment(
      0, 0,
      {new QORDlgLabel(frame, "ScopeLabel"), add("UniqueScopeButton", Node::Unique, annotation_),
       localScopeButton_ = add("LocalScopeButton", Node::Local, QORZEQTTRSGraphServices::HasAnnotations(ttrs_)),
       globalScopeButton_ = add("GlobalScopeButton", Node::Global, true)});
  return frame;
}

QORDialog* Wnd::BuildListLabelFrame(QORDialog* parent) {
  auto* frame = new QORDlgFrame(parent, "ListLabelFrame", GridFrameStyle);
  (new QORDlgLabel(frame, "ImpactAnnotLabel"))->SetGridConstraints(0, 0, 1, 1, AtTheLeft);
  checkButton_ = new QORDlgPushButton(frame, "CheckValidityButton");
  checkButton_->SetGridConstraints(0, 1, 1, 1, AtTheRight);
  frame->SetGridColumnResizable(0, 1);
  AddAnalyseNotificationCB(checkButton_, checkButton_->GetPushBActivateNotification(),
                           [this](auto...) { OnCheckValidityButton(); });
  return frame;
}

void Wnd::BuildList(QORDialog* parent) {
  list_ = new QORDlgMultiList(parent, "ImpactAnnotList", ControlStyle);
  std::vector<QORUnicodeString> titles;
  for (int count = 0; const auto& column : Columns) {
    titles.push_back(Text(column.key));
    list_->SetColumnTextWidth(count, column.width);
    list_->SetColumnTitles(++count, titles.data());
  }
  list_->SetVisibleColumnCount(std::size(Columns));
  list_->SetVisibleLineCount(ListLines);
  AddAnalyseNotificationCB(list_, list_->GetListSelectNotification(), [this](auto...) { UpdateHighlight(); });
  listMenu_ = new QORDlgContextualMenu(list_, "ImpactedAnnotListMenu", MenuStyle);
  AddAnalyseNotificationCB(listMenu_, listMenu_->GetVisibilityNotification(),
                           [this](auto...) { OnImpactedAnnotListMenu(); });
}

QORDialog* Wnd::BuildHighlightingFrame(QORDialog* parent) {
  auto* frame = new QORDlgFrame(parent, "HighLightingFrame", FrameStyle);
  const auto add = [&](const char* name, bool initial) {
    return AddChoice(frame, name, initial == highlightsInitialGeometry_, [this, initial] {
      highlightsInitialGeometry_ = initial;
      UpdateHighlight();
    });
  };
  frame->SetHorizontalAttachment(
      0, 0,
      {new QORDlgLabel(frame, "HighLightingLabel"), add("InitialGeomButton", true), add("ActualGeomButton", false)});
  return frame;
}

QORDlgRadioButton* Wnd::AddChoice(QORDialog* frame, const char* name, bool chosen, std::function<void()> choose) {
  auto* button = new QORDlgRadioButton(frame, name);
  button->SetState(QORDlgCheckedIf(chosen));
  AddAnalyseNotificationCB(button, button->GetRadBModifyNotification(), [=](auto...) {
    if (button->IsChecked()) choose();
  });
  return button;
}

void Wnd::AddItem(QORDlgContextualMenu* menu, const char* name, const char* titleKey, std::function<void()> action) {
  auto* item = new QORDlgPushItem(menu, name);
  item->SetTitle(Text(titleKey));
  AddAnalyseNotificationCB(item, item->GetPushIActivateNotification(), [=](auto...) { action(); });
}

void Wnd::OpenChild(QORDlgDialog* child, std::function<void()> confirmed) {
  child_ = child;
  for (QORNotification* closing : child->GetClosingNotifications())
    AddAnalyseNotificationCB(child, closing, [=, this](auto...) {
      if (confirmed && closing == child->GetDiaOKNotification()) confirmed();
      child_ = nullptr;
    });
}

QORUnicodeString Wnd::Text(const std::string& key) { return QORMsgCatalog::BuildMessage(Name, key.c_str()); }

int Wnd::ShowInvalidDataBox(const std::string& name, int style, const QORUnicodeString& annotations) {
  const std::string key = "InvalidDataPanel." + name;
  const QORUnicodeString message = QORMsgCatalog::BuildMessage(Name, (key + "Message").c_str(), &annotations, 1);
  return QORDlgNotify::Show("ConnectionDataInvalid", style, message, Text(key + "Title"));
}

// With leaves missing, only a new name of the root can be confirmed.
void Wnd::UpdateSensitivity() {
  const bool isComplete = root_ && root_->IsComplete(), isRepaired = isComplete && root_->IsModified();
  const bool isRenamed =
      root_ && (isComplete ? std::ranges::any_of(root_->Subtree(), &Node::IsRenamed) : root_->IsRenamed());
  SetOKSensitivity(QORDlgEnabledIf(isRepaired || isRenamed));
  checkButton_->SetSensitivity(QORDlgEnabledIf(isRepaired && !rows_.empty()));
}

void Wnd::OnClose(QORCommand*, QORNotification* notification, void*) {
  if (notification == GetDiaOKNotification() && !Confirm()) return;
  SetVisibility(QORDlgHide);
  SendNotification(GetFather(), notification);
}

QOR_CLASS(QORZEQConnectionMgtWnd, QORDlgDialog)
