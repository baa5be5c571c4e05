#include "QORZEQURLInsertDlg.h"

#include <filesystem>
#include <fstream>

#include "QORZEQHideTextButtons.h"
#include "annotation/Note.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "component/Text.h"

namespace {

constexpr const char* Catalogue = "QORZEQURLInsertDlg";
constexpr int PlainFrame = 0xc0000;
constexpr int EditorStyle = 0x30880000;
constexpr int VisibleLines = 7;
// Arrows, Delete, Return, BackSpace, cut, copy and paste; else the viewer would get them.
constexpr int EditingKeys[] = {0xFF51, 0xFF53, 0xFF52,     0xFF54,     0xFFFF,
                               0xFF0D, 0xFF08, 0x40000078, 0x40000063, 0x40000076};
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

}  // namespace

QORZEQURLInsertDlg::QORZEQURLInsertDlg(QORIURLLinkable* object)
    : QORURLInsertDialog(object),
      moreFrame_(new QORDlgFrame(this, "ZEQFrameMore", PlainFrame)),
      moreButton_(new QORDlgPushButton(moreFrame_, "ZEQMoreButton")),
      hiddenFrame_(new QORDlgFrame(this, "ZEQFrameHideText")) {
  SetHorizontalAttachment(FirstFreeTab, 1, {moreFrame_});
  BuildHiddenText(object);
  ShowHiddenText(false);
  AddAnalyseNotificationCB(moreButton_, moreButton_->GetPushBActivateNotification(),
                           [this](auto...) { ShowHiddenText(hiddenFrame_->GetVisibility() == QORDlgHide); });
}

void QORZEQURLInsertDlg::BuildHiddenText(QORBaseUnknown* object) {
  auto* textFrame = new QORDlgFrame(hiddenFrame_, "ZEQFrameText", PlainFrame);
  if (const QORIZEQFlagNote_var note = object) {
    editor_ = new QORDlgEditor(textFrame, "ZEQHideTextEditor", EditorStyle);
    editor_->SetVisibleTextHeight(VisibleLines);
    textFrame->Attach4Sides(editor_);
    for (const int key : EditingKeys) editor_->AddFocusKey(key);
    if (QORReceivedText text; SUCCEEDED(note->GetHiddenText(text.Out()))) editor_->SetText(text.Text());
  }
  hiddenFrame_->SetVerticalAttachment(0, 1, {textFrame, new QORZEQHideTextButtons(hiddenFrame_, editor_)});
}

void QORZEQURLInsertDlg::ShowHiddenText(bool shown) {
  shown ? InsertAttachment(hiddenFrame_, FirstFreeTab, moreFrame_) : RemoveAttachment(hiddenFrame_);
  hiddenFrame_->SetVisibility(QORDlgShownIf(shown));
  moreButton_->SetTitle(shown ? "<<" + QORMsgCatalog::BuildMessage(Catalogue, "ZEQLessHideText")
                              : QORMsgCatalog::BuildMessage(Catalogue, "ZEQMoreHideText") + ">>");
}

HRESULT QORZEQURLInsertDlg::GetHiddenText(QORUnicodeString* text) const {
  return editor_ ? GiveValue(text, editor_->GetText()) : E_FAIL;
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
