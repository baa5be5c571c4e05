// Every kind of annotation, made by its own command, against all that the other parts of the workbench do to it.

#include <algorithm>
#include <cstdio>
#include <sstream>

#include "QORIZEQDuplicator.h"
#include "annotation/DeviationStore.h"
#include "annotation/DimensionStore.h"
#include "annotation/Set.h"
#include "annotation/SetStore.h"
#include "annotation/ToleranceStore.h"
#include "command/Editor.h"
#include "command/Engine.h"
#include "command/User.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/LeaderStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "player/parts/SampleParts.h"
#include "support/Kinds.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace {

using namespace host;
using Lines = std::vector<std::string>;

// Whose it is, and in which window it is worked on.
enum class Home { Part, PartInProduct, Product };

// The plate is turned in a rack that is turned itself, so that none of its axes stays what it was.
constexpr const char* Rack = "product Rack\ninstance Plate.1 of Plate turn 60 about 1 1 1";
constexpr const char* RackInPlace = "instance Rack.1 of Rack move 0 0 100 turn 60 about 1 1 1";
// Two turns of 60 degrees about the same axis add up to 120, which takes x to y, y to z and z to
// x: (1, 2, 3) becomes (3, 1, 2).
QORMathVector Turned(const QORMathVector& v) { return {v.z, v.x, v.y}; }
// The rack is moved after the turn, so the 100 is added to the turned point: (1, 2, 3) ends at (3,
// 1, 102).
QORMathVector Placed(const QORMathVector& point) { return Turned(point) + QORMathVector(0, 0, 100); }

std::string Written(const QORMathVector& v) { return Concat(v.x, " ", v.y, " ", v.z); }
QORMathVector VectorIn(const std::string& text) {
  QORMathVector vector;
  std::istringstream(text) >> vector.x >> vector.y >> vector.z;
  return vector;
}
// Without a blank, find gives npos and the whole text is returned.
std::string FirstWord(const std::string& words) { return words.substr(0, words.find(' ')); }

// A word with a slash names geometry, unless it ends in /Selection; three features are also named
// without a slash. Names of annotations such as Near must fall through, or Seen would put an
// instance path before them.
bool IsOfPlate(const std::string& word) {
  return word.find('/') != word.npos ? !word.ends_with("/Selection")
                                     : word == "Rest" || word == "Stop" || word == "Bore";
}

// Each test starts from one annotation made in one of three homes. SetUp makes it and records what
// it means and the state of the journal; helpers translate lines written for the plate into those
// of the home; TearDown undoes and redoes whatever the test did.
class Seam : public KindsTest, public testing::WithParamInterface<std::tuple<AnnotationKind, Home>> {
protected:
  // The member initialisers read the journal and the dump, so writing State() takes a snapshot of
  // that very moment.
  struct State {
    std::size_t steps = TheJournal().StepCount();
    Lines lines = Dump();
  };

  // For a product the window is opened before the making, so the annotation belongs to the
  // product. For a part seen through a product it is made in the part first, and the product is
  // opened around it afterwards. The snapshot comes last, so that undo never goes behind this
  // preparation.
  void SetUp() override {
    OpenPlate(kind.features);
    if (home == Home::Product) OpenProduct();
    BeforeGround();
    Do(kind.ground);
    BeforeMaking();
    // The making has to end in plain selection with no box open, or the next command would be
    // played into an unfinished one.
    Do(Concat(kind.making, "\n select nothing\n expect command is Select\n expect no box"));
    subject = &FeatureNamed(kind.source);
    if (home == Home::PartInProduct) {
      OpenProduct();
      Play("work in Rack.1/Plate.1");
    }
    meaning = MeaningOf(*subject);
    made = State();
  }
  // Two hooks, one before the ground is laid and one between the ground and the annotation, for
  // derived fixtures that count what each of them adds.
  virtual void BeforeGround() {}
  virtual void BeforeMaking() {}

  // Whatever was done, undo leads back to the annotation as it was made, and redo forward again.
  void TearDown() override { ExpectUndoAndRedo(); }
  // Skipped when the set-up never got as far as its snapshot or when something has failed already,
  // since the comparison would then only add noise.
  void ExpectUndoAndRedo() const {
    if (!made || HasFailure()) return;
    const State done;
    // No new step means that nothing may have changed either; a difference here is a change that
    // bypassed the journal.
    if (done.steps == made->steps) return ExpectSame(done.lines, made->lines);
    UndoTo(*made);
    while (TheJournal().StepCount() < done.steps) Play("redo");
    ExpectSame(Dump(), done.lines);
  }

  static void OpenProduct() {
    player::OpenSampleText(Rack);
    player::OpenSampleText(Concat("product Rig\ninstance Other of Plate move -300 0 0\n", RackInPlace));
    // The view direction and the upward direction are turned like the plate, so that it looks the
    // same as in its own window.
    Play(Concat("look along ", Written(Turned(-QORMathK)), " up ", Written(Turned(QORMathJ))));
  }

  // Goes back only. If fewer steps are left than wanted, the loop does nothing and the comparison
  // reports the difference.
  static void UndoTo(const State& wanted) {
    while (TheJournal().StepCount() > wanted.steps) Play("undo");
    ExpectSame(Dump(), wanted.lines);
  }

  // Reports the first line that differs instead of two whole dumps. Where one dump ends early, an
  // empty text stands for its missing line.
  static void ExpectSame(const Lines& found, const Lines& wanted) {
    const auto [a, b] = std::ranges::mismatch(found, wanted);
    EXPECT_EQ(a == found.end() ? "" : *a, b == wanted.end() ? "" : *b);
  }

  // Geometry of the plate, as the annotation's own document calls it.
  std::string Seen(const std::string& names) const {
    // In a product, Drill/wall becomes Rack.1/Plate.1/Drill/wall; in the other homes the names
    // stay as they are.
    Lines words = Split(names, " ");
    for (std::string& word : words)
      if (home == Home::Product && IsOfPlate(word)) word.insert(0, "Rack.1/Plate.1/");
    return Join(words, " ");
  }

