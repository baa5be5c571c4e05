#pragma once

#include "visual/Manipulator.h"

// A handle of an annotation or a dimension, with a picture of its maker's or one of the built-in ones.
class QORZEQHandle : public QOR3DVisuHandle {
public:
  enum PictureKind {
    PlainSymbol = 0,
    GreenSymbol = 1,
    LargeYellowSymbol = 2,
    RedSymbol = 3,
    AnchorImage = 4,
    XTranslationImage = 5,
    YTranslationImage = 6,
    Invisible = 7,
  };

  QORZEQHandle(QORCommand* father, const char* name, ManipulationStyle style, QOR3DRep* rep)
      : QOR3DVisuHandle(father, name, style, rep) {}
  QORZEQHandle(QORCommand* father, const char* name, ManipulationStyle style, PictureKind kind);

  void SetCenter(const QORMathPoint2D& center) { center_ = center; }
  const QORMathPoint2D& GetCenter() const { return center_; }

private:
  static QOR2DBagRep_var BuildHandlePicture(PictureKind kind);

  QORMathPoint2D center_;
};
