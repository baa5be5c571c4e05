#pragma once

enum QORZEQDimensionType : int {
  QORZEQUndefinedDimension = 0,
  QORZEQLinearDimension = 1,
  QORZEQAngularDimension = 2,
  QORZEQAssociatedLinearDimension = 3,  // the tube of a torus
  QORZEQChamferDimension = 4,
  QORZEQOrientedLinearDimension = 5,
  QORZEQOrientedAngularDimension = 6,
};

enum QORZEQLinearDimensionSubType : int {
  QORZEQDistanceSubType = 0,  // also a length, and a chamfer with one distance
  QORZEQDiameterSubType = 1,
  QORZEQRadiusSubType = 2,
  QORZEQThreadSubType = 3,
  QORZEQChamferDistancesSubType = 4,
  QORZEQChamferAngleSubType = 5,
};

// The attribute "ValueType": how the size is limited.
enum QORZEQDimensionValueType : int {
  QORZEQNumericalLimits = 0,
  QORZEQTabulatedClass = 1,
  QORZEQSingleLimit = 2,
  QORZEQThreadClass = 3,
  QORZEQGeneralTolerance = 4,
  QORZEQInformationOnly = 5,
};
