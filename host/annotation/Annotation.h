#pragma once

// What every annotation answers.

#include "drafting/DraftingView.h"
#include "ttrs/TTRS.h"

QOR_HANDLE(QORIZEQView)

QOR_HANDLE(QORIZEQ)
class QORIZEQ : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQ, QORBaseUnknown, "F4A2D390-3DDC-11D3-A929-006094B99C4B")
  // Its supports, the main one first. The list is copied both ways.
  virtual HRESULT SetTTRSList(QORITTRSList* list) = 0;
  virtual HRESULT GetTTRSList(QORITTRSList** list) = 0;
  virtual HRESULT GetSet(QORBaseUnknown** set) = 0;
};

// Drawing, view, plane and depth of an annotation.
QOR_HANDLE(QORIZEQDrawable)
class QORIZEQDrawable : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDrawable, QORBaseUnknown, "F4A2D396-3DDC-11D3-A929-006094B99C4B")
  // Signed distance from the view's plane, along its normal.
  virtual HRESULT SetDepth(double depth) = 0;
  virtual HRESULT GetDepth(double* depth) = 0;
  // The annotation is in the view of its drawing. The getter gives the bare drawing.
  virtual HRESULT SetRepresentation(QORIDftAnnotation* drawing) = 0;
  virtual HRESULT GetRepresentation(QORIDftAnnotation** drawing) = 0;
  virtual HRESULT GetView(QORIZEQView** view) = 0;
  virtual HRESULT GetDraftingView(QORIDftView** view) = 0;
  // The view's plane, moved by the depth. Fails without a view.
  virtual HRESULT GetPlane(QORMathPlane* plane) = 0;
};

// Annotations, views, captures and sets. After any of these, in any order, the object is shown and up to date.
QOR_HANDLE(QORIZEQDisplayUpdate)
class QORIZEQDisplayUpdate : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDisplayUpdate, QORBaseUnknown, "B9298466-C1E2-11D4-94DE-001083793121")
  // Fails for an annotation without a drawing.
  virtual HRESULT Build() = 0;
  virtual HRESULT Show() = 0;
  virtual HRESULT Redisplay() = 0;
  // 0 the display only, 1 with its contents.
  virtual HRESULT Refresh(int contents) = 0;
};

QOR_HANDLE(QORIZEQRegenerate)
class QORIZEQRegenerate : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQRegenerate, QORBaseUnknown, "89C449A4-2CBD-11D5-9517-001083793121")
  // Writes the drawing anew from the attributes.
  virtual HRESULT Regenerate() = 0;
};

QOR_HANDLE(QORIZEQPermissions)
class QORIZEQPermissions : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPermissions, QORBaseUnknown, "8D2C52E4-F883-11D4-8500-0002B3061190")
  virtual HRESULT IsModificationAllowed(int* allowed) = 0;
  virtual HRESULT IsEditionAllowed(int* allowed) = 0;
  virtual HRESULT IsViewTransferAllowed(int* allowed) = 0;
  virtual HRESULT IsRelinkAllowed(int* allowed) = 0;
};

// Bracket around a change of links, and the master.
QOR_HANDLE(QORIZEQAssociativeVisu)
class QORIZEQAssociativeVisu : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQAssociativeVisu, QORBaseUnknown, "44AE7B4C-45D8-11D4-906B-0004AC96DF1D")
  // The TTRS is null when no single one is concerned. Closing is harmless when nothing is open.
  virtual HRESULT Open(QORITTRS* ttrs) = 0;
  virtual HRESULT Close(int value = 1) = 0;
};

// Annotations that can show a dimension.
QOR_HANDLE(QORIZEQDimVisuOwner)
class QORIZEQDimVisuOwner : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimVisuOwner, QORBaseUnknown, "A8BD2D95-3660-11D6-8680-0010A4899D8F")
  // What its support would allow to be added.
  virtual HRESULT GetPossibleDisplay(int* possible, int* type, int* subtype) = 0;
};

// Answered while the annotation applies to a family of surfaces instead of its own supports.
QOR_HANDLE(QORIZEQDefaultAnnotation)
class QORIZEQDefaultAnnotation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDefaultAnnotation, QORBaseUnknown, "926C7CA2-AC42-11D5-BE42-0002B341DD3A")
  // 1: the host searches the surfaces, and the annotation takes no leader.
  virtual HRESULT GetAutomaticFlag(int* flag) = 0;
};
