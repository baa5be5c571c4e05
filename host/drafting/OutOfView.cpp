#include "drafting/OutOfView.h"

#include <algorithm>

#include "drafting/DraftingStore.h"

namespace host {

OutOfView::OutOfView(const Features& drawings) {
  for (Feature* drawing : drawings)
    if (Feature* view = drawing->Father(); view && view->Erase(DrawingsOfView, drawing))
      absent_.emplace_back(drawing, view);
}

OutOfView::~OutOfView() {
  for (const auto& [drawing, view] : absent_) view->Append(DrawingsOfView, drawing);
}

void OutOfView::CallBack(const Features& drawings) {
  for (Feature* drawing : drawings) {
    const auto found = std::ranges::find(absent_, drawing, &std::pair<Feature*, Feature*>::first);
    if (found == absent_.end()) continue;
    found->second->Append(DrawingsOfView, drawing);
    absent_.erase(found);
  }
}

}  // namespace host
