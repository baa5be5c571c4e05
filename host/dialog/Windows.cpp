/*
 * The session holds two records here: the windows in order of opening, and the blocking boxes with
 * their prepared answers. SetVisibility keeps the first, from which Shown and StandingOverAnother
 * read. DisplayBlocked takes an answer from the second, or refuses, and logs the box. A dialog's
 * buttons are derived from its style bits at each call.
 */
#include "dialog/Windows.h"

#include <algorithm>

#include "command/Application.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "component/Session.h"

namespace {

struct OpenedWindows {
  // Weak, so a destroyed window leaves an empty entry, which Shown skips and the next change of
  // visibility removes.
  std::deque<QORWeak<QORDlgWindow>> lastFirst;
};

}  // namespace

host::Boxes& host::TheBoxes() { return InSession<Boxes>(); }

QORDlgWindow::QORDlgWindow(QORDialog* parent, const char* name, int style) : QORDialog(parent, name, style) {
  // The base's version, so that a window under construction doesn't touch the list of opened ones.
  QORDialog::SetVisibility(QORDlgHide);
}

void QORDlgWindow::SetVisibility(int state) {
  // Showing a window that is already shown therefore doesn't bring it to the front of the order.
  if (state == GetVisibility()) return;
  QORDialog::SetVisibility(state);
  auto& opened = host::InSession<OpenedWindows>().lastFirst;
  // Removed before it is added again, so a window is listed once at most.
  std::erase_if(opened, [&](const auto& window) { return !window || window == this; });
  if (state == QORDlgShow) opened.emplace_front(this);
}

std::vector<QORDlgWindow*> QORDlgWindow::Shown() {
  std::vector<QORDlgWindow*> shown;
  for (QORDlgWindow* window : host::InSession<OpenedWindows>().lastFirst)
    if (window && !window->IsGone()) shown.push_back(window);
  return shown;
}

QORDlgDialog* QORDlgDialog::StandingOverAnother(const QORCommand& command) {
  const auto isOfCommand = [&](const QORDialog* window) {
    // Climbs from father to father until the command is met; children of the main window that
    // aren't windows don't count.
    const QORCommand* above = window->IsWindow() ? window : nullptr;
    while (above && above != &command) above = above->GetFather();
    return above != nullptr;
  };
  const std::vector<QORDlgWindow*> shown = Shown();
  const auto last = std::ranges::find_if(shown, isOfCommand);
  // Searched among the main window's children and not in shown, so that a hidden one counts. It
  // dereferences last, so the test for the end must come first below.
  const auto isAnother = [&](QORDialog* window) { return window != *last && isOfCommand(window); };
  return last != shown.end() && std::ranges::any_of(QORMainWindow()->GetChildren(), isAnother)
             ? dynamic_cast<QORDlgDialog*>(*last)
             : nullptr;
}

std::vector<QORDlgWindow::Button> QORDlgDialog::GetButtons() {
  // Not GetStyle, because the styles of message boxes reuse these bits: QORDlgNfyQuestion and
  // QORDlgWndOKCancel are both 0x2000000.
  const int bits = ButtonBits();
  std::vector<Button> buttons;
  if (bits & (QORDlgWndOK | QORDlgWndOKCancel)) buttons.push_back({"OK", &ok_, okSensitivity_});
  if (bits & QORDlgWndApply) buttons.push_back({"Apply", &apply_, applySensitivity_});
  if (bits & (QORDlgWndCancel | QORDlgWndOKCancel)) buttons.push_back({"Cancel", &cancel_, cancelSensitivity_});
  if (bits & QORDlgWndOKCancel && bits & QORDlgWndPreview)
    buttons.push_back({"Preview", &preview_, previewSensitivity_});
  if (bits & (QORDlgWndClose | QORDlgWndOnlyClose)) buttons.push_back({"Close", &close_});
  // The close box comes last and is there whatever the bits say.
  buttons.push_back(QORDlgWindow::GetButtons().front());
  return buttons;
}

int QORDlgNotify::DisplayBlocked(const QORUnicodeString& message, const QORUnicodeString& title) {
  QORAssert(!message.IsEmpty() && !title.IsEmpty(), "a box lacks its message or its title");
  host::Boxes& boxes = host::TheBoxes();
  // The answer when none was prepared: No for a Yes/No box, Cancelled for OK/Cancel, otherwise OK.
  // Only the first two are marked as unanswered, since a plain OK box leaves no choice.
  const int refusing = GetStyle() & QORDlgNfyYesNo ? No : GetStyle() & QORDlgNfyOKCancel ? Cancelled : OK;
  host::Boxes::Box box{GetName(), GetStyle(), title, message, refusing, refusing != OK};
  // The first answer prepared under this name is used and then removed, so two answers for one
  // name serve two boxes in turn.
  const auto prepared = std::ranges::find(boxes.prepared, box.name, &host::Boxes::Prepared::name);
  if (prepared != boxes.prepared.end()) {
    box.answer = prepared->answer;
    box.unanswered = false;
    boxes.prepared.erase(prepared);
  }
  return boxes.shown.emplace_back(std::move(box)).answer;
}

int QORDlgNotify::Show(const char* name, int style, const QORUnicodeString& message, const QORUnicodeString& title) {
  return QORMainWindow() ? QORNew<QORDlgNotify>(QORMainWindow(), name, style)->DisplayBlocked(message, title) : 0;
}

QOR_CLASS(QORDlgDiaOKNotification, QORNotification)
QOR_CLASS(QORDlgWindow, QORDialog)
QOR_CLASS(QORDlgDialog, QORDlgWindow)
QOR_CLASS(QORDlgNotify, QORDlgDialog)
QOR_CLASS(QORDlgFile, QORDlgDialog)