  // @ stands for the annotation. Geometry and clicks are those of the plate, wherever that lies.
  std::string Spelt(std::string text) const {
    // The search starts from the front after each replacement, so a source name must not contain @
    // itself, or the loop would not end.
    for (std::size_t at; (at = text.find('@')) != text.npos;) text.replace(at, 1, kind.source);
    // Looks at the start of the text alone: a delete or cut on a later line doesn't get the
    // preparation.
    if (text.starts_with("delete ") || text.starts_with("cut ")) text.insert(0, kind.beforeDeletion);
    if (home != Home::Product) return text;
    Lines lines = Split(text, "\n");
    for (std::string& line : lines) {
      constexpr std::string_view Click = "click at ";
      const std::size_t at = line.find(Click);
      // A click line is rebuilt from its coordinates: in a product, click at 10 20 30 becomes
      // click at 30 10 120. Other lines have just their geometry names completed.
      line = at == line.npos ? Seen(line) : Concat(Click, Written(Placed(VectorIn(line.substr(at + Click.size())))));
    }
    return Join(lines, "\n");
  }
  void Do(const std::string& lines) const { Play(Spelt(lines)); }

  // Unless the kind names its own way to lose geometry, the first face it was made on is dropped.
  std::string LossOfGeometry() const { return kind.repair.loss ? kind.repair.loss : "drop " + FirstWord(kind.made.on); }

  // A reference frame has no geometry but that of its datums.
  std::string ExpectLoss() const {
    return Concat("expect @ validity is ", subject->Is(zeq::ReferenceFrameType) ? "datum" : "geometry", " lost");
  }

  static void EndCommands() {
    // Four presses at most, so a command that refuses to end makes the test fail and not hang.
    for (int presses = 0; presses < 4 && !TheEngine().IsSelecting(); ++presses) Play("escape");
  }

  // The player refuses what a user can't even try, such as a drag of something that isn't drawn.
  void ExpectNoEffect(const std::string& lines, const State& before) const {
    // A refusal is welcome here, except one saying that something doesn't exist: that means a
    // misspelt name in the test, and the check would prove nothing.
    const std::string refusal = RefusalOf(Spelt(lines));
    SCOPED_TRACE(lines + "\n" + refusal);
    EXPECT_EQ(refusal.find("there is no"), refusal.npos) << "this is a fault of the test";
    EndCommands();
    ExpectSame(Dump(), before.lines);
  }

  // Facts that an operation on looks or place must not touch. Their order matters to others:
  // ExpectStanding reads the kind from the front, and LossOfGeometry the text from index 1.
  static Lines MeaningOf(Feature& annotation) {
    const player::Facts facts = player::FactsOf(annotation);
    Lines lines;
    for (const char* fact : {"kind", "text", "on", "points", "value", "validity", "violated rules"})
      lines.push_back(Concat(fact, ": ", Fact(facts, fact)));
    return lines;
  }
  void ExpectSameMeaning() const { EXPECT_EQ(MeaningOf(*subject), meaning); }

  // Coordinates are those of the annotation's own document.
  std::string Reading(const char* text) const {
    QORMathVector point;
    // Text that isn't three coordinates comes back unchanged, as does all text outside a product.
    // X=1 Y=2 Z=3 is expected as X=3 Y=1 Z=102.
    if (home != Home::Product || std::sscanf(text, "X=%lf Y=%lf Z=%lf", &point.x, &point.y, &point.z) != 3) return text;
    point = Placed(point);
    return Concat("X=", point.x, " Y=", point.y, " Z=", point.z);
  }

  // Also used for copies, which is why the kind is compared with that of the subject and the
  // support and text with what the caller passes.
  void ExpectStanding(Feature& annotation, const AnnotationKind::Standing& standing) const {
    const player::Facts facts = player::FactsOf(annotation);
    EXPECT_EQ("kind: " + Fact(facts, "kind"), meaning.front());
    EXPECT_EQ(Fact(facts, "on"), Seen(standing.on));
    std::string text = standing.text ? Reading(standing.text) : "";
    // A copy in the same set can't share its source's label, so datum A is followed by B and
    // target A1 by A2. A copy in another set keeps its label.
    const bool hasNextLabel = &annotation != subject && annotation.Father() == &Set();
    if (hasNextLabel && (annotation.Is(zeq::DatumType) || annotation.Is(zeq::NonSemanticDatumType))) text = "B";
    if (hasNextLabel && annotation.Is(zeq::NonSemanticTargetType)) text = "A2";
    EXPECT_EQ(Fact(facts, "text"), text.empty() ? "" : Quoted(text));
    ExpectDrawnOnItsGeometry(annotation);
  }

  // In space, each leader that holds on geometry ends on that of the annotation, and the plane of a dimension meets it.
  static void ExpectDrawnOnItsGeometry(Feature& annotation) {
    const Feature* drawing = annotation.Get(zeq::Drawing);
    if (!drawing) return;
    Feature& support = *zeq::MainSupportOf(annotation);
    const auto distanceTo = [&](const QORMathPoint& point) {
      // With no shapes the distance stays at this huge value, and the leader check below fails
      // instead of passing on nothing.
      double least = 1e9;
      for (const Shape& shape : ShapesOf(support))
        least = std::min(least, shape.WithinOutline(shape.Nearest(point)).DistanceTo(point));
      return least;
    };
    // Moving the middle of the figure into the drawing plane must not take it further from the
    // geometry. A plane set beside the measured faces would do just that.
    if (drawing->Is(DimensionDrawingType)) {
      const QORMathPlane plane = PlaneOfDrawing(*drawing);
      const QORMathPoint middle = FigureOf(*drawing).value().middle;
      EXPECT_LT(distanceTo(plane.Project(middle)), distanceTo(middle) + 1e-3) << "it lies beside what it measures";
    }
    for (const Feature* leader : AllLeadersOf(*drawing))
      if (const Feature* link = LinkOf(*leader); link && Feature::Of(link->Get(LinkTarget), TTRSType)) {
        // The first point of a leader is its end on the geometry; it is stored in the plane and
        // has to be brought into space for the distance. Leaders linked to something other than a
        // support are passed over.
        const QORMathPoint end = PlaneOfDrawing(*drawing).To3D(leader->Get(LeaderPoints).front());
        EXPECT_LT(distanceTo(end), 1e-3) << "a leader ends at " << Written(end - QORMathO);
      }
  }

