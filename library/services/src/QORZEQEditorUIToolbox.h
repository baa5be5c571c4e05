#pragma once

#include "component/Events.h"
#include "component/Lists.h"

class QORDialog;
class QORISketch;
class QORISpecAttrAccess;
class QORIVbeParm;
class QORIZEQAnnotationOwner;
class QORVbeParamFrame;

// Services that commands of several modules share. It holds nothing and is built on the stack around each call.
class QORZEQEditorUIToolbox {
public:
  virtual ~QORZEQEditorUIToolbox();

  // The feature, such as a weld, that lists the annotation as its own.
  HRESULT GetOwnerOfAnnotation(IUnknown* annotation, QORIZEQAnnotationOwner** owner);
  // Both show a box only when the annotation has an owner with something to say about the action, and never fail. The
  // question is not asked when the owner is itself among the objects of the action.
  HRESULT WarnIfOwnedAnnotation(IUnknown* annotation, const char* actionKey);
  HRESULT ConfirmActionOnOwnedAnnotation(IUnknown* annotation, const char* actionKey, unsigned char* proceed,
                                         const QORListValQORBaseUnknown_var* objects);
  // With `proceed` it is a question, and Cancel clears the flag.
  HRESULT DisplayOwnedAnnotationWarning(const QORUnicodeString& prefix, unsigned char* proceed);

  // An editor for the parameter under the attribute; without attributes, for the existing parameter. The resource key
  // names and labels it, and the dialog's catalogue has its help under the attribute's name. The callback may be empty.
  HRESULT CreateParmEditor(QORDialog* dialog, QORISpecAttrAccess* attributes, const char* attributeName,
                           const char* resourceKey, QORDialog* parent, QOREventSubscriber::Callback valueChanged,
                           QORIVbeParm** parameter, QORVbeParamFrame** editor, int* callbackId, int displayMode,
                           QORIVbeParm* existing = nullptr);

  // Of the reference geometry of a TTRS: a point in metres and a unit direction. All six are written, or none.
  HRESULT GetEarlySpecValues(IUnknown* object, QORString attributeName, double* x, double* y, double* z, double* dx,
                             double* dy, double* dz);

  // The outline of a hole, by its canonicity. The twelve numbers are
  //   for a round one: normal, centre, radius;
  //   for an elongated or rounded one: normal, direction of the length, centre, corner radius, width, length.
  // Width and length are those of the straight sides, but for the width of an elongated one. A failure leaves nothing.
  HRESULT CreateSketchForGeometryType(int canonicity, const double* numbers, QORISketch** sketch);
};
