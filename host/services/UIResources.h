#pragma once

#include <optional>

#include "annotation/Set.h"
#include "geometry/Product.h"

class QORError;
class QORPathElement;

// The host's own services for commands. They hold no state.
class QORZEQUIResourcesServices {
public:
  // At the annotation's own position, with the directions of its plane turned by its angle. Nothing without a plane.
  static std::optional<QORMathAxis> GetZEQ3DAxis(QORIZEQDrawable* annotation);
  // Succeeds when the element, or what a connector stands for, is part of the geometry of the TTRS. With a path, it is
  // the element in that instance.
  static HRESULT IsBelongingToTTRS(QORBaseUnknown* element, QORBaseUnknown* ttrs,
                                   const QORPathElement* seenIn = nullptr);
  // Brings the object up to date, and whatever else has changed in its set. Errors of the update stay inside.
  static HRESULT UpdateManagement(QORBaseUnknown* object, QORIXOVSet* set);
  // Of the part in work; empty while a product is.
  static QORIPrtContainer_var GetMechanicalContainer();
};

// The annotation framework's error box, "QORZEQDisplayError".
class QORZEQDisplayError {
public:
  // Without an error it shows a general text.
  static void Display(const QORError* error = nullptr);
};
