#pragma once

#include "drafting/Dimension.h"
#include "visual/Manipulator.h"

// Owns the handles of one dimension. The derived agent makes them and brings their drags into the dimension's plane.
class QORDimAgentExt : public QORManipulatorAgent {
public:
  enum ManipulationContext { InCommand = 0, FromCustomHandle = 1 };
  // Bits of the style word. The base knows one handle so far, that which moves the whole dimension.
  static constexpr unsigned MoveBits = 0x800101E7;

  QORDimAgentExt(QORIDrwDimDimension* dimension, unsigned style, ManipulationContext context)
      : QORManipulatorAgent("DimAgent", dimension), Dimension(dimension), StyleWord(style), Context(context) {}
  // Makes the handles that the style word asks for.
  void Build();
  unsigned GetStyleWord() const { return StyleWord; }

protected:
  virtual QORManipulator* CreateMoveHandle() = 0;
  virtual QORMathTransformation2D ComputePlaneTransformation(QORManipulator* handle, QORNotification* step) = 0;
  // After each drag.
  virtual void RefreshAnnotation() = 0;

  const QORIDrwDimDimension_var Dimension;
  const unsigned StyleWord;
  const ManipulationContext Context;

private:
  void MoveDimension(QORManipulator& handle);
};
