/*
 * Gives each kind of geometry a frame of its own, with a named method for each picture, so that
 * callers never handle an index. The indices in these methods repeat the order of the image lists
 * in the constructors, and the two have to be changed together.
 */
#pragma once

#include "dialog/Controls.h"

// A frame with one picture for each way in which a kind of geometry is built. It shows the one asked for last.
class QORZEQCGImageFrame : public QORDlgFrame {
public:
  struct Image {
    const char* label;
    const char* icon;  // null for a text
  };

protected:
  // Protected, like ShowImage: only the derived frames know which pictures there are and in which
  // order.
  QORZEQCGImageFrame(QORDialog* parent, const char* name, const char* innerName, std::initializer_list<Image> images);
  // From 0.
  void ShowImage(std::size_t image);

private:
  // In the order of the constructor's list, one label for each image.
  std::vector<QORDlgLabel*> images_;
};

class QORZEQCGFramePoint : public QORZEQCGImageFrame {
public:
  explicit QORZEQCGFramePoint(QORDialog* parent);
  void ShowSphere() { ShowImage(0); }
  void ShowCone() { ShowImage(1); }
  void ShowTorus() { ShowImage(2); }
  void ShowIntersect() { ShowImage(3); }
  void ShowCircle() { ShowImage(4); }
};

// The same method name can mean another index than in the frame of the points: ShowCone is 0 here
// and 1 there.
class QORZEQCGFrameLine : public QORZEQCGImageFrame {
public:
  explicit QORZEQCGFrameLine(QORDialog* parent);
  void ShowCone() { ShowImage(0); }
  void ShowTorus() { ShowImage(1); }
  void ShowRevolute() { ShowImage(2); }
  void ShowCylinder() { ShowImage(3); }
  void ShowIntersect() { ShowImage(4); }
};

class QORZEQCGFrameCircle : public QORZEQCGImageFrame {
public:
  explicit QORZEQCGFrameCircle(QORDialog* parent);
  void ShowConePlane() { ShowImage(0); }
  void ShowConeCylinder() { ShowImage(1); }
  void ShowConeCone() { ShowImage(2); }
};

class QORZEQCGFrameCylinder : public QORZEQCGImageFrame {
public:
  explicit QORZEQCGFrameCylinder(QORDialog* parent);
  void Show() { ShowImage(0); }
};

class QORZEQCGFrameRefCylinder : public QORZEQCGImageFrame {
public:
  explicit QORZEQCGFrameRefCylinder(QORDialog* parent);
  void Show() { ShowImage(0); }
};

class QORZEQCGFrameThread : public QORZEQCGImageFrame {
public:
  explicit QORZEQCGFrameThread(QORDialog* parent);
  void Show() { ShowImage(0); }
};

// Says that nothing can be built.
class QORZEQCGFrameNone : public QORZEQCGImageFrame {
public:
  explicit QORZEQCGFrameNone(QORDialog* parent);
  void Show() { ShowImage(0); }
};
