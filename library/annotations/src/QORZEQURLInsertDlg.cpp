#include "QORZEQURLInsertDlg.h"

#include <filesystem>
#include <fstream>

#include "annotation/Note.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "component/Text.h"

namespace {

constexpr const char* Catalogue = "QORZEQURLInsertDlg";
constexpr std::streamsize LargestFile = 1 << 20;

// One byte more than the largest file, at most. A pipe or device could keep the read waiting for ever.
std::optional<std::string> BytesOf(const QORUnicodeString& name) {
  const std::string utf8 = name.Utf8();
  const std::filesystem::path path(std::u8string(utf8.begin(), utf8.end()));
  if (std::error_code error; !std::filesystem::is_regular_file(path, error)) return std::nullopt;
  std::ifstream file(path, std::ios::binary);
  std::string bytes(LargestFile + 1, '\0');
  file.read(bytes.data(), LargestFile + 1);
  bytes.resize(file.gcount());
  return file.is_open() && !file.bad() ? std::optional(std::move(bytes)) : std::nullopt;
}

std::string WithPlainLineEnds(std::string_view bytes) {
  std::string text;
  for (std::size_t at = 0; at < bytes.size(); ++at)
    if (!bytes.substr(at).starts_with("\r\n")) text += bytes[at];
  return text;
}

std::optional<QORUnicodeString> HiddenTextOf(const QORIZEQFlagNote_var& note) {
  if (!note) return std::nullopt;
  QORReceivedText text;
  note->GetHiddenText(text.Out());
  return text.Text();
}

}  // namespace

QORZEQURLInsertDlg::QORZEQURLInsertDlg(QORIURLLinkable* object)
    : QORURLInsertDialog(object),
      moreFrame_(new QORZEQMoreFrame(*this, *this, FirstFreeTab, Catalogue, HiddenTextOf(object))) {
  SetHorizontalAttachment(FirstFreeTab, 1, {moreFrame_});
}

HRESULT QORZEQURLInsertDlg::GetHiddenText(QORUnicodeString* text) const {
  return moreFrame_->GetTextEditor() ? GiveValue(text, moreFrame_->GetTextEditor()->GetText()) : E_FAIL;
}

void QORZEQURLInsertDlg::LimitEditability() {
  for (QORDialog* control : std::initializer_list<QORDialog*>{AliasEditor, AddressEditor, AddressButtons})
    control->SetSensitivity(QORDlgDisable);
}

HRESULT QORZEQURLInsertDlg::ReadTextFile(const QORUnicodeString& path, QORUnicodeString& text,
                                         QORUnicodeString* reason) {
  const std::optional<std::string> bytes = BytesOf(path);
  const char* const fault = !bytes                             ? "FileUnreadable"
                            : std::ssize(*bytes) > LargestFile ? "FileTooLarge"
                            : bytes->find('\0') != bytes->npos ? "FileIsBinary"
                                                               : nullptr;
  if (fault)
    GiveValue(reason, QORMsgCatalog::BuildMessage(Catalogue, fault, &path, 1));
  else
    text = WithPlainLineEnds(host::WithoutByteOrderMark(*bytes));
  return OkIf(!fault);
}

QOR_CLASS(QORZEQURLInsertDlg, QORURLInsertDialog)
