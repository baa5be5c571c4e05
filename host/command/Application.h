#pragma once

#include <vector>

#include "command/Editor.h"
#include "dialog/Dialog.h"

class QORViewer;

// A document's 3D window, with its editor and viewer.
class QORFrmWindow : public QORDialog {
public:
  QORFrmWindow(QORDialog* parent, QORDocument& document);
  QORFrmEditor* GetEditor() const { return editor_; }
  QORViewer* GetViewer() const { return viewer_; }

private:
  QORHandle<QORFrmEditor> editor_;
  QORViewer* viewer_;  // a child
};

class QORFrmNavigGraphicWindow : public QORFrmWindow {
public:
  using QORFrmWindow::QORFrmWindow;
};

using QORListPtrQORFrmWindow = QORList<QORFrmWindow*>;

// What a layout publishes about one of its windows.
class QORFrmWindowEvent : public QORNotification {
public:
  explicit QORFrmWindowEvent(QORFrmWindow& window) : window(window) {}
  QORFrmWindow& window;
};

class QORFrmLayout : public virtual QORBaseUnknown {
public:
  // Published with a QORFrmWindowEvent: when another window has come to the front, and before a window closes.
  static constexpr const char* WindowShown = "WindowShown";
  static constexpr const char* WindowClosing = "WindowClosing";

  // Null in a run without frame.
  static QORFrmLayout* GetCurrentLayout();

  QORFrmWindow* GetCurrentWindow() const { return windows_.Size() ? windows_[windows_.Size()] : nullptr; }
  QORListPtrQORFrmWindow GetWindowList() const { return windows_; }

  // Brings the document's window to the front, opening one when there is none.
  QORFrmWindow& Show(QORDocument& document);
  // Ends its commands; the document stays in memory.
  void Close(QORFrmWindow& window);

private:
  void Publish(const char* event, QORFrmWindow& window);

  QORListPtrQORFrmWindow windows_;  // the active one last
};

class QORApplicationFrame : public virtual QORBaseUnknown {
public:
  QORApplicationFrame();
  // Null in a run without frame: until the first window opens.
  static QORApplicationFrame* GetFrame();
  static QORApplicationFrame& Open();

  QORDialog* GetMainWindow() const { return mainWindow_; }
  QORFrmLayout& GetLayout() { return layout_; }

private:
  QORFrmLayout layout_;
  QORHandle<QORDialog> mainWindow_;
};

// The main window, or null: the parent of dialogs and boxes.
QORDialog* QORMainWindow();

// A command belongs to its editor: whoever turns to it, or to its dialog, brings that window to the front.
void QORShowWindowOf(const QORCommand& command);

class QORApplication {
public:
  static constexpr int IdleEvent = 2;
  using Callback = void (*)(QORCommand* command, int event, void* data);

  static QORApplication* MainApplication();
  void Subscribe(int event, QORCommand* command, Callback method, void* data);
  void RemoveSubscribe(int event, QORCommand* command);
  void PublishIdle();

private:
  struct Subscription {
    int event;
    QORWeak<QORCommand> command;
    Callback method;
    void* data;
  };
  std::vector<std::shared_ptr<Subscription>> subscriptions_;
};

namespace host {

// One run of the host. When it ends, commands, windows and documents are closed and all state is forgotten.
class Session {
public:
  Session();
  Session(const Session&) = delete;
  ~Session();
  // The closing alone, so that the log can still be read.
  void CloseAll();
};

}  // namespace host
