#pragma once

#include "annotation/Annotation.h"
#include "annotation/Kinds.h"

QOR_HANDLE(QORIProduct)
QOR_HANDLE(QORIXOVCapture)

// An annotation set.
QOR_HANDLE(QORIXOVSet)
class QORIXOVSet : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVSet, QORBaseUnknown)
  // Members in the order of creation.
  virtual HRESULT GetAnnotationList(QORIZEQList** list) = 0;
  virtual HRESULT GetViewList(QORIZEQViewList** list) = 0;
  virtual HRESULT GetCaptureList(QORIXOVCaptureList** list) = 0;
  virtual HRESULT GetReferenceFrameList(QORIZEQList** list) = 0;
  // The datums that a reference frame can name.
  virtual HRESULT GetDatumList(QORIZEQList** list) = 0;
  // The supports of its annotations and views, each once.
  virtual HRESULT GetTTRSList(QORITTRSList** list) = 0;
  virtual int GetAnnotationCount() = 0;
  // From 0; the newest is the last.
  virtual HRESULT GetAnnotation(int index, QORIZEQ** annotation) = 0;
  // Fails when there is none.
  virtual HRESULT GetActiveView(QORIZEQView** view) = 0;
  // Null leaves the set without one; a view of another set is refused.
  virtual HRESULT SetActiveView(QORIZEQView* view) = 0;
  // One that has the directions of the plane, at whatever depth: the active view, else the newest. Fails without one.
  virtual HRESULT FindView(const QORMathPlane& plane, QORIZEQView** view) = 0;
  // "ISO", "ASME", "ANSI" or another.
  virtual HRESULT GetStandardName(wchar_t** name) = 0;
  virtual HRESULT GetProduct(QORIProduct** product) = 0;
  static constexpr int UpgradableState = 1;
  virtual HRESULT GetState(int* state) = 0;
  // True for ordinary sets, which lie in the axes of their holder: views may be inverted and linked anew.
  virtual HRESULT GetFlagAndTransformation(int* flag, QORMathTransformation* placement) = 0;
};

QOR_HANDLE(QORIZEQSetMembers)
class QORIZEQSetMembers : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSetMembers, QORBaseUnknown, "F4A2D38F-3DDC-11D3-A929-006094B99C4B")
  virtual HRESULT GetAnnotationList(QORIZEQList** list) = 0;
  virtual HRESULT GetViewList(QORIZEQList** list) = 0;
  virtual HRESULT GetCaptureList(QORIZEQList** list) = 0;
  virtual HRESULT GetGeometryList(QORIZEQList** list) = 0;
};

QOR_HANDLE(QORIZEQSet)
class QORIZEQSet : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSet, QORBaseUnknown)
  // A text that counts the elements of a pattern.
  virtual HRESULT CreateSpecialText(QORBaseUnknown** annotation) = 0;
};

// Answered by sets. Each operation makes one annotation, last in the set, without supports or drawing.
QOR_HANDLE(QORIZEQFactory)
class QORIZEQFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQFactory, QORBaseUnknown, "F4A2D391-3DDC-11D3-A929-006094B99C4B")
  virtual HRESULT CreateAnnotation(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateText(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateFlagNote(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateRoughness(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateWeld(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateDatum(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateDatumTarget(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateReferenceFrame(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateRestrictedArea(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateNonSemanticDatum(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateNonSemanticDatumTarget(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateNonSemanticTolerance(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateNonSemanticDimension(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateBasicDimension(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateCoordinateDimension(QORIZEQ** annotation) = 0;
  // 1 a new note; 0 an empty instance, to be filled by a copy.
  virtual HRESULT CreateNoa(QORIZEQ** annotation, int reference) = 0;
  // The code names the characteristic and the role of the support. Unknown codes and types fail.
  virtual HRESULT CreateToleranceWithoutDRF(QORIZEQ** annotation, int code) = 0;
  virtual HRESULT CreateToleranceWithDRF(QORIZEQ** annotation, int code) = 0;
  virtual HRESULT CreateSemanticDimension(QORIZEQ** annotation, QORZEQDimensionType type,
                                          QORZEQLinearDimensionSubType subtype) = 0;
};

QOR_HANDLE(QORIZEQViewFactory)
class QORIZEQViewFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQViewFactory, QORBaseUnknown, "83AC7411-1500-11D4-949B-0004AC96129F")
  // With its drafting view, last in the set, linked when supports are given. It is not activated.
  virtual HRESULT CreateView(QORIZEQView** view, const QORMathPlane& plane, int kind,
                             QORITTRSList* supports = nullptr) = 0;
};

QOR_HANDLE(QORIZEQCaptureFactory)
class QORIZEQCaptureFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQCaptureFactory, QORBaseUnknown, "AD515622-0E50-11D6-BE9C-0003479EC69D")
  virtual HRESULT CreateCapture(QORIXOVCapture** capture) = 0;
};

QOR_HANDLE(QORIZEQSetServices)
class QORIZEQSetServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSetServices, QORBaseUnknown, "951903B9-058F-11D4-9492-0004AC96129F")
  // Makes an annotation a member; one that is there already stays where it is.
  virtual HRESULT Insert(QORBaseUnknown* annotation) = 0;
  // The same, and tells those who follow the set's events.
  virtual HRESULT Register(QORBaseUnknown* annotation) = 0;
  // The datum stands on a group of surfaces that targets are to establish.
  virtual HRESULT RegisterDatum(QORIZEQ* datum) = 0;
  // Replace the text by the next free one from there on. The annotation may be null; its own does not count.
  virtual HRESULT ProposeDatumLabel(QORIZEQ* datum, QORUnicodeString* label) = 0;
  virtual HRESULT ProposeFlagNoteText(QORIZEQ* flagNote, QORUnicodeString* text) = 0;
  // The sketch in which the dittos of its notes live.
  virtual HRESULT GetSketch(QORISketch** sketch) = 0;
  // Each adds a block of attributes, and refuses an annotation that can't have it.
  virtual HRESULT PrepareProjectedZone(QORIZEQ* annotation) = 0;
  virtual HRESULT PrepareShiftedProfile(QORIZEQ* annotation) = 0;
  virtual HRESULT PrepareAssociatedAnnotations(QORIZEQ* annotation) = 0;
  virtual HRESULT PrepareBasicDimensions(QORIZEQ* annotation) = 0;
  virtual HRESULT PrepareGeneralTolerance(QORIZEQ* annotation) = 0;
  virtual HRESULT PrepareThreadParameters(QORIZEQ* annotation) = 0;
  virtual HRESULT SetAsDefaultAnnotation(QORIZEQ* annotation) = 0;
};

QOR_HANDLE(QORIXOVSetMovable)
class QORIXOVSetMovable : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVSetMovable, QORBaseUnknown, "E7352F04-C055-11D4-9088-0004AC96DF1D")
  // 1: its annotations may be moved.
  virtual HRESULT GetFlag(int* flag) = 0;
};

// Answered by parts and products.
QOR_HANDLE(QORIXOVSetHolder)
class QORIXOVSetHolder : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVSetHolder, QORBaseUnknown, "AF84A0AC-C494-11D5-BE43-0002B33BD2CE")
};

// Answered by documents.
QOR_HANDLE(QORIXOVDocument)
class QORIXOVDocument : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVDocument, QORBaseUnknown)
  // The document's own sets, then once each those of the parts and products that stand in it.
  virtual HRESULT GetSetList(QORIZEQList** list) = 0;
};
