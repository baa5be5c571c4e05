#pragma once

#include "component/Services.h"
#include "geometry/Product.h"
#include "math/Math.h"
#include "ttrs/TTRS.h"

class QORFrmEditor;
class QORIElementBuilder;
class QORISketchFactory;
class QORITTRSBuilder;
class QORPathElement;

// The editor's side: context, highlights, TTRS of objects. A null editor is the current one.
QOR_HANDLE(QORIZEQContextServices)
class QORIZEQContextServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQContextServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 26};

  // From the part in work to the product shown; the identity for a part alone.
  virtual HRESULT GetContextTransformation(QORMathTransformation& transformation) = 0;
  // Of the product; without one, of the product in work. The factory also answers QORIContainer. On request it hands
  // out that container and the reference product as well; the flag comes back as it went in.
  virtual HRESULT GetTTRSFactory(QORFrmEditor* editor, QORIProduct* product, QORITTRSFactory** factory,
                                 IUnknown** container = nullptr, IUnknown** owner = nullptr, int* flag = nullptr) = 0;
  // Of the part or product in work.
  virtual HRESULT GetSketchFactory(QORISketchFactory** factory) = 0;
  // What a repair of geometry links builds with, in the product in work.
  virtual HRESULT GetReconnectionContext(QORFrmEditor* editor, QORITTRSBuilder** ttrsBuilder,
                                         QORIElementBuilder** elementBuilder) = 0;
  // A selection of these TTRS.
  virtual HRESULT BuildTTRSGroup(QORITTRSList* list, QORSO** group) = 0;
  // The chamfer that a face belongs to: that face and its two neighbours. Fails for any other support.
  virtual HRESULT GetDerivedTTRS(QORITTRS* ttrs, QORITTRS** derived) = 0;
  // Succeeds when the picked path can be a reference or a target.
  virtual HRESULT CheckPath(QORPathElement* path) = 0;
  // Makes the object the selection.
  virtual HRESULT Select(QORBaseUnknown* object, QORFrmEditor* editor) = 0;
  // "VisuMode": succeeds when the object may be moved and previewed. "BRepMode" also loads its exact geometry.
  virtual HRESULT SetDisplayMode(QORBaseUnknown* object, const QORUnicodeString& mode) = 0;
  // Succeeds when 3D handles may be shown on the object.
  virtual HRESULT CheckActivation(QORBaseUnknown* object) = 0;
  // Leaves a name alone unless another member of the object's set bears it; then it becomes one that is free.
  virtual HRESULT CheckName(QORBaseUnknown* object, QORUnicodeString& name) = 0;

  // Other highlights stay. A TTRS or an RGE is seen as its geometry.
  virtual HRESULT HighlightObject(QORBaseUnknown* object, QORFrmEditor* editor) = 0;
  virtual HRESULT HighlightTTRS(QORITTRS* ttrs, QORFrmEditor* editor) = 0;
  virtual HRESULT UnhighlightTTRS(QORITTRS* ttrs, QORFrmEditor* editor) = 0;
};
