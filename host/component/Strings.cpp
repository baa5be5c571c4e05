#include "component/Strings.h"

#include <locale.h>
#include <wctype.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <ostream>
#include <utility>

#include "component/Text.h"

namespace {

// Letters and numbers are judged alike whatever locale the process has.
locale_t FixedLocale() {
  static const locale_t unicode = newlocale(LC_ALL_MASK, "C.UTF-8", nullptr);
  static const locale_t locale = unicode ? unicode : newlocale(LC_ALL_MASK, "C", nullptr);
  return locale;
}

struct Decoded {
  wchar_t character;
  std::size_t bytes;
};

Decoded DecodeFirst(std::string_view text) {
  const unsigned char lead = text[0];
  const Decoded latin1{lead, 1};
  const std::size_t bytes = lead >= 0xF8 ? 0 : lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : lead >= 0xC0 ? 2 : 0;
  if (bytes == 0 || bytes > text.size()) return latin1;

  wchar_t character = lead & (0x7F >> bytes);
  for (unsigned char next : text.substr(1, bytes - 1)) {
    if ((next & 0xC0) != 0x80) return latin1;
    character = character << 6 | (next & 0x3F);
  }
  constexpr wchar_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool surrogate = character >= 0xD800 && character <= 0xDFFF;
  return character < smallest[bytes] || character > 0x10FFFF || surrogate ? latin1 : Decoded{character, bytes};
}

template <class Number>
std::string Printed(const char* format, Number number) {
  const locale_t former = uselocale(FixedLocale());
  char text[512];
  std::snprintf(text, sizeof text, format, number);
  uselocale(former);
  return text;
}

template <class Number>
int ReadNumber(const std::string& text, Number* number) {
  std::string_view digits = host::Trimmed(text);
  if (digits.starts_with('+')) digits.remove_prefix(1);
  return number && std::from_chars(digits.data(), digits.data() + digits.size(), *number).ec == std::errc();
}

}  // namespace

QORString& QORString::Append(const QORString& more) {
  text_ += more.text_;
  return *this;
}

int QORUnicodeChar::IsAlphabetic() const { return iswalpha_l(character_, FixedLocale()) != 0; }
int QORUnicodeChar::IsUppercase() const { return iswupper_l(character_, FixedLocale()) != 0; }

QORUnicodeString::QORUnicodeString(std::string_view text) {
  text_.resize(text.size());
  wchar_t* next = text_.data();
  for (const char *at = text.data(), *end = at + text.size(); at < end;) {
    const Decoded first = *at & 0x80 ? DecodeFirst({at, end}) : Decoded{*at, 1};
    *next++ = first.character;
    at += first.bytes;
  }
  text_.resize(next - text_.data());
}

std::string QORUnicodeString::Utf8() const {
  std::string bytes;
  for (wchar_t character : text_) {
    const int following = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr int lead[] = {0, 0xC0, 0xE0, 0xF0};
    bytes += static_cast<char>(lead[following] | character >> 6 * following);
    for (int i = following - 1; i >= 0; --i) bytes += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
  }
  return bytes;
}

QORUnicodeString& QORUnicodeString::Append(const QORUnicodeString& more) {
  text_ += more.text_;
  return *this;
}

QORUnicodeChar QORUnicodeString::operator[](int index) const {
  return index >= 0 && index < GetLengthInChar() ? text_[index] : L'\0';
}

QORUnicodeString QORUnicodeString::GetSubString(int from, int length) const {
  if (from < 0 || from > GetLengthInChar() || length < 0) return {};
  return text_.substr(from, length);
}

void QORUnicodeString::ToLower() {
  for (wchar_t& character : text_) character = static_cast<wchar_t>(towlower_l(character, FixedLocale()));
}

void QORUnicodeString::BuildFromNum(int number, const char* format) { *this = Printed(format, number); }
void QORUnicodeString::BuildFromNum(double number, const char* format) { *this = Printed(format, number); }

int QORUnicodeString::ConvertToNum(int* number, const char*) const { return ReadNumber(Utf8(), number); }
int QORUnicodeString::ConvertToNum(double* number, const char*) const { return ReadNumber(Utf8(), number); }

void QORUnicodeString::ConvertToWChar(wchar_t* buffer, int* length) const {
  *std::ranges::copy(text_, buffer).out = L'\0';
  GiveValue(length, GetLengthInChar());
}

std::ostream& operator<<(std::ostream& stream, const QORUnicodeString& text) { return stream << text.Utf8(); }

QORUnicodeString QORToken::GetToken() {
  constexpr const wchar_t* blanks = L" \t\r\n";
  rest_.erase(0, rest_.find_first_not_of(blanks));
  std::wstring token = rest_.substr(0, rest_.find_first_of(blanks));
  rest_.erase(0, token.size());
  return token;
}

void QORFree(void* memory) { std::free(memory); }

HRESULT GiveText(wchar_t** out, const QORUnicodeString& text) {
  if (!out) return E_FAIL;
  *out = static_cast<wchar_t*>(std::malloc((text.Wide().size() + 1) * sizeof(wchar_t)));
  if (*out) text.ConvertToWChar(*out);
  return OkIf(*out);
}

wchar_t** QORReceivedText::Out() {
  QORFree(std::exchange(text_, nullptr));
  return &text_;
}
