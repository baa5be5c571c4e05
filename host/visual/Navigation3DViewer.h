#pragma once

#include "dialog/Dialog.h"
#include "model/Path.h"

// A small viewer inside a dialog. It shows one object with all below it, and is always framed on that.
class QORNavigation3DViewer : public QORDialog {
public:
  // The size is in pixels.
  QORNavigation3DViewer(QORDialog* parent, const char* name, int style, int width, int height)
      : QORDialog(parent, name, style), size_{width, height} {}

  // An empty path leaves it empty.
  void Attach(const QORPathElement& root) { root_ = root; }
  const QORPathElement& GetRoot() const { return root_; }

protected:
  Size GetSize() override { return size_; }

private:
  Size size_;
  QORPathElement root_;
};
