#pragma once

#include "dialog/Dialog.h"
#include "visual/Pictures.h"

// A small viewer inside a dialog, for one flat picture.
class QORNavigation2DViewer : public QORDialog {
public:
  struct Limits {
    double xmin = 0, xmax = 0, ymin = 0, ymax = 0;
  };

  // The size is in pixels.
  QORNavigation2DViewer(QORDialog* parent, const char* name, int style, int width, int height)
      : QORDialog(parent, name, style), size_{width, height} {}

  // Null leaves it empty.
  void SetRep(QOR2DRep* rep) { rep_ = rep; }
  QOR2DRep* GetRep() const { return rep_; }
  void ReframeOn(const Limits& limits) { limits_ = limits; }
  const Limits& GetLimits() const { return limits_; }

protected:
  Size GetSize() override { return size_; }

private:
  Size size_;
  QOR2DRep_var rep_;
  Limits limits_;
};
