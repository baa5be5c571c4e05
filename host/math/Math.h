#pragma once

// Points, vectors, lines, planes, axes and transformations: values in double precision, millimetres and radians.

#include <array>
#include <cmath>
#include <numbers>
#include <vector>

inline constexpr double QORPI = std::numbers::pi;
inline constexpr double QORRadianToDegree = 180 / QORPI;
inline constexpr double QORDegreeToRadian = QORPI / 180;
inline constexpr double QORMathInfinite = 1e30;
// Below this a direction has no length.
inline constexpr double QOREpsg = 1e-9;

struct QORTolerance {
  double distance;
  double angle;
};
// Two depths, lengths or angles are the same.
constexpr double QORFunctionEpsg() { return 1e-6; }
// A point lies in a plane; directions are parallel or orthogonal.
constexpr QORTolerance QORGetDefaultTolerance() { return {0.001, 1e-6}; }
namespace host {
inline constexpr double Resolution = QORGetDefaultTolerance().distance;
}
constexpr bool QORIsNoLength(double length) {
  return length <= QORGetDefaultTolerance().distance && -length <= QORGetDefaultTolerance().distance;
}

struct QORMathVector {
  constexpr QORMathVector() = default;
  constexpr QORMathVector(double x, double y, double z) : x(x), y(y), z(z) {}

  QORMathVector operator+(const QORMathVector& v) const { return {x + v.x, y + v.y, z + v.z}; }
  QORMathVector operator-(const QORMathVector& v) const { return {x - v.x, y - v.y, z - v.z}; }
  QORMathVector operator-() const { return {-x, -y, -z}; }
  QORMathVector operator*(double factor) const { return {x * factor, y * factor, z * factor}; }
  // Dot product; cross product.
  double operator*(const QORMathVector& v) const { return x * v.x + y * v.y + z * v.z; }
  QORMathVector operator^(const QORMathVector& v) const {
    return {y * v.z - z * v.y, z * v.x - x * v.z, x * v.y - y * v.x};
  }

  double SquareNorm() const { return *this * *this; }
  double Norm() const { return std::sqrt(SquareNorm()); }
  // A zero vector stays zero.
  QORMathVector Normalized() const { return Norm() > QOREpsg ? *this * (1 / Norm()) : QORMathVector(); }
  // Some unit vector at a right angle to this one, always the same.
  QORMathVector Orthogonal() const;

  // 0 to pi; about a reference, signed, above -pi up to pi. A zero vector gives 0.
  double GetAngleTo(const QORMathVector& other) const;
  double GetAngleTo(const QORMathVector& other, const QORMathVector& reference) const;
  // Opposite directions are parallel.
  int IsParallel(const QORMathVector& other) const;
  int IsOrthogonal(const QORMathVector& other) const;

  double x = 0, y = 0, z = 0;
};

// Always of unit length; (1, 0, 0) when made from a zero vector.
struct QORMathDirection : QORMathVector {
  QORMathDirection() : QORMathVector(1, 0, 0) {}
  QORMathDirection(double x, double y, double z) : QORMathDirection(QORMathVector(x, y, z)) {}
  QORMathDirection(const QORMathVector& v) : QORMathVector(v.Norm() > QOREpsg ? v.Normalized() : QORMathDirection()) {}
};

struct QORMathPoint {
  constexpr QORMathPoint() = default;
  constexpr QORMathPoint(double x, double y, double z) : x(x), y(y), z(z) {}

  QORMathPoint operator+(const QORMathVector& v) const { return {x + v.x, y + v.y, z + v.z}; }
  QORMathPoint operator-(const QORMathVector& v) const { return *this + -v; }
  QORMathVector operator-(const QORMathPoint& p) const { return {x - p.x, y - p.y, z - p.z}; }
  double DistanceTo(const QORMathPoint& p) const { return (p - *this).Norm(); }

  double x = 0, y = 0, z = 0;
};

inline constexpr QORMathPoint QORMathO{0, 0, 0};
inline constexpr QORMathVector QORMathI{1, 0, 0};
inline constexpr QORMathVector QORMathJ{0, 1, 0};
inline constexpr QORMathVector QORMathK{0, 0, 1};

