#include "annotation/Visibility.h"

#include "annotation/MemberView.h"
#include "component/Registration.h"

namespace host::zeq {

class VisibilityView : public MemberView, public QORIZEQVisibility {
public:
  bool IsShown() override { return !IsNull() && !Self().Get(Hidden); }
  HRESULT SetShown(bool shown) override { return Store(Hidden, !shown); }
};
QOR_EXTENSION(VisibilityView, "QORZEQDrawable QORZEQView", QORIZEQVisibility)

}  // namespace host::zeq
