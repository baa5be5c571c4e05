/*
 * Works out what pictures look like as data: packed look attributes, outlines and the size of
 * images. Bounding boxes rest on the outlines, so a new kind of 2D picture needs only its own
 * `GetOutline`.
 */
#include "visual/Pictures.h"

#include <algorithm>

#include "component/Catalogues.h"
#include "component/Text.h"

namespace {

// For `Thickness`, 6 bits from bit 12, this is 63 << 12, or 0x3F000.
std::uint32_t MaskOf(QORGraphicAttributes::Field field) { return ((1u << field.bits) - 1) << field.lowestBit; }

}  // namespace

unsigned QORGraphicAttributes::Get(Field field) const { return (word & MaskOf(field)) >> field.lowestBit; }

void QORGraphicAttributes::Set(Field field, unsigned value) {
  // Clears the field, then masks the shifted value so that it can't spill into its neighbours. A
  // value too wide loses its upper bits: 70 in 6 bits is stored as 6.
  word = (word & ~MaskOf(field)) | (value << field.lowestBit & MaskOf(field));
}

void QOR2DRep::GetBoundingElement(double& xmin, double& xmax, double& ymin, double& ymax) const {
  std::vector<QORMathPoint2D> outline = GetOutline();
  // `minmax` needs at least one element; a default point stands in for an empty outline.
  if (outline.empty()) outline.emplace_back();
  const auto [left, right] = std::ranges::minmax(outline, {}, &QORMathPoint2D::x);
  const auto [bottom, top] = std::ranges::minmax(outline, {}, &QORMathPoint2D::y);
  xmin = left.x;
  xmax = right.x;
  ymin = bottom.y;
  ymax = top.y;
}

std::vector<QORMathPoint> QOR2DTo3DRep::GetOutline() const {
  std::vector<QORMathPoint> outline;
  for (const QORMathPoint2D& point : flat_->GetOutline()) outline.push_back(plane_.To3D(point));
  return outline;
}

std::optional<QORPixelImage> ReadBMPPixelImage(const char* name) {
  // A missing text becomes an empty one, which fails the test for two parts.
  const std::vector<std::string> size = host::Split(host::FindText("QORPixelImages", name).value_or("").Utf8(), " x");
  if (size.size() != 2) return std::nullopt;
  const auto pixels = [](const std::string& text) {
    // What isn't a number counts as 1, and sizes are held within 1 to 4096, so an image always has
    // an extent.
    return static_cast<int>(std::clamp(host::ParseNumber(text).value_or(1), 1.0, 4096.0));
  };
  return QORPixelImage{name, pixels(size[0]), pixels(size[1])};
}

std::vector<QORMathPoint2D> QOR2DImagePixelRep::GetOutline() const {
  // Two opposite corners, scaled after the offset is added: offset -8, width 16 and scale 0.5
  // reach from -4 to 4.
  return {{offsetX_ * image.scaleX, offsetY_ * image.scaleY},
          {(offsetX_ + image.width) * image.scaleX, (offsetY_ + image.height) * image.scaleY}};
}
