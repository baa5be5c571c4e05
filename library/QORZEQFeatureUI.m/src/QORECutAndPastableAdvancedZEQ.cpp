#include <algorithm>

#include "QORIZEQPowerCopiedDimension.h"
#include "QORZEQLateTypes.h"
#include "annotation/Dimensions.h"
#include "component/Registration.h"
#include "model/CutAndPaste.h"
#include "services/LeaderServices.h"

// The second pass of a paste with geometry: by now that is in place, and the annotations can be tied to it.
class QORECutAndPastableAdvancedZEQ : public QORICutAndPastableAdvanced {
public:
  int AdvancedUpdate(QORBaseUnknown_Associations& map, QORICutAndPastable::Destinations destinations) override {
    const QORIIdentifyContext_var context = QORISpecObject_var(this)->GetFeatContainer();
    if (context->GetMode() != QORIIdentifyContext::WithGeometry) return 0;
    const int result = QORICutAndPastable_var(this)->Update(map, destinations);
    if (const QORIZEQPowerCopiedDimension_var dimension = this) dimension->Complete(false);
    RelinkDisplayingAnnotations(map, destinations);
    return result;
  }

private:
  using Map = QORBaseUnknown_Associations;

  // Annotations that show this dimension, and nothing else, hold on it as their sources do on its source.
  void RelinkDisplayingAnnotations(Map& map, QORICutAndPastable::Destinations destinations) {
    if (!Is<QORIZEQAdvDim>(this)) return;
    for (QORBaseUnknown* owner : ItemsOf(Ask(map.WasAssociatedTo(this), &QORIZEQDisplayList::GetDisplayList))) {
      const QORICutAndPastable_var copy = map.IsAssociatedTo(owner);
      if (!copy || ItemsOf(Ask(owner, &QORIZEQDisplayList::GetDisplayList)).size() != 1) continue;
      copy->Update(map, destinations);
      RelinkAnnotationLinks(owner, QORIZEQ_var(copy), map);
    }
  }

  static void RelinkAnnotationLinks(QORBaseUnknown* source, QORIZEQ* copy, const Map& map) {
    const auto links = QORService<QORIZEQLinkServices>();
    if (!links) return;
    if (const Hold hold{Ask(source, &QORIDrwAnnotation::GetOrientationLink), map}; hold.master)
      links->LinkElement(
          copy,
          {.anchor = hold.anchor, .master = hold.master, .sort = QORIZEQLinkServices::Orientation, .update = false});
    if (const Hold hold{Ask(source, &QORIDrwAnnotation::GetPositionLink), map}; hold.master)
      links->LinkElement(copy, {.anchor = hold.anchor, .master = hold.master, .update = false});

    QORListValQORBaseUnknown_var sourceLeaders, leaders;
    links->ListLeaders(QORIDrwEltWithLeader_var(source), sourceLeaders);
    links->ListLeaders(QORIDrwEltWithLeader_var(copy), leaders);
    for (int each = 1; each <= std::min(sourceLeaders.Size(), leaders.Size()); ++each) {
      const QORIDrwAssociativeLink_var link = Ask(sourceLeaders[each], &QORIDrwLeader::GetLink);
      if (const Hold hold{link, map}; hold.master)
        links->LinkLeader(copy, {.leader = QORIDftLeader_var(leaders[each]),
                                 .anchor = hold.anchor,
                                 .master = hold.master,
                                 .sort = Is<QORIDrwAssociativeOrientation>(link) ? QORIZEQLinkServices::Orientation
                                                                                 : QORIZEQLinkServices::Position});
    }
  }

  // Where a link of the source holds, among the copied annotations. Links on geometry are in place already.
  struct Hold {
    Hold(const QORIDrwAssociativeLink_var& link, const Map& map)
        : master(QORIZEQ_var(map.IsAssociatedTo(Ask(link, &QORIDrwAssociativeLink::GetTarget)))) {
      if (link) link->GetAnchor(&anchor);
    }
    QORIDrwMarkupable_var master;
    int anchor = QORAnchorOwnPoint;
  };
};

// A restricted area isn't drawn, but it travels with its geometry as well.
QOR_EXTENSION(QORECutAndPastableAdvancedZEQ, QOR_LABELS " " QOR_DIMENSIONS " QORZEQRestrictedArea",
              QORICutAndPastableAdvanced)
