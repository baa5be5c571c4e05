#pragma once

#include <optional>
#include <vector>

#include "command/SelectMove.h"
#include "model/Path.h"

namespace host {

// While no command runs, the object selected last shows its handles and carries the 3D compass, if the library allows
// it to be moved.
class Compass : public QORI3DCustomHandleManager {
public:
  // For the engine. False when the handles were where they belong.
  bool FollowSelection();

  // In the space of the product shown; nothing when the compass stands on nothing.
  std::optional<QORMathAxis> GetAxis() const;
  // One drag, as one undo step, through these totals since its start. False when the object followed none of them.
  bool Drag(const char* title, const std::vector<QORMathTransformation>& totals);

  HRESULT Register(QORBaseUnknown* handle) override;

private:
  // The handles are made anew whenever one of these changes.
  struct Situation {
    bool operator==(const Situation&) const = default;

    QORPathElement selected;
    QORPathElement context;
    bool rotates = false;
    std::size_t undoSteps = 0;
  };

  static Situation Present();
  void Activate();
  void Deactivate();
  void HearPressesPassedOn();

  Situation situation_;
  QORISelectMove3D_var moved_;
  QORI3DCustomHandle_var customHandle_;
  bool hearsPresses_ = false;
};

Compass& TheCompass();

}  // namespace host
