#pragma once

// Pictures are trees of data, never pixels. They are counted: whoever shows or keeps one holds a handle.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "component/Handle.h"
#include "component/Weak.h"
#include "math/Math.h"

// The look of a picture: a word of packed fields, and a colour written 0xRRGGBBAA.
struct QORGraphicAttributes {
  struct Field {
    int lowestBit;
    int bits;
  };
  static constexpr Field Color{24, 8}, LineType{18, 6}, Thickness{12, 6}, Priority{8, 4};

  unsigned Get(Field field) const;
  void Set(Field field, unsigned value);

  std::uint32_t word = 0;
  std::uint32_t rgba = 0;
};

QOR_HANDLE(QORRep)
class QORRep : public virtual QORBaseUnknown {
public:
  QORGraphicAttributes& Attributes() { return attributes_; }
  // A matter of pixels.
  void SetHighlight(int /*mode*/) {}

private:
  QORGraphicAttributes attributes_;
};

QOR_HANDLE(QOR2DRep)
class QOR2DRep : public QORRep {
public:
  // Points that enclose what it draws.
  virtual std::vector<QORMathPoint2D> GetOutline() const = 0;
  // All 0 for an empty picture.
  void GetBoundingElement(double& xmin, double& xmax, double& ymin, double& ymax) const;
};

QOR_HANDLE(QOR3DRep)
class QOR3DRep : public QORRep {
public:
  virtual std::vector<QORMathPoint> GetOutline() const = 0;
  // The object whose own picture this is, or null.
  QORBaseUnknown* GetPictured() const { return pictured_; }
  void SetPictured(QORBaseUnknown* object) { pictured_ = object; }

private:
  QORBaseUnknown_WR pictured_;
};

// Pictures of one kind as one, placed by a transformation.
template <class Rep, class Matrix>
class QORBagRep : public Rep {
public:
  // An empty handle adds nothing.
  void AddChild(QORHandle<Rep> child) {
    if (child) children_.push_back(std::move(child));
  }
  void RemoveChildren() { children_.clear(); }
  const std::vector<QORHandle<Rep>>& GetChildren() const { return children_; }
  void SetMatrix(const Matrix& matrix) { matrix_ = matrix; }

  auto GetOutline() const -> decltype(std::declval<Rep>().GetOutline()) override {
    decltype(GetOutline()) outline;
    for (const QORHandle<Rep>& child : children_)
      for (const auto& point : child->GetOutline()) outline.push_back(matrix_ * point);
    return outline;
  }

private:
  std::vector<QORHandle<Rep>> children_;
  Matrix matrix_;
};

QOR_HANDLE(QOR2DBagRep)
class QOR2DBagRep : public QORBagRep<QOR2DRep, QORMathTransformation2D> {};

QOR_HANDLE(QOR3DBagRep)
class QOR3DBagRep : public QORBagRep<QOR3DRep, QORMathTransformation> {};

// A 2D picture in a plane of space.
class QOR2DTo3DRep : public QOR3DRep {
public:
  explicit QOR2DTo3DRep(QOR2DRep_var flat, const QORMathPlane& plane = {}) : flat_(std::move(flat)), plane_(plane) {}
  QOR2DRep* Get2DRep() const { return flat_; }
  std::vector<QORMathPoint> GetOutline() const override;

private:
  QOR2DRep_var flat_;
  QORMathPlane plane_;
};

class QOR3DPointsRep : public QOR3DRep {
public:
  explicit QOR3DPointsRep(std::vector<QORMathPoint> points) : points_(std::move(points)) {}
  std::vector<QORMathPoint> GetOutline() const override { return points_; }

private:
  std::vector<QORMathPoint> points_;
};

class QOR2DLineRep : public QOR2DRep {
public:
  QOR2DLineRep(const QORMathPoint2D& from, const QORMathPoint2D& to) : from_(from), to_(to) {}
  std::vector<QORMathPoint2D> GetOutline() const override { return {from_, to_}; }

private:
  QORMathPoint2D from_, to_;
};

// Along the first direction, centred on the origin.
class QORDrwDoubleArrowRep : public QOR2DLineRep {
public:
  explicit QORDrwDoubleArrowRep(double length) : QOR2DLineRep({-length / 2, 0}, {length / 2, 0}) {}
};

// A square marker, centred on the origin.
class QOR2DSymbolRep : public QOR2DRep {
public:
  enum Type { Anchor = 18, Plain = 26, Yellow = 27, Green = 28, Red = 29 };

  // With `zooms` its size is a length of the model, without one of the screen.
  QOR2DSymbolRep(Type type, double size, bool zooms) : type(type), size(size), zooms(zooms) {}
  std::vector<QORMathPoint2D> GetOutline() const override { return {{-size / 2, -size / 2}, {size / 2, size / 2}}; }

  const Type type;
  const double size;
  const bool zooms;
};

struct QORPixelImage {
  std::string name;
  int width = 0, height = 0;
  double scaleX = 1, scaleY = 1;
};
// Nothing when the installation has no image of that name.
std::optional<QORPixelImage> ReadBMPPixelImage(const char* name);

// An image whose lower left corner lies an offset, in pixels, from the origin.
class QOR2DImagePixelRep : public QOR2DRep {
public:
  QOR2DImagePixelRep(QORPixelImage image, int offsetX, int offsetY, bool zooms)
      : image(std::move(image)), zooms(zooms), offsetX_(offsetX), offsetY_(offsetY) {}
  std::vector<QORMathPoint2D> GetOutline() const override;

  const QORPixelImage image;
  const bool zooms;

private:
  int offsetX_, offsetY_;
};
