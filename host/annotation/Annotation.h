#pragma once

// What every annotation answers.

#include "annotation/Lists.h"
#include "drafting/DraftingView.h"
#include "ttrs/TTRS.h"

QOR_HANDLE(QORIZEQView)

QOR_HANDLE(QORIZEQ)
class QORIZEQ : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQ, QORBaseUnknown, "F4A2D390-3DDC-11D3-A929-006094B99C4B")
  // The annotation's supports, the main one first. The list is copied both ways; a TTRS that is deleted or of another
  // document is refused.
  virtual HRESULT SetTTRSList(QORITTRSList* list) = 0;
  virtual HRESULT GetTTRSList(QORITTRSList** list) = 0;
  virtual HRESULT GetSet(QORBaseUnknown** set) = 0;
  // True at creation; copied with a note.
  virtual HRESULT SetFlag(bool flag) = 0;
  virtual HRESULT GetFlag(bool* flag) = 0;
};

// The first support of an annotation.
QOR_HANDLE(QORIZEQSingleTTRS)
class QORIZEQSingleTTRS : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSingleTTRS, QORBaseUnknown)
  virtual HRESULT GetTTRS(QORITTRS** ttrs) = 0;
};

enum QORZEQValidityCode {
  QORZEQValid = 1,
  QORZEQGeometryLost = 2,
  QORZEQRuleViolated = 3,
  QORZEQReferenceLost = 4,  // a tolerance without its frame, or without a datum of that
  QORZEQDatumLost = 5,      // a frame that lacks a datum. Its labels can be corrected, so it is still offered
  QORZEQLinkMoved = 6,      // and nobody has looked since
  QORZEQPlaneUnsuitable = 7,
};

// What kind of annotation it is, and whether it is sound.
QOR_HANDLE(QORIZEQDescriptor)
class QORIZEQDescriptor : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDescriptor, QORBaseUnknown, "F4A2D397-3DDC-11D3-A929-006094B99C4B")
  // One of the identifiers of Kinds.h.
  virtual HRESULT GetType(const IID** kind) = 0;
  virtual int HasSuperType(const IID& family) = 0;
  // Made at creation; raw copies share it.
  virtual HRESULT GetInstanceIdentifier(IID* identity) = 0;

  // The identifiers of the violated rules stand between blanks; `ruleIds` may be null. With a context, the answer is
  // about that one of its supports.
  virtual HRESULT GetValidity(wchar_t** ruleIds, int* code, QORITTRS* context = nullptr) = 0;
  virtual HRESULT Check(int* code, QORListValQORString& ruleIds) = 0;
  // The same code, or QORZEQLinkMoved while that stands in "Status".
  virtual HRESULT GetState(int* code) = 0;
};
using QORIZEQValidity = QORIZEQDescriptor;
using QORIZEQValidity_var = QORIZEQDescriptor_var;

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
  // The drafting view as the factory of drawings.
  virtual HRESULT GetDraftingObject(QORBaseUnknown** object) = 0;
  // For conversions: read on the source, written on the new annotation, which gets a copy of its own.
  virtual HRESULT SetSourceDrawing(QORBaseUnknown* drawing) = 0;
  virtual HRESULT GetSourceDrawing(QORBaseUnknown** drawing) = 0;
  // A further number, which conversions carry over.
  virtual HRESULT SetReal(double value) = 0;
  virtual HRESULT GetReal(double* value) = 0;
  // 1 while the annotation is positioned on a master.
  virtual int IsDepthFixed() = 0;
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
  // The object that answers QORIModelEvents for this one.
  virtual HRESULT GetEventObject(QORBaseUnknown** object) = 0;
};

// Puts a new annotation, view or capture on the screen; anything else is left alone.
inline void QORShowNew(const QORIZEQDisplayUpdate_var& object) {
  if (!object) return;
  object->Build();
  object->Show();
}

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
  // 1 places what is linked anew from the present data; 0 holds it while a link is rewritten.
  virtual HRESULT SetMode(int mode) = 0;
  // The annotation that this one stands on or points at; null, and a success, without one. `positioned` is 1 when the
  // drawing itself is linked there, not only a leader. The flags may be null.
  virtual HRESULT GetMaster(QORBaseUnknown** master, int* byPosition, int* positioned) = 0;
};

