#pragma once

// What the workbench and the library tell each other about documents.

#include "component/Events.h"
#include "component/Services.h"

// Answered by the library for the root of a document, and asked when its window is shown and before that closes.
QOR_HANDLE(QORIZEQSubscribeManager)
class QORIZEQSubscribeManager : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSubscribeManager, QORBaseUnknown, "91C7069E-B44B-0000-0280-020B48000000")
  // The document's sets follow the model, and their number format is the editor's. Fails while that is so already.
  virtual HRESULT Subscribe() = 0;
  // The sets no longer follow, and hold the format themselves again.
  virtual HRESULT Unsubscribe() = 0;
};

// The events of a document; its root publishes them.
struct QORDocEvents {
  // After a command in which a set has come or gone.
  static constexpr const char* SetsChanged = "SetsChanged";
  // Before its window closes.
  static constexpr const char* Closing = "DocumentClosing";
};

// Hears of the two events of subscribed documents. This workbench keeps nothing that they outdate, and only logs them.
QOR_HANDLE(QORIXOVDocumentWatcher)
class QORIXOVDocumentWatcher : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVDocumentWatcher, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 47};
  virtual void OnSetsChanged(QORNotification* event) = 0;
  virtual void OnClosing(QORNotification* event) = 0;
};

// Hears that a set may be deleted, and logs it.
QOR_HANDLE(QORIXOVSetDeletion)
class QORIXOVSetDeletion : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVSetDeletion, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Workbench, 48};
  virtual void SetDeletionAccepted() = 0;
};
