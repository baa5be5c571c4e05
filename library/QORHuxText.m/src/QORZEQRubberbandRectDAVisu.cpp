/*
 * Builds the 3D rep of the rubber band from its present corners, look and highlight mode. Nothing
 * is kept between builds.
 */
#include "QORZEQRubberbandRectDA.h"
#include "component/Registration.h"
#include "visual/GeoVisu.h"

// Draws the rubber band: four lines in its plane.
class QORZEQRubberbandRectDAVisu : public QORExtIVisu {
protected:
  QOR3DRep_var BuildRep() override { return BuildRectangleRep(); }

private:
  QOR3DRep_var BuildRectangleRep() const {
    const auto& band = dynamic_cast<const QORZEQRubberbandRectDA&>(*GetImpl());
    const auto sides = QORNew<QOR2DBagRep>();
    // An undefined band gives an empty bag, still wrapped in the plane.
    for (std::size_t side = 0; band.IsDefined() && side < band.GetCorners().size(); ++side)
      sides->AddChild(Side(band, side));
    return QORNew<QOR2DTo3DRep>(sides, band.GetPlane());
  }

  static QOR2DRep_var Side(const QORZEQRubberbandRectDA& band, std::size_t side) {
    const auto& corners = band.GetCorners();
    const auto [color, lineType, thickness] = band.GetLook();
    // The modulo closes the outline: with four corners, side 3 runs from corner 3 back to corner
    // 0.
    const QOR2DRep_var line = QORNew<QOR2DLineRep>(corners[side], corners[(side + 1) % corners.size()]);
    // Values past the limit get a substitute: color 300 becomes 253, line type 64 becomes 1.
    line->Attributes().Set(QORGraphicAttributes::Color, color < 256 ? color : 253);
    line->Attributes().Set(QORGraphicAttributes::LineType, lineType < 64 ? lineType : 1);
    line->Attributes().Set(QORGraphicAttributes::Thickness, thickness < 56 ? thickness : 1);
    line->SetHighlight(band.GetHighlightMode());
    return line;
  }
};

QOR_EXTENSION(QORZEQRubberbandRectDAVisu, "QORZEQRubberbandRectDA", QORI3DGeoVisu)
