#pragma once

#include <optional>

#include "drafting/Dimension.h"

// What the entries for dimensions need to know of the current selection, which is read at construction.
class QORZEQDimensionMenuSelection {
public:
  struct Modes {
    QORRawCollint possible;
    int current = 0;  // read only where there is a choice of measuring modes
  };

  QORZEQDimensionMenuSelection();
  // Whether measuring modes and representations have a sub-menu each.
  static bool KeepsModesApart();

  int dimensions = 0;
  bool hasExtensionLines = false;
  bool hasInterruptions = false;

  // The display of a tolerance, datum or text is among them. From there on, the following are not counted.
  bool hasDisplay = false;
  int diameters = 0;
  int radii = 0;  // that can become diameters

  // Of the first dimension.
  Modes measuring, representation;
  std::optional<int> sector;
  bool complementary = false;

private:
  void Note(QORIDrwDimDimension* dimension);
  void ReadModes(QORIDrwDimDimension* dimension);
  void ReadSector(QORIDrwDimDimension* dimension);
};
