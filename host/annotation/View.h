#pragma once

#include <functional>

#include "annotation/Set.h"
#include "drafting/DraftingView.h"

// An annotation plane of a set.
class QORIZEQView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQView, QORBaseUnknown, "83AC740F-1500-11D4-949B-0004AC96129F")
  virtual HRESULT GetSet(QORIXOVSet** set) = 0;
  // The annotations that are drawn in the view, oldest first.
  virtual HRESULT GetAnnotationList(QORIZEQList** list) = 0;
  virtual bool HoldsAnnotations(const std::function<bool(QORBaseUnknown*)>& counts = {}) = 0;
  virtual HRESULT GetDraftingView(QORBaseUnknown** view) = 0;
  virtual HRESULT GetKind(int* kind) = 0;
  virtual HRESULT GetPlane(QORMathPlane* plane) = 0;
  // The view's support. Projected views, and those that an extraction view is built on, take no other.
  virtual HRESULT SetTTRSList(QORITTRSList* list) = 0;
  virtual HRESULT GetTTRSList(QORITTRSList** list) = 0;
  // A linked view follows its support; an unlinked one keeps its plane.
  virtual HRESULT SetLinkToSupport(int flag) = 0;
  virtual HRESULT GetLinkToSupport(int* flag) = 0;
  // Whether it is the active view of its set.
  virtual HRESULT IsCurrent(int* flag) = 0;
  // True while the view clips the model.
  virtual HRESULT GetClipPlaneFlag(int* flag) = 0;
  // Handed through by a change of support, for views that have a use for them. Those of this host have none.
  virtual void PassArgument(QORBaseUnknown*) {}
  virtual void PassCall() {}
};

QOR_HANDLE(QORIXOVView)
class QORIXOVView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVView, QORBaseUnknown)
  virtual HRESULT SetNormalInversionFlag(int flag) = 0;
  virtual HRESULT GetNormalInversionFlag(int* flag) = 0;
};

// Marks a view that is built on others, at which it points.
QOR_HANDLE(QORIZEQExtractionView)
class QORIZEQExtractionView : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQExtractionView, QORBaseUnknown)
};
