#pragma once

#include <unordered_map>
#include <vector>

#include "component/Events.h"
#include "model/Path.h"

// An ordered set of paths or other objects, from 0. Paths compare by content.
QOR_HANDLE(QORSO)
class QORSO : public virtual QORBaseUnknown {
public:
  int GetSize() const { return static_cast<int>(elements_.size()); }
  // Null beyond the ends; the second also for an entry that is no path.
  QORBaseUnknown* operator[](int index) const;
  QORPathElement* PathAt(int index) const { return dynamic_cast<QORPathElement*>((*this)[index]); }
  std::vector<QORPathElement_var> Paths() const;
  bool Contains(QORBaseUnknown* element) const { return Find(element); }

  // Paths are copied, so they may stand on the stack. With `notify` 0 the change waits for `DispatchChange`.
  void AddElement(QORBaseUnknown* element, int notify = 1);
  void RemoveElement(QORBaseUnknown* element, int notify = 1);
  void AddSO(const QORSO& other, int mode = 2);
  void Empty(int notify = 1);
  // As one change, and none when the content is the same and was clicked in the same places.
  void Replace(const QORSO& other);
  void RemoveDeleted();
  void DispatchChange();

protected:
  virtual void Publish() {}

private:
  QORBaseUnknown* Find(QORBaseUnknown* element) const;
  void Changed(int notify);

  std::vector<QORBaseUnknown_var> elements_;
  std::unordered_multimap<QORBaseUnknown*, QORBaseUnknown*> byLeaf_;
  bool changed_ = false;
};

class QORCSOChangeNotification : public QORNotification {};

// The current selection. It publishes QORCSOChangeNotification when its content has really changed.
class QORCSO : public QORSO {
protected:
  void Publish() override;
};

// The highlighted set and the interactive set.
class QORHSO : public QORSO {};
class QORISO : public QORSO {};
