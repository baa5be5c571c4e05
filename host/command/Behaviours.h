#pragma once

// What an object answers when it is double-clicked, right-clicked or entered, and the bases of such extensions.

#include "command/Command.h"
#include "command/Menus.h"
#include "model/Path.h"

QOR_HANDLE(QORIEdit)
class QORIEdit : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIEdit, QORBaseUnknown)
  // The command that edits the object, or null.
  virtual QORCommand* Activate(QORPathElement* path) = 0;
};

// Asked before `QORIEdit`. What doesn't answer it may be edited.
QOR_HANDLE(QORIEditGuard)
class QORIEditGuard : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIEditGuard, QORBaseUnknown)
  virtual bool ForbidsEdition() = 0;
};

class QORExtIEdit : public QORIEdit {
public:
  QORCommand* Activate(QORPathElement*) override { return nullptr; }
};

QOR_HANDLE(QORIContextualMenu)
class QORIContextualMenu : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIContextualMenu, QORBaseUnknown)
  // The menu stays the extension's, and counts even when the result is a failure.
  virtual HRESULT GetContextualMenu(QORCmdContainer*& menu) = 0;
};

// The menu of an object lives on from one right click to the next.
class QORExtIContextualMenu : public QORIContextualMenu {
public:
  HRESULT GetContextualMenu(QORCmdContainer*& menu) override;

protected:
  QORCmdContainer Menu{"ContextualMenu"};
};

QOR_HANDLE(QORIContextualSubMenu)
class QORIContextualSubMenu : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIContextualSubMenu, QORBaseUnknown)
  // Head of a chain of entries, or null; it stays the extension's.
  virtual QORCmdAccess* GetContextualSubMenu() = 0;
};

class QORExtIContextualSubMenu : public QORIContextualSubMenu {
public:
  QORCmdAccess* GetContextualSubMenu() override { return Head.get(); }

protected:
  std::unique_ptr<QORCmdAccess> Head;
};

QOR_HANDLE(QORIUIActivate)
class QORIUIActivate : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIUIActivate, QORBaseUnknown)
  virtual void UIActivate(QORPathElement* path) = 0;
  virtual void UIDeactivate() = 0;
};

// Switches the editor to a workshop and its default command. The object that is activated next switches it again.
class QORExtIUIActivate : public QORIUIActivate {
public:
  QORExtIUIActivate(const char* workshop, const char* defaultCommand)
      : workshop_(workshop), defaultCommand_(defaultCommand) {}
  void UIActivate(QORPathElement* path) override;
  void UIDeactivate() override {}

private:
  QORString workshop_;
  QORString defaultCommand_;
};

// Sent by the running command when a contextual menu over it has closed.
class QOREndContext : public QORNotification {};
