#pragma once

#include <cstddef>

#include "component/Result.h"
#include "model/DisplaysWait.h"

class QORBaseUnknown;

// All or nothing: whatever is written to the documents while it lives is taken back when it ends, unless it was kept.
// Attempts nest, and displays hear only of what was kept.
class QORAttempt {
public:
  QORAttempt();
  QORAttempt(const QORAttempt&) = delete;
  ~QORAttempt();

  // `return attempt.KeepIf(Give(out, made));`
  HRESULT KeepIf(HRESULT result) {
    kept_ = SUCCEEDED(result);
    return result;
  }

  bool HasChanged() const;
  // Whether it is a feature that wasn't there before.
  bool HasMade(QORBaseUnknown* object) const;

private:
  host::DisplaysWait displaysWait_;
  std::size_t begin_;
  bool kept_ = false;
};
