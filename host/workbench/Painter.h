#pragma once

// The format painter: the look of one object goes onto others.

#include "command/Selection.h"
#include "drafting/Dimension.h"
#include "drafting/Leader.h"
#include "drafting/Text.h"
#include "visual/GraphicProperties.h"

// Asked of the source.
QOR_HANDLE(QORIDrwPainterProperties)
class QORIDrwPainterProperties : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwPainterProperties, QORBaseUnknown)
  // All that fits, onto the leaves of the paths. Those that may not be edited leave the set.
  virtual HRESULT ApplyProperties(QORSO* targets) = 0;
};

// The base of the answers. Each operation copies one family of properties, and nothing when either side is empty.
class QORDrwPainterPropertiesAdapt : public QORIDrwPainterProperties {
protected:
  // Colour, line type and thickness.
  static void ApplyVisPropertiesFromTo(const QORIVisProperties_var& source, const QORIVisProperties_var& target);
  // Font and size. The frame goes from text to text only: on anything else it has a meaning.
  static void ApplyTextPropertiesFromTo(const QORIDrwTextProperties_var& source,
                                        const QORIDrwTextProperties_var& target);
  // The symbol of the source's first leader. The triangle of a datum is neither given nor taken.
  static void ApplyEltWithLeadPropertiesFromTo(const QORIDrwEltWithLeader_var& source,
                                               const QORIDrwEltWithLeader_var& target);
  // How the value is written; neither type nor value nor tolerance.
  static void ApplyDimPropertiesFromTo(const QORIDrwDimDimension_var& source, const QORIDrwDimDimension_var& target);
};

// Several dimensions that are picked as one.
QOR_HANDLE(QORIDrwDimSystem)
class QORIDrwDimSystem : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimSystem, QORBaseUnknown)
  virtual HRESULT GetDimensionList(QORListValQORBaseUnknown_var* dimensions) = 0;
};

class QORDbcViewEditability {
public:
  // S_OK for an annotation or capture that has a drawing and may be modified, and for a system of such dimensions.
  static HRESULT IsEditable(QORBaseUnknown* object);
};
