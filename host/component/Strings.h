#pragma once

#include <iosfwd>
#include <string>
#include <string_view>

#include "component/Result.h"

// Names and keys, in UTF-8.
class QORString {
public:
  QORString() = default;
  QORString(const char* text) : text_(text ? text : "") {}
  QORString(std::string text) : text_(std::move(text)) {}

  QORString& Append(const QORString& more);
  friend QORString operator+(QORString a, const QORString& b) { return a.Append(b); }
  friend QORString operator+(QORString a, const char* b) { return a.Append(b); }
  bool operator==(const QORString&) const = default;
  bool operator==(const char* other) const { return other && text_ == other; }
  bool operator<(const QORString& other) const { return text_ < other.text_; }

  bool IsEmpty() const { return text_.empty(); }

  operator const char*() const { return text_.c_str(); }
  const std::string& Utf8() const { return text_; }

private:
  std::string text_;
};

class QORUnicodeChar {
public:
  QORUnicodeChar(wchar_t character) : character_(character) {}
  operator wchar_t() const { return character_; }
  int IsAlphabetic() const;
  int IsUppercase() const;

private:
  wchar_t character_;
};

// Whatever a user reads or types. Narrow text is read as UTF-8, stray bytes as Latin-1.
class QORUnicodeString {
public:
  QORUnicodeString() = default;
  QORUnicodeString(const char* text) : QORUnicodeString(std::string_view(text ? text : "")) {}
  QORUnicodeString(const QORString& text) : QORUnicodeString(text.Utf8()) {}
  QORUnicodeString(const std::string& text) : QORUnicodeString(std::string_view(text)) {}
  explicit QORUnicodeString(std::string_view text);
  QORUnicodeString(const wchar_t* text) : text_(text ? text : L"") {}
  QORUnicodeString(std::wstring text) : text_(std::move(text)) {}

  QORUnicodeString& Append(const QORUnicodeString& more);
  QORUnicodeString& operator+=(const QORUnicodeString& more) { return Append(more); }
  friend QORUnicodeString operator+(QORUnicodeString a, const QORUnicodeString& b) { return a.Append(b); }
  bool operator==(const QORUnicodeString&) const = default;
  auto operator<=>(const QORUnicodeString&) const = default;
  // From 0; the terminator beyond the end.
  QORUnicodeChar operator[](int index) const;

  int GetLengthInChar() const { return static_cast<int>(text_.size()); }
  int IsEmpty() const { return text_.empty(); }
  QORUnicodeString GetSubString(int from, int length) const;
  void ToLower();

  void BuildFromNum(int number, const char* format = "%d");
  void BuildFromNum(double number, const char* format = "%g");
  // Reads the number at the start of the text. 0 when there is none or it doesn't fit; `number` then stays.
  int ConvertToNum(int* number, const char* format = "%d") const;
  int ConvertToNum(double* number, const char* format = "%le") const;

  // The buffer has room for the text and its terminator.
  void ConvertToWChar(wchar_t* buffer, int* length = nullptr) const;

  std::string Utf8() const;
  const std::wstring& Wide() const { return text_; }

private:
  std::wstring text_;
};

std::ostream& operator<<(std::ostream& stream, const QORUnicodeString& text);

// Cuts a text at blanks, tabs and line ends.
class QORToken {
public:
  explicit QORToken(const QORUnicodeString& text) : rest_(text.Wide()) {}
  // Empty when nothing is left.
  QORUnicodeString GetToken();

private:
  std::wstring rest_;
};

// Frees texts and arrays that an operation handed out.
void QORFree(void* memory);

// Hands out a new copy of a text.
HRESULT GiveText(wchar_t** out, const QORUnicodeString& text);

// Receives such a text and frees it: `QORReceivedText label; datum->GetLabel(label.Out());`.
class QORReceivedText {
public:
  QORReceivedText() = default;
  QORReceivedText(const QORReceivedText&) = delete;
  ~QORReceivedText() { QORFree(text_); }

  wchar_t** Out();
  const wchar_t* Get() const { return text_; }
  QORUnicodeString Text() const { return text_; }

private:
  wchar_t* text_ = nullptr;
};
