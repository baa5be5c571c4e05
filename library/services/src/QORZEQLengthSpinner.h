#pragma once

class QORDlgSpinner;

// The session's length unit as controls know it; millimetres when it is none of theirs.
int QORZEQCodeOfLengthUnit();
// Between a length in the spinner's display unit and its value in metres. 0 without a spinner or a length unit.
double QORZEQLengthToSpinnerValue(const QORDlgSpinner* spinner, double length);
double QORZEQSpinnerValueToLength(const QORDlgSpinner* spinner, double value);

// Parameters and length fields hold metres, the model millimetres.
inline constexpr double QORZEQMillimetresPerMetre = 1000;
