#pragma once

#include "annotation/View.h"
#include "command/Behaviours.h"

// The contextual menu of a view.
class QOREContextualMenuView : public QORExtIContextualMenu {
public:
  QOREContextualMenuView();
  HRESULT GetContextualMenu(QORCmdContainer*& menu) override;

  // Whether the object stands in a set that allows its members to be inverted, linked anew and reordered.
  static bool GetFatherSetFlag(QORBaseUnknown* object);

protected:
  explicit QOREContextualMenuView(std::initializer_list<const char*> entries);
  // Of the entries that all views have. Fails when that for the inversion is missing.
  HRESULT UpdateAvailability();

private:
  // False when the entry or its header is missing.
  bool MakeAvailableIf(const char* entry, bool (*applies)(QORIZEQView*));
  void SetPresent(const char* entry, bool present);
};
