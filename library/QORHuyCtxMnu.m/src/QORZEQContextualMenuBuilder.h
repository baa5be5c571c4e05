#pragma once

#include "command/Menus.h"
#include "component/Handle.h"

class QORZEQMenuSelection;

// Fills the menu of an annotation in the older way, which holds while the feature switch "ZEQVJX10" is off.
class QORZEQContextualMenuBuilder {
public:
  QORZEQContextualMenuBuilder(QORBaseUnknown* owner, QORCmdContainer& menu) : owner_(owner), menu_(menu) {}
  HRESULT Build();

  // What both ways ask. All are false for null.
  static bool IsModificationAllowed(QORBaseUnknown* object);
  static bool IsViewTransferAllowed(QORBaseUnknown* object);
  static bool IsDrivenByParameters(QORBaseUnknown* object);
  // A default annotation whose surfaces the host searches; it takes no leader.
  static bool IsAutomaticDefault(QORBaseUnknown* object);

private:
  void AddForModifiable(const QORZEQMenuSelection& selection);
  void AddLeaderAndLinks(const QORZEQMenuSelection& selection);
  void AddLinkMenu(const char* name, const char* create, const char* remove, bool isLinked);

  const QORBaseUnknown_var owner_;
  QORCmdContainer& menu_;
};
