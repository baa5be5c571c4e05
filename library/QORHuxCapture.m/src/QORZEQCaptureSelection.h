#pragma once

#include <array>

#include "annotation/Capture.h"
#include "command/Selection.h"

// The annotations, views, geometric elements and captures of a selection, and how captures come to display them.
class QORZEQCaptureSelection {
public:
  QORZEQCaptureSelection() = default;
  explicit QORZEQCaptureSelection(const QORSO& selection);

  // All of them lie in the capture's part or product, or below it.
  bool CanBeManagedBy(QORIXOVCapture* capture) const;
  bool IsDisplayedBy(QORIXOVCapture* capture) const;
  // Both update a capture that they have changed.
  void AddTo(QORIXOVCapture* capture) const;
  void RemoveFrom(QORIXOVCapture* capture) const;

private:
  using Objects = std::vector<QORBaseUnknown_var>;
  void Change(QORIXOVCapture* capture, void (*change)(Objects& held, const Objects& selected)) const;

  std::array<Objects, 4> byCategory_;
};
