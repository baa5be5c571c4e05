#pragma once

#include "dialog/Controls.h"
#include "parameters/Parameter.h"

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

  // The short help begins with the parameter's text.
  void SetEditorHelps(const QORUnicodeString& parameterText, const QORUnicodeString& shortHelp,
                      const QORUnicodeString& longHelp);

  QORUnicodeString GetText() const override;
  std::string Objection(const QORUnicodeString& typed) const override;
  void Enter(const QORUnicodeString& typed) override;

private:
  const QORLengthUnit& Unit() const;

  const QORIVbeParm_var parameter_;
  const QORLengthUnit* const keptUnit_;
};
