/*
 * Keeps the subscriptions of documents in step with their windows and tells subscribers when the
 * number of sets has changed. A shown window subscribes its document and records its set count; a
 * closing one takes both back and renews the subscriptions of documents that share sets with it.
 * Changes are looked for whenever no command is active. The two listeners at the end only write to
 * the trace log.
 */
#include "services/DocumentListeners.h"

#include <algorithm>
#include <map>

#include "annotation/Set.h"
#include "command/Application.h"
#include "command/FrameAddin.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "drafting/NumberFormat.h"
#include "model/Feature.h"
#include "model/Journal.h"

using namespace host;

namespace {

std::vector<QORBaseUnknown_var> SetsSeenIn(QORDocument* document) {
  return ItemsOf(Ask(document, &QORIXOVDocument::GetSetList));
}

bool ShareSets(QORDocument* one, QORDocument* other) {
  // Held in a variable because the search returns an iterator into it, which is then compared with
  // its end. If either document has no sets, the answer is false.
  const std::vector<QORBaseUnknown_var> sets = SetsSeenIn(one);
  return std::ranges::find_first_of(sets, SetsSeenIn(other)) != sets.end();
}

}  // namespace

// Subscribes a document while it has a window. None of this is a change that the user could undo.
class QORDocumentSubscriptions : public QORIFrameAddin, public QOREventSubscriber {
public:
  void Follow(QORFrmLayout& layout) override {
    const auto on = [&](const char* event, void (QORDocumentSubscriptions::*react)(QORDocument&)) {
      AddCallback(&layout, event, [this, react](auto, auto, QORNotification* about, auto...) {
        // Lasts until the reaction returns, so what it changes on the way isn't journaled.
        const Journal::Pause pause;
        (this->*react)(*dynamic_cast<QORFrmWindowEvent&>(*about).window.GetEditor()->GetDocument());
      });
    };
    on(QORFrmLayout::WindowShown, &QORDocumentSubscriptions::Shown);
    on(QORFrmLayout::WindowClosing, &QORDocumentSubscriptions::Closing);
    AddCallback(QORCommandSelector::GetSelector(), QORCommandSelector::NO_ACTIVATED_COMMAND,
                [this](auto...) { TellOfChangedSets(); });
  }

private:
  // Null for a document without roots, so callers test the result before they use it.
  static QORIZEQSubscribeManager_var ManagerOf(const QORDocument& document) {
    return document.Roots().empty() ? nullptr : document.Roots().front();
  }

  // The first root is the sender, the same object that ManagerOf starts from. Without roots
  // nothing is sent.
  static void Publish(const QORDocument& document, const char* event) {
    QORNotification notification;
    if (!document.Roots().empty()) QORPublish(*document.Roots().front(), event, &notification);
  }

  void Shown(QORDocument& document) {
    // A document that is already listed keeps its old count, so a change not yet told isn't lost
    // when another window is shown.
    setCounts_.try_emplace(&document, SetsSeenIn(&document).size());
    QORNumberFormat::BringToSettings(document);
    if (const auto manager = ManagerOf(document)) manager->Subscribe();
  }

  // The sets of a part are those of its products too. Whichever document stays in memory goes on with them, and with
  // the number format that they had there.
  void Closing(QORDocument& document) {
    // The key is a plain pointer, and TellOfChangedSets would go on using it after the document is
    // gone.
    setCounts_.erase(&document);
    // Sent before anything is unsubscribed, while the listeners can still hear it.
    Publish(document, QORDocEvents::Closing);
    std::vector<QORIZEQSubscribeManager_var> staying;
    for (QORDocument* other : QORDocument::AllJournaled())
      if (other != &document && ManagerOf(*other) && ShareSets(other, &document)) staying.push_back(ManagerOf(*other));
    // If a part and a product share a set and the part closes, the product is unsubscribed, then
    // the part, and then the product is subscribed again. Subscribing last keeps the part's
    // withdrawal from taking the shared sets away from the product.
    for (QORIZEQSubscribeManager* manager : staying) manager->Unsubscribe();
    if (const auto manager = ManagerOf(document)) manager->Unsubscribe();
    for (QORIZEQSubscribeManager* manager : staying) manager->Subscribe();
  }

  void TellOfChangedSets() {
    // The new count is stored before the event goes out. Going from 2 sets to 3 is told once; the
    // next run compares 3 with 3 and stays silent.
    for (auto& [document, count] : setCounts_)
      if (const std::size_t now = SetsSeenIn(document).size(); std::exchange(count, now) != now)
        Publish(*document, QORDocEvents::SetsChanged);
  }

  std::map<QORDocument*, std::size_t> setCounts_;  // of those that have a window
};
QOR_COMPONENT(QORDocumentSubscriptions, QORIFrameAddin)

class DocumentWatcher : public QORIXOVDocumentWatcher {
public:
  void OnSetsChanged(QORNotification*) override {
    Log::Write(Log::Level::Trace, "The sets of a document have changed");
  }
  void OnClosing(QORNotification*) override { Log::Write(Log::Level::Trace, "A subscribed document closes"); }
};
QOR_SERVICE(DocumentWatcher, QORIXOVDocumentWatcher)

class SetDeletionListener : public QORIXOVSetDeletion {
public:
  void SetDeletionAccepted() override { Log::Write(Log::Level::Trace, "A set may be deleted"); }
};
QOR_SERVICE(SetDeletionListener, QORIXOVSetDeletion)
