#pragma once

#include <array>

#include "annotation/Capture.h"
#include "command/Selection.h"

// A capture displays what lies in its part or product, or below it.
class QORZEQCaptureScope {
public:
  explicit QORZEQCaptureScope(QORIXOVCapture* capture);
  bool Holds(QORBaseUnknown* member) const;

private:
  std::vector<QORBaseUnknown_var> sets_;
};

// The annotations, views, geometric elements and captures of a selection, and how captures come to display them.
class QORZEQCaptureSelection {
public:
  QORZEQCaptureSelection() = default;
  explicit QORZEQCaptureSelection(const QORSO& selection);

  // The capture's scope holds all of them. None can display itself.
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
