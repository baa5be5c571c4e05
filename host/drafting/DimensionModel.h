#pragma once

#include "component/Lists.h"
#include "drafting/DimensionDefinition.h"

// How the length of a curve is drawn.
enum QORDrwDimRepresentationMode : int {
  QORDrwDimRepHorizontal = 1,
  QORDrwDimRepVertical = 2,
  QORDrwDimRepLinear = 3,
  QORDrwDimRepIsometric = 5,
  QORDrwDimRepParallel = 6,
  QORDrwDimRepOffset = 7,
};

// The four angles between two crossing lines, in the order of the menu: the sector of each, and that which goes the
// other way round.
struct QORDrwDimQuadrant {
  bool Holds(int sector) const { return sector == inside || sector == outside; }
  int inside, outside;
};
inline constexpr QORDrwDimQuadrant QORDrwDimQuadrants[] = {{0, 5}, {3, 6}, {2, 7}, {1, 4}};

// The modeler's side of a dimension.
QOR_HANDLE(QORIDrwDimDimensionMdl)
class QORIDrwDimDimensionMdl : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwDimDimensionMdl, QORBaseUnknown)

  virtual HRESULT GetModes(int* measuring, int* representation) = 0;
  // The modes that the dimension's type permits; only the length of a curve has a choice of representation.
  virtual HRESULT GetPossibleModes(QORRawCollint& measuring, QORRawCollint& representation) = 0;
  // Fails for a mode that its type doesn't permit.
  virtual HRESULT SetRepresentationMode(int mode) = 0;
  // True for all but angles.
  virtual bool IsWithoutSectors() = 0;
  // True for a radius, unless it is that of a fillet or a controlled one.
  virtual bool CanBecomeDiameter() = 0;
  // Measures again, as after a change of the measuring mode.
  virtual HRESULT Update() = 0;
};