  static QORMathVector VectorFact(Feature& feature, const std::string& fact) { return VectorIn(Fact(feature, fact)); }
  // Seen through an instance, the annotation keeps the coordinates of the part while the pointer
  // moves in those of the product, so directions are turned. In the other homes the two agree.
  std::string OnScreen(const QORMathVector& v) const { return Written(home == Home::PartInProduct ? Turned(v) : v); }
  // An undrawn annotation has the zero vector for its place, so comparing its place before and
  // after holds trivially.
  static QORMathVector PlaceOf(const Feature& annotation) {
    const Feature* drawing = annotation.Get(zeq::Drawing);
    return drawing ? PlaneOfDrawing(*drawing).To3D(drawing->Get(DrawingPosition)) - QORMathO : QORMathVector();
  }
  static void ExpectAt(const Feature& annotation, const QORMathVector& place) {
    EXPECT_LT((PlaceOf(annotation) - place).Norm(), 1e-3) << Written(PlaceOf(annotation)) << " for " << Written(place);
  }

  bool IsDrawn() const { return kind.look != AnnotationKind::Undrawn; }
  bool IsLabel() const { return kind.look == AnnotationKind::Label; }
  bool IsStatistical() const { return subject->Is(zeq::StatisticalType); }
  Feature& Set() const { return *subject->Father(); }
  Feature& View() const { return *zeq::ViewOf(*subject); }
  QORMathPlane Plane() const { return IsDrawn() ? PlaneOfDrawing(*subject->Get(zeq::Drawing)) : QORMathPlane(); }
  QORMathVector Upwards() const { return Plane().GetSecondDirection() * 8; }
  std::size_t CountOfAnnotations() const { return Set().Items(zeq::Annotations).size(); }

  // A free text on the geometry of the annotation: links and groups hold only between such.
  Feature& Neighbour() const {
    Do(Concat("select nothing\n start ZEQText\n pick ", IsDrawn() ? "@" : "Drill/wall",
              "\n type near into Text\n press OK"));
    Feature& text = *Set().Get(zeq::Annotations).back();
    text.Set(Alias, "Near");
    // The alias is set directly on the model, not by a command, so the step has to be closed by
    // hand for undo to count it.
    TheEngine().MakeStep("Rename");
    Play("select Near\n start ZEQPosLinkDelete\n select nothing\n expect Near master is none");
    return text;
  }

  static Features FeaturesOfPlate() {
    Features features = PartOf(FeatureNamed("Block").Document())->Get(part::Members);
    std::erase_if(features, [](const Feature* each) { return !each->Is(MakerType); });
    return features;
  }

  // Finds the counterpart by display name and gives null if there is none, which callers use to
  // tell whether a copy was made.
  Feature* LikeIn(const Feature& set) const {
    const Features& members = set.Get(zeq::Annotations);
    const auto like = std::ranges::find(members, subject->DisplayName(), &Feature::DisplayName);
    return like == members.end() ? nullptr : *like;
  }

  const AnnotationKind& kind = std::get<AnnotationKind>(GetParam());
  // Not constant: DuplicationIntoAProduct changes it, so that the helpers spell names and
  // coordinates for the copy.
  Home home = std::get<Home>(GetParam());
  Feature* subject = nullptr;
  Lines meaning;
  // Empty until SetUp has finished. Tests that move on to another document replace it, so that
  // undo stops at that point.
  std::optional<State> made;
};

// For the operations of which an undo leaves nothing that matters to the next, so that the annotation is made once.
class SeamInPlace : public Seam {
public:
  // These are plain methods and not tests: OneAfterTheOther runs them on a single annotation, and
  // each has to leave a state that undo can clear.
  void Transfer();
  void DragAndCompass();
  void Handles();
  void EditionWithoutAChange();
  void PositionLink();
  void OrientationLink();
  void Group();
  void GroupBehindAnother();
  void Menu();
  void Painter();
  void Leader();
};
// For the kinds that can be pasted onto other geometry.
class SeamOfCopy : public Seam {};
// For the operations to which the window makes no difference.
class SeamOfOwner : public Seam {};
// For those that take annotations from one part into another document.
class SeamOfPart : public Seam {};

// Takes a census before the ground and another before the annotation. Deleting the annotation must
// lead back to the second, deleting the whole set to the first.
class SeamOfRemoval : public Seam {
protected:
  void BeforeGround() override { plain = Census(); }
  void BeforeMaking() override { bare = Census(); }
  std::map<std::string, int> plain, bare;
};

TEST_P(SeamInPlace, OneAfterTheOther) {
  using Self = SeamInPlace;
  const std::pair<const char*, void (Self::*)()> operations[] = {
      {"Transfer", &Self::Transfer},
      {"DragAndCompass", &Self::DragAndCompass},
      {"Handles", &Self::Handles},
      {"EditionWithoutAChange", &Self::EditionWithoutAChange},
      {"PositionLink", &Self::PositionLink},
      {"OrientationLink", &Self::OrientationLink},
      {"Group", &Self::Group},
      {"GroupBehindAnother", &Self::GroupBehindAnother},
      {"Menu", &Self::Menu},
      {"Painter", &Self::Painter},
      {"Leader", &Self::Leader}};
  for (const auto& [name, operation] : operations) {
    SCOPED_TRACE(name);
    (this->*operation)();
    Play("select nothing");
    // Stops at the first failure, because the operations after it would start from a state that is
    // already wrong.
    if (HasFailure()) return;
    if (TheJournal().StepCount() == made->steps) continue;
    // Ends with everything redone, so the loop below undoes it once more before the next
    // operation.
    ExpectUndoAndRedo();
    while (TheJournal().StepCount() > made->steps) Play("undo");
  }
}

