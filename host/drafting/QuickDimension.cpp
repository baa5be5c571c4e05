#include "drafting/QuickDimension.h"

#include "command/Editor.h"
#include "drafting/DimensionAgent.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFactory.h"
#include "drafting/DimensionModel.h"
#include "drafting/DraftingView.h"
#include "drafting/HandleMenus.h"
#include "drafting/QuickDimSelectionEngine.h"
#include "visual/Viewer.h"

using namespace host;

namespace {

constexpr const char* MenuTexts = "QORQuickDimCmdExt";

// Less than half of a circle is sized by its radius.
bool IsRounding(const QORListPtrQORAnnSelection& selections) {
  const std::optional<Shape> shape = selections.Size() == 1 ? selections[1]->GetShape() : std::nullopt;
  return shape && (shape->Is(Shape::Kind::Circle) || shape->Is(Shape::Kind::Cylinder)) &&
         shape->sweep < QORPI - QORFunctionEpsg();
}

}  // namespace

// What else the same picks can measure, on a right click on the preview.
class QORQuickDimCmdExt::Menu : public QORHandleMenu {
public:
  Menu(QORQuickDimCmdExt& command, QORDialog& menu) : QORHandleMenu(&command, "DimensionMenu") {
    constexpr const char* Measures[] = {"Distance", "Length", "Angle", "Radius", "Diameter", "Chamfer"};
    std::set<Measure> offered;
    for (const int type : command.PossibleTypes())
      if (const Measure measure = MeasureOf(type).value(); offered.insert(measure).second)
        AddItem(menu, {MenuTexts, Measures[static_cast<int>(measure)]},
                [&command, type] { command.MakePreview(type); });

    QORRawCollint modes, representations;
    QORIDrwDimDimensionMdl_var(command.CurrentDimension)->GetPossibleModes(modes, representations);
    if (!modes.Locate(QORDrwDimHorizontal)) return;
    for (const auto& [name, mode] : {std::pair("Horizontal", QORDrwDimHorizontal),
                                     std::pair("Vertical", QORDrwDimVertical), std::pair("Direct", QORDrwDimAutomatic)})
      AddItem(menu, {MenuTexts, name}, [&command, mode = mode] {
        command.MeasuringMode = mode;
        command.MakePreview();
      });
  }
};

QORQuickDimCmdExt::QORQuickDimCmdExt(const char* name, QORCommandMode commandMode)
    : QORStateCommand(name, commandMode) {}

QORQuickDimCmdExt::~QORQuickDimCmdExt() = default;

HRESULT QORQuickDimCmdExt::BuildGraph() {
  SelectionEngine = CreateSelectionEngine();
  QORDialogState* state = GetInitialState("Dimensioning");
  state->AddDialogAgent(SelectionEngine);
  AddTransition(state, nullptr, IsOutputSetCondition(SelectionEngine));
  return S_OK;
}

int QORQuickDimCmdExt::Activate(QORCommand* from, QORNotification* notification) {
  if (Picks.Size() == 0) Virtual_InitMeasuringMode(MeasuringMode);
  return QORStateCommand::Activate(from, notification);
}

int QORQuickDimCmdExt::Cancel(QORCommand* from, QORNotification* notification) {
  manipAgent_ = nullptr;
  CurrentDimension = nullptr;
  CreatedDimensions.clear();
  Picks.RemoveAll();
  firstPicks_ = {1};
  return QORStateCommand::Cancel(from, notification);
}

// Picks

void QORQuickDimCmdExt::IncrementNbSel() {
  CurrentView = SelectionEngine->GetView();
  Picks.Append(SelectionEngine->GetCurrentResult());
}

bool QORQuickDimCmdExt::Action_IncrementNbSel() {
  IncrementNbSel();
  if (MakePreview()) return true;
  if (HasPreview() || Selections().Size() > 1) {
    Picks.RemovePosition(Picks.Size());
    return false;
  }
  SelectionProcessed();
  return true;
}

void QORQuickDimCmdExt::UndoPick() {
  Picks.RemovePosition(Picks.Size());
  if (Picks.Size() >= firstPicks_.back() && MakePreview()) return;
  DropPreview();
  SelectionProcessed();
}

