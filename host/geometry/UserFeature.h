#pragma once

// User features: several features of a part that come from one template and are used as one.

#include "geometry/Geometry.h"

QOR_MARKER(QORIUdfFeature)
// A user feature, or one of its components.
QOR_MARKER(QORIUdfFeatureInstance)

QOR_HANDLE(QORIUdfFeatureUser)
class QORIUdfFeatureUser : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIUdfFeatureUser, QORBaseUnknown)
  // The geometry that its template is about: the components that make faces, then the faces that it takes from others.
  virtual QORListValQORBaseUnknown_var GetInputs() = 0;
};

// Answered by what can be the input of a user feature.
QOR_HANDLE(QORISpecScan)
class QORISpecScan : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORISpecScan, QORBaseUnknown)
  // Appends the features that it is made of.
  virtual void ScanFeatures(QORListValQORBaseUnknown_var& features) = 0;
};

// Named numbers on faces, stored with the model. The copies that a pattern makes have those of their original.
class QORMmrApplicativeAttributes {
public:
  struct Attribute {
    QORBaseUnknown_var face;
    QORUnicodeString name;
    int value;
  };
  // Replaces a value that is there. `failed` gets the places, from 1, of the faces that refuse; the others are written.
  static HRESULT SetAttributesOnFaces(const std::vector<Attribute>& attributes, QORRawCollint& failed);
};
