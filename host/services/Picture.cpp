#include "services/Picture.h"

#include "component/Registration.h"
#include "visual/GeoVisu.h"

class AnnotationPicture : public QORIZEQPicture {
public:
  QOR2DRep_var BuildRepresentation(QORIZEQ* annotation) override {
    return Ask(annotation, &QORI2DGeoVisu::Get2DRepresentation);
  }
};
QOR_SERVICE(AnnotationPicture, QORIZEQPicture)
