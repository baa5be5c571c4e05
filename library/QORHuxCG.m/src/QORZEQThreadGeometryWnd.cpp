/*
 * Lays out a dialog with two radio buttons, one for picked threads and one for all, which the
 * thread command reads and switches.
 */
#include "QORZEQThreadGeometryWnd.h"

#include "command/Application.h"
#include "component/Registration.h"

namespace {

constexpr int ThreadDialogStyle = 0x2000001;
constexpr int ThreadFrameStyle = 0x80001;
constexpr int RadioStyle = 1;
constexpr int AllSides = 30;

}  // namespace

QORZEQThreadGeometryWnd::QORZEQThreadGeometryWnd()
    : QORDlgDialog(QORMainWindow(), "QORZEQThreadGeometryWnd", ThreadDialogStyle) {}

void QORZEQThreadGeometryWnd::Build() {
  auto* frame = new QORDlgFrame(this, "ZEQFrame", ThreadFrameStyle);
  Attach4Sides(frame);
  selected_ = new QORDlgRadioButton(frame, "ZEQRadioSelected", RadioStyle);
  all_ = new QORDlgRadioButton(frame, "ZEQRadioAll", RadioStyle);
  frame->SetVerticalAttachment(0, AllSides, {selected_, all_});
  // Nothing is picked at first; the command enables this button once a thread counts as picked.
  selected_->SetSensitivity(QORDlgDisable);
}

QOR_CLASS(QORZEQThreadGeometryWnd, QORDlgDialog)
