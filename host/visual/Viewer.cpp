#include "visual/Viewer.h"

#include "command/Application.h"
#include "component/Registration.h"

QORViewer* QORViewer::GetSelectedViewer() {
  QORFrmLayout* layout = QORFrmLayout::GetCurrentLayout();
  return layout && layout->GetCurrentWindow() ? layout->GetCurrentWindow()->GetViewer() : nullptr;
}

QOR_CLASS(QORViewer, QORDialog)
