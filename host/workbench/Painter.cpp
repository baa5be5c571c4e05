/*
 * Copies the look of one annotation to others. The command first takes a source, then stays in its
 * second state and passes each target to the source's ApplyProperties, until a click elsewhere
 * ends it. The static operations of the adapter do the copying for one family of properties each,
 * mostly through CopyBetweenDrawings, which spreads the values over all members when the target is
 * a system of dimensions. IsEditable filters the targets while they are being picked.
 */
#include "workbench/Painter.h"

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "workbench/DimensionSystem.h"

using namespace host;

namespace {

template <class... Keys>
void CopyBetweenDrawings(QORBaseUnknown* source, QORBaseUnknown* target, const Keys&... keys) {
  // A source without a drawing or a target that is no feature changes nothing. Members without a
  // drawing are skipped one by one, so the rest of a system still gets the values.
  const Feature* from = DrawingBehind(source);
  if (!from || !Feature::Of(target)) return;
  for (Feature* member : MembersOfSystem(*Feature::Of(target)))
    if (Feature* to = DrawingBehind(member)) {
      (to->Set(keys, from->Get(keys)), ...);
      QORIDrwProperties_var(to)->Refresh();
    }
}

// What is picked in a system stands for all of it.
QORSO WithSystems(const QORSO& picked) {
  QORSO targets;
  for (const QORPathElement_var& path : picked.Paths()) {
    // The dimension's path is replaced by one to its system, so that the properties reach its
    // neighbours too. Objects outside a system keep the path by which they were picked.
    Feature* system = Feature::Of(path->GetLeaf()) ? SystemOf(*Feature::Of(path->GetLeaf())) : nullptr;
    targets.AddElement(system ? QORNew<QORPathElement>(system) : path);
  }
  return targets;
}

bool IsDatumSymbol(const Feature& drawing) {
  return DrawingKind::Of(drawing).style == std::string_view("DatumFeature");
}

}  // namespace

void QORDrwPainterPropertiesAdapt::ApplyVisPropertiesFromTo(const QORIVisProperties_var& source,
                                                            const QORIVisProperties_var& target) {
  CopyBetweenDrawings(source, target, DrawingColor, DrawingLineType, DrawingThickness);
}

void QORDrwPainterPropertiesAdapt::ApplyTextPropertiesFromTo(const QORIDrwTextProperties_var& source,
                                                             const QORIDrwTextProperties_var& target) {
  CopyBetweenDrawings(source, target, TextFont, TextSize);
  if (Feature::Of(source, zeq::TextType) && Feature::Of(target, zeq::TextType))
    CopyBetweenDrawings(source, target, TextFrameKind);
}

void QORDrwPainterPropertiesAdapt::ApplyEltWithLeadPropertiesFromTo(const QORIDrwEltWithLeader_var& source,
                                                                    const QORIDrwEltWithLeader_var& target) {
  const Feature* from = DrawingBehind(source);
  Feature* to = DrawingBehind(target);
  // Two datum symbols may exchange their leader symbol, as may two other annotations, but not one
  // of each. The test for leaders must stay ahead of the loop, which calls front() on them.
  if (!from || !to || from->Items(LeadersOf).empty() || IsDatumSymbol(*from) != IsDatumSymbol(*to)) return;
  // All leaders of the target get the same symbol, even when those of the source differ.
  for (Feature* leader : AllLeadersOf(*to)) SetLeaderSymbol(*leader, from->Items(LeadersOf).front()->Get(LeaderSymbol));
  QORIDrwProperties_var(to)->Refresh();
}

void QORDrwPainterPropertiesAdapt::ApplyDimPropertiesFromTo(const QORIDrwDimDimension_var& source,
                                                            const QORIDrwDimDimension_var& target) {
  CopyBetweenDrawings(source, target, dim::FormatName, dim::Precision, dim::DisplayIndex);
}

HRESULT QORDbcViewEditability::IsEditable(QORBaseUnknown* object) {
  const auto isEditable = [](const Feature* each) {
    return each->Is(zeq::DrawableType) && each->Get(zeq::Drawing) && each->Get(zeq::Permissions) & zeq::MayModify;
  };
  // One member that may not be modified rules out the whole system, because painting would
  // otherwise change only part of it.
  return OkIf(Feature::Of(object) && std::ranges::all_of(MembersOfSystem(*Feature::Of(object)), isEditable));
}

// Takes the look of one object, and gives it to each that is picked afterwards.
class QORDrwPainterCmd : public QORStateCommand {
public:
  QORDrwPainterCmd() : QORStateCommand("QORDrwPainterCmd") {}

  HRESULT BuildGraph() override {
    source_ = new QORPathElementAgent("Source", QORIDrwPainterProperties::InterfaceName);
    AddCSOClient(source_);
    target_ = new QORPathElementAgent("Target", QORIVisProperties::InterfaceName);
    // Asked while the user points at something, so that what may not be modified cannot become a
    // target.
    target_->SetFilter(Filter(
        [this](QORDialogAgent*) { return QORDbcViewEditability::IsEditable(target_->GetElementValue()) == S_OK; }));
    auto* done = new QORIndicationAgent("Done");

    QORDialogState* first = GetInitialState("SelectSource");
    QORDialogState* second = AddDialogState("SelectTargets");
    first->AddDialogAgent(source_);
    AddTransition(first, second, IsOutputSetCondition(source_), Noting());
    // Leads from the second state back into it, so one source serves any number of targets.
    On(target_, second, second, Action(&QORDrwPainterCmd::Paint, [] {}));
    On(done, second, nullptr);
    return S_OK;
  }

private:
  void Paint() {
    QORSO targets = WithSystems(*target_->GetListOfValues());
    if (const QORIDrwPainterProperties_var source = source_->GetElementValue()) source->ApplyProperties(&targets);
    // Called once after the source has dealt with all targets, so that what depends on them
    // follows in one go.
    Feature::UpdateChanged();
  }

  QOROwned<QORPathElementAgent> source_;
  QOROwned<QORPathElementAgent> target_;
};

QOR_COMMAND(QORDrwPainterCmd, QORStateCommand)
