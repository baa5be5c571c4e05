// The entries of the menus that tidy the lines of dimensions.

#include <algorithm>

#include "annotation/AnnotationStore.h"
#include "command/Editor.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionGrips.h"
#include "drafting/DimensionInterruptions.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/Drawing.h"
#include "geometry/ProductStore.h"
#include "workbench/DimensionSystem.h"
#include "workbench/Selected.h"

using namespace host;

namespace {

Feature& DrawingOfDimension(const Feature* dimension) { return *dimension->Get(zeq::Drawing); }

// The reference may be one of them.
bool CanAllLineUp(const Features& dimensions, const Feature* reference) {
  // An empty list passes, so callers rule it out beforehand. A missing drawing or a null reference
  // makes the answer false, and the reference itself is accepted without asking CanLineUp.
  return std::ranges::all_of(dimensions, [&](Feature* each) {
    const Feature* drawing = DimensionDrawingBehind(each);
    return drawing && reference && (drawing == reference || CanLineUp(*drawing, *reference));
  });
}

void RedrawDimensions(const Features& dimensions) {
  for (const QORIDrwProperties_var dimension : dimensions) dimension->Refresh();
}

// For clicks in the plane of a selected dimension, as the instance shows it through which it was picked.
QORIndicationAgent* ClicksInPlaneOf(const QORCommand& command, Feature* dimension) {
  auto* agent = new QORIndicationAgent("Point");
  // The plane is multiplied by the placement of the picked path, so that clicks land on the
  // instance the user sees. If the dimension is selected through two instances, the later path
  // wins; if no path ends in it, no plane is set here.
  for (const QORPathElement_var& path : command.GetEditor()->GetCSO()->Paths())
    if (Feature::Of(path->GetLeaf()) == dimension)
      agent->SetMathPlane(PlacementOf(*path) * PlaneOfDrawing(DrawingOfDimension(dimension)));
  return agent;
}

}  // namespace

// The selected dimensions come onto one line: that of another dimension, or the one through a point.
class QORDrwLineUpCmd : public QORStateCommand {
public:
  QORDrwLineUpCmd() : QORStateCommand("QORDrwLineUpCmd") {}

  HRESULT BuildGraph() override {
    dimensions_ = SelectedDimensions(*this);
    // Past this line the list has a first element, which the calls of front() here and in the
    // actions rely on.
    if (dimensions_.empty()) return E_FAIL;
    auto* reference = new QORPathElementAgent("Reference", QORIDrwDimDimension::InterfaceName);
    QORIndicationAgent* point = ClicksInPlaneOf(*this, dimensions_.front());
    QORDialogState* state = GetInitialState("SelectReference");
    // Both agents wait in the same state, so whichever gets a value first decides how the line is
    // chosen.
    On(reference, state, nullptr,
       [this, reference] { LineUpWith(DimensionDrawingBehind(reference->GetElementValue())); });
    On(point, state, nullptr,
       [this, point] { LineUpWith(DimensionDrawingBehind(dimensions_.front()), point->GetValue()); });
    return S_OK;
  }

private:
  void LineUpWith(Feature* reference, std::optional<QORMathPoint2D> through = {}) {
    // Tested before anything moves, so a refusal leaves the dimensions where they were.
    if (!CanAllLineUp(dimensions_, reference)) return QORDecline(*this, "NotParallel");
    // The reference must move first, because the loop below lines the others up with the place it
    // has by then. After a click, the reference is the first selected dimension.
    if (through) MoveGripTo(*reference, {Grip::Line}, *through);
    for (const Feature* dimension : dimensions_) LineUp(DrawingOfDimension(dimension), *reference);
    RedrawDimensions(dimensions_);
    Feature::UpdateChanged();
  }

  Features dimensions_;
};
QOR_COMMAND(QORDrwLineUpCmd, QORStateCommand)

// Stacks the selected dimensions at equal distances, where they stay from then on.
class QORDrwAlignIntoSystemCmd : public OneShotCommand {
  void Run() override {
    const Features dimensions = SelectedDimensions(*this);
    if (dimensions.empty()) return;
    // One dimension has nothing to be stacked against, so the user is told; an empty selection
    // ends silently.
    if (dimensions.size() == 1) return QORDecline(*this, "SelectFirst");
    // StackIntoSystem requires this and does not test it itself.
    if (!CanAllLineUp(dimensions, DimensionDrawingBehind(dimensions.front()))) return QORDecline(*this, "NotParallel");
    StackIntoSystem(dimensions);
  }
};
QOR_COMMAND(QORDrwAlignIntoSystemCmd, QORCommand)

// Two clicks make a gap in the extension line that is nearest to them, of each selected dimension of that view.
class QORDrwInterruptDimAddCmd : public QORStateCommand {
public:
  QORDrwInterruptDimAddCmd() : QORStateCommand("QORDrwInterruptDimAddCmd") {}

  HRESULT BuildGraph() override {
    dimensions_ = SelectedDimensions(*this, [](Feature* each) { return Is<QORIDrwDimInterruptions>(each); });
    if (dimensions_.empty()) return E_FAIL;
    // Both points are taken in the plane of the first dimension, so they share one coordinate
    // system and can be passed on as a pair.
    QORIndicationAgent* from = ClicksInPlaneOf(*this, dimensions_.front());
    QORIndicationAgent* to = ClicksInPlaneOf(*this, dimensions_.front());
    QORDialogState* first = GetInitialState("FirstPoint");
    QORDialogState* second = AddDialogState("SecondPoint");
    first->AddDialogAgent(from);
    // The first click only changes the state. Nothing is altered until the second, when the values
    // of both agents are read.
    AddTransition(first, second, IsOutputSetCondition(from));
    On(to, second, nullptr, [this, from, to] { Interrupt(from->GetValue(), to->GetValue()); });
    return S_OK;
  }

private:
  void Interrupt(const QORMathPoint2D& from, const QORMathPoint2D& to) {
    bool any = false;
    // The points belong to the view of the first dimension, so dimensions of other views are
    // passed over. One success is enough: if three are selected, one lies in another view and one
    // fails, the third still gets its gap and no message appears.
    for (Feature* dimension : dimensions_)
      if (const QORIDrwDimInterruptions_var lines = dimension)
        if (zeq::ViewOf(*dimension) == zeq::ViewOf(*dimensions_.front()) && SUCCEEDED(lines->AddInterruption(from, to)))
          any = true;
    if (!any) QORDecline(*this, "NoLineBetween");
  }

  Features dimensions_;
};
QOR_COMMAND(QORDrwInterruptDimAddCmd, QORStateCommand)

class QORDrwInterruptDimRemCmd : public OneShotCommand {
  void Run() override {
    const auto isInterrupted = [](Feature* each) { return !InterruptionsOf(*DimensionDrawingBehind(each)).empty(); };
    for (const QORIDrwDimInterruptions_var lines : SelectedDimensions(*this, isInterrupted))
      lines->RemoveInterruptions();
  }
};
QOR_COMMAND(QORDrwInterruptDimRemCmd, QORCommand)
