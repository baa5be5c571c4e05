#pragma once

// The objects of scripts. Automation.cpp lists the operations of each interface, so that they can be called by name;
// `get_Name` and `put_Name` are the property `Name`.

#include "scripting/Values.h"

QOR_HANDLE(QORIABase)
class QORIABase : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIABase, QORBaseUnknown)
  virtual HRESULT get_Application(IUnknown** application) = 0;
  virtual HRESULT get_Parent(IUnknown** parent) = 0;
  virtual HRESULT get_Name(QORScriptString* name) = 0;
  virtual HRESULT put_Name(const QORScriptString& name) = 0;
  virtual HRESULT GetItem(const QORScriptString& name, IUnknown** item) = 0;
};

// Declares an automation object that has nothing but the operations of QORIABase.
#define QOR_PLAIN_AUTOMATION(Name)        \
  QOR_HANDLE(Name)                        \
  class Name : public virtual QORIABase { \
    QOR_INTERFACE(Name, QORIABase)        \
  };

// Answered by the host.

QOR_PLAIN_AUTOMATION(QORIAPart)
QOR_PLAIN_AUTOMATION(QORIAProduct)
QOR_PLAIN_AUTOMATION(QORIAAnnotationSet)
QOR_PLAIN_AUTOMATION(QORIACapture)
QOR_PLAIN_AUTOMATION(QORIAZEQView)
// Designates a feature of a part, or a face, edge or vertex.
QOR_PLAIN_AUTOMATION(QORIAReference)

// Parts and products.
QOR_HANDLE(QORIAAnnotationSets)
class QORIAAnnotationSets : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIAAnnotationSets, QORBaseUnknown)
  virtual HRESULT get_Count(int* count) = 0;
  virtual HRESULT Add(const QORScriptString& standard, QORIAAnnotationSet** set) = 0;
  // By display name, or by place from 1.
  virtual HRESULT Item(const QORScriptVariant& nameOrIndex, QORIAAnnotationSet** set) = 0;
};

// Texts and flag notes.
QOR_HANDLE(QORIAText)
class QORIAText : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIAText, QORBaseUnknown)
  virtual HRESULT get_Text(QORScriptString* text) = 0;
  virtual HRESULT put_Text(const QORScriptString& text) = 0;
};

QOR_HANDLE(QORIADatumSimple)
class QORIADatumSimple : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIADatumSimple, QORBaseUnknown)
  virtual HRESULT get_Label(QORScriptString* label) = 0;
  virtual HRESULT put_Label(const QORScriptString& label) = 0;
};

// Every annotation, whoever made it. The properties fail on an annotation of another kind.
QOR_HANDLE(QORIAAnnotation)
class QORIAAnnotation : public virtual QORIABase {
  QOR_INTERFACE(QORIAAnnotation, QORIABase)
  virtual HRESULT get_Text(QORIAText** text) = 0;
  virtual HRESULT get_DatumSimple(QORIADatumSimple** datum) = 0;
};

// Answered by the library.

// The geometry that an annotation is made on.
QOR_HANDLE(QORIAUserSurface)
class QORIAUserSurface : public virtual QORIABase {
  QOR_INTERFACE(QORIAUserSurface, QORIABase)
  virtual HRESULT AddReference(QORIAReference* reference) = 0;
  virtual HRESULT AddReferenceInProduct(QORIAProduct* instance, QORIAReference* reference) = 0;
  virtual HRESULT AddElement(IUnknown* element) = 0;
};

