#pragma once

#include "QORZEQAttributes.h"
#include "QORZEQGenerateVisuNotif.h"
#include "annotation/ToleranceOptions.h"
#include "dialog/ParameterEditor.h"

// Base of the frames that write each change into a tolerance at once and tell their father. Without an annotation they
// stay empty.
class QORZEQToleranceEditFrame : public QORDlgFrame {
public:
  static constexpr int BareStyle = 0x80000, BorderedStyle = 0x40000;

  QORZEQGenerateVisuNotif* GetGenerateVisuNotif() { return Annotation ? &generateVisu_ : nullptr; }

protected:
  QORZEQToleranceEditFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style);

  void SendGenerateVisu() { SendNotification(GetFather(), &generateVisu_); }
  // `changed` runs after each click, with the new state; then the father is told.
  QORDlgCheckButton* AddCheckButton(QORDialog* parent, const char* name, bool checked,
                                    std::function<void(bool)> changed);
  // For the length under the attribute, from `low` to `high` millimetres. `changed` may be empty; the father is told
  // after it. Null when the tolerance has no such length.
  QORVbeParamFrame* AddLengthEditor(QORDialog* parent, const char* name, const char* attribute, double low, double high,
                                    std::function<void()> changed);
  // Null controls are left out.
  static void Enable(std::initializer_list<QORDialog*> controls, bool enabled);

  const QORIZEQ_var Annotation;
  const QORZEQAttributes Attributes;
  const QORZEQToleranceOptions Options;

private:
  QORZEQGenerateVisuNotif generateVisu_;
};