TEST_P(SeamOfOwner, MakingAndRules) {
  ExpectStanding(*subject, kind.made);
  EXPECT_EQ(Set().Document(), QORFrmEditor::GetCurrentEditor()->GetDocument());
  Do("start ZEQReport\n expect report verdict lacks \"has faults\"\n expect @ validity is valid");
  EndCommands();
  // Neither the report nor the checks may add a step to the journal.
  EXPECT_EQ(TheJournal().StepCount(), made->steps);

  // A kind with a misfit is given a broken rule; the others lose their geometry. Either has to
  // show in both the validity and the report.
  Do(kind.misfit ? kind.misfit : LossOfGeometry());
  Do("expect @ validity lacks valid\n start ZEQReport\n expect report verdict contains \"has faults\"");
}

void SeamInPlace::DragAndCompass() {
  // A drag of the symbol and one of the compass must have the same outcome, so both go through the
  // same checks from the same start.
  for (const char* drag : {"select @\n drag @ by ", "select @\n drag the compass by "}) {
    SCOPED_TRACE(drag);
    if (!IsDrawn()) {
      ExpectNoEffect(drag + OnScreen(Upwards()), *made);
      continue;
    }
    const QORMathVector place = PlaceOf(*subject);
    Do(drag + OnScreen(Upwards()));
    // A roughness without leaders is bound to its face and stays put under this pull; the others
    // move by the full vector.
    const bool slidesOnItsFace = subject->Is(zeq::RoughnessType) && AllLeadersOf(*subject->Get(zeq::Drawing)).empty();
    ExpectAt(*subject, slidesOnItsFace ? place : place + Upwards());
    ExpectSameMeaning();
    ExpectDrawnOnItsGeometry(*subject);
    UndoTo(*made);
  }
}

void SeamInPlace::Handles() {
  Do("select @");
  Lines handles = Split(Fact(player::SessionFacts(), "handles"), " ");
  // An anchor is there to measure to another place.
  std::erase_if(handles, [](const std::string& each) { return each == "none" || each.starts_with("DimAnchor"); });
  // Counts the handles whose drag has made a step. A drawn annotation needs at least one that
  // works, an undrawn one must have none.
  int changes = 0;
  for (const std::string& handle : handles) {
    SCOPED_TRACE(handle);
    Do(Concat("select @\n drag handle ", handle, " by 2 2 2"));
    ExpectSameMeaning();
    ExpectDrawnOnItsGeometry(*subject);
    changes += TheJournal().StepCount() > made->steps;
    UndoTo(*made);
  }
  EXPECT_EQ(changes > 0, IsDrawn());
}

void SeamInPlace::Leader() {
  // A free spot 24 above the annotation and 15 to its side, as Upwards is 8 long.
  const QORMathVector end = PlaceOf(*subject) + Upwards() * 3 + Plane().GetFirstDirection() * 15;
  // The source is named in full and the point already placed because Play gets this text unspelt.
  // Passing it through Spelt in a product would place the click a second time.
  const std::string adding = Concat("select ", kind.source, "\n start ZEQAddLeader\n click at ",
                                    Written(home == Home::PartInProduct ? Placed(end) : end), "\n escape");
  if (!IsLabel()) return ExpectNoEffect(adding, *made);
  const int leaders = std::stoi(Fact(*subject, "leaders")) + 1;
  // Looking straight at the drawing plane makes the click fall on the intended point in it.
  Play(Concat("look along ", OnScreen(-Plane().GetNormal()), " up ", OnScreen(Upwards()), "\n", adding));
  Do(Concat("expect @ leaders is ", leaders, "\n expect @ leader ", leaders, " end in space is ", Written(end)));
  ExpectSameMeaning();
}

// A label follows its master by the same vector, and stays where it was taken when the master is
// deleted. Other drawn kinds are checked for the link alone.
void SeamInPlace::PositionLink() {
  Neighbour();
  const std::string linking = "select @\n start ZEQPosLinkCreate\n pick Near";
  if (!IsDrawn()) return ExpectNoEffect(linking, State());
  Do(linking + "\n expect @ position link is Near");
  if (!IsLabel()) return;
  const QORMathVector place = PlaceOf(*subject);
  Do("select Near\n drag Near by " + OnScreen(Upwards()));
  ExpectAt(*subject, place + Upwards());
  Do("delete Near\n expect @ master is none");
  ExpectAt(*subject, place + Upwards());
  ExpectSameMeaning();
}

void SeamInPlace::OrientationLink() {
  Neighbour();
  const std::string linking = "select @\n start ZEQOriLinkCreate\n pick Near";
  if (!IsDrawn()) return ExpectNoEffect(linking, State());
  const auto angle = [&] { return subject->Get(zeq::Drawing)->Get(DrawingAngle); };
  const std::string turning = "select Near\n turn the compass by 30 degrees";
  Do(linking + "\n expect @ orientation link is Near");
  const double linked = angle();
  Do(turning);
  // The remainder brings the difference into -180 to 180: from 340 to 10 is -330, which counts as
  // 30.
  EXPECT_NEAR(std::remainder(angle() - linked, 360), 30, 1e-6);
  Do("select @\n start ZEQOriLinkDelete\n expect @ orientation link is none\n" + turning);
  // Near has been turned again after the link was cut, and the angle must still show the first 30
  // degrees only.
  EXPECT_NEAR(std::remainder(angle() - linked, 360), 30, 1e-6);
  ExpectSameMeaning();
}

void SeamInPlace::Group() {
  Feature& follower = Neighbour();
  const State loose;
  for (const char* grouping :
       {"select @ Near\n start ZEQAutoGroup", "select @\n start ZEQManualGroup\n pick Near\n press OK"}) {
    SCOPED_TRACE(grouping);
    if (!IsDrawn()) {
      ExpectNoEffect(grouping, loose);
      continue;
    }
    // The pass before has ended by deleting the annotation, so each way of grouping starts again
    // from the loose pair.
    UndoTo(loose);
    Do(Concat(grouping, "\n expect Near master is @\n expect Near leaders is 0"));
    // Measured after the grouping, which may itself move the follower into the plane of its
    // master. From then on this offset has to hold.
    const QORMathVector offset = PlaceOf(follower) - PlaceOf(*subject);
    EXPECT_NEAR(offset * Plane().GetNormal(), 0, 1e-6);
    Do("select @\n drag the compass by " + OnScreen(Upwards()));
    ExpectAt(follower, PlaceOf(*subject) + offset);
    ExpectSameMeaning();
    // Deleting the master frees the follower and must not take it along.
    Do("delete @\n expect Near master is none\n expect Near validity is valid");
  }
}