// The user surfaces of a part.
QOR_HANDLE(QORIAUserSurfaces)
class QORIAUserSurfaces : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIAUserSurfaces, QORBaseUnknown)
  virtual HRESULT get_Application(IUnknown** application) = 0;
  virtual HRESULT get_Parent(IUnknown** parent) = 0;
  virtual HRESULT GetItem(const QORScriptString& name, QORIAUserSurface** surface) = 0;
  virtual HRESULT get_Name(QORScriptString* name) = 0;
  virtual HRESULT get_Count(int* count) = 0;
  virtual HRESULT Reserved() = 0;  // no script can call it; the operations behind it keep their places
  virtual HRESULT Generate(QORIAReference* reference, QORIAUserSurface** surface) = 0;
  // For the annotations of the context product, on the geometry as the instance shows it.
  virtual HRESULT GenerateInProduct(QORIAProduct* context, QORIAProduct* instance, QORIAReference* reference,
                                    QORIAUserSurface** surface) = 0;
  virtual HRESULT GenerateFromTwo(QORIAUserSurface* first, QORIAUserSurface* second, QORIAUserSurface** surface) = 0;
  // From 1, the youngest first.
  virtual HRESULT Item(const QORScriptVariant& index, QORIAUserSurface** surface) = 0;
  virtual HRESULT GenerateFromList(const QORScriptVariant& surfaces, QORIAUserSurface** surface) = 0;
};

// Makes the annotations of a set. An "evoluate" annotation is placed at x and y of its view, at the depth.
QOR_HANDLE(QORIAAnnotationFactory)
class QORIAAnnotationFactory : public virtual QORIABase {
  QOR_INTERFACE(QORIAAnnotationFactory, QORIABase)
  virtual HRESULT CreateText(QORIAUserSurface* surface, QORIAAnnotation** text) = 0;
  virtual HRESULT CreateTextOnAnnotation(const QORScriptString& content, QORIAAnnotation* annotation,
                                         QORIAAnnotation** text) = 0;
  virtual HRESULT CreateEvoluateText(QORIAUserSurface* surface, double x, double y, double depth, bool withLeader,
                                     QORIAAnnotation** text) = 0;
  virtual HRESULT CreateDatum(QORIAUserSurface* surface, QORIAAnnotation** datum) = 0;
  virtual HRESULT CreateEvoluateDatum(QORIAUserSurface* surface, double x, double y, double depth, bool withLeader,
                                      QORIAAnnotation** datum) = 0;
  virtual HRESULT CreateRoughness(QORIAUserSurface* surface, QORIAAnnotation** roughness) = 0;
  virtual HRESULT CreateFlagNote(QORIAUserSurface* surface, QORIAAnnotation** flagNote) = 0;
  virtual HRESULT CreateDatumTarget(QORIAUserSurface* surface, QORIAAnnotation* datum, QORIAAnnotation** target) = 0;
  virtual HRESULT CreateNonSemanticDimension(QORIAUserSurface* surface, const QORScriptVariant& type,
                                             const QORScriptVariant& subtype, QORIAAnnotation** dimension) = 0;
  virtual HRESULT CreateNonSemanticDimension2(QORIAUserSurface* surface, const QORScriptVariant& type,
                                              const QORScriptVariant& subtype, QORIAAnnotation** dimension) = 0;
  virtual HRESULT CreateToleranceWithoutReferenceFrame(const QORScriptVariant& category, QORIAUserSurface* surface,
                                                       QORIAAnnotation** tolerance) = 0;
  virtual HRESULT CreateAnnotationOnSet(QORIAAnnotation** annotation) = 0;
  virtual HRESULT CreateToleranceWithReferenceFrame(const QORScriptVariant& category, QORIAUserSurface* surface,
                                                    QORIAAnnotation* frame, QORIAAnnotation** tolerance) = 0;
  virtual HRESULT CreateNoaFromAnnotation(QORIAAnnotation* source, QORIAUserSurface* surface,
                                          QORIAAnnotation** note) = 0;
  virtual HRESULT CreateNoa(QORIAUserSurface* surface, QORIAAnnotation** note) = 0;
};

// Makes the captures of a set.
QOR_HANDLE(QORIACaptureFactory)
class QORIACaptureFactory : public virtual QORIABase {
  QOR_INTERFACE(QORIACaptureFactory, QORIABase)
  virtual HRESULT CreateCapture(QORIACapture** capture) = 0;
};

// Makes the views of a set.
QOR_HANDLE(QORIAZEQViewFactory)
class QORIAZEQViewFactory : public virtual QORIABase {
  QOR_INTERFACE(QORIAZEQViewFactory, QORIABase)
  // Kind 2 is a section view, 3 a section cut, any other number a front view.
  virtual HRESULT CreateView(QORIAReference* planarFace, const QORScriptVariant& kind, QORIAZEQView** view) = 0;
};