QORAnnSelection_var QORQuickDimCmdExt::GetLastPick() const {
  return Picks.Size() >= firstPicks_.back() ? Picks[Picks.Size()] : nullptr;
}

QORListPtrQORAnnSelection QORQuickDimCmdExt::Selections() const {
  const int first = DimensionFirstSelIndex(), last = Picks.Size();
  if (first > last) return QORListPtrQORAnnSelection();
  return first == last ? QORListPtrQORAnnSelection{Picks[last]} : QORListPtrQORAnnSelection{Picks[first], Picks[last]};
}

// The preview

QORRawCollint QORQuickDimCmdExt::PossibleTypes() {
  QORRawCollint types;
  int preferred = 1;
  if (auto expert = QORAnnDecisionExpert::sCreateInstance(CurrentView, Selections()))
    expert->GetTypeList(types, preferred);
  if (IsRounding(Selections())) {
    std::vector<int> sorted(types.begin(), types.end());
    std::ranges::stable_partition(sorted, [](int type) { return MeasureOf(type) == Measure::Radius; });
    types = {sorted.begin(), sorted.end()};
  }
  Virtual_FilterDimensionDefinition(types);
  return types;
}

bool QORQuickDimCmdExt::MakePreview(std::optional<int> type) {
  const QORRawCollint types = PossibleTypes();
  if (types.Size() == 0) return false;
  const std::optional<QORMathPoint2D> point = IsPositionPointUsed() ? SelectionEngine->GetPointInSheet() : std::nullopt;
  const QORIDrwDimDimension_var made =
      DimensionFactory(point ? &*point : nullptr, static_cast<QORDrwDimType>(type.value_or(types[1])));
  if (!made) return false;

  DropPreview();
  CreatedDimensions.push_back(CurrentDimension = made);
  ShowHandles();
  SelectionProcessed();
  return true;
}

void QORQuickDimCmdExt::DropPreview() {
  if (!HasPreview()) return;
  manipAgent_ = nullptr;
  CreatedDimensions.pop_back();
  DestroyDimension(std::exchange(CurrentDimension, nullptr));
}

// The preview is the selection too, since the toolbar acts on that.
void QORQuickDimCmdExt::ShowHandles() {
  using Agent = QORDimAgentExt;
  const auto bitIf = [](bool wanted, unsigned bit) { return wanted ? bit : 0; };
  manipAgent_ = ManipAgent_Create(
      Agent::AlwaysShown | bitIf(ReadOverrun(), Agent::OverrunBit) | bitIf(ReadBlanking(), Agent::BlankingBit) |
      bitIf(ReadTextBefore(), Agent::TextBeforeBit) | bitIf(ReadTextAfter(), Agent::TextAfterBit) |
      bitIf(ReadMoveValue(), Agent::ValueBit) | bitIf(ReadMoveDimLine(), Agent::DimLineBit) |
      bitIf(ReadMove2dPart(), Agent::SecondPartBit) | bitIf(ReadDimLeader(), Agent::DimLeaderBit));
  manipAgent_->Build();
  if (QORManipulator* handle = manipAgent_->GetMoveHandle())
    AddAnalyseNotificationCB(handle, handle->GetQORContext(), [this](auto...) {
      if (QORViewer* viewer = QORViewer::GetSelectedViewer()) menu_ = new Menu(*this, *viewer->GetContextualMenu());
    });
  if (GetEditor()) GetEditor()->GetCSO()->Empty(0);
  PutElemIntoCSO(CurrentDimension);
}

// Placing

void QORQuickDimCmdExt::Action_ApplyMove() {
  if (const auto point = SelectionEngine->GetPointInSheet(); point && manipAgent_) manipAgent_->MoveTo(*point);
}

void QORQuickDimCmdExt::EndDimension() {
  manipAgent_ = nullptr;
  CurrentDimension = nullptr;
  firstPicks_.push_back(Picks.Size() + 1);
  Virtual_InitMeasuringMode(MeasuringMode);
  SelectionProcessed();
}

void QORQuickDimCmdExt::ReopenDimension() {
  firstPicks_.pop_back();
  CurrentDimension = CreatedDimensions.back();
  ShowHandles();
  SelectionProcessed();
}

QOR_CLASS(QORQuickDimCmdExt, QORStateCommand)
