/*
 * Records for each viewer the pairs of line type and thickness of the objects applied to it, in a
 * set that is made on first use.
 */
#include "visual/ViewerToolbox.h"

#include "component/Registration.h"
#include "visual/GraphicProperties.h"
#include "visual/Viewer.h"

namespace {

struct LoadedLines : virtual QORBaseUnknown {
  std::set<std::pair<int, int>> lines;
};

std::set<std::pair<int, int>>& LinesLoadedBy(QORViewer* viewer) {
  return host::Extensions::FindOrMake<LoadedLines>(viewer, viewer)->lines;
}

}  // namespace

void QORHuyViewerToolbox::ApplyThicknessAndLinetypesOnViewer(IUnknown* object, QORViewer* viewer) {
  constexpr int Solid = 1, Thin = 1;
  QORVisPropertiesValues look;
  if (const QORIVisProperties_var drawing = object) drawing->GetProperties(look, QORIVisProperties::All);
  // An object that gives neither value adds the pair (1, 1). A pair that is already there isn't
  // added again.
  if (object && viewer) LinesLoadedBy(viewer).emplace(look.lineType.value_or(Solid), look.thickness.value_or(Thin));
}

std::set<std::pair<int, int>> QORHuyViewerToolbox::GetLinesOfViewer(QORViewer* viewer) {
  return viewer ? LinesLoadedBy(viewer) : std::set<std::pair<int, int>>();
}
