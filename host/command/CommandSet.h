#pragma once

#include <set>
#include <string>

#include "command/Editor.h"

// The headers that may start while an element is open in its workshop. Their commands suspend the one that has opened
// it, instead of ending it.
class QORStackableCommandSet : public virtual QORBaseUnknown {
public:
  // The set of the current editor, or null.
  static const QORStackableCommandSet* InForce();

  void Add(const char* header) { headers_.insert(header); }
  bool Contains(const std::string& header) const { return headers_.contains(header); }
  // Until it is lifted, or goes.
  void PutInForce(QORFrmEditor* editor);
  void Lift() { editor_ = nullptr; }

private:
  std::set<std::string> headers_;
  QORWeak<QORFrmEditor> editor_;
};
