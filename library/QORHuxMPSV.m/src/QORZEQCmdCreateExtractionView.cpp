#include "QORZEQCmdCreateExtractionViewWnd.h"
#include "QORZEQCmdSketcher.h"
#include "component/Components.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
#include "geometry/ProductAppFactory.h"
#include "services/Options.h"
#include "services/UIResources.h"

// Cuts a section along the profile of a sketch: an aligned one, or with "OffsetView" an offset one.
class QORZEQCmdCreateExtractionView : public QORStateCommand {
public:
  explicit QORZEQCmdCreateExtractionView(const QORString* option)
      : QORStateCommand("QORZEQCmdCreateExtractionView"),
        kind_(option && *option == "OffsetView" ? QORIZEQExtractionServices::Offset
                                                : QORIZEQExtractionServices::Aligned) {}

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  bool FilterSketch(QORPathElementAgent* agent);
  static bool IsSketchPublished(const QORPathElement& sketch);
  void ActSketchSelected();
  void StartSketchEdition();
  void ActSketchEdited();

  const QORIZEQExtractionServices::Kind kind_;
  host::Panel<QORZEQCmdCreateExtractionViewWnd> panel_{*this};
  QOROwned<QORPathElementAgent> sketchAgent_;
  QOROwned<QORDialogAgent> editAgent_;
  QOROwned<QORZEQCmdSketcher> edition_;
  QORDialogState* editing_ = nullptr;
};

HRESULT QORZEQCmdCreateExtractionView::BuildGraph() {
  if (!GetEditor()) return E_FAIL;
  panel_ = new QORZEQCmdCreateExtractionViewWnd(kind_);
  panel_->Build();

  sketchAgent_ = new QORPathElementAgent("ZEQViewSelectionAgent", QORISketch::InterfaceName, QORAgentList);
  sketchAgent_->SetFilter(Filter(&QORZEQCmdCreateExtractionView::FilterSketch));
  AddCSOClient(sketchAgent_);
  editAgent_ = new QORDialogAgent("AgentSketchEdit");
  editAgent_->AcceptOnNotify(nullptr, "QORZEQEditSketchNotification");

  QORDialogState* selecting = GetInitialState("SelectSketch");
  editing_ = AddDialogState("SketcherCmd");
  On(sketchAgent_, selecting, selecting, &QORZEQCmdCreateExtractionView::ActSketchSelected);
  On(editAgent_, selecting, editing_, &QORZEQCmdCreateExtractionView::StartSketchEdition);
  AddTransition(editing_, selecting, Condition([this] { return edition_ && edition_->IsOutputSet(); }),
                Action(&QORZEQCmdCreateExtractionView::ActSketchEdited));
  // The panel stays on the screen while the support of a new sketch is asked for.
  panel_.EndsCommandIn({selecting, editing_});
  return S_OK;
}

bool QORZEQCmdCreateExtractionView::FilterSketch(QORPathElementAgent* agent) {
  const auto services = QORService<QORIZEQExtractionServices>();
  return services && services->AcceptSketch(*agent->GetValue(), kind_) &&
         (!QOROption(&QORIZEQEditorUIXOVSettingAtt::GetPublishedSketchesOnly, 0) ||
          IsSketchPublished(*agent->GetValue()));
}

bool QORZEQCmdCreateExtractionView::IsSketchPublished(const QORPathElement& sketch) {
  QORIProduct_var product = sketch.Find<QORIProduct>();
  if (!product) product = Ask(sketch.Find<QORIPrtPart>(), &QORIPrtPart::GetProduct);
  const QORIPrdAppFactory_var factory = QORNew<QORObject>("QORPrdAppFactory");
  QORBaseUnknown_var publication;
  if (factory) factory->GetPublication(QORILinkableObject_var(sketch.GetLeaf()), product, publication.Out());
  return Is<QORIPrdPublication>(publication);
}

void QORZEQCmdCreateExtractionView::ActSketchSelected() { panel_->SetSketchAndCreateView(sketchAgent_->GetValue()); }

void QORZEQCmdCreateExtractionView::StartSketchEdition() {
  edition_ = new QORZEQCmdSketcher(*panel_.Get());
  editing_->AddDialogAgent(edition_);
}

void QORZEQCmdCreateExtractionView::ActSketchEdited() {
  editing_->RemoveDialogAgent(edition_);
  edition_ = nullptr;
  const QORISketch_var sketch = panel_->GetSketch() ? panel_->GetSketch()->GetLeaf() : nullptr;
  if (!sketch || sketch->GetState() != 0) panel_->SetSketch(nullptr);
  panel_->CreateView();
}

int QORZEQCmdCreateExtractionView::Cancel(QORCommand*, QORNotification*) {
  if (!panel_.IsConfirmed())
    ExecuteUndoAtEnd();
  else if (QORIZEQView* view = panel_->GetView())
    QORZEQUIResourcesServices::UpdateManagement(view, Ask(view, &QORIZEQView::GetSet));
  return 0;
}

QOR_COMMAND(QORZEQCmdCreateExtractionView, QORStateCommand)
