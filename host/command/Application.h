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

class QORFrmLayout {
public:
  // Null in a run without frame.
  static QORFrmLayout* GetCurrentLayout();

  QORFrmWindow* GetCurrentWindow() const { return windows_.Size() ? windows_[windows_.Size()] : nullptr; }
  QORListPtrQORFrmWindow GetWindowList() const { return windows_; }
  QORCallbackManager* GetCallbackManager() { return &callbacks_; }

  // Brings the document's window to the front, opening one when there is none.
  QORFrmWindow& Show(QORDocument& document);
  // Ends its commands; the document stays in memory.
  void Close(QORFrmWindow& window);

private:
  QORListPtrQORFrmWindow windows_;  // the active one last
  QORCallbackManager callbacks_;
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
  Session() = default;
  Session(const Session&) = delete;
  ~Session();
  // The closing alone, so that the log can still be read.
  void CloseAll();
};

}  // namespace host
