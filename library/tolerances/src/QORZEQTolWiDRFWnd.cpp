/*
 * Extends a tolerance dialog, when its options include a composite tolerance, with a check box, a
 * second value and a row of datum buttons. The annotation holds the state: the handlers of the
 * check box and the datum buttons write the change into it, then InitCompositeFromAnnotation reads
 * it back into the controls, and Regenerate follows. A new control that depends on this state
 * belongs in that read-back as well.
 */
#include "QORZEQTolWiDRFWnd.h"

#include "component/Registration.h"

namespace {

// Of the value frame, below its two kinds of value.
enum { CompositeRow = 2, RefinementRow, DatumsRow };
constexpr const char* DatumButtons[] = {"DatumRef1", "DatumRef2", "DatumRef3"};

}  // namespace

QORZEQTolWiDRFWnd::QORZEQTolWiDRFWnd(QORIZEQ* tolerance)
    : QORZEQToleranceWnd("QORZEQTolWiDRFWnd", tolerance, QORZEQDirectedZoneWithDRF) {}

void QORZEQTolWiDRFWnd::Build() {
  QORZEQToleranceWnd::Build();
  if (GetOptions().composite) BuildComposite();
}

void QORZEQTolWiDRFWnd::BuildComposite() {
  composite_ = new QORDlgCheckButton(ValueFrame, "CompositeTol");
  AddAnalyseNotificationCB(composite_, composite_->GetChkBModifyNotification(), [this](auto...) { OnCompositeTol(); });
  refinement_ = new QORZEQTolFrame(ValueFrame, "Tolerance", Annotation, "RefTolNumValue", "RefTolTabValue",
                                   "RefTolValueType", QORZEQToleranceEditFrame::BareStyle);
  datumsLabel_ = new QORDlgLabel(ValueFrame, "DatumReferencing");
  ValueFrame->SetHorizontalAttachment(CompositeRow, 0, {composite_});
  ValueFrame->SetHorizontalAttachment(RefinementRow, 0, {refinement_});
  ValueFrame->SetHorizontalAttachment(DatumsRow, 0, {datumsLabel_});
  BuildDatumButtons();
  // Comes last because it sets the state of the controls made above, datum buttons included.
  InitCompositeFromAnnotation();
}

void QORZEQTolWiDRFWnd::BuildDatumButtons() {
  QORReceivedText labels[3];
  // Without a reference frame the labels stay empty and no button is made.
  if (const auto frame = Ask(Annotation, &QORIZEQAssociatedRefFrame::GetReferenceFrame))
    frame->GetLabels(labels[0].Out(), labels[1].Out(), labels[2].Out());
  for (int box = 0; box < std::ssize(labels); ++box) {
    // An empty box gets no button, and places count only the buttons made: with "A", "", "C" the
    // button for C has place 1, not 2.
    if (labels[box].Text().IsEmpty()) continue;
    auto* button = new QORDlgCheckButton(ValueFrame, DatumButtons[box]);
    button->SetTitle(labels[box].Text());
    // The place is taken before push_back, so it equals the index that the button gets in datums_.
    AddAnalyseNotificationCB(button, button->GetChkBModifyNotification(),
                             [this, place = std::ssize(datums_)](auto...) { OnDatumRef(place); });
    ValueFrame->SetHorizontalAttachment(DatumsRow, 0, {button});
    datums_.push_back(button);
  }
}

void QORZEQTolWiDRFWnd::OnCompositeTol() {
  QORZEQAttributes(Annotation).SetBoolean("RefinementTolerance", composite_->IsChecked());
  InitCompositeFromAnnotation();
  Regenerate();
}

// The datums keep their order: ticking one ticks those before it, unticking one unticks those behind it.
void QORZEQTolWiDRFWnd::OnDatumRef(int place) {
  // IsChecked adds 1 or 0 to the place: ticking place 1 gives a count of 2, unticking it gives a
  // count of 1.
  QORIZEQCompositeTolerance_var(Annotation)->SetReferencedDatumCount(place + datums_[place]->IsChecked());
  // The click changed one button only; reading the count back brings the others into line.
  InitCompositeFromAnnotation();
  Regenerate();
}

void QORZEQTolWiDRFWnd::InitCompositeFromAnnotation() {
  const QORIZEQCompositeTolerance_var tolerance = Annotation;
  int isComposite = 0, count = 0;
  tolerance->HasRefinement(&isComposite);
  tolerance->GetReferencedDatumCount(&count);
  composite_->SetState(QORDlgCheckedIf(isComposite));
  refinement_->SetSensitivity(QORDlgEnabledIf(isComposite));
  datumsLabel_->SetSensitivity(QORDlgEnabledIf(isComposite));
  for (int place = 0; place < std::ssize(datums_); ++place) {
    // A count of 2 ticks places 0 and 1. The ticks follow the count even when the tolerance isn't
    // composite and the buttons are insensitive.
    datums_[place]->SetState(QORDlgCheckedIf(place < count));
    datums_[place]->SetSensitivity(QORDlgEnabledIf(isComposite));
  }
}

QOR_CLASS(QORZEQTolWiDRFWnd, QORZEQToleranceWnd)
