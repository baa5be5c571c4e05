#pragma once

#include "dialog/Controls.h"
#include "parameters/Parameter.h"

struct QORAngleUnit;
struct QORLengthUnit;

enum QORVbeFrameOptions {
  QORVbeWithSpinner = 0x1,
  QORVbeLabel = 0x2,
  QORVbeDisplayWithUserDefinedUnit = 0x20,  // it keeps the unit of length that was in force when it was made
};

// Shows one parameter and writes it. It keeps no text of its own, so it follows every change, and is empty once the
// parameter has gone. A number is typed in the unit in force, or with its own: "0.5", "0.02in".
class QORVbeParamFrame : public QORDlgField {
public:
  QORVbeParamFrame(QORDialog* parent, const char* name, QORIVbeParm* parameter, int options = 0);

  void BindParameter(QORIVbeParm* parameter) { parameter_ = parameter; }
  QORIVbeParm_var GetBoundParameter() const { return parameter_; }
  // Under it, the name of another parameter can be typed for that one's value.
  void SetRoot(QORIParmPublisher* root) { root_ = root; }

  // The short help begins with the parameter's text.
  void SetEditorHelps(const QORUnicodeString& parameterText, const QORUnicodeString& shortHelp,
                      const QORUnicodeString& longHelp);

  // The unit in which an angle is shown and typed; degrees at first.
  void SetDisplayUnit(QORIParmUnit* unit);

  QORUnicodeString GetText() const override;
  std::string Objection(const QORUnicodeString& typed) const override;
  void Enter(const QORUnicodeString& typed) override;

private:
  const QORLengthUnit& Unit() const;
  std::optional<double> ValueOf(const QORUnicodeString& typed) const;

  QORIVbeParm_var parameter_;
  QORIParmPublisher_var root_;
  const QORLengthUnit* const keptUnit_;
  const QORAngleUnit* angleUnit_ = nullptr;
};

// Answered by the application frame.
QOR_HANDLE(QORIParameterEditorFactory)
class QORIParameterEditorFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParameterEditorFactory, QORBaseUnknown)
  // Empty until a parameter is bound. The control is its parent's.
  virtual HRESULT CreateEditor(QORDialog* parent, const char* name, QORVbeParamFrame** editor) = 0;
};

class QOREditorContext {
public:
  // The part or product in work, under which editors look names up; empty without an editor.
  static QORIParmPublisher_var GetRoot();
};
