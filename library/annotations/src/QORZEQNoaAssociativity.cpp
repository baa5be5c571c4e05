#include "QORZEQNoaAssociativity.h"

#include "drafting/Text.h"
#include "services/LeaderServices.h"
#include "services/Placement.h"

namespace {

constexpr int StandingAnchorKind = 5;

void Delete(QORIDftAnnotation* drawing) {
  if (const auto services = QORService<QORIZEQPlacement>(); services && drawing) services->Delete(drawing);
}

}  // namespace

QORZEQNoaAssociativity::QORZEQNoaAssociativity(QORIZEQNoa* note) : note_(note), wasOn_(IsOn(note)) {}

QORZEQNoaAssociativity::~QORZEQNoaAssociativity() { Delete(spare_); }

void QORZEQNoaAssociativity::SwitchOn() {
  const QORIDftAnnotation_var drawing = Ask(note_, &QORIZEQDrawable::GetRepresentation);
  const QORIDftAnnotDuplicator_var duplicator = Ask(note_, &QORIZEQDrawable::GetDraftingView);
  if (!drawing || !duplicator) return;
  QORIZEQNoaDitto_var(note_)->SetAssociative(1);
  if (!wasOn_ && !spare_) duplicator->Duplicate(drawing, spare_.Out());

  const QORIDrwEltWithLeader_var leaders = drawing;
  QORIDrwLeader_var first;
  QORMathPoint2D end;
  if (SUCCEEDED(leaders->GetLeader(1, first.Out())) && SUCCEEDED(first->GetPoint(1, &end))) drawing->SetPosition(end);
  leaders->RemoveLeader(0);
  if (FAILED(LinkToGeometry(note_))) return;
  const QORIDrwTextProperties_var look = drawing;
  look->SetFrameType(QORIDrwTextProperties::NoFrame);
  look->SetAnchorKind(StandingAnchorKind);
}

void QORZEQNoaAssociativity::SwitchOff() {
  const QORIZEQDrawable_var drawable = note_;
  const QORIDftAnnotation_var standing = Ask(drawable, &QORIZEQDrawable::GetRepresentation);
  if (!standing) return;
  QORIZEQNoaDitto_var(note_)->SetAssociative(0);
  if (!spare_)
    LinkToGeometry(note_);
  else if (SUCCEEDED(drawable->SetRepresentation(std::exchange(spare_, nullptr))))
    Delete(standing);
}

bool QORZEQNoaAssociativity::IsOn(const QORIZEQNoaDitto_var& note) {
  int on = 0;
  return note && SUCCEEDED(note->GetAssociative(&on)) && on;
}

HRESULT QORZEQNoaAssociativity::LinkToGeometry(QORIZEQ* note) {
  const auto leaders = QORService<QORIZEQLeaderServices>();
  const auto links = QORService<QORIZEQLinkServices>();
  if (!leaders || !links || FAILED(leaders->BreakOrientationLink(QORIZEQDrawable_var(note)))) return E_FAIL;
  return links->LinkElement(note);
}
