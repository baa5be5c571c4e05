// What views and captures answer.

#include "annotation/Capture.h"
#include "annotation/CaptureContents.h"
#include "annotation/MemberView.h"
#include "annotation/SetStore.h"
#include "annotation/View.h"
#include "annotation/ViewPlanes.h"
#include "component/Registration.h"
#include "drafting/DraftingStore.h"

namespace host::zeq {

class AnnotationPlaneView : public MemberView, public QORIZEQView, public QORIXOVView {
public:
  HRESULT GetSet(QORIXOVSet** set) override { return Give(set, Self().Father()); }
  HRESULT GetAnnotationList(QORIZEQList** list) override { return Answer(list, AnnotationsIn(Self())); }
  bool HoldsAnnotations(const std::function<bool(QORBaseUnknown*)>& counts) override {
    return zeq::HoldsAnnotations(Self(), counts);
  }
  HRESULT GetDraftingView(QORBaseUnknown** view) override { return Give(view, Self().Get(DraftingView)); }
  HRESULT GetKind(int* kind) override { return Read(ViewKind, kind); }
  HRESULT GetPlane(QORMathPlane* plane) override {
    const Feature* drafting = Self().Get(DraftingView);
    return drafting ? GiveValue(plane, drafting->Get(DraftingPlane)) : E_FAIL;
  }

  HRESULT SetTTRSList(QORITTRSList* list) override {
    const bool isBound = IsProjectedViewKind(Self().Get(ViewKind)) || !Self().PointedAtBy(ComponentViews).empty();
    const Features supports = FeaturesOf(list);
    if (!list || (isBound && supports != Self().Get(Supports))) return E_FAIL;
    return Modify([&] {
      Self().Set(Supports, supports);
      LayOnSupport(Self());
    });
  }
  HRESULT GetTTRSList(QORITTRSList** list) override { return Read(Supports, list); }
  HRESULT SetLinkToSupport(int flag) override {
    return Modify([&] {
      Self().Set(LinkToSupport, flag != 0);
      LayOnSupport(Self());
    });
  }
  HRESULT GetLinkToSupport(int* flag) override { return Read(LinkToSupport, flag); }

  HRESULT IsCurrent(int* flag) override { return Answer(flag, !Self().PointedAtBy(ActiveView).empty()); }
  HRESULT GetClipPlaneFlag(int* flag) override { return Read(Clip, flag); }
  HRESULT SetNormalInversionFlag(int flag) override { return Store(Inverted, flag != 0); }
  HRESULT GetNormalInversionFlag(int* flag) override { return Read(Inverted, flag); }
};
QOR_EXTENSION(AnnotationPlaneView, "QORZEQView", QORIZEQView, QORIXOVView)

class ExtractionViewMark : public FeatureView, public QORIZEQExtractionView {};
QOR_EXTENSION(ExtractionViewMark, "QORZEQExtractionView", QORIZEQExtractionView)

class CaptureView : public MemberView,
                    public QORIXOVCapture,
                    public QORIZEQCapture,
                    public QORIXOVFireUpdateFromCapture {
public:
  HRESULT GetSet(QORIXOVSet** set) override { return Give(set, Self().Father()); }
  HRESULT SetCurrentState(int state) override { return Store(Current, state != 0); }
  HRESULT GetCurrentState(int* state) override { return Read(Current, state); }

  HRESULT SetAnnotations(QORIZEQList* list) override { return Hold(CapturedAnnotations, list); }
  HRESULT GetAnnotations(QORIZEQList** list) override { return Answer(list, ContentsOf(Self(), CapturedAnnotations)); }
  HRESULT SetViews(QORIZEQList* list) override { return Hold(CapturedViews, list); }
  HRESULT GetViews(QORIZEQList** list) override { return Answer(list, ContentsOf(Self(), CapturedViews)); }
  HRESULT SetCaptures(QORIZEQList* list) override { return Hold(CapturedCaptures, list); }
  HRESULT GetCaptures(QORIZEQList** list) override { return Answer(list, ContentsOf(Self(), CapturedCaptures)); }
  HRESULT SetGeometricElements(QORIZEQList* list) override { return Hold(CapturedGeometry, list); }
  HRESULT GetGeometricElements(QORIZEQList** list) override {
    return Answer(list, ContentsOf(Self(), CapturedGeometry));
  }

  HRESULT SetStoredViewpointFlag(int flag) override {
    return Modify([&] {
      Self().Set(StoredViewpoint, flag != 0);
      Feature* drawing = Self().Get(Drawing);
      if (flag && !drawing && Self().Father()) LabelIn(ViewForLabelOf(Self(), *Self().Father()), Self());
      if (!flag && drawing) drawing->Remove();
    });
  }
  HRESULT GetStoredViewpointFlag(int* flag) override { return Read(StoredViewpoint, flag); }
  HRESULT GetRepresentation(QORBaseUnknown** drawing) override { return Give(drawing, Self().Get(Drawing)); }
  HRESULT SetViewpointPlane(const QORMathPlane& plane) override { return Store(ViewpointPlane, plane); }

  HRESULT SetCreationOption(int option) override { return SetActiveViewState(option != 0); }
  HRESULT SetHiddenText(const wchar_t* text) override { return Store(HiddenText, text); }
  HRESULT GetHiddenText(wchar_t** text) override { return Read(HiddenText, text); }

  HRESULT SetCurrentView(QORIZEQView* view) override { return Store(CurrentView, Feature::Of(view)); }
  HRESULT ResetActiveView() override { return SetCurrentView(nullptr); }
  HRESULT SetActiveViewState(bool on) override {
    return Modify([&] {
      Self().Set(ActiveViewState, on);
      if (on && !Self().Get(CurrentView) && Self().Father()) Self().Set(CurrentView, Self().Father()->Get(ActiveView));
    });
  }
  HRESULT GetActiveViewState(bool* on) override { return Read(ActiveViewState, on); }

  HRESULT UpdateFromCapture() override { return Modify(Feature::UpdateChanged); }

private:
  HRESULT Hold(const ListKey& key, QORIZEQList* list) {
    return Modify([&] { SetContents(Self(), key, FeaturesOf(list)); });
  }
};
QOR_EXTENSION(CaptureView, "QORZEQCapture", QORIXOVCapture, QORIZEQCapture, QORIXOVFireUpdateFromCapture)

}  // namespace host::zeq
