// What the user does in the sketcher, once a command has opened a sketch there.

#include "command/Engine.h"
#include "component/Refusal.h"
#include "geometry/SketchStore.h"
#include "player/core/Facts.h"
#include "player/core/Verbs.h"
#include "workbench/Sketcher.h"

namespace player {
namespace {

using namespace host;

// An absent agent and an agent without a sketch end in the same refusal, so the callers get a
// reference that they needn't test.
Feature& SketchInSketcher() {
  const QOREditAgent* agent = QOREditAgent::Editing();
  Feature* sketch = agent ? Feature::Of(agent->GetSketch()) : nullptr;
  if (!sketch) throw Refusal("no sketch is open in the sketcher");
  return *sketch;
}

// The stroke gets the open sketch and returns what it drew, or null when the ends or the radius
// allow nothing. That result is carried out in isDrawn, and the refusal is thrown only once Act
// has returned, not from inside the engine's call.
template <class Stroke>
void Draw(const char* refusal, Stroke stroke) {
  Feature& sketch = SketchInSketcher();
  bool isDrawn = false;
  TheEngine().Act([&] { isDrawn = stroke(sketch) != nullptr; });
  if (!isDrawn) throw Refusal(refusal);
}

void SketchLine(const Act& act) {
  Draw("a line needs two different ends", [&](Feature& sketch) {
    return DrawLine(sketch, {act.Number("X"), act.Number("Y")}, {act.Number("EX"), act.Number("EY")});
  });
}

void SketchCircle(const Act& act) {
  Draw("a circle needs a radius above 0", [&](Feature& sketch) {
    // A full turn, from 0 to 2 pi, makes the arc a circle.
    return DrawArc(sketch, {act.Number("X"), act.Number("Y")}, act.Number("R"), 0, 2 * QORPI);
  });
}

void EraseFromSketch(const Act& act) {
  const Feature& sketch = SketchInSketcher();
  Feature* element = Feature::Of(Find(act.Text("NAME"))->GetLeaf());
  // Find may return something from anywhere in the part, so only a direct child of the open sketch
  // is let through; an element of another sketch is refused by name.
  if (!element || element->Father() != &sketch)
    throw Refusal(Concat(act.Text("NAME"), " is no element of ", sketch.DisplayName()));
  TheEngine().Act([&] { element->Remove(); });
}

const Verbs sketcherVerbs{"The sketcher, which `start SketcherExit` leaves",
                          {
                              {"draw a line from #X #Y to #EX #EY", "In the axes of the sketch.", SketchLine},
                              {"draw a circle at #X #Y radius #R", "In the axes of the sketch.", SketchCircle},
                              {"erase NAME", "Takes an element out of the sketch.", EraseFromSketch},
                          }};

}  // namespace
}  // namespace player
