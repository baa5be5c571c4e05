#include "dialog/GraphViewer.h"

#include "component/Registration.h"

void QORGraphNode::AddChild(QORGraphNode* child) {
  child->parent_ = this;
  children_.emplace_back(child);
}

void QORGraphNode::RemoveChild(QORGraphNode* child) {
  if (!child || child->parent_ != this) return;
  child->parent_ = nullptr;
  std::erase(children_, QORGraphNode_var(child));
}

QORGraphViewer::QORGraphViewer(QORDialog* parent, const char* name, int style, int width, int height)
    : QORDlgControl(parent, name, style), size_{width, height} {
  // A right click that meets no node never finds the entries of the last one that did.
  AddAnalyseNotificationCB(menu_, menu_->GetVisibilityNotification(), [this](auto...) { Notify(&menuWanted_); });
}

QORDialog* QORGraphViewer::GetFatherWindow() const {
  QORDialog* window = GetParent();
  while (window && !window->IsWindow()) window = window->GetParent();
  return window;
}

void QORGraphViewer::Click(QORGraphNode* node) {
  node ? node->SendGraphNotif(QORGraphNode::Click, *this) : Notify(&selected_);
}

void QORGraphViewer::OpenMenu(QORGraphNode* node) {
  menu_->Clear();
  menu_->SetVisibility(QORDlgShow);
  node ? node->SendGraphNotif(QORGraphNode::ContextualClick, *this) : Notify(&menuWanted_);
}

QOR_CLASS(QORGraphSelectNotification, QORNotification)
QOR_CLASS(QORGraphContextNotification, QORNotification)
QOR_CLASS(QORGraphViewer, QORDlgControl)