// Annotations that depend on this one.
QOR_HANDLE(QORIZEQSlaveAnnotations)
class QORIZEQSlaveAnnotations : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSlaveAnnotations, QORBaseUnknown, "5EAD7442-17BD-11D5-90A4-0004AC96DF1D")
  // Itself first, then those positioned on it, directly or through each other.
  virtual HRESULT GetGroup(QORIZEQList** members) = 0;
  // The annotations linked to this one, oldest first.
  virtual HRESULT GetSlaveAnnotations(QORIZEQList** slaves) = 0;
  // Puts the slaves back to their places.
  virtual HRESULT Refresh() = 0;
};

// Objects that exist only for this annotation.
QOR_HANDLE(QORIZEQRelatedItems)
class QORIZEQRelatedItems : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQRelatedItems, QORBaseUnknown, "E94AE1D3-6940-11D5-8510-0010A4899D8F")
  virtual HRESULT GetRelatedItems(QORIZEQList** items) = 0;
};

// Answered once the set has prepared it, until the list is set to null or empty.
QOR_HANDLE(QORIZEQAssociatedAnnotations)
class QORIZEQAssociatedAnnotations : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQAssociatedAnnotations, QORBaseUnknown, "335352E7-432A-11D3-A92D-006094B99C4B")
  virtual HRESULT SetAnnotations(QORIZEQList* list) = 0;
  virtual HRESULT GetAnnotations(QORIZEQList** list) = 0;
};

// Annotations and captures.
QOR_HANDLE(QORIZEQManipRestriction)
class QORIZEQManipRestriction : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQManipRestriction, QORBaseUnknown, "9CC8FB48-0E9A-4784-BF5C-7FBE03B2DB30")
  // Restricted objects get only the main handle and those of leader points.
  virtual HRESULT SetRestricted(int flag) = 0;
  virtual HRESULT GetRestricted(bool* flag) = 0;
};

// Annotations that can show a dimension.
QOR_HANDLE(QORIZEQDimVisuOwner)
class QORIZEQDimVisuOwner : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDimVisuOwner, QORBaseUnknown, "A8BD2D95-3660-11D6-8680-0010A4899D8F")
  // What its support would allow to be added.
  virtual HRESULT GetPossibleDisplay(int* possible, int* type, int* subtype) = 0;
};

QOR_HANDLE(QORIZEQDisplayList)
class QORIZEQDisplayList : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDisplayList, QORBaseUnknown, "30DAB1F6-6137-4F5F-B44C-6B29F84FB05B")
  // Of an owner its dimension displays, of a display its owner.
  virtual HRESULT GetDisplayList(QORIZEQList** list) = 0;
};

// Features that own annotations and point at them, as the welds of a part do.
QOR_HANDLE(QORIZEQAnnotationOwner)
class QORIZEQAnnotationOwner : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQAnnotationOwner, QORBaseUnknown, "91249460-10DD-11D6-BE50-0002B33BD2CE")
  virtual HRESULT GetOwnedAnnotations(QORIZEQList** annotations) = 0;
  // With "Title" and "Message" it names the warning in "QORZEQOwnerMessage"; fails when the action needs none.
  virtual HRESULT GetMessagePrefix(const char* actionKey, QORUnicodeString* prefix) = 0;
  // An owner that refuses may fill the message.
  virtual bool IsEditionAllowed(QORBaseUnknown* text, QORUnicodeString* message) = 0;
  // Shown when a weld symbol is edited.
  virtual HRESULT GetWeldType(int* type) = 0;
};

// Answered while the annotation applies to a family of surfaces instead of its own supports.
QOR_HANDLE(QORIZEQDefaultAnnotation)
class QORIZEQDefaultAnnotation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDefaultAnnotation, QORBaseUnknown, "926C7CA2-AC42-11D5-BE42-0002B341DD3A")
  // 1: the host searches the surfaces, and the annotation takes no leader.
  virtual HRESULT GetAutomaticFlag(int* flag) = 0;
  virtual HRESULT SetAutomaticFlag(int flag) = 0;
  // An ordinary annotation again.
  virtual HRESULT RemoveDefaultBehavior() = 0;
};
