/*
 * Opens, orders and closes the 3D windows of documents, keeps the idle callbacks, and takes
 * everything down when a session ends. The frame lives in session state and owns the layout, whose
 * list of windows ends with the one in front. Show and Close change that list and tell subscribers
 * through Publish, which runs as an act of the engine. CloseAll closes each window through the
 * layout, so the frame has to outlast the windows.
 */
#include "command/Application.h"

#include <malloc.h>

#include "command/Engine.h"
#include "command/FrameAddin.h"
#include "component/Log.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Settings.h"
#include "component/Text.h"
#include "visual/Viewer.h"

using namespace host;

namespace {

// Empty until Open has run, and again after CloseAll. GetFrame, GetCurrentLayout and QORMainWindow
// then answer null.
struct Desktop {
  QORHandle<QORApplicationFrame> frame;
  QORIFrameAddin_var addin;
};

}  // namespace

QORFrmWindow::QORFrmWindow(QORDialog* parent, QORDocument& document)
    : QORDialog(parent, document.GetDisplayName().Utf8().c_str()),
      editor_(QORNew<QORFrmEditor>(document)),
      viewer_(new QORViewer(this, "Viewer")) {}

QORFrmLayout* QORFrmLayout::GetCurrentLayout() {
  QORApplicationFrame* frame = QORApplicationFrame::GetFrame();
  return frame ? &frame->GetLayout() : nullptr;
}

QORFrmWindow& QORFrmLayout::Show(QORDocument& document) {
  const auto found =
      std::ranges::find(windows_, &document, [](QORFrmWindow* each) { return each->GetEditor()->GetDocument(); });
  QORFrmWindow* window = found != windows_.end() ? *found : new QORFrmNavigGraphicWindow(QORMainWindow(), document);
  // A window already in front is neither moved nor announced again.
  if (window == GetCurrentWindow()) return *window;
  // The end of the list is the front: with A, B, C in it, showing A leaves B, C, A.
  windows_.RemoveValue(window);
  windows_.Append(window);
  Publish(WindowShown, *window);
  return *window;
}

void QORFrmLayout::Close(QORFrmWindow& window) {
  TheEngine().EndCommandsOf(window.GetEditor());
  Publish(WindowClosing, window);
  // Must be asked before the removal, after which the last entry is another window.
  const bool wasInFront = &window == GetCurrentWindow();
  windows_.RemoveValue(&window);
  TheEngine().Act([&] { window.RequestDelayedDestruction(); });
  // With A, B, C open, closing C announces B as shown; closing A announces no new front.
  if (wasInFront && GetCurrentWindow()) Publish(WindowShown, *GetCurrentWindow());
}

void QORFrmLayout::Publish(const char* event, QORFrmWindow& window) {
  QORFrmWindowEvent notification(window);
  TheEngine().Act([&] { QORPublish(*this, event, &notification); });
}

void QORShowWindowOf(const QORCommand& command) {
  if (QORFrmEditor* editor = command.GetEditor(); editor && QORAfrGetEditorFromDocument(editor->GetDocument()))
    QORFrmLayout::GetCurrentLayout()->Show(*editor->GetDocument());
}

QORApplicationFrame::QORApplicationFrame() : mainWindow_(QORNew<QORDialog>(nullptr, "MainWindow")) {}

QORApplicationFrame* QORApplicationFrame::GetFrame() { return InSession<Desktop>().frame; }

QORApplicationFrame& QORApplicationFrame::Open() {
  Desktop& desktop = InSession<Desktop>();
  if (desktop.frame) return *desktop.frame;
  desktop.frame = QORNew<QORApplicationFrame>();
  desktop.addin = QORComponent<QORIFrameAddin>(QORIFrameAddin::ComponentName);
  if (desktop.addin) desktop.addin->Follow(desktop.frame->GetLayout());
  return *desktop.frame;
}

QORDialog* QORMainWindow() {
  QORApplicationFrame* frame = QORApplicationFrame::GetFrame();
  return frame ? frame->GetMainWindow() : nullptr;
}

QORApplication* QORApplication::MainApplication() { return &InSession<QORApplication>(); }

void QORApplication::Subscribe(int event, QORCommand* command, Callback method, void* data) {
  subscriptions_.push_back(std::make_shared<Subscription>(event, command, method, data));
}

// Clears the command instead of erasing the entry, because a callback may call this while
// PublishIdle is looping. That loop shares the entries, so a command removed by an earlier
// callback is skipped in the same round. The next PublishIdle drops the entry.
void QORApplication::RemoveSubscribe(int event, QORCommand* command) {
  for (const auto& each : subscriptions_)
    if (each->event == event && each->command == command) each->command = nullptr;
}

void QORApplication::PublishIdle() {
  std::erase_if(subscriptions_, [](const auto& each) { return !each->command; });
  // Loops over a copy, since a callback that subscribes would otherwise invalidate the iteration;
  // its new entry is first called in the next round.
  for (const auto& each : std::vector(subscriptions_))
    if (each->event == IdleEvent && each->command && !each->command->IsGone())
      each->method(each->command, IdleEvent, each->data);
}

// The memory that an act frees is joined at once. Otherwise the next act would do it, and after a change of the whole
// document wait longer for that than for its own work.
Session::Session() { mallopt(M_MXFAST, 0); }

void Session::CloseAll() {
  TheEngine().narrator = nullptr;
  TheEngine().EndCommandsOf(nullptr);
  if (QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout())
    while (QORFrmWindow* window = layout->GetCurrentWindow()) layout->Close(*window);
  // Comes after the windows, which are closed through the frame's layout.
  TheEngine().Act([] { InSession<Desktop>() = {}; });
  while (!QORDocument::All().empty()) TheEngine().Act([] { QORDocument::All().back()->Close(); });
  for (const std::string& repository : SaveAllSettings())
    Log::Write(Log::Level::Error, Concat("the settings of ", repository, " could not be saved"));
}

Session::~Session() {
  // Harmless after an earlier CloseAll: no layout is found and no document is left. The state goes
  // last because the closing still works on it.
  CloseAll();
  ReleaseSessionState();
}

QOR_CLASS(QORFrmWindow, QORDialog)
QOR_CLASS(QORFrmNavigGraphicWindow, QORFrmWindow)
QOR_CLASS(QORFrmWindowEvent, QORNotification)
QOR_CLASS(QORFrmLayout, QORBaseUnknown)
QOR_CLASS(QORApplicationFrame, QORBaseUnknown)
