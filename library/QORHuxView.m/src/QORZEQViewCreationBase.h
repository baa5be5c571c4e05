#pragma once

#include "annotation/View.h"
#include "services/CreationBase.h"
#include "services/TTRSAgent.h"

// Base of the commands that make a view on a planar element which the user picks.
class QORZEQViewCreationBase : public QORZEQCmdCreationBase {
protected:
  explicit QORZEQViewCreationBase(int kind) : kind_(kind) {}

  // Makes `MainState`, whose pick creates the view and leads to `next`; null ends the command.
  void BuildCreationGraph(QORDialogState* next, QORDiaAction creation);
  // When no view can be made, the command is broken off and leaves nothing behind.
  bool CreateView();

  QORBaseUnknown_var GetFeatureToUpdate() override { return view_; }
  QORIXOVSet_var GetSetOfFeatureToUpdate() override { return Set; }

private:
  bool IsPlanarElement(QORPathElementAgent* agent);
  QORITTRSList_var SupportsToKeep();
  QORIZEQView_var CreateViewOnPick();

  int kind_;
  QORIZEQView_var view_;
};
