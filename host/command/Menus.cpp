#include "command/Menus.h"

#include "command/Headers.h"

QORCommandHeader* QORCmdStarter::GetHeader() const { return QORCommandHeader::GetHeaderFromList(header_); }

QORCmdAccess* QORCmdContainer::GetChild(const char* name) const {
  QORCmdAccess* child = GetFirstChild();
  while (child && child->name_ != name) child = child->GetNext();
  return child;
}

void QORCmdContainer::AddChild(QORCmdAccess* child, const char* position) {
  if (!child) return;
  const auto endOf = [](std::unique_ptr<QORCmdAccess>* link) {
    while (*link) link = &(*link)->next_;
    return link;
  };
  QORCmdAccess* before = GetChild(position);
  std::unique_ptr<QORCmdAccess>& link = before ? before->next_ : *endOf(&first_);
  *endOf(&child->next_) = std::move(link);
  link.reset(child);
}

void QORCmdContainer::RemoveChild(const char* name) {
  std::unique_ptr<QORCmdAccess>* link = &first_;
  while (*link && (*link)->name_ != name) link = &(*link)->next_;
  if (*link) *link = std::move((*link)->next_);
}
