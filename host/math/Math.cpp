#include "math/Math.h"

#include <algorithm>

namespace {

constexpr QORTolerance Tolerance = QORGetDefaultTolerance();

double AboveMinusPi(double angle) { return angle <= -QORPI + QOREpsg ? QORPI : angle; }

QORMathVector WithPositiveLead(const QORMathVector& v) {
  const double lead = std::abs(v.x) > Tolerance.angle ? v.x : std::abs(v.y) > Tolerance.angle ? v.y : v.z;
  return lead < 0 ? -v : v;
}

}  // namespace

QORMathVector QORMathVector::Orthogonal() const {
  const QORMathVector unit = Normalized();
  const QORMathVector start = std::abs(unit.x) > 0.9 ? QORMathJ : QORMathI;
  return (start - unit * (start * unit)).Normalized();
}

double QORMathVector::GetAngleTo(const QORMathVector& other) const {
  if (Norm() <= QOREpsg || other.Norm() <= QOREpsg) return 0;
  return std::atan2((*this ^ other).Norm(), *this * other);
}

double QORMathVector::GetAngleTo(const QORMathVector& other, const QORMathVector& reference) const {
  return AboveMinusPi((*this ^ other) * reference < 0 ? -GetAngleTo(other) : GetAngleTo(other));
}

int QORMathVector::IsParallel(const QORMathVector& other) const {
  return (Normalized() ^ other.Normalized()).Norm() <= Tolerance.angle;
}

int QORMathVector::IsOrthogonal(const QORMathVector& other) const {
  return std::abs(Normalized() * other.Normalized()) <= Tolerance.angle;
}

QORMathVector2D QORMathVector2D::Turned(double angle) const {
  if (angle == QORPI / 2) return {-y, x};  // asked far more often than all others
  return {x * std::cos(angle) - y * std::sin(angle), x * std::sin(angle) + y * std::cos(angle)};
}

double QORMathVector2D::GetAngleTo(const QORMathVector2D& other) const {
  return QORMathVector(x, y, 0).GetAngleTo({other.x, other.y, 0}, QORMathK);
}

QORMathPlane::QORMathPlane(const QORMathPoint& origin, const QORMathVector& u, const QORMathVector& v)
    : origin_(origin), u_(QORMathDirection(u)), v_((v - u_ * (v * u_)).Normalized()) {
  if (v_.Norm() == 0) v_ = u_.Orthogonal();
}

QORMathPlane::QORMathPlane(const QORMathPoint& origin, const QORMathVector& normal)
    : QORMathPlane(origin, normal.Orthogonal(), normal ^ normal.Orthogonal()) {}

int QORMathPlane::Set(const QORMathPoint& a, const QORMathPoint& b, const QORMathPoint& c) {
  if (a.DistanceTo(b) <= Tolerance.distance || QORMathLine(a, b).DistanceTo(c) <= Tolerance.distance) return 0;
  *this = {a, b - a, c - a};
  return 1;
}

void QORMathPlane::GetDirections(QORMathVector& u, QORMathVector& v) const {
  u = u_;
  v = v_;
}

QORMathPlane QORMathPlane::AtDepth(double depth) const {
  QORMathPlane moved = *this;
  moved.origin_ = origin_ + GetNormal() * depth;
  return moved;
}

int QORMathPlane::Intersect(const QORMathLine& line, QORMathPoint& point) const {
  if (line.GetDirection().IsOrthogonal(GetNormal())) return 0;
  point = line.GetPoint(-DepthOf(line.GetOrigin()) / (line.GetDirection() * GetNormal()));
  return 1;
}

int QORMathPlane::Intersect(const QORMathPlane& plane, QORMathLine& line) const {
  if (GetNormal().IsParallel(plane.GetNormal())) return DistanceTo(plane.origin_) <= Tolerance.distance ? 2 : 0;
  const QORMathVector along = GetNormal() ^ plane.GetNormal();
  const QORMathVector across = along ^ GetNormal();
  line = {origin_ - across * (plane.DepthOf(origin_) / (across * plane.GetNormal())), along};
  return 1;
}

void QORMathAxis::GetDirections(QORMathVector& u, QORMathVector& v, QORMathVector& w) const {
  plane_.GetDirections(u, v);
  w = plane_.GetNormal();
}

void QORMathAxis::Transform(const QORMathTransformation& transformation) { plane_ = transformation * plane_; }

QORMathTransformation::QORMathTransformation(const QORMathLine& axis, double angle) {
  const QORMathVector& n = axis.GetDirection();
  for (QORMathVector& column : columns_)
    column = column * std::cos(angle) + (n ^ column) * std::sin(angle) + n * (n * column * (1 - std::cos(angle)));
  vector_ = axis.GetOrigin() - *this * axis.GetOrigin();
}

QORMathTransformation::QORMathTransformation(const QORMathAxis& from, const QORMathAxis& to) {
  const auto placing = [](const QORMathAxis& axis) {
    QORMathTransformation placed(axis.GetOrigin() - QORMathO);
    axis.GetDirections(placed.columns_[0], placed.columns_[1], placed.columns_[2]);
    return placed;
  };
  *this = placing(to) * placing(from).Inverse();
}

QORMathPlane QORMathTransformation::operator*(const QORMathPlane& plane) const {
  return {*this * plane.GetOrigin(), *this * plane.GetFirstDirection(), *this * plane.GetSecondDirection()};
}

QORMathTransformation QORMathTransformation::operator*(const QORMathTransformation& first) const {
  QORMathTransformation product(*this * first.vector_ + vector_);
  for (int i = 0; i < 3; ++i) product.columns_[i] = *this * first.columns_[i];
  return product;
}

QORMathTransformation QORMathTransformation::Inverse() const {
  const auto& [a, b, c] = columns_;
  QORMathTransformation inverse;
  inverse.columns_ = {{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}}};
  inverse.vector_ = -(inverse * vector_);
  return inverse;
}

bool QORMathTransformation::IsIdentity() const {
  return (columns_[0] - QORMathI).Norm() <= Tolerance.angle && (columns_[1] - QORMathJ).Norm() <= Tolerance.angle &&
         vector_.Norm() <= QORFunctionEpsg();
}

int QORMathTransformation::IsRotation(double tolerance, double& angle, QORMathLine& axis) const {
  // What the rotation moves, it moves across the axis: two such moves give its direction, also for a half turn.
  const QORMathVector a = columns_[0] - QORMathI, b = columns_[1] - QORMathJ, c = columns_[2] - QORMathK;
  const double largestMove = std::max({a.Norm(), b.Norm(), c.Norm()});
  if (largestMove <= Tolerance.angle) return 0;
  const QORMathVector normal = std::ranges::max({a ^ b, b ^ c, c ^ a}, {}, &QORMathVector::SquareNorm);
  const QORMathVector direction = WithPositiveLead(normal * (1 / normal.Norm()));
  if (std::abs(vector_ * direction) > (tolerance > 0 ? tolerance : Tolerance.distance)) return 0;

  const QORMathVector across = direction.Orthogonal();
  angle = across.GetAngleTo(*this * across, direction);
  axis = {QORMathO + (vector_ + (direction ^ vector_) * (1 / std::tan(angle / 2))) * 0.5, direction};
  return 1;
}

QORMathTransformation2D::QORMathTransformation2D(int, double angle, const QORMathPoint2D& centre) : angle_(angle) {
  vector_ = centre - *this * centre;
}

QORMathPoint2D QORMathTransformation2D::operator*(const QORMathPoint2D& p) const {
  return QORMathPoint2D() + *this * (p - QORMathPoint2D()) + vector_;
}
