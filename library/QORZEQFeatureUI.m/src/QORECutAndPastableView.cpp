#include <algorithm>
#include <memory>

#include "QORZEQContainerCCP.h"
#include "QORZEQCopyRefusal.h"
#include "annotation/Capture.h"
#include "annotation/View.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"

// A view goes only when nothing stays that is built on it or drawn in it.
class QORECutAndPastableView : public QORZEQContainerCCP, public QORZEQCopyRefusal {
public:
  QORECutAndPastableView() : QORZEQCopyRefusal("QORZEQ.ViewCantBeCopiedMessage") {}

  int BoundaryRemove(QORBoundary& boundary) override {
    const QORIZEQView_var view = this;
    const auto stays = [&](QORBaseUnknown* object) { return !boundary.Contains(object); };
    const std::unique_ptr<QORListValQORBaseUnknown_var> extractions(
        QORISpecAttrAccess_var(this)->ListPointingObjects(QORIZEQExtractionView::InterfaceId));
    if (std::ranges::any_of(*extractions, stays))
      return RefuseRemoval("WarningViewCompCantDelete", Title, "QORZEQ.ViewCompCantDeleteMessage");
    if (view->HoldsAnnotations(stays) || std::ranges::any_of(CurrentCapturesDrawnIn(view), stays))
      return RefuseRemoval("WarningViewNotEmptyCantDelete", Title, "QORZEQ.ViewNotEmptyCantDeleteMessage");

    for (QORBaseUnknown* support : ItemsOf(Ask(view, &QORIZEQView::GetTTRSList))) boundary.Append(support);
    return ObjectCCP_EARLYSPEC::BoundaryRemove(boundary);
  }

private:
  static constexpr const char* Title = "QORZEQ.ViewCantDeleteTitle";

  static std::vector<QORBaseUnknown_var> CurrentCapturesDrawnIn(const QORIZEQView_var& view) {
    auto captures = ItemsOf(Ask(Ask(view, &QORIZEQView::GetSet), &QORIXOVSet::GetCaptureList));
    std::erase_if(captures, [&](const QORIXOVCapture_var capture) {
      int current = 0;
      capture->GetCurrentState(&current);
      return !current || Ask(capture, &QORIZEQDrawable::GetView) != view;
    });
    return captures;
  }
};

QOR_EXTENSION(QORECutAndPastableView, "QORZEQView", QORICutAndPastable, QORICCPable)
