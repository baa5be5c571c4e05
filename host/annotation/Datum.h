#pragma once

// Datums, their targets, and reference frames.

#include "annotation/Annotation.h"

// Semantic and non-semantic datums.
QOR_HANDLE(QORIZEQDatum)
class QORIZEQDatum : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDatum, QORBaseUnknown, "75A60F95-4006-11D3-A92C-006094B99C4B")
  virtual HRESULT SetLabel(const wchar_t* label) = 0;
  virtual HRESULT GetLabel(wchar_t** label) = 0;
  // A target that is taken out is not deleted. A non-semantic datum has none.
  virtual HRESULT SetTargetList(QORIZEQList* targets) = 0;
  virtual HRESULT GetTargetList(QORIZEQList** targets) = 0;
  // The datum's support becomes a composite of surface and direction; a former direction goes, and null leaves none.
  // Fails for geometry that the surface contains, and on a non-semantic datum.
  virtual HRESULT SetDirection(QORITTRS* direction) = 0;
};

// What a semantic datum can have besides its label.
QOR_HANDLE(QORIZEQDatumMode)
class QORIZEQDatumMode : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDatumMode, QORBaseUnknown)
  // 1 when targets can establish it: not so a point or a pattern.
  virtual HRESULT GetTargetFlag(int* flag) = 0;
  // 1 when its surface is prismatic or complex, and so needs a direction.
  virtual HRESULT GetDirectionFlag(int* flag) = 0;
  // Fails without one.
  virtual HRESULT GetDirection(QORITTRS** direction) = 0;
  // Succeeds when the candidate stops a move that the surface leaves free, or when that leaves none.
  virtual HRESULT CheckRelation(QORITTRS* candidate) = 0;
};

// The values of a target's attribute "TargetForm". Only a target on a point has a form.
enum QORZEQTargetForm { QORZEQNoForm, QORZEQCircularForm, QORZEQRectangularForm, QORZEQPointForm };

// Semantic and non-semantic targets.
QOR_HANDLE(QORIZEQDatumTarget)
class QORIZEQDatumTarget : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDatumTarget, QORBaseUnknown, "75A60F96-4006-11D3-A92C-006094B99C4B")
  // Fails on a non-semantic target.
  virtual HRESULT GetDatum(QORIZEQ** datum) = 0;
  // While "NomageAuto" is true the label is the datum's and the target's number, whatever was set.
  virtual HRESULT SetLabel(const wchar_t* label) = 0;
  virtual HRESULT GetLabel(wchar_t** label) = 0;
};

QOR_HANDLE(QORIZEQReferenceFrame)
class QORIZEQReferenceFrame : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQReferenceFrame, QORBaseUnknown, "335352E6-432A-11D3-A92D-006094B99C4B")
  // A box is one label, or several joined by "-". `unknown` may be null; it gets the labels that name no datum of the
  // set, or null.
  virtual HRESULT SetLabels(const wchar_t* primary, const wchar_t* secondary, const wchar_t* tertiary,
                            wchar_t** unknown) = 0;
  // With the present labels of the datums; empty for an absent box.
  virtual HRESULT GetLabels(wchar_t** primary, wchar_t** secondary, wchar_t** tertiary) = 0;
  virtual HRESULT GetDatumList(QORIZEQList** datums) = 0;
};

// Answered by the late type "ZEQRuleDatumLabelUnicity".
QOR_HANDLE(QORIZEQDatumLabelUniqueness)
class QORIZEQDatumLabelUniqueness : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDatumLabelUniqueness, QORBaseUnknown, "3E2BA131-37C9-11D5-9F30-00508B675564")
  enum Status { Unique = 0, NoDatum = 1, Shared = 2 };

  // Among the datums of its set. For anything that is no datum the status stays as it is.
  virtual HRESULT CheckUniqueness(QORIZEQ* datum, int* status) = 0;
};

// Marks every datum.
QOR_HANDLE(QORIZEQDatumKind)
class QORIZEQDatumKind : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDatumKind, QORBaseUnknown, "7CECB0FC-A0ED-11D3-A94E-006094B99C4B")
};

// Marks every datum target.
QOR_HANDLE(QORIZEQDatumTargetKind)
class QORIZEQDatumTargetKind : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDatumTargetKind, QORBaseUnknown, "A78A75CB-3C88-11D4-94B1-0004AC96129F")
};
