#pragma once

#include "QORZEQGenerateVisuNotif.h"
#include "annotation/Annotation.h"
#include "dialog/ParameterEditor.h"

class QORZEQTolFrame2DViewer;

// The value of a geometric tolerance, numerical or tabulated. Each change is written into the annotation at once and
// told to the father. Without an annotation the frame stays empty.
class QORZEQTolFrame : public QORDlgFrame {
public:
  // The tolerance's own value, beside a picture of the annotation. A `value` of 0 is written; any other is not.
  QORZEQTolFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, double value, int cylindricalZone,
                 int style);
  // The value in these attributes, without a picture.
  QORZEQTolFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, const QORUnicodeString& numerical,
                 const QORUnicodeString& tabulated, const QORUnicodeString& valueType, int style);

  QORZEQGenerateVisuNotif* GetGenerateVisuNotif() { return annotation_ ? &generateVisu_ : nullptr; }
  // Fails without a picture viewer.
  HRESULT RefreshPreview();

private:
  enum ValueType { Numerical, Tabulated };
  // One row of the frame. Parameter and editor are missing when the annotation has no such attribute.
  struct Choice {
    QORString attribute;
    QORIVbeParm_var parameter;
    QORDlgRadioButton* button = nullptr;
    QORVbeParamFrame* editor = nullptr;
  };

  void BuildChoices(QORDialog& frame, const QORUnicodeString& numerical, const QORUnicodeString& tabulated);
  void BuildChoice(QORDialog& frame, ValueType type, const char* button, const QORUnicodeString& attribute);
  QORIVbeParm_var GetParameter(const QORUnicodeString& attribute) const;

  void InitValueType();
  void SetValueType(ValueType type);
  void EnableOnly(ValueType type);
  void OnChosen(ValueType type);
  void OnValueChanged(const Choice& choice);
  void SetZoneKind(int kind);
  void SavePreviewSize();

  const QORIZEQ_var annotation_;
  const QORUnicodeString valueTypeAttribute_;
  Choice choices_[2];
  QORDlgFrame* valueFrame_ = nullptr;
  QORZEQTolFrame2DViewer* viewer_ = nullptr;
  enum class Preview { Fresh, Shown, Measured } preview_ = Preview::Fresh;
  QORZEQGenerateVisuNotif generateVisu_;
};
