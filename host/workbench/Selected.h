#pragma once

// For the small commands behind the entries of contextual menus.

#include "command/Command.h"
#include "command/Decline.h"
#include "model/Feature.h"

namespace host {

// What is selected in the command's editor, in order; each once, through however many instances it was picked.
Features SelectedFeatures(const QORCommand& command, const LateType& type = FeatureType);
// The selected annotations that may be modified, have the drawing of a dimension, and suit. Without any, the user is
// told what to select.
Features SelectedDimensions(QORCommand& command, const std::function<bool(Feature*)>& suits = nullptr);

// Does its work at once, and is over.
class OneShotCommand : public QORCommand {
public:
  int Activate(QORCommand*, QORNotification*) override {
    Run();
    Feature::UpdateChanged();
    return 0;
  }

private:
  virtual void Run() = 0;
};

}  // namespace host
