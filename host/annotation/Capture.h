#pragma once

#include "annotation/Set.h"

// A named choice of annotations, views and geometry to show together.
class QORIXOVCapture : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVCapture, QORBaseUnknown, "FDD59F65-8985-4FFB-9123-8FED03F4EE4F")
  // While a capture has this property, entering it leaves the display as it is. It goes with the first contents.
  static constexpr const char* ContentsNotSet = "ZEQFeatListNotSet";

  virtual HRESULT GetSet(QORIXOVSet** set) = 0;
  virtual HRESULT GetCurrentState(int* state) = 0;
  // Setting replaces the list; null and empty are the same.
  virtual HRESULT SetAnnotations(QORIZEQList* list) = 0;
  virtual HRESULT GetAnnotations(QORIZEQList** list) = 0;
  virtual HRESULT SetViews(QORIZEQList* list) = 0;
  virtual HRESULT GetViews(QORIZEQList** list) = 0;
  virtual HRESULT SetCaptures(QORIZEQList* list) = 0;
  virtual HRESULT GetCaptures(QORIZEQList** list) = 0;
  virtual HRESULT SetGeometricElements(QORIZEQList* list) = 0;
  virtual HRESULT GetGeometricElements(QORIZEQList** list) = 0;
  // With a stored viewpoint it has a drawing, in the view that was active then.
  virtual HRESULT SetStoredViewpointFlag(int flag) = 0;
  virtual HRESULT GetStoredViewpointFlag(int* flag) = 0;
  virtual HRESULT GetRepresentation(QORBaseUnknown** drawing) = 0;
  // In the coordinates of its set: origin the eye, first direction the sight, second up × sight.
  virtual HRESULT SetViewpointPlane(const QORMathPlane& plane) = 0;
  // From the user's capture option. With it, a new capture keeps the view that is active now.
  virtual HRESULT SetCreationOption(int option) = 0;
  virtual HRESULT SetHiddenText(const wchar_t* text) = 0;
  virtual HRESULT GetHiddenText(wchar_t** text) = 0;
  virtual HRESULT SetCurrentView(QORIZEQView* view) = 0;
};

QOR_HANDLE(QORIZEQCapture)
class QORIZEQCapture : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCapture, QORBaseUnknown)
  // New annotations of its set join a current capture. Several can be current at once.
  virtual HRESULT SetCurrentState(int state) = 0;
  virtual HRESULT GetCurrentState(int* state) = 0;
  // Whether showing the capture activates its view: the one that was active when this was switched on.
  virtual HRESULT SetActiveViewState(bool on) = 0;
  virtual HRESULT GetActiveViewState(bool* on) = 0;
  virtual HRESULT ResetActiveView() = 0;
};

QOR_HANDLE(QORIXOVFireUpdateFromCapture)
class QORIXOVFireUpdateFromCapture : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVFireUpdateFromCapture, QORBaseUnknown)
  // The capture's contents have changed: what depends on them follows.
  virtual HRESULT UpdateFromCapture() = 0;
};