struct QORMathVector2D {
  constexpr QORMathVector2D() = default;
  constexpr QORMathVector2D(double x, double y) : x(x), y(y) {}

  QORMathVector2D operator+(const QORMathVector2D& v) const { return {x + v.x, y + v.y}; }
  QORMathVector2D operator-(const QORMathVector2D& v) const { return {x - v.x, y - v.y}; }
  QORMathVector2D operator-() const { return {-x, -y}; }
  QORMathVector2D operator*(double factor) const { return {x * factor, y * factor}; }
  double operator*(const QORMathVector2D& v) const { return x * v.x + y * v.y; }

  double Norm() const { return std::sqrt(*this * *this); }
  QORMathVector2D Normalized() const { return Norm() > QOREpsg ? *this * (1 / Norm()) : QORMathVector2D(); }
  // Counter-clockwise.
  QORMathVector2D Turned(double angle) const;
  // Signed, above -pi up to pi.
  double GetAngleTo(const QORMathVector2D& other) const;

  double x = 0, y = 0;
};

struct QORMathPoint2D {
  constexpr QORMathPoint2D() = default;
  constexpr QORMathPoint2D(double x, double y) : x(x), y(y) {}

  QORMathPoint2D operator+(const QORMathVector2D& v) const { return {x + v.x, y + v.y}; }
  QORMathPoint2D operator-(const QORMathVector2D& v) const { return *this + -v; }
  QORMathVector2D operator-(const QORMathPoint2D& p) const { return {x - p.x, y - p.y}; }
  double DistanceTo(const QORMathPoint2D& p) const { return (p - *this).Norm(); }

  double x = 0, y = 0;
};

class QORMathBox2D {
public:
  QORMathBox2D(const QORMathPoint2D& corner, const QORMathPoint2D& opposite) : a_(corner), b_(opposite) {}
  int Contains(const QORMathPoint2D& p) const {
    return (p.x - a_.x) * (p.x - b_.x) <= 0 && (p.y - a_.y) * (p.y - b_.y) <= 0;
  }

private:
  QORMathPoint2D a_, b_;
};

class QORMathLine {
public:
  QORMathLine() = default;
  QORMathLine(const QORMathPoint& origin, const QORMathVector& direction) : origin_(origin), direction_(direction) {}
  QORMathLine(const QORMathPoint& from, const QORMathPoint& to) : QORMathLine(from, to - from) {}

  const QORMathPoint& GetOrigin() const { return origin_; }
  const QORMathVector& GetDirection() const { return direction_; }
  QORMathPoint GetPoint(double t) const { return origin_ + direction_ * t; }
  double GetParameter(const QORMathPoint& point) const { return (point - origin_) * direction_; }
  QORMathPoint Project(const QORMathPoint& point) const { return GetPoint(GetParameter(point)); }
  double DistanceTo(const QORMathPoint& point) const { return Project(point).DistanceTo(point); }

private:
  QORMathPoint origin_;
  QORMathDirection direction_;
};

// An origin and two unit directions at a right angle; the normal is their cross product.
class QORMathPlane {
public:
  QORMathPlane() = default;
  QORMathPlane(const QORMathPoint& origin, const QORMathVector& u, const QORMathVector& v);
  // With directions of its own choice.
  QORMathPlane(const QORMathPoint& origin, const QORMathVector& normal);
  // Through three points; 0, and the plane stays, when they lie on one line.
  int Set(const QORMathPoint& a, const QORMathPoint& b, const QORMathPoint& c);

  const QORMathPoint& GetOrigin() const { return origin_; }
  void SetOrigin(const QORMathPoint& origin) { origin_ = origin; }
  const QORMathVector& GetFirstDirection() const { return u_; }
  const QORMathVector& GetSecondDirection() const { return v_; }
  void GetDirections(QORMathVector& u, QORMathVector& v) const;
  QORMathVector GetNormal() const { return u_ ^ v_; }

