#pragma once

// What a caller says about the dimension that it wants.

#include <optional>

#include "component/Result.h"
#include "math/Math.h"

// The types of one group measure alike; they differ in what they were drawn on.
enum QORDrwDimType : int {
  QORDrwDimDistance = 0,
  QORDrwDimDistanceOffset = 1,
  QORDrwDimDistanceMin = 26,
  QORDrwDimLength = 2,
  QORDrwDimLengthCurvilinear = 3,
  QORDrwDimLengthOfArc = 22,
  QORDrwDimAngle = 4,
  QORDrwDimSlope = 21,
  QORDrwDimRadius = 5,
  QORDrwDimRadiusTangent = 6,
  QORDrwDimRadiusCylinder = 7,
  QORDrwDimRadiusEdge = 8,
  QORDrwDimRadiusFillet = 23,  // cannot become a diameter
  QORDrwDimDiameter = 9,
  QORDrwDimDiameterTangent = 10,
  QORDrwDimDiameterCylinder = 11,
  QORDrwDimDiameterEdge = 12,
  QORDrwDimDiameterCone = 13,
  QORDrwDimChamfer = 14,
  QORDrwDimUndecided = 20,  // of a definition that isn't filled yet
};

enum QORDrwDimMeasuringMode : int {
  QORDrwDimModeNone = 0,  // measures like the automatic one
  QORDrwDimHorizontal = 1,
  QORDrwDimVertical = 2,
  QORDrwDimAutomatic = 3,
  QORDrwDimAlongDirection = 4,
  QORDrwDimTrueDimension = 5,
};

// As what an element was picked. On a round extremity a distance ends at the outline, otherwise at the axis.
enum QORAnnInfo : int { QORAnnExtremity = 0, QORAnnOtherElement = 1, QORAnnNotRead = 2 };

enum QORDrwDimChfValueForm : int { QORDrwChfOneDistance = 1, QORDrwChfTwoDistances = 2, QORDrwChfDistanceAndAngle = 3 };
enum QORDrwDimChfRepType : int { QORDrwChfOneRepresentation = 2, QORDrwChfTwoRepresentations = 3 };

// Handed from the caller of a dimension command to its base, unread.
enum QORDrwDimMode : int {};

// As constructed it is the cleared definition.
struct QORDimDefinition {
  std::optional<QORMathPoint2D> location;  // of the value
  QORDrwDimMeasuringMode measuringMode = QORDrwDimAutomatic;
  bool existingState = false;
  bool cumulate = false;
  bool half = false;  // of something symmetric: its line ends just beyond the middle, and its value is the whole one
  int angleSector = 0;
  double directionAngle = 0;  // radians; what `QORDrwDimAlongDirection` measures along
  QORDrwDimChfValueForm chamferValueForm = QORDrwChfTwoDistances;
  QORDrwDimChfRepType chamferRepresentation = QORDrwChfOneRepresentation;
};