// The roles are changed round: the subject follows. It has to line up below its master, hence the
// negative product with the upward direction.
void SeamInPlace::GroupBehindAnother() {
  Feature& leader = Neighbour();
  const std::string grouping = "select Near\n start ZEQManualGroup\n pick @\n press OK";
  if (!IsDrawn()) return ExpectNoEffect(grouping, State());
  Do(grouping + "\n expect @ master is Near");
  const QORMathVector offset = PlaceOf(*subject) - PlaceOf(leader);
  EXPECT_LT(offset * Upwards(), 0);
  Do("select Near\n drag Near by " + OnScreen(Upwards()));
  ExpectAt(*subject, PlaceOf(leader) + offset);
  ExpectSameMeaning();
  if (home != Home::Product) return;
  // The geometry of both moves with the instance, and the group has to keep its offset through
  // that too.
  Play("move instance Rack.1 by 5 10 15");
  ExpectAt(*subject, PlaceOf(leader) + offset);
}

// Every entry can be chosen and broken off, and leaves an annotation that is as sound as before.
void SeamInPlace::Menu() {
  // The entries are read once and the menu closed, then each is chosen afresh from its own right
  // click.
  const std::vector<MenuEntry> entries = user::RightClick(*player::Find(kind.source));
  user::CloseMenu();
  EXPECT_EQ(entries.empty(), IsStatistical());
  for (const MenuEntry& entry : entries) {
    if (!entry.isAvailable) continue;
    SCOPED_TRACE(entry.name);
    Do(Concat("select @\n choose ", entry.name, " from the menu of @"));
    EndCommands();
    // Entries that were broken off leave no step; validity is asked for just where one has changed
    // something.
    if (TheJournal().StepCount() > made->steps) {
      EXPECT_EQ(Fact(*subject, "validity"), "valid");
    }
    UndoTo(*made);
  }
}

// A dimension goes only into a view that shows what it measures.
void SeamInPlace::Transfer() {
  const QORMathVector normal = Plane().GetNormal();
  for (const char* face : {"Block/bottom", "Block/side3", "Block/side4"}) {
    SCOPED_TRACE(face);
    Do(Concat("select nothing\n start QORXOVViewCreationHdr\n pick ", face));
    Feature& view = *Set().Get(zeq::Views).back();
    const std::string transfer = Concat("select @\n start ZEQTransferToView\n pick ", view.DisplayName());
    // A kind without a drawing is refused by the first view already, and the other faces would add
    // nothing.
    if (!IsDrawn()) return ExpectNoEffect(transfer, State());
    // The product of two unit normals is near 1 or -1 for parallel planes and near 0 for square
    // ones, so 0.5 parts them clearly.
    const bool isParallel = std::abs(VectorFact(view, "normal") * normal) > 0.5;
    Do(transfer);
    EndCommands();
    // Staying in the old view is allowed in one case, a dimension sent to a view that isn't
    // parallel to its own, and then the user must be told by a box.
    if (&View() != &view) {
      EXPECT_TRUE(kind.look == AnnotationKind::Dimension && !isParallel);
      Play("expect box QORZEQDisplayError");
    }
    ExpectSameMeaning();
    ExpectDrawnOnItsGeometry(*subject);
    UndoTo(*made);
  }
}

// The annotation is hidden while the first capture is open and shown again after it, so displaying
// one capture after the other has to switch it off and on. Deleting it must also clear it from the
// capture that lists it.
TEST_P(Seam, Capture) {
  Do("start ZEQCapture\n type Without into AliasEdt\n press OK\n hide @\n start ZEQCaptureExit\n reveal @\n"
     "select @\n start ZEQCapture\n type With into AliasEdt\n press OK\n start ZEQCaptureExit\n"
     "expect With annotations contains @\n"
     "choose \"Display Capture\" from the menu of Without\n expect @ hidden is yes\n"
     "choose \"Display Capture\" from the menu of With\n expect @ hidden is no");
  ExpectSameMeaning();
  Do("delete @\n expect With annotations are none");
}

void SeamInPlace::Painter() {
  // Set before Near is made, so that Near takes on the size and colour that are then painted onto
  // the subject.
  Play("toolbar size is 7\n toolbar color is FF0000");
  Neighbour();
  const State unpainted;
  const std::string onto = "select Near\n start QORDrwPainterHdr\n pick @\n escape";
  if (!IsDrawn()) return ExpectNoEffect(onto, unpainted);
  Do(onto + "\n expect @ size is 7\n expect @ color is FF0000");
  ExpectSameMeaning();
  UndoTo(unpainted);
  // The other way round, Near takes the size of the subject but keeps its own text: paint carries
  // looks and no content.
  Do("select @\n start QORDrwPainterHdr\n pick Near\n escape\n expect Near size is 3.5\n expect Near text is \"near\"");
}

// What can't be pasted onto other geometry is refused with a text, at the copy or at the paste.
TEST_P(SeamOfOwner, PasteIntoAnotherPart) {
  Do("copy @");
  OpenPlate(kind.features, "Twin");
  // A thread exists only after the ground has been laid, so the second part needs the same ground
  // before anything can be pasted there.
  if (std::string_view(kind.made.on).starts_with("Thread")) Play(kind.ground);
  made = State();
  if (subject->Is(zeq::TargetType) || subject->Is(zeq::ReferenceFrameType))
    return Play(Concat("paste onto Stop\n expect no box\n expect ", kind.source,
                       " validity lacks valid"));  // without its datum
  if (!kind.pasted.on) {
    Play(Concat("paste onto Drill/wall\n expect box ", IsStatistical() ? "Copy" : "Paste"));
    return ExpectSame(Dump(), made->lines);
  }
  const std::string text = kind.pasted.text;
  // The text from |A onwards refers to a datum the other part doesn't have, so it is cut off the
  // expected text. Without such a reference find gives npos and the text is kept whole.
  const std::size_t frame = text.find("|A");  // it stays behind
  Play(Concat("paste onto ", kind.pasted.on, "\n expect no box\n expect unused supports are none"));
  Feature& copy = FeatureNamed(kind.source);
  // Both parts use the same name, so this makes sure that the name was looked up in the second
  // one.
  ASSERT_NE(&copy, subject);
  EXPECT_EQ(Fact(copy, "on"), kind.pasted.on);
  EXPECT_EQ(Fact(copy, "text"), Quoted(text.substr(0, frame)));
  EXPECT_EQ(Fact(copy, "hidden"), "no");
  ExpectDrawnOnItsGeometry(copy);
}

