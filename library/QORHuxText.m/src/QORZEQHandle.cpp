/*
 * Builds the picture of a handle from its kind. BuildHandlePicture gets a symbol or an image from
 * PictureOf and puts it into a 2D bag, which the constructor wraps into the 3D representation that
 * the base class takes. Size and zooming come from the user's options, read anew for each picture.
 */
#include "QORZEQHandle.h"

#include <initializer_list>

#include "component/Registration.h"
#include "services/Options.h"

namespace {

constexpr const char* Anchor = "S_DrwAnchor";
constexpr const char* XTranslation = "S_DrwXTranslation";
constexpr const char* YTranslation = "S_DrwYTranslation";
constexpr unsigned HighestPriority = 15;

// Pictures as the user's options want them.
class Painter {
public:
  QOR2DRep_var Symbol(QOR2DSymbolRep::Type type, double factor = 1) const {
    return QORNew<QOR2DSymbolRep>(type, size_ * factor, zooms_);
  }

  QOR2DRep_var ColoredSymbol(QOR2DSymbolRep::Type type, std::uint32_t rgba, double factor = 1) const {
    const QOR2DRep_var symbol = Symbol(type, factor);
    symbol->Attributes() = {0xFF040400, rgba};
    return symbol;
  }

  // The first of them that the installation has, centred.
  QOR2DRep_var Image(std::initializer_list<const char*> names) const {
    // The order is the order of preference: the X translation falls back to the Y image, then to
    // the anchor. Null if none can be read.
    for (const char* name : names) {
      std::optional<QORPixelImage> image = ReadBMPPixelImage(name);
      if (!image) continue;
      if (zooms_) {
        // Zooming fits the image to the symbol size: a width of 32 at size 2.0 gives a scale of
        // 0.0625. Otherwise the scale stays as it was read.
        image->scaleX = size_ / image->width;
        image->scaleY = size_ / image->height;
      }
      return QORNew<QOR2DImagePixelRep>(*image, -image->width / 2, -image->height / 2, zooms_);
    }
    return nullptr;
  }

private:
  const double size_ = QOROption(&QORIZEQEditorUIXOVInfraSettingAtt::GetSymbolSize, 2.0);
  const bool zooms_ = QOROption(&QORIZEQEditorUIXOVInfraSettingAtt::GetSymbolOption, 1);
};

QOR2DRep_var PictureOf(QORZEQHandle::PictureKind kind) {
  const Painter painter;
  switch (kind) {
    case QORZEQHandle::PlainSymbol: return painter.Symbol(QOR2DSymbolRep::Plain);
    case QORZEQHandle::GreenSymbol: return painter.ColoredSymbol(QOR2DSymbolRep::Green, 0x00FF00FF);
    case QORZEQHandle::LargeYellowSymbol:
      return painter.ColoredSymbol(QOR2DSymbolRep::Yellow, 0xFFFF00FF, std::numbers::sqrt2);
    case QORZEQHandle::RedSymbol: return painter.ColoredSymbol(QOR2DSymbolRep::Red, 0xFF0000FF);
    case QORZEQHandle::AnchorImage: return painter.Image({Anchor});
    case QORZEQHandle::XTranslationImage: return painter.Image({XTranslation, YTranslation, Anchor});
    case QORZEQHandle::YTranslationImage: return painter.Image({YTranslation, Anchor});
    // Invisible ends up here, as does any value outside the list.
    default: return nullptr;
  }
}

}  // namespace

QORZEQHandle::QORZEQHandle(QORCommand* father, const char* name, ManipulationStyle style, PictureKind kind)
    : QORZEQHandle(father, name, style, QORNew<QOR2DTo3DRep>(BuildHandlePicture(kind)).Get()) {
  // Set in this constructor alone, so a representation that the maker hands in keeps its own
  // priority.
  GetRep()->Attributes().Set(QORGraphicAttributes::Priority, HighestPriority);
}

QOR2DBagRep_var QORZEQHandle::BuildHandlePicture(PictureKind kind) {
  const auto bag = QORNew<QOR2DBagRep>();
  bag->AddChild(PictureOf(kind));
  return bag;
}

QOR_CLASS(QORZEQHandle, QOR3DVisuHandle)
