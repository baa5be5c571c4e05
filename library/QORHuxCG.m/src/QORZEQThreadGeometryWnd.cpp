#include "QORZEQThreadGeometryWnd.h"

#include "command/Application.h"
#include "component/Registration.h"

namespace {

constexpr int DialogStyle = 0x2000001;
constexpr int FrameStyle = 0x80001;
constexpr int RadioStyle = 1;
constexpr int AllSides = 30;

}  // namespace

QORZEQThreadGeometryWnd::QORZEQThreadGeometryWnd()
    : QORDlgDialog(QORMainWindow(), "QORZEQThreadGeometryWnd", DialogStyle) {}

void QORZEQThreadGeometryWnd::Build() {
  auto* frame = new QORDlgFrame(this, "ZEQFrame", FrameStyle);
  Attach4Sides(frame);
  selected_ = new QORDlgRadioButton(frame, "ZEQRadioSelected", RadioStyle);
  all_ = new QORDlgRadioButton(frame, "ZEQRadioAll", RadioStyle);
  frame->SetVerticalAttachment(0, AllSides, {selected_, all_});
  selected_->SetSensitivity(QORDlgDisable);
}

QOR_CLASS(QORZEQThreadGeometryWnd, QORDlgDialog)