// The features of the plate travel along with the annotations into an empty part, so the copy must
// rest on copied geometry with the same meaning at the same place.
TEST_P(SeamOfPart, PasteWithItsGeometry) {
  std::string all = "copy";
  for (const Feature* each : FeaturesOfPlate()) all += Concat(" ", each->DisplayName());
  for (const Feature* each : Set().Items(zeq::Annotations))
    if (!each->Is(zeq::StatisticalType)) all += Concat(" ", each->DisplayName());
  Play(all + "\n expect no box");
  player::OpenSampleText("part Blank");
  made = State();
  Play("select nothing\n paste\n expect no box\n expect unused supports are none");
  Feature* copy = LikeIn(FeatureNamed("Set.1"));
  // Statistical annotations are left out of the selection, so they alone may lack a copy.
  ASSERT_EQ(!copy, IsStatistical());
  if (!copy) return;
  EXPECT_EQ(MeaningOf(*copy), meaning);
  ExpectDrawnOnItsGeometry(*copy);
  ExpectAt(*copy, PlaceOf(*subject));
}

// The follower is copied ahead of its master, so the order of the selection mustn't matter. The
// copy has to follow the copied master, and the original follower still the original.
TEST_P(SeamOfCopy, PasteOfItsGroup) {
  Feature& follower = Neighbour();
  Do(Concat("select @ Near\n start ZEQAutoGroup\n copy Near @\n paste onto ", kind.pasted.on, "\n expect no box"));
  Feature& copy = FeatureNamed("Near.1");
  Feature& master = FeatureNamed(Fact(copy, "master"));
  EXPECT_NE(&master, subject);
  EXPECT_EQ("kind: " + Fact(master, "kind"), meaning.front());
  EXPECT_EQ(Fact(copy, "on"), Seen(kind.pasted.on));
  EXPECT_EQ(Fact(follower, "master"), player::NameOf(subject));
}

// It stands like a new one, but nothing else tells it from what it was. A target rests on the face of its datum by
// itself, and a curve goes with its dimension, so that only the edges are left.
TEST_P(SeamOfOwner, CutAndPastedBack) {
  if (IsStatistical()) return;
  const auto factsOf = [](Feature& annotation) {
    Lines lines;
    // The facts come from a temporary that is gone before the loop body runs; the vector made here
    // outlives it for the whole loop.
    for (const auto& fact : std::vector(player::FactsOf(annotation).All())) {
      // Facts of nothing but digits, blanks, points and minus signs, such as 12.5 0 3, are places
      // and counts that may change, so they are dropped save the size. Empty values drop out the
      // same way.
      const bool isNumber = fact.value.find_first_not_of("0123456789 .-") == fact.value.npos;
      if (!isNumber || fact.name == "size") lines.push_back(Concat(fact.name, ": ", fact.value));
    }
    return lines;
  };
  // Read before the cut, since the annotation is gone afterwards.
  const Lines facts = factsOf(*subject);
  Do("cut @");
  if (*kind.beforeDeletion) Play("expect box WarningDeleteDefAnnot");
  std::string place = subject->Is(zeq::TargetType) ? FirstWord(kind.made.on) : kind.made.on;
  if (place == "Curve.1") place = "Block/bottom+side1 Lug/bottom+side1";
  Do((subject->Is(zeq::ReferenceFrameType) ? "select nothing\n paste" : "paste onto " + place) + "\n expect no box");
  ExpectSame(factsOf(FeatureNamed(kind.source)), facts);
}

// Like any new annotation, the copy is seen, whether or not its source is.
TEST_P(SeamOfCopy, PasteInsideACapture) {
  Do("hide @\n copy @\n select nothing\n start ZEQCapture\n press OK");
  const std::size_t count = CountOfAnnotations();
  Do(Concat("paste onto ", kind.pasted.on));
  // A new annotation is added at the end, so the old count is its index; at throws if nothing was
  // pasted.
  Feature& copy = *Set().Get(zeq::Annotations).at(count);
  ExpectStanding(copy, kind.pasted);
  EXPECT_EQ(Fact(copy, "hidden"), "no");
  Play(Concat("expect Capture.1 annotations contains ", copy.DisplayName(), "\n start ZEQCaptureExit"));
}

// A label stands on its source; a dimension measures the same again, but a chamfer wants its face.
TEST_P(Seam, PasteOntoItself) {
  const std::size_t count = CountOfAnnotations();
  Do("copy @\n paste onto @");
  if (IsStatistical() || subject->Is(zeq::RestrictedAreaType) || kind.name == std::string_view("Chamfer")) {
    Play(Concat("expect box ", IsStatistical() ? "Copy" : "Paste"));
    return ExpectSame(Dump(), made->lines);
  }
  // Guards the index in the next line, which would otherwise run past the end when the paste gave
  // nothing.
  ASSERT_GT(CountOfAnnotations(), count);
  Feature& copy = *Set().Get(zeq::Annotations)[count];
  EXPECT_EQ(Fact(copy, "on"), Seen(kind.made.on));
  EXPECT_EQ(Fact(copy, "master"), IsLabel() ? player::NameOf(subject) : "none");
  EXPECT_EQ(Fact(copy, "value"), Fact(*subject, "value"));
}

