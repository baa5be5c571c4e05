#pragma once

#include <set>

#include "component/Handle.h"

class QORViewer;

class QORHuyViewerToolbox {
public:
  // The viewer loads the line types and thicknesses with which the object is drawn.
  static void ApplyThicknessAndLinetypesOnViewer(IUnknown* object, QORViewer* viewer);
  // Line type and thickness of each kind of line that it has loaded.
  static std::set<std::pair<int, int>> GetLinesOfViewer(QORViewer* viewer);
};
