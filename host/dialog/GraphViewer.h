#pragma once

// A control that shows one tree. Like all controls it keeps what it shows as data.

#include "dialog/Controls.h"
#include "dialog/MenuControls.h"

class QORGraphViewer;

// A node owns its children. One that was taken out of its tree stays valid for whoever still holds it.
QOR_HANDLE(QORGraphNode)
class QORGraphNode : public virtual QORBaseUnknown {
public:
  enum Event { Click = 1, ContextualClick = 4 };

  QORGraphNode* GetParent() const { return parent_; }
  const std::vector<QORGraphNode_var>& GetChildren() const { return children_; }
  // The child becomes the last.
  void AddChild(QORGraphNode* child);
  void RemoveChild(QORGraphNode* child);

  void SetText(const QORUnicodeString& text) { text_ = text; }
  const QORUnicodeString& GetText() const { return text_; }
  void SetIconName(const char* icon) { icon_ = icon; }
  const QORString& GetIconName() const { return icon_; }
  // A small picture over the icon; empty for none.
  void SetMask(const char* pixmap) { mask_ = pixmap; }
  const QORString& GetMask() const { return mask_; }
  void setHighlight(bool on) { highlighted_ = on; }
  bool IsHighlighted() const { return highlighted_; }

  // Before a contextual click the viewer's menu is emptied; what is put there during the call is shown.
  virtual void SendGraphNotif(Event, QORGraphViewer&) {}

private:
  QORWeak<QORGraphNode> parent_;
  std::vector<QORGraphNode_var> children_;
  QORUnicodeString text_;
  QORString icon_;
  QORString mask_;
  bool highlighted_ = false;
};

// Sent by the viewer for a click, and a contextual click, beside the nodes.
class QORGraphSelectNotification : public QORNotification {};
class QORGraphContextNotification : public QORNotification {};

class QORGraphViewer : public QORDlgControl {
public:
  QORGraphViewer(QORDialog* parent, const char* name, int style, int width, int height);

  // Replaces the tree; null leaves the viewer empty.
  void SetTree(QORGraphNode* root) { root_ = root; }
  QORGraphNode* GetFirstNode() const { return root_; }
  QORDialog* GetFatherWindow() const;
  QORDlgContextualMenu* GetGraphContextualMenu() const { return menu_; }

  void CenterOn(QORGraphNode* node) { centre_ = node; }
  void Reframe() { centre_ = nullptr; }
  // Null while the whole tree is in sight.
  QORGraphNode* GetCentre() const { return centre_; }

  // The user's hand. A null node is the background.
  void Click(QORGraphNode* node);
  void OpenMenu(QORGraphNode* node);

protected:
  Size GetSize() override { return size_; }

private:
  Size size_;
  QORGraphNode_var root_;
  QORWeak<QORGraphNode> centre_;
  QORDlgContextualMenu* menu_ = new QORDlgContextualMenu(this, "GraphMenu");
  QORGraphSelectNotification selected_;
  QORGraphContextNotification menuWanted_;
};