// Of dimensions, only the limits of size are edited.
void SeamInPlace::EditionWithoutAChange() {
  const QORMathVector place = PlaceOf(*subject);
  // Both sides of the test belong together: dimensions of size open an editor, other dimensions
  // and coordinates don't, and the remaining kinds do.
  const bool hasEditor = subject->Is(zeq::DimensionType) ||
                         !(subject->Is(zeq::AnyDimensionType) || subject->Is(zeq::CoordinateDimensionType));
  for (const char* end : {"press OK", "press Cancel", "escape"}) {
    SCOPED_TRACE(end);
    Do("double-click @");
    EXPECT_NE(TheEngine().IsSelecting(), hasEditor);
    // Where no editor has opened there is no button to press, so a refusal is accepted here.
    RefusalOf(end);
    EndCommands();
    // OK may leave a step even without a change; Cancel and escape may not.
    if (end != std::string("press OK")) {
      EXPECT_EQ(TheJournal().StepCount(), made->steps);
    }
    ExpectSameMeaning();
    ExpectAt(*subject, place);
    UndoTo(*made);
  }
}

TEST_P(SeamOfOwner, InversionOfItsView) {
  if (!IsDrawn()) return ExpectNoEffect("select @\n start ZEQInvertNormal", *made);
  const QORMathVector normal = Plane().GetNormal(), end = VectorFact(*subject, "leader 1 end in space");
  Play(Concat("select ", View().DisplayName(), "\n start ZEQInvertNormal"));
  // The sum of the two normals vanishes only if the new one points exactly the other way.
  EXPECT_LT((Plane().GetNormal() + normal).Norm(), 1e-6);
  EXPECT_LT((VectorFact(*subject, "leader 1 end in space") - end).Norm(), 1e-3);
  ExpectSameMeaning();
  ExpectDrawnOnItsGeometry(*subject);
}

// Whatever the view or the part goes through, the way back leads back, for every place and point of the annotation.
TEST_P(SeamOfOwner, ThereAndBack) {
  if (!IsDrawn()) return;
  const std::string view = Concat("select ", View().DisplayName(), "\n start ");
  Lines ways{view +
                 "ZEQSetViewAssociativity\n type 90 into Angle\n type 180 into Angle\n type 270 into Angle\n"
                 "type 0 into Angle\n press OK",
             view + "ZEQInvertNormal\n" + view + "ZEQInvertNormal",
             "set Block length to 130\n set Block length to 100",
             "set Block width to 35\n set Block width to 60",
             "set Block height to 14\n set Block height to 20",
             "set Bore diameter to 14\n set Bore diameter to 10"};
  for (const char* axis : {"1 0 0", "0 1 0", "0 0 1"})
    if (home == Home::Product) {
      // Two quarters and a half turn back make zero, and the instance stands in two other
      // positions in between.
      const std::string quarter = Concat("turn instance Plate.1 by 90 about ", axis, "\n ");
      ways.push_back(quarter + quarter + Concat("turn instance Plate.1 by -180 about ", axis));
    }

  // Takes in every fact the player knows, not only those of MeaningOf, because places and points
  // have to come back as well.
  const auto before = player::FactsOf(*subject).All();
  for (const std::string& way : ways) {
    SCOPED_TRACE(way);
    Play(way + "\n select nothing");
    const auto after = player::FactsOf(*subject).All();
    for (std::size_t each = 0; each < before.size(); ++each)
      EXPECT_EQ(after[each].value, before[each].value) << before[each].name;
    UndoTo(*made);
  }
}

TEST_P(SeamOfPart, Import) {
  OpenPlate(kind.features, "Twin");
  made = State();
  Play("start ZEQImportAnnotSet\n open Plate\n pick Set.1\n press OK");
  EndCommands();
  Play("open Twin\n expect unused supports are none");
  Feature* copy = LikeIn(FeatureNamed("Set.1"));
  ASSERT_TRUE(copy && copy != subject);
  EXPECT_EQ(MeaningOf(*copy), meaning);
  ExpectAt(*copy, PlaceOf(*subject));

  // From then on each follows its own part, and both in the same way.
  const std::string change = "set Bore diameter to 11\n set Block height to 26\n set Break length to 3";
  const QORMathVector place = PlaceOf(*subject);
  Play(change);
  // The change was made in the second part, so the original must not have moved.
  ExpectAt(*subject, place);
  // With the same change made in the first part, text and place of both must agree again.
  Play("open Plate\n" + change);
  EXPECT_EQ(Fact(*copy, "text"), Fact(*subject, "text"));
  ExpectAt(*copy, PlaceOf(*subject));
  ExpectDrawnOnItsGeometry(*copy);
}

TEST_P(SeamOfPart, DuplicationIntoAProduct) {
  player::OpenSampleText(Rack);
  // The set is made directly and not by a command, so its step is closed by hand before the
  // snapshot that undo returns to.
  Feature& set = zeq::CreateSet(*RootProductOf(&player::OpenSampleText(Concat("product Press\n", RackInPlace))));
  TheEngine().MakeStep("Set");
  made = State();
  EXPECT_EQ(QORComponent<QORIZEQDuplicator>(QORIZEQDuplicator::ComponentName)
                ->Duplicate(QORIXOVSet_var(&Set()), QORIXOVSet_var(&set), true, true),
            S_OK);
  TheEngine().MakeStep("Duplicate");
  Feature* copy = LikeIn(set);
  ASSERT_TRUE(copy);
  // The copy belongs to a product, so names and coordinates are expected with the instance path
  // and the placement from here on.
  home = Home::Product;
  ExpectStanding(*copy, kind.made);
  EXPECT_EQ(Fact(*copy, "validity"), "valid");
  if (IsDrawn()) ExpectAt(*copy, Placed(PlaceOf(*subject)));
}

// What the product says of an instance goes where that goes.
class SeamOfProduct : public Seam {};
TEST_P(SeamOfProduct, MoveOfItsInstance) {
  const QORMathVector place = PlaceOf(*subject), move(150, -200, 250);
  Play("move instance Rack.1 by " + Written(move));
  // The coordinates themselves change with the move, so that kind can't keep its text.
  if (kind.name != std::string("Coordinates")) ExpectSameMeaning();
  const QORMathVector miss = PlaceOf(*subject) - place - move;
  // Only the error within the drawing plane counts; the annotation may end at another depth along
  // the normal.
  EXPECT_LT(IsDrawn() ? Plane().To2D(miss).Norm() : 0, 1e-3);
  ExpectDrawnOnItsGeometry(*subject);
  Play("delete instance Rack.1/Plate.1");
  Do(ExpectLoss());
}

