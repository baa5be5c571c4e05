#include "workbench/Painter.h"

#include "annotation/AnnotationStore.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"

using namespace host;

namespace {

template <class... Keys>
void CopyBetweenDrawings(QORBaseUnknown* source, QORBaseUnknown* target, const Keys&... keys) {
  const Feature* from = DrawingBehind(source);
  Feature* to = DrawingBehind(target);
  if (!from || !to) return;
  (to->Set(keys, from->Get(keys)), ...);
  QORIDrwProperties_var(to)->Refresh();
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
  if (!from || !to || from->Items(LeadersOf).empty() || IsDatumSymbol(*from) != IsDatumSymbol(*to)) return;
  for (Feature* leader : AllLeadersOf(*to)) SetLeaderSymbol(*leader, from->Items(LeadersOf).front()->Get(LeaderSymbol));
  QORIDrwProperties_var(to)->Refresh();
}

void QORDrwPainterPropertiesAdapt::ApplyDimPropertiesFromTo(const QORIDrwDimDimension_var& source,
                                                            const QORIDrwDimDimension_var& target) {
  CopyBetweenDrawings(source, target, dim::FormatName, dim::Precision, dim::DisplayIndex);
}

HRESULT QORDbcViewEditability::IsEditable(QORBaseUnknown* object) {
  const Feature* drawable = Feature::Of(object, zeq::DrawableType);
  return OkIf(drawable && drawable->Get(zeq::Drawing) && (drawable->Get(zeq::Permissions) & zeq::MayModify));
}

// Takes the look of one object, and gives it to each that is picked afterwards.
class QORDrwPainterCmd : public QORStateCommand {
public:
  QORDrwPainterCmd() : QORStateCommand("QORDrwPainterCmd") {}

  HRESULT BuildGraph() override {
    source_ = new QORPathElementAgent("Source", QORIDrwPainterProperties::InterfaceName);
    AddCSOClient(source_);
    target_ = new QORPathElementAgent("Target", QORIVisProperties::InterfaceName);
    auto* done = new QORIndicationAgent("Done");

    QORDialogState* first = GetInitialState("SelectSource");
    QORDialogState* second = AddDialogState("SelectTargets");
    first->AddDialogAgent(source_);
    AddTransition(first, second, IsOutputSetCondition(source_));
    On(target_, second, second, Action(&QORDrwPainterCmd::Paint, [] {}));
    On(done, second, nullptr);
    return S_OK;
  }

private:
  void Paint() {
    if (const QORIDrwPainterProperties_var source = source_->GetElementValue())
      source->ApplyProperties(target_->GetListOfValues());
    Feature::UpdateChanged();
  }

  QOROwned<QORPathElementAgent> source_;
  QOROwned<QORPathElementAgent> target_;
};

QOR_COMMAND(QORDrwPainterCmd, QORStateCommand)
