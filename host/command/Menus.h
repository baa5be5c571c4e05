#pragma once

#include <memory>

#include "component/Strings.h"

class QORCommandHeader;

// An entry of a menu. It owns the entries that follow it.
class QORCmdAccess {
public:
  explicit QORCmdAccess(const char* name) : name_(name) {}
  virtual ~QORCmdAccess() = default;

  QORCmdAccess* GetNext() const { return next_.get(); }
  // Takes the entry over; what followed before goes.
  void SetNext(QORCmdAccess* next) { next_.reset(next); }

private:
  friend class QORCmdContainer;
  QORString name_;
  std::unique_ptr<QORCmdAccess> next_;
};

class QORCmdSeparator : public QORCmdAccess {
public:
  using QORCmdAccess::QORCmdAccess;
};

// Starts a header: that of its own name, unless it is given another.
class QORCmdStarter : public QORCmdAccess {
public:
  explicit QORCmdStarter(const char* name) : QORCmdAccess(name), header_(name) {}
  void SetCommand(const char* headerName) { header_ = headerName; }
  // Null when the workbench has no such header; the entry doesn't appear then.
  QORCommandHeader* GetHeader() const;

private:
  QORString header_;
};

// A menu or sub-menu; it owns its children.
class QORCmdContainer : public QORCmdAccess {
public:
  explicit QORCmdContainer(const char* name) : QORCmdAccess(name), title_(name) {}

  const QORUnicodeString& GetTitle() const { return title_; }
  void SetTitle(const QORUnicodeString& title) { title_ = title; }
  QORCmdAccess* GetFirstChild() const { return first_.get(); }
  QORCmdAccess* GetChild(const char* name) const;
  // With those that follow it: behind the entry named, else at the end.
  void AddChild(QORCmdAccess* child, const char* position = nullptr);
  void RemoveChild(const char* name);

private:
  QORUnicodeString title_;
  std::unique_ptr<QORCmdAccess> first_;
};
