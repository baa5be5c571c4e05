#pragma once

#include "dialog/Dialog.h"
#include "geometry/Math.h"

// From where the user looks: along (0, 0, -1) with (0, 1, 0) up, until they turn the viewer.
class QOR3DViewpoint {
public:
  QOR3DViewpoint() = default;
  QOR3DViewpoint(const QORMathVector& sight, const QORMathVector& up) : frame_(QORMathO, sight, up) {}
  QORMathVector GetSightDirection() const { return frame_.GetFirstDirection(); }
  QORMathVector GetUpDirection() const { return frame_.GetSecondDirection(); }

private:
  QORMathPlane frame_{QORMathO, -QORMathK, QORMathJ};
};

class QORViewer : public QORDialog {
public:
  using QORDialog::QORDialog;
  // That of the current window, or null.
  static QORViewer* GetSelectedViewer();

  QOR3DViewpoint* GetMain3DViewpoint() { return &viewpoint_; }

private:
  QOR3DViewpoint viewpoint_;
};