  // Between space and the plane's own coordinates; into the plane along the normal.
  QORMathPoint2D To2D(const QORMathPoint& point) const { return QORMathPoint2D() + To2D(point - origin_); }
  QORMathVector2D To2D(const QORMathVector& vector) const { return {vector * u_, vector * v_}; }
  QORMathPoint To3D(const QORMathPoint2D& point) const { return origin_ + To3D(point - QORMathPoint2D()); }
  QORMathVector To3D(const QORMathVector2D& vector) const { return u_ * vector.x + v_ * vector.y; }
  QORMathPoint Project(const QORMathPoint& point) const { return point - GetNormal() * DepthOf(point); }

  // Signed, along the normal; the distance is never negative.
  double DepthOf(const QORMathPoint& point) const { return (point - origin_) * GetNormal(); }
  double DistanceTo(const QORMathPoint& point) const { return std::abs(DepthOf(point)); }
  QORMathPlane AtDepth(double depth) const;

  // 0 for a parallel line.
  int Intersect(const QORMathLine& line, QORMathPoint& point) const;
  // 0 parallel, 1 along the line, 2 the same plane.
  int Intersect(const QORMathPlane& plane, QORMathLine& line) const;

private:
  QORMathPoint origin_;
  QORMathVector u_ = QORMathI;
  QORMathVector v_ = QORMathJ;
};

class QORMathTransformation;

// An origin and three directions; the third is the normal of an annotation.
class QORMathAxis {
public:
  QORMathAxis() = default;
  explicit QORMathAxis(const QORMathPlane& plane) : plane_(plane) {}
  QORMathAxis(const QORMathPoint& origin, const QORMathVector& u, const QORMathVector& v) : plane_(origin, u, v) {}

  const QORMathPoint& GetOrigin() const { return plane_.GetOrigin(); }
  void GetDirections(QORMathVector& u, QORMathVector& v, QORMathVector& w) const;
  // The third follows from the first two.
  void SetDirections(const QORMathVector& u, const QORMathVector& v) { plane_ = {GetOrigin(), u, v}; }
  const QORMathPlane& GetPlane() const { return plane_; }
  void Transform(const QORMathTransformation& transformation);

private:
  QORMathPlane plane_;
};

// A rotation and a displacement. In a product the right factor acts first.
class QORMathTransformation {
public:
  QORMathTransformation() = default;
  explicit QORMathTransformation(const QORMathVector& translation) : vector_(translation) {}
  QORMathTransformation(const QORMathLine& axis, double angle);
  QORMathTransformation(const QORMathAxis& from, const QORMathAxis& to);

  QORMathVector operator*(const QORMathVector& v) const {
    return columns_[0] * v.x + columns_[1] * v.y + columns_[2] * v.z;
  }
  QORMathPoint operator*(const QORMathPoint& p) const { return QORMathO + *this * (p - QORMathO) + vector_; }
  QORMathPlane operator*(const QORMathPlane& plane) const;
  QORMathAxis operator*(const QORMathAxis& axis) const { return QORMathAxis(*this * axis.GetPlane()); }
  QORMathTransformation operator*(const QORMathTransformation& first) const;

  QORMathTransformation Inverse() const;
  const QORMathVector& GetVector() const { return vector_; }
  bool IsIdentity() const;
  // False for the identity, a translation and a screw. The first component of the axis that isn't 0 is positive; the
  // sense is in the angle. Tolerance 0 is the default one.
  int IsRotation(double tolerance, double& angle, QORMathLine& axis) const;

private:
  std::array<QORMathVector, 3> columns_{QORMathI, QORMathJ, QORMathK};
  QORMathVector vector_;
};

class QORMathTransformation2D {
public:
  static constexpr int Rotation = 2;

  QORMathTransformation2D() = default;
  QORMathTransformation2D(double du, double dv) : vector_(du, dv) {}
  QORMathTransformation2D(int /*Rotation*/, double angle, const QORMathPoint2D& centre);

  QORMathVector2D operator*(const QORMathVector2D& v) const { return v.Turned(angle_); }
  QORMathPoint2D operator*(const QORMathPoint2D& p) const;

private:
  double angle_ = 0;
  QORMathVector2D vector_;
};

struct QORMathSetOfPoints {
  int GetCount() const { return static_cast<int>(points.size()); }
  // From 0.
  const QORMathPoint& GetPoint(int index) const { return points.at(index); }

  std::vector<QORMathPoint> points;
};
