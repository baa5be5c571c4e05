#pragma once

#include "dialog/Dialog.h"
#include "math/Math.h"

class QORDlgContextualMenu;
QOR_HANDLE(QOR3DRep)

// From where the user looks: along (0, 0, -1) with (0, 1, 0) up, until they turn the viewer.
class QOR3DViewpoint {
public:
  QOR3DViewpoint() = default;
  QOR3DViewpoint(const QORMathVector& sight, const QORMathVector& up, const QORMathPoint& eye = QORMathO)
      : frame_(eye, sight, up) {}
  QORMathPoint GetOrigin() const { return frame_.GetOrigin(); }
  QORMathVector GetSightDirection() const { return frame_.GetFirstDirection(); }
  QORMathVector GetUpDirection() const { return frame_.GetSecondDirection(); }

private:
  QORMathPlane frame_{QORMathO, -QORMathK, QORMathJ};
};

class QORViewer : public QORDialog {
public:
  QORViewer(QORDialog* parent, const char* name);
  // The viewer of the current window, or null.
  static QORViewer* GetSelectedViewer();

  QOR3DViewpoint* GetMain3DViewpoint() { return &viewpoint_; }

  static constexpr int RefusingCursor = 0, UsualCursor = 1;
  void SetCursor(int cursor) { cursor_ = cursor; }
  int GetCursor() const { return cursor_; }

  // Added pictures are seen, but not picked. The viewer doesn't keep them alive.
  void AddRep(QOR3DRep* rep);
  void RemoveRep(QOR3DRep* rep);
  std::vector<QOR3DRep*> GetReps() const;

  // A right click empties the menu; the handle or command that was clicked fills it.
  QORDlgContextualMenu* GetContextualMenu() const { return menu_; }
  int IsContextualMenuShown() const;
  void OpenContextualMenu(std::function<void()> whenClosed);
  void CloseContextualMenu();

private:
  QOR3DViewpoint viewpoint_;
  int cursor_ = UsualCursor;
  std::vector<QORWeak<QOR3DRep>> reps_;
  QORDlgContextualMenu* menu_;  // a child
  std::function<void()> whenMenuClosed_;
};

// Shows one picture in the viewer that is selected then, until it is replaced or this goes.
class QORShownRep {
public:
  QORShownRep() = default;
  QORShownRep(const QORShownRep&) = delete;

  // The placement leads from the picture's own space into that of the product shown.
  void Show(QOR3DRep* rep, const QORMathTransformation& placement);
  void Hide() { shown_ = nullptr; }

private:
  QORBaseUnknown_var shown_;
};
