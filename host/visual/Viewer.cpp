/*
 * Keeps a viewer's list of added pictures, runs its contextual menu with a callback for its
 * closing, and places a single picture in the selected viewer. The list holds weak references, so
 * QORShownRep holds the handle to its own bag.
 */
#include "visual/Viewer.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "dialog/MenuControls.h"
#include "visual/Pictures.h"

QORViewer::QORViewer(QORDialog* parent, const char* name)
    : QORDialog(parent, name), menu_(new QORDlgContextualMenu(this, "ContextualMenu")) {}

QORViewer* QORViewer::GetSelectedViewer() {
  QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout();
  return layout && layout->GetCurrentWindow() ? layout->GetCurrentWindow()->GetViewer() : nullptr;
}

void QORViewer::AddRep(QOR3DRep* rep) {
  // Taking it out first keeps a picture that is added twice from being listed twice.
  RemoveRep(rep);
  if (rep) reps_.emplace_back(rep);
}

void QORViewer::RemoveRep(QOR3DRep* rep) {
  std::erase_if(reps_, [&](const QORWeak<QOR3DRep>& each) { return !each || each == rep; });
}

std::vector<QOR3DRep*> QORViewer::GetReps() const {
  std::vector<QOR3DRep*> reps(reps_.begin(), reps_.end());
  std::erase(reps, nullptr);
  return reps;
}

int QORViewer::IsContextualMenuShown() const { return menu_->GetVisibility() == QORDlgShow; }

void QORViewer::OpenContextualMenu(std::function<void()> whenClosed) {
  // The former opener hears of the closing before its callback is replaced. This also clears the
  // menu, so entries have to be added after this call.
  CloseContextualMenu();
  menu_->Open();
  whenMenuClosed_ = std::move(whenClosed);
}

void QORViewer::CloseContextualMenu() {
  menu_->SetVisibility(QORDlgHide);
  menu_->Clear();
  // The callback is taken out before it runs, so it is told once, even if it opens or closes the
  // menu itself.
  if (const std::function<void()> tell = std::exchange(whenMenuClosed_, nullptr)) tell();
}

void QORShownRep::Show(QOR3DRep* rep, const QORMathTransformation& placement) {
  const auto placed = QORNew<QOR3DBagRep>();
  placed->AddChild(rep);
  placed->SetMatrix(placement);
  shown_ = placed;
  if (QORViewer* viewer = QORViewer::GetSelectedViewer()) viewer->AddRep(placed);
}

QOR_CLASS(QORViewer, QORDialog)
