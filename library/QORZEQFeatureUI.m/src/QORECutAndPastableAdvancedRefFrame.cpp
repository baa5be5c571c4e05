#include "QORECutAndPastableAdapt.h"
#include "component/Registration.h"
#include "services/UIResources.h"

// A pasted reference frame needs no destination: its datums give it its support.
class QORECutAndPastableAdvancedRefFrame : public QORECutAndPastableAdapt, public QORICutAndPastableAdvanced {
public:
  int AdvancedUpdate(Map& map, Destinations destinations) override {
    const int result = ObjectCCP_EARLYSPEC::Update(map, destinations);
    if (AppendToActiveSet())
      AttachToSet();
    else
      QORZEQDisplayError::Display();
    return result;
  }
};

QOR_EXTENSION(QORECutAndPastableAdvancedRefFrame, "QORZEQReferenceFrame", QORICutAndPastableAdvanced)
