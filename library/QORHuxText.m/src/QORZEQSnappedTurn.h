#pragma once

// Adds up the steps of a turn. With a snap step, the annotation ends at a multiple of it, whatever its angle was
// before. All angles are degrees.
class QORZEQSnappedTurn {
public:
  // A snap step of 0 or less: none.
  QORZEQSnappedTurn(double startAngle, double snapStep) : start_(startAngle), snapStep_(snapStep) {}

  void Add(double step);
  // By how much the annotation is to be turned; 0 before the first step.
  double Applied() const { return applied_; }

private:
  double NearestSnapAngle(double angle) const;

  double start_;
  double snapStep_;
  double raw_ = 0;
  double applied_ = 0;
};
