/*
 * Converts lengths through the table QORLengthUnits, where a spinner's unit is found by its code
 * and the session's by its name.
 */
#include "QORZEQLengthSpinner.h"

#include "dialog/Controls.h"
#include "parameters/Parameter.h"
#include "parameters/Units.h"

int QORZEQCodeOfLengthUnit() {
  constexpr int Millimetres = 44;
  QORUnicodeString name;
  if (const auto unit = Ask(QORParmDictionary::LengthType(), &QORIVbeMagnitude::GetCurrentUnit)) unit->GetName(name);
  for (const QORLengthUnit& unit : QORLengthUnits)
    if (unit.name == name.Utf8()) return unit.code;
  return Millimetres;
}

double QORZEQLengthToSpinnerValue(const QORDlgSpinner* spinner, double length) {
  for (const QORLengthUnit& unit : QORLengthUnits)
    if (spinner && unit.code == spinner->GetUnitCode()) return length * unit.metres;
  return 0;
}

double QORZEQSpinnerValueToLength(const QORDlgSpinner* spinner, double value) {
  // Converting 1 yields the unit's factor, or 0 for an unknown unit, which must not become a
  // divisor. With 0.001, a value of 0.025 gives 25.
  const double metresPerUnit = QORZEQLengthToSpinnerValue(spinner, 1);
  return metresPerUnit > 0 ? value / metresPerUnit : 0;
}
