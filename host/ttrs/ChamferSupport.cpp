/*
 * Finds the two faces beside a chamfer face through its edges, and joins all three in one derived
 * TTRS.
 */
#include "ttrs/ChamferSupport.h"

#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {

Feature* ChamferAround(Feature& ttrs) {
  // Lost geometry must be ruled out before the referent's first element is read below.
  if (ttrs.Get(ttrs::Composite) || HasLostGeometry(ttrs)) return nullptr;
  const Referent referent = Referent::Of(*RGEsOf(ttrs).front());
  const Feature& face = *referent.elements.front();
  if (face.Get(element::MadeAs) != Modelling::Chamfer) return nullptr;

  Features components{&ttrs};
  for (const Feature* edge : EdgesOf(face)) {
    // The edge of a hole that is drilled into it.
    if (edge->Get(element::Maker) != face.Get(element::Maker)) continue;
    // Faces of the same maker are passed over, so another face of this chamfer is no neighbour.
    for (Feature* beside : edge->Items(element::Faces))
      if (beside->Get(element::Maker) != face.Get(element::Maker))
        components.push_back(&ElementIn(referent.instance, *beside));
  }
  // Three means the chamfer and exactly two neighbours; with one or three neighbours there is no
  // answer.
  return components.size() == 3 ? FindOrMakeTTRS(*ttrs.Document(), components, QORKindDerived) : nullptr;
}

}  // namespace host
