/*
 * Builds a tab container with three pages for one annotation and fills the second and third only
 * when the annotation's options call for them. The frames are kept in members for the getters, and
 * those of unfilled pages stay null.
 */
#include "QORZEQTabPageFrame.h"

#include "component/Registration.h"

namespace {

template <class Frame>
Frame* AddPage(QORDlgTabContainer* tabs, const char* pageName, const char* frameName, QORIZEQ* annotation,
               bool isUsed) {
  // The page is made even when it isn't used, so the tabs keep their number and order; only its
  // frame is left out.
  auto* page = new QORDlgTabPage(tabs, pageName);
  page->SetSensitivity(QORDlgEnabledIf(isUsed));
  return isUsed ? new Frame(page, frameName, annotation, Frame::BareStyle) : nullptr;
}

}  // namespace

QORZEQTabPageFrame::QORZEQTabPageFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style)
    : QORDlgFrame(parent, name, style) {
  if (!annotation) return;
  const QORZEQToleranceOptions options = OptionsOf(annotation);
  auto* tabs = new QORDlgTabContainer(this, "ZEQTabContainer");
  general_ = AddPage<QORZEQGeneralFrame>(tabs, "ZEQGeneral", "ZEQGeneralFrame", annotation, true);
  unitBasis_ = AddPage<QORZEQUnitBasisFrame>(tabs, "ZEQUnitBasis", "ZEQUnitBasisFrame", annotation, options.unitBasis);
  zone_ = AddPage<QORZEQProjTolZoneFrame>(tabs, "ZEQTolZone", "ZEQProjTolZoneFrame", annotation,
                                          options.projectedZone || options.shiftedProfile);
}

QOR_CLASS(QORZEQTabPageFrame, QORDlgFrame)
