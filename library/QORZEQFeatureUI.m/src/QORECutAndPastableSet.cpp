#include <algorithm>
#include <ranges>

#include "QORZEQContainerCCP.h"
#include "QORZEQCopyRefusal.h"
#include "annotation/Set.h"
#include "component/Registration.h"
#include "services/DocumentListeners.h"

// A set goes only when every member agrees to go with it.
class QORECutAndPastableSet : public QORZEQContainerCCP, public QORZEQCopyRefusal {
public:
  QORECutAndPastableSet() : QORZEQCopyRefusal("QORZEQ.SetCantBeCopyMessage") {}

  QORListOfQORString ListExtractFormats() override { return QORListOfQORString(); }

  int BoundaryRemove(QORBoundary& boundary) override {
    for (const auto list :
         {&QORIZEQSetMembers::GetAnnotationList, &QORIZEQSetMembers::GetCaptureList, &QORIZEQSetMembers::GetViewList})
      if (!AllAgree(ItemsOf(Ask(this, list)), boundary))
        return RefuseRemoval("WarningSetUsedByWeldCantDelete", "QORZEQ.SetUsedByWeldCantDeleteTitle",
                             "QORZEQ.SetUsedByWeldCantDeleteMessage");
    if (const auto workbench = QORService<QORIXOVSetDeletion>()) workbench->SetDeletionAccepted();
    return ObjectCCP_EARLYSPEC::BoundaryRemove(boundary);
  }

private:
  // From the youngest, so that an extraction view has agreed before the view that it is built on is asked.
  static bool AllAgree(const std::vector<QORBaseUnknown_var>& members, QORBoundary& boundary) {
    return std::ranges::all_of(members | std::views::reverse, [&](QORBaseUnknown* member) {
      return boundary.Contains(member) || boundary.AskForRemoval(member);
    });
  }
};

QOR_EXTENSION(QORECutAndPastableSet, "QORZEQSet", QORICutAndPastable, QORICCPable)
