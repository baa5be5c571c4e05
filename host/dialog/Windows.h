#pragma once

#include <deque>

#include "dialog/Dialog.h"

// Bits of a dialog's style that decide its buttons.
enum QORDlgButtons {
  QORDlgWndOK = 0x400,
  QORDlgWndCancel = 0x800,
  QORDlgWndClose = 0x1000,
  QORDlgWndApply = 0x2000,
  QORDlgWndPreview = 0x400000,  // only together with the next one
  QORDlgWndOKCancel = 0x2000000,
  QORDlgWndOnlyClose = 0x10000000,
};

class QORDlgDiaOKNotification : public QORNotification {};

// A window with a close box. It is hidden until it is shown, and no button hides it: its command decides.
class QORDlgWindow : public QORDialog {
public:
  // One of a window's own buttons.
  struct Button {
    const char* name;
    QORNotification* notification;
    int sensitivity = QORDlgEnable;
  };

  QORDlgWindow(QORDialog* parent, const char* name, int style = 0);
  // The windows that the user sees, the one opened last first.
  static std::vector<QORDlgWindow*> Shown();

  bool IsWindow() const override { return true; }
  void SetVisibility(int state) override;
  QORNotification* GetWindCloseNotification() { return &windowClose_; }
  virtual std::vector<Button> GetButtons() { return {{"Window", &windowClose_}}; }

private:
  QORNotification windowClose_;
};

class QORDlgDialog : public QORDlgWindow {
public:
  using QORDlgWindow::QORDlgWindow;
  // The last that the command has opened, when that stands over another of its own, which may be hidden meanwhile.
  static QORDlgDialog* StandingOverAnother(const QORCommand& command);

  QORNotification* GetDiaOKNotification() { return &ok_; }
  QORNotification* GetDiaCANCELNotification() { return &cancel_; }
  QORNotification* GetDiaAPPLYNotification() { return &apply_; }
  QORNotification* GetDiaPREVIEWNotification() { return &preview_; }
  // OK, Cancel, Close and the close box, for those who give them one handler.
  std::vector<QORNotification*> GetClosingNotifications() {
    return {&ok_, &cancel_, &close_, GetWindCloseNotification()};
  }

  void SetOKSensitivity(int state) { okSensitivity_ = state; }
  int GetOKSensitivity() const { return okSensitivity_; }
  void SetCancelSensitivity(int state) { cancelSensitivity_ = state; }
  void SetApplySensitivity(int state) { applySensitivity_ = state; }
  void SetPreviewSensitivity(int state) { previewSensitivity_ = state; }
  // For the Enter key; this host's user presses buttons by name.
  void SetDefaultButton(int /*code*/) {}
  std::vector<Button> GetButtons() override;

protected:
  virtual int ButtonBits() const { return GetStyle(); }

private:
  QORDlgDiaOKNotification ok_;
  QORNotification cancel_, apply_, close_, preview_;
  int okSensitivity_ = QORDlgEnable;
  int cancelSensitivity_ = QORDlgEnable;
  int applySensitivity_ = QORDlgEnable;
  int previewSensitivity_ = QORDlgEnable;
};
using QORFrmDialog = QORDlgDialog;

enum QORDlgNotifyStyle {
  QORDlgNfyOKCancel = 0x200000,
  QORDlgNfyYesNo = 0x800000,
  QORDlgNfyQuestion = 0x2000000,
  QORDlgNfyInformation = 0x4000000,
  QORDlgNfyWarning = 0x8000000,
  QORDlgNfyError = 0x10000000,
};

// A message box. Shown without blocking it is a dialog with OK and Cancel.
class QORDlgNotify : public QORDlgDialog {
public:
  enum Answer { OK = 1, Cancelled, Yes, No };
  using QORDlgDialog::QORDlgDialog;

  // Never waits: it enters the box in the log of boxes and gives the answer that was prepared for it.
  int DisplayBlocked(const QORUnicodeString& message, const QORUnicodeString& title);
  // Makes, shows and destroys a blocking box on the main window. Without one it shows nothing and answers 0.
  static int Show(const char* name, int style, const QORUnicodeString& message, const QORUnicodeString& title);

  void SetText(const QORUnicodeString& text) { text_ = text; }
  const QORUnicodeString& GetText() const { return text_; }

protected:
  int ButtonBits() const override { return QORDlgWndOK | QORDlgWndCancel; }

private:
  QORUnicodeString text_;
};

// A file box. The host never opens the file.
class QORDlgFile : public QORDlgDialog {
public:
  using QORDlgDialog::QORDlgDialog;

  void SetFilterPattern(const QORListValQORUnicodeString& /*names*/, const QORListOfQORString& patterns) {
    patterns_ = patterns;
  }
  void AddFilter(const char* pattern) { patterns_.Append(pattern); }
  const QORListOfQORString& GetFilterPatterns() const { return patterns_; }
  void SetSelection(const QORUnicodeString& path) { path_ = path; }
  // Empty without a choice.
  QORUnicodeString GetSelection() const { return path_; }

protected:
  int ButtonBits() const override { return QORDlgWndOK | QORDlgWndCancel; }

private:
  QORListOfQORString patterns_;
  QORUnicodeString path_;
};
using QORDlgStdFile = QORDlgFile;

namespace host {

// The blocking boxes that the session has shown, and the answers that wait for theirs.
struct Boxes {
  struct Box {
    std::string name;
    int style;
    QORUnicodeString title;
    QORUnicodeString message;
    int answer;
    bool unanswered;  // a question for which no answer was prepared
  };
  struct Prepared {
    std::string name;
    int answer;
  };

  std::vector<Box> shown;
  std::deque<Prepared> prepared;
};

Boxes& TheBoxes();

}  // namespace host
