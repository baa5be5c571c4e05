#pragma once

#include <optional>
#include <string>

#include "parameters/Units.h"

class QORDocument;

// How the numbers of dimensions and tolerance frames are written. The format of a set rests in its property, and is in
// the editor's settings while its document is in front.
struct QORNumberFormat {
  static constexpr const char* SetProperty = "ZEQNumDisplay";
  static constexpr const char* Repository = "QORZEQEditor";
  static constexpr int Comma = host::CommaSeparator, Point = 6;

  // The value of a property; 0 there stands for no format.
  static QORNumberFormat Decode(unsigned value);
  constexpr unsigned Encode() const {
    return precision * 10000u + leadingZero * 1000u + trailingZeros * 100u + separator;
  }
  // Absent settings leave the defaults.
  static QORNumberFormat FromSettings();
  // Not saved; false when the repository can't be opened.
  bool WriteToSettings() const;

  // The settings have room for the format of one document: of that in front. The others' wait.
  static void BringToSettings(QORDocument& document);
  static QORNumberFormat OfDocument(QORDocument* document);

  // To which measured values are rounded.
  double Step() const;
  // Writes each number of the text in this format. No digit is lost: a tolerance must not be rounded away. Where zeros
  // fill the decimals, there are as many as in the number beside it.
  std::string Applied(const std::string& text, const std::string& beside = {}) const;

  int precision = 2;
  int leadingZero = 1;
  int trailingZeros = 0;
  int separator = Point;  // every code but `Comma` shows as a point
};

namespace host {

class Feature;

// The format of its tolerance, else of its set, else of the editor.
QORNumberFormat NumberFormatOf(const Feature& drawing);
QORNumberFormat NumberFormatOfSet(const Feature& set);

// While it lives, this one takes the place of the set's and the editor's.
class NumberFormatInForce {
public:
  explicit NumberFormatInForce(const QORNumberFormat& format);
  NumberFormatInForce(const NumberFormatInForce&) = delete;
  ~NumberFormatInForce();
  static QORNumberFormat At(QORDocument* document);

private:
  std::optional<QORNumberFormat> former_;
};

}  // namespace host