// A reference frame has no links of its own, and the points of a deviation are no supports: their datum is repaired.
TEST_P(Seam, Repair) {
  // A kind without its own repair loses the first face it was made on and is expected to stand
  // like a pasted one afterwards.
  const AnnotationKind::Repair repair = kind.repair.loss ? kind.repair : AnnotationKind::Repair{.result = kind.pasted};
  Do(LossOfGeometry());
  const bool restsOnDatum = IsStatistical() || subject->Is(zeq::ReferenceFrameType);
  Do(restsOnDatum ? "expect Frame.1 validity is datum lost" : ExpectLoss());
  if (restsOnDatum)
    ExpectNoEffect("select @\n start ZEQConnectionMgtCmd\n pick Block/top\n expect box InfoNothingToMove", State());

  // For these kinds the datum Base is selected instead, as the broken link is there.
  Do(Concat("select ", restsOnDatum ? "Base" : "@", "\n start ZEQConnectionMgtCmd"));
  for (const std::string& pick : Split(repair.picks ? repair.picks : FirstWord(kind.pasted.on), " "))
    Do("pick " + pick);
  Do("press OK\n expect no box\n expect command is Select\n expect @ validity is valid\n expect unused supports are "
     "none");
  ExpectStanding(*subject, repair.result);
  // Looks at the whole set, because annotations that depend on the repaired one could still rest
  // on what was lost.
  for (Feature* each : Set().Items(zeq::Annotations)) EXPECT_EQ(Fact(*each, "on").find("lost"), std::string::npos);
  if (restsOnDatum) Do("expect Frame.1 on is Block/top\n expect Frame.1 validity is valid");
}

// A cut that can't keep a copy deletes nothing.
TEST_P(SeamOfRemoval, DeletionAndCut) {
  Do("delete @\n expect no @");
  if (!*kind.beforeDeletion) Play("expect no box");
  EXPECT_EQ(Census(), bare);
  UndoTo(*made);
  const bool canBeCopied = !IsStatistical();
  Do("cut @");
  // Null means deleted: a statistical annotation can't be copied, so its cut must leave it in
  // place.
  EXPECT_EQ(subject->IsNull(), canBeCopied);
  if (canBeCopied) {
    EXPECT_EQ(Census(), bare);
  }
  UndoTo(*made);
  // The ground goes with the set, so the count returns to what it was before either was made.
  Do("delete Set.1\n expect no Set.1\n expect unused supports are none");
  EXPECT_EQ(Census(), plain);
}

// Without its geometry it says so, reads as before, and can still be looked at, edited and deleted.
TEST_P(SeamOfOwner, LossOfGeometry) {
  Play("open Plate");
  // Spot is kept as a place to paste onto. A feature may already be gone with one deleted before
  // it, hence the test for null.
  for (const Feature* each : FeaturesOfPlate())
    if (!each->IsNull() && each->DisplayName() != "Spot") Play(Concat("delete feature ", each->DisplayName()));
  if (home == Home::Product) Play("open Rig");
  Do(ExpectLoss() + "\n start ZEQReport\n expect report verdict contains \"has faults\"");
  EXPECT_EQ("text: " + Fact(*subject, "text"), meaning[1]);
  EndCommands();
  // These acts may be refused or succeed. What counts is that each comes to an end and that the
  // annotation can still be deleted afterwards.
  for (const char* act : {"double-click @", "select @\n drag @ by 3 3 3", "copy @\n paste onto Spot/face"}) {
    RefusalOf(Spelt(act));
    EndCommands();
  }
  Do("delete @\n expect no @");
}

std::string NameOfRow(const testing::TestParamInfo<Seam::ParamType>& row) {
  // Indexed by the value of Home, so the order must match the enumerators: Part adds nothing to
  // the name.
  constexpr const char* Homes[] = {"", "ThroughInstance", "OfProduct"};
  return Concat(std::get<AnnotationKind>(row.param).name, Homes[static_cast<int>(std::get<Home>(row.param))]);
}

// Each of the other tests has a process of its own, and would take longer to enter all cells than to run.
auto Rows(std::vector<AnnotationKind> kinds, std::vector<Home> homes) {
  if (const std::string filter = GTEST_FLAG_GET(filter); filter != "*" && !filter.starts_with("Seam")) {
    kinds.resize(1);
    homes.resize(1);
  }
  return testing::Combine(testing::ValuesIn(kinds), testing::ValuesIn(homes));
}

using enum Home;
// The empty prefix makes the full names begin with the suite itself, which the filter test in Rows
// relies on when it looks for Seam at the start.
INSTANTIATE_TEST_SUITE_P(, Seam, Rows(AnnotationKinds(), {Part, PartInProduct, Product}), NameOfRow);
INSTANTIATE_TEST_SUITE_P(, SeamInPlace, Rows(AnnotationKinds(), {Part, PartInProduct, Product}), NameOfRow);
// Limited to kinds that paste, since these tests use the place for pasting without asking whether
// there is one.
INSTANTIATE_TEST_SUITE_P(, SeamOfCopy, Rows(KindsThatPaste(), {Part, PartInProduct, Product}), NameOfRow);
INSTANTIATE_TEST_SUITE_P(, SeamOfOwner, Rows(AnnotationKinds(), {Part, Product}), NameOfRow);
INSTANTIATE_TEST_SUITE_P(, SeamOfRemoval, Rows(AnnotationKinds(), {Part, Product}), NameOfRow);
INSTANTIATE_TEST_SUITE_P(, SeamOfPart, Rows(AnnotationKinds(), {Part}), NameOfRow);
INSTANTIATE_TEST_SUITE_P(, SeamOfProduct, Rows(AnnotationKinds(), {Product}), NameOfRow);

}  // namespace
