#pragma once

#include "QOREZEQSelectMove3D.h"

// The compass shifts a text, symbol or frame in its plane, and turns it about the plane's normal.
class QOREZEQSelectMove3DText : public QOREZEQSelectMove3D {
public:
  QOREZEQSelectMove3DText();

  HRESULT ActivateCustomHandle(QORBaseUnknown* object) override;
  HRESULT PreviewTransformation(const QORMathTransformation& total) override;
  HRESULT Move(QORMathTransformation& total) override;
  HRESULT ResetTransformation() override;

private:
  bool RunsAlongNormal(const QORMathVector& direction) const;
  // Both are false for a step that the annotation can't follow.
  bool Turn(QORIDftAnnotation& drawing, const QORMathPlane& plane);
  bool Shift(QORIDftAnnotation& drawing, const QORMathPlane& plane);
};
