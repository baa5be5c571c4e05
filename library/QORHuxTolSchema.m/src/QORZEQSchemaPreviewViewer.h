#pragma once

#include "geometry/Product.h"
#include "model/FeatureInterfaces.h"
#include "visual/Navigation3DViewer.h"

// Shows the part on which a schema was made.
class QORZEQSchemaPreviewViewer : public QORNavigation3DViewer {
public:
  explicit QORZEQSchemaPreviewViewer(QORDialog* parent)
      : QORNavigation3DViewer(parent, "Preview", Style, Width, Height) {}

  // Null leaves it empty.
  void ShowPartOf(const QORISpecObject_var& schema) {
    const QORIPrtContainer_var container = schema ? schema->GetFeatContainer() : nullptr;
    Attach(container ? QORPathElement(container->GetPart()) : QORPathElement());
  }

private:
  static constexpr int Style = 0x40000, Width = 140, Height = 200;
};
