#include "command/Agents.h"

#include "command/Post.h"
#include "component/Registration.h"

namespace host {
namespace {

std::uint64_t valuationClock = 0;

}  // namespace

std::uint64_t Output::Now() { return valuationClock; }
std::uint64_t Output::Tick() { return ++valuationClock; }

void Output::Become(State next) {
  state = next;
  since = next == None ? 0 : Tick();
}

bool Output::IsValued() const { return state == Valued && (outlivesAgent || (agent && !agent->IsGone())); }

}  // namespace host

using host::Output;

QORDialogAgent::QORDialogAgent(const char* name, unsigned long long behaviour, QORCommandMode mode)
    : QORCommand(NotStarted(), nullptr, name, mode), behaviour_(behaviour) {}

void QORDialogAgent::Accept(QORNotification* notification) {
  if (!IsOutputSet()) ValueAnew(notification);
}

void QORDialogAgent::ValueAnew(QORNotification* notification) {
  notification_ = notification;
  output_->Become(Output::Valued);
}

void QORDialogAgent::AcceptOnNotify(QORCommand* sender, QORNotificationKind kind) {
  host::ThePost().Await(*this, sender, std::move(kind));
}

void QORDialogAgent::InitializeAcquisition() {
  notification_ = nullptr;
  output_->Become(Output::None);
}

void QORDialogAgent::SetBehavior(unsigned long long behaviour) {
  if (behaviour == QORAgentOn || behaviour == QORAgentOff)
    switchedOn_ = behaviour == QORAgentOn;
  else
    behaviour_ = behaviour;
}

unsigned long long QORDialogAgent::GetBehavior() const {
  return behaviour_ & QORAgentList ? behaviour_ & ~QORAgentSingle : behaviour_ | QORAgentSingle;
}

std::function<void()> QORDialogAgent::RememberValue() {
  return [this, notification = notification_] { ValueAnew(notification); };
}

QORAcquisitionAgent::QORAcquisitionAgent(const char* name, const char* elementType, unsigned long long behaviour)
    : QORDialogAgent(name, behaviour) {
  if (elementType) AddElementType(elementType);
}

QORAcquisitionAgent::QORAcquisitionAgent(const char* name, QORListOfQORString elementTypes,
                                         unsigned long long behaviour)
    : QORDialogAgent(name, behaviour), types_(std::move(elementTypes)) {}

void QORAcquisitionAgent::AddElementTypeList(const QORListOfQORString& types) {
  for (const QORString& type : types) types_.Append(type);
}

void QORAcquisitionAgent::SetFilter(QORAcquisitionFilter* filter) {
  filter_ = nullptr;
  if (!filter) return;
  filter_.test = [this, held = QORAcquisitionFilter_var(filter)](QORDialogAgent*) {
    return held->IsElementValid(GetValue());
  };
}

QORSO* QORAcquisitionAgent::GetListOfValues() {
  return candidate_.GetSize() ? &candidate_ : values_.GetSize() ? &values_ : nullptr;
}

QORPathElement* QORAcquisitionAgent::GetValue() {
  const QORSO* values = GetListOfValues();
  return values ? values->PathAt(values->GetSize() - 1) : nullptr;
}

QORBaseUnknown* QORAcquisitionAgent::GetElementValue() { return GetValue() ? GetValue()->GetLeaf() : nullptr; }

void QORAcquisitionAgent::SetValue(QORPathElement* path) {
  const QORPathElement_var copy = QORPathElement_var::Take(path ? path->Clone() : nullptr);
  if (GetBehavior() & QORAgentSingle) values_.Empty();
  values_.RemoveElement(copy);
  values_.AddElement(copy);
}

void QORAcquisitionAgent::InitializeAcquisition() {
  QORDialogAgent::InitializeAcquisition();
  ResetValue();
}

QORPathElement_var QORAcquisitionAgent::OfItsTypes(const QORPathElement& picked) const {
  int type = 0;
  return QORPathElement_var::Take(types_.Size() ? picked.SearchTypes(types_, type) : picked.Clone());
}

std::optional<QORUnicodeString> QORAcquisitionAgent::ExplainRefusal(const QORPathElement& picked) const {
  const QORPathElement_var path = explanation_ ? OfItsTypes(picked) : nullptr;
  return path ? explanation_(*path) : std::nullopt;
}

QORPathElement_var QORAcquisitionAgent::Admitted(const QORPathElement& picked) {
  const QORPathElement_var path = OfItsTypes(picked);
  if (!path) return nullptr;
  path->SetHitPoint(picked.GetHitPoint());

  candidate_.Empty();
  candidate_.AddElement(path);
  const bool passes = filter_(this);
  candidate_.Empty();
  return passes ? path : nullptr;
}

void QORAcquisitionAgent::Take(const std::vector<QORPathElement_var>& paths) {
  for (QORPathElement* path : paths) SetValue(path);
  SetValuation();
}

void QORAcquisitionAgent::Offer(const host::Pick& pick) {
  if (!pick.path || (pick.rightClick && !(GetBehavior() & QORAgentTakesRightClicks))) return;
  if (const QORPathElement_var path = Admitted(*pick.path)) Take({path});
}

void QORAcquisitionAgent::OfferSelection(const QORSO& selection) {
  std::vector<QORPathElement_var> passed;
  for (const QORPathElement_var& selected : selection.Paths())
    if (QORPathElement_var path = Admitted(*selected)) passed.push_back(std::move(path));
  if (passed.size() == 1 || (!passed.empty() && GetBehavior() & QORAgentList)) Take(passed);
}

std::function<void()> QORAcquisitionAgent::RememberValue() {
  return [this, paths = values_.Paths()] { QORAcquisitionAgent::Take(paths); };
}

void QORIndicationAgent::SetValue(const QORMathPoint2D& point) {
  point_ = point;
  ValueAnew();
}

void QORIndicationAgent::Offer(const host::Pick& pick) {
  if (pick.path || pick.rightClick) return;
  QORMathPoint clicked = pick.sight.GetOrigin();
  plane_.Intersect(pick.sight, clicked);
  SetValue(plane_.To2D(clicked));
}

QOR_CLASS(QORDialogAgent, QORCommand)
QOR_CLASS(QORAcquisitionAgent, QORDialogAgent)
QOR_CLASS(QORPathElementAgent, QORAcquisitionAgent)
QOR_CLASS(QORSelectPathAgent, QORPathElementAgent)
QOR_CLASS(QORIndicationAgent, QORDialogAgent)
