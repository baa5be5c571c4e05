/*
 * Switches the links and associative display of a document's sets and annotations on and off, and
 * carries the number format between the sets and the settings. Subscribing moves a stored format
 * into the settings and leaves 0 in its place; unsubscribing writes the document's format back
 * wherever that 0 stands. The first successful subscription also attaches the document callbacks,
 * which redisplay the sets when they change and pass events to the watcher. Two flags keep apart
 * whether the sets are live and whether the callbacks exist.
 */
#include "annotation/Set.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "drafting/Drawing.h"
#include "drafting/NumberFormat.h"
#include "model/FeatureInterfaces.h"
#include "services/DocumentListeners.h"
#include "visual/ViewerToolbox.h"

namespace {

// Nothing when the set has no such property; 0 when that holds no format.
std::optional<unsigned> StoredFormatOf(const QORIProperty_var& set) {
  // The property may come back in more than one numeric type, hence the visit that casts whichever
  // it holds.
  CORBAAny value;
  if (!set || FAILED(set->GetProperty(value, QORNumberFormat::SetProperty))) return std::nullopt;
  return std::visit([](auto number) { return static_cast<unsigned>(number); }, value);
}

void MoveFormatIntoSettings(const QORIProperty_var& set) {
  const unsigned stored = StoredFormatOf(set).value_or(0);
  // The stored format is cleared only after the settings have taken it; otherwise a failed write
  // would lose it. A missing property counts as 0 here and is left alone.
  if (stored && QORNumberFormat::Decode(stored).WriteToSettings()) set->SetProperty(QORNumberFormat::SetProperty, 0u);
}

void StoreFormat(const QORIProperty_var& set, const QORNumberFormat& format) {
  // A missing property is not equal to 0, so none is created, and a format that never reached the
  // settings is not overwritten.
  if (StoredFormatOf(set) == 0u) set->SetProperty(QORNumberFormat::SetProperty, format.Encode());
}

QORViewer* ViewerShowing(QORDocument* document) {
  const QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout();
  QORViewer* viewer = nullptr;
  // The loop doesn't stop at a match, so with several windows on the document the last one
  // supplies the viewer.
  for (QORFrmWindow* window : layout ? layout->GetWindowList() : QORListPtrQORFrmWindow())
    if (window->IsAKindOf("QORFrmNavigGraphicWindow") && window->GetEditor()->GetDocument() == document)
      viewer = window->GetViewer();
  return viewer;
}

void SwitchFollowing(QORBaseUnknown* setOrAnnotation, bool follows) {
  if (const QORIZEQSubscriber_var links = setOrAnnotation) follows ? links->Subscribe() : links->Unsubscribe();
  if (const QORIZEQAssociativeVisu_var visu = setOrAnnotation) visu->SetMode(follows);
}

std::vector<QORBaseUnknown_var> AnnotationsOfSet(QORBaseUnknown* set) {
  return ItemsOf(Ask(set, &QORIXOVSet::GetAnnotationList));
}

void SubscribeSet(QORBaseUnknown* set, QORViewer* viewer) {
  SwitchFollowing(set, true);
  const std::vector<QORBaseUnknown_var> annotations = AnnotationsOfSet(set);
  for (QORBaseUnknown* annotation : annotations) {
    SwitchFollowing(annotation, true);
    if (viewer) QORHuyViewerToolbox::ApplyThicknessAndLinetypesOnViewer(annotation, viewer);
  }
  // A set without annotations gets the line display itself, as there is nothing in it to apply
  // this to.
  if (viewer && annotations.empty()) QORHuyViewerToolbox::ApplyThicknessAndLinetypesOnViewer(set, viewer);
  MoveFormatIntoSettings(set);
}

}  // namespace

// Brings the sets of a document to life while it is shown. Of several number formats the last set's wins.
class QOREZEQSubscribeManager : public QORIZEQSubscribeManager, public QOREventSubscriber {
public:
  HRESULT Subscribe() override {
    // A second call fails until Unsubscribe or the loss of the last set clears the flag.
    if (subscribed_ || !Is<QORIXOVDocument>(Document())) return E_FAIL;
    QORViewer* viewer = QORGetEnv("XOV_DISABLE_LINETYPE_THICKNESS") ? nullptr : ViewerShowing(Document());
    for (QORBaseUnknown* set : ItemsOf(Sets())) SubscribeSet(set, viewer);
    // The callbacks outlive an Unsubscribe. Adding them again with each subscription would handle
    // every event several times.
    if (!std::exchange(listening_, true)) Listen();
    subscribed_ = true;
    return S_OK;
  }

  HRESULT Unsubscribe() override {
    subscribed_ = false;
    // Read once, so that all sets are offered the same format.
    const QORNumberFormat format = QORNumberFormat::OfDocument(Document());
    const QORIZEQList_var sets = Sets();
    for (QORBaseUnknown* set : ItemsOf(sets)) {
      SwitchFollowing(set, false);
      for (QORBaseUnknown* annotation : AnnotationsOfSet(set)) SwitchFollowing(annotation, false);
      StoreFormat(set, format);
    }
    return OkIf(sets);
  }

private:
  QORDocument* Document() {
    const QORILinkableObject_var root = GetImpl();
    return root ? root->GetDocument() : nullptr;
  }

  QORIZEQList_var Sets() { return Ask(Document(), &QORIXOVDocument::GetSetList); }

  void Listen() {
    AddCallback(GetImpl(), QORDocEvents::SetsChanged,
                [this](auto, auto, QORNotification* event, auto...) { OnSetsChanged(event); });
    AddCallback(GetImpl(), QORDocEvents::Closing, [this](auto, auto, QORNotification* event, auto...) {
      if (watcher_) watcher_->OnClosing(event);
    });
  }

  void OnSetsChanged(QORNotification* event) {
    const std::vector<QORBaseUnknown_var> sets = ItemsOf(Sets());
    for (const QORIZEQDisplayUpdate_var set : sets) set->Redisplay();
    // With no sets left nothing is live, and a later Subscribe must be able to start afresh when
    // new sets appear.
    if (sets.empty()) subscribed_ = false;
    if (watcher_) watcher_->OnSetsChanged(event);
  }

  const QORIXOVDocumentWatcher_var watcher_ = QORService<QORIXOVDocumentWatcher>();
  bool subscribed_ = false;
  bool listening_ = false;
};

QOR_EXTENSION(QOREZEQSubscribeManager, "QORPart QORProduct QORProcess", QORIZEQSubscribeManager)
