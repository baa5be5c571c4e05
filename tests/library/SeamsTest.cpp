// Every kind of annotation, made by its own command, against all that the other parts of the workbench do to it.

#include <algorithm>
#include <sstream>

#include "QORIZEQDuplicator.h"
#include "annotation/DeviationStore.h"
#include "annotation/Set.h"
#include "annotation/SetStore.h"
#include "command/Engine.h"
#include "command/User.h"
#include "geometry/ProductStore.h"
#include "model/Document.h"
#include "player/parts/SampleParts.h"
#include "support/Kinds.h"

namespace {

using namespace host;

// It is worked on in the window of its part, or through an instance that is turned by a quarter about Z.
class Seam : public KindsTest, public testing::WithParamInterface<std::tuple<AnnotationKind, bool>> {
protected:
  using Lines = std::vector<std::string>;

  void SetUp() override {
    OpenPlate();
    plain = Census();
    Play(kind.ground);
    bare = Census();
    Play(Concat(kind.making, "\n select nothing\n expect command is Select\n expect no box"));
    subject = &FeatureNamed(kind.source);
    if (isTurned) {
      player::OpenSampleText("product Rig\ninstance Plate.1 of Plate move 0 0 100 turn 90 about 0 0 1");
      Play("work in Plate.1");
    }
    meaning = MeaningOf(*subject);
    made = Dump();
  }

  // Whatever was done, undo leads back to the annotation as it was made, and redo forward again.
  void TearDown() override {
    if (!subject || HasFailure()) return;
    const Lines done = Dump();
    for (int steps = UndoTo(made); steps > 0; --steps) Play("redo");
    EXPECT_EQ(Dump(), done);
  }

  static int UndoTo(const Lines& wanted) {
    constexpr int MostSteps = 30;
    int steps = 0;
    while (Dump() != wanted && steps < MostSteps && RefusalOf("undo").empty()) ++steps;
    EXPECT_EQ(Dump(), wanted);
    return steps;
  }

  // @ stands for the annotation.
  std::string Spelt(std::string lines) const {
    for (std::size_t at; (at = lines.find('@')) != std::string::npos;) lines.replace(at, 1, kind.source);
    return lines;
  }
  void Do(const std::string& lines) const { Play(Spelt(lines)); }

  static void EndCommands() {
    for (int presses = 0; presses < 4 && !TheEngine().IsSelecting(); ++presses) Play("escape");
  }

  // The player refuses what a user can't even try, such as a drag of something that isn't drawn.
  void ExpectNoEffect(const std::string& lines) const {
    const Lines before = Dump();
    const std::string refusal = RefusalOf(Spelt(lines));
    EndCommands();
    EXPECT_EQ(Dump(), before) << lines << "\n" << refusal;
  }

  static Lines MeaningOf(Feature& annotation) {
    Lines lines;
    for (const char* fact : {"kind", "text", "on", "points", "value", "validity", "violated rules"})
      lines.push_back(Concat(fact, ": ", Fact(annotation, fact)));
    return lines;
  }
  void ExpectSameMeaning() const { EXPECT_EQ(MeaningOf(*subject), meaning); }

  static QORMathVector VectorFact(Feature& feature, const std::string& fact) {
    QORMathVector vector;
    std::istringstream(Fact(feature, fact)) >> vector.x >> vector.y >> vector.z;
    return vector;
  }
  static std::string Written(const QORMathVector& v) { return Concat(v.x, " ", v.y, " ", v.z); }
  std::string OnScreen(const QORMathVector& v) const { return Written(isTurned ? QORMathVector(-v.y, v.x, v.z) : v); }
  static QORMathVector PlaceOf(Feature& annotation) { return VectorFact(annotation, "place in space"); }
  static void ExpectAt(Feature& annotation, const QORMathVector& place) {
    EXPECT_LT((PlaceOf(annotation) - place).Norm(), 1e-3) << Written(PlaceOf(annotation)) << " for " << Written(place);
  }

  bool IsDrawn() const { return kind.look != AnnotationKind::Undrawn; }
  Feature& View() const { return *zeq::ViewOf(*subject); }
  QORMathVector Upwards() const { return IsDrawn() ? VectorFact(View(), "up") * 8 : QORMathJ; }
  std::string FirstFace() const { return FirstWord(Fact(*subject, "on")); }
  static std::string FirstWord(const std::string& words) { return words.substr(0, words.find(' ')); }

  // A free text on the geometry of the annotation: links and groups hold only between such.
  Feature& Neighbour() const {
    Do(Concat("select nothing\n start ZEQText\n pick ", IsDrawn() ? "@" : "Drill/wall",
              "\n type near into Text\n press OK"));
    Feature& text = *subject->Father()->Get(zeq::Annotations).back();
    text.Set(Alias, "Near");
    TheEngine().MakeStep("Rename");
    Play("select Near\n start ZEQPosLinkDelete\n select nothing\n expect Near master is none");
    return text;
  }

  Feature* LikeIn(const Feature& set) const {
    const Features& members = set.Get(zeq::Annotations);
    const auto like = std::ranges::find(members, subject->DisplayName(), &Feature::DisplayName);
    return like == members.end() ? nullptr : *like;
  }

  const AnnotationKind& kind = std::get<AnnotationKind>(GetParam());
  const bool isTurned = std::get<bool>(GetParam());
  Feature* subject = nullptr;
  std::map<std::string, int> plain, bare;  // before its ground was made, and after
  Lines meaning, made;
};

// For the operations to which an instance makes no difference.
class SeamOfPart : public Seam {};

TEST_P(Seam, DragAndCompass) {
  for (const char* drag : {"select @\n drag @ by ", "select @\n drag the compass by "}) {
    SCOPED_TRACE(drag);
    if (!IsDrawn()) {
      ExpectNoEffect(drag + OnScreen(Upwards()));
      continue;
    }
    const QORMathVector place = PlaceOf(*subject);
    Do(drag + OnScreen(Upwards()));
    const bool slidesOnItsFace = subject->Is(zeq::RoughnessType) && !std::string_view(drag).ends_with("compass by ");
    ExpectAt(*subject, slidesOnItsFace ? place : place + Upwards());
    ExpectSameMeaning();
    UndoTo(made);
  }
}

TEST_P(Seam, Handles) {
  Do("select @");
  std::istringstream handles(player::SessionFacts().Find("handles")->value);
  for (std::string handle; handles >> handle && handle != "none";) {
    SCOPED_TRACE(handle);
    if (handle.starts_with("DimAnchor")) continue;  // it is there to measure to another place
    Do(Concat("select @\n drag handle ", handle, " by 2 2 2"));
    ExpectSameMeaning();
    UndoTo(made);
  }
}

TEST_P(Seam, Leader) {
  const std::string adding = "select @\n start ZEQAddLeader\n click at 30 -30 0\n escape";
  if (kind.look != AnnotationKind::Label) return ExpectNoEffect(adding);
  const int leaders = std::stoi(Fact(*subject, "leaders"));
  Do(Concat("look along ", OnScreen(-VectorFact(View(), "normal")), " up ", OnScreen(Upwards()), "\n", adding));
  EXPECT_EQ(Fact(*subject, "leaders"), Concat(leaders + 1));
  ExpectSameMeaning();
}

TEST_P(Seam, LinkToAMaster) {
  Neighbour();
  const std::string linking = "select @\n start ZEQPosLinkCreate\n pick Near";
  if (kind.look != AnnotationKind::Label) return ExpectNoEffect(linking);
  Do(linking + "\n expect @ master is Near");
  const QORMathVector place = PlaceOf(*subject);
  Do("select Near\n drag Near by " + OnScreen(Upwards()));
  ExpectAt(*subject, place + Upwards());
  Do("delete Near\n expect @ master is none");
  ExpectAt(*subject, place + Upwards());
  ExpectSameMeaning();
}

TEST_P(Seam, Group) {
  Feature& follower = Neighbour();
  const std::string grouping = "select @ Near\n start ZEQAutoGroup";
  if (!IsDrawn()) return ExpectNoEffect(grouping);
  Do(grouping + "\n expect Near master is @");
  const QORMathVector offset = PlaceOf(follower) - PlaceOf(*subject);
  Do("select @\n drag the compass by " + OnScreen(Upwards()));
  ExpectAt(follower, PlaceOf(*subject) + offset);
  ExpectSameMeaning();
  Do("delete @\n expect Near master is none\n expect Near validity is valid");
}

// Every entry can be chosen and broken off, and leaves an annotation that is as sound as before.
TEST_P(Seam, Menu) {
  Lines entries;
  for (const MenuEntry& entry : user::RightClick(*player::Find(kind.source)))
    if (entry.isAvailable) entries.push_back(entry.name);
  user::CloseMenu();
  for (const std::string& entry : entries) {
    SCOPED_TRACE(entry);
    Do(Concat("select @\n choose ", entry, " from the menu of @"));
    EndCommands();
    EXPECT_EQ(Fact(*subject, "validity"), "valid");
    UndoTo(made);
  }
}

// A dimension goes only into a view that shows what it measures.
TEST_P(Seam, Transfer) {
  for (const char* face : {"Block/bottom", "Block/side3", "Block/side4"}) {
    SCOPED_TRACE(face);
    Play(Concat("select nothing\n start QORXOVViewCreationHdr\n pick ", face));
    Feature& view = *subject->Father()->Get(zeq::Views).back();
    const std::string transfer = Concat("select @\n start ZEQTransferToView\n pick ", view.DisplayName());
    if (!IsDrawn()) return ExpectNoEffect(transfer);
    const bool isParallel = std::abs(VectorFact(view, "normal") * VectorFact(View(), "normal")) > 0.5;
    Do(transfer);
    EndCommands();
    EXPECT_TRUE(&View() == &view || (kind.look == AnnotationKind::Dimension && !isParallel));
    ExpectSameMeaning();
    UndoTo(made);
  }
}

TEST_P(Seam, Capture) {
  Do("start ZEQCapture\n type Without into AliasEdt\n press OK\n start ZEQCaptureExit\n"
     "select @\n start ZEQCapture\n type With into AliasEdt\n press OK\n start ZEQCaptureExit\n"
     "expect With annotations contains @\n"
     "choose \"Display Capture\" from the menu of Without\n expect @ hidden is yes\n"
     "choose \"Display Capture\" from the menu of With\n expect @ hidden is no");
  ExpectSameMeaning();
  Do("delete @\n expect With annotations are none");
}

TEST_P(Seam, Painter) {
  Play("toolbar size is 7\n toolbar color is FF0000");
  Neighbour();
  const Lines unpainted = Dump();
  const std::string onto = "select Near\n start QORDrwPainterHdr\n pick @\n escape";
  if (!IsDrawn()) return ExpectNoEffect(onto);
  Do(onto + "\n expect @ size is 7\n expect @ color is FF0000");
  ExpectSameMeaning();
  UndoTo(unpainted);
  Do("select @\n start QORDrwPainterHdr\n pick Near\n escape\n expect Near size is 3.5\n expect Near text is \"near\"");
}

// What can't be pasted onto other geometry is refused, at the copy or at the paste.
TEST_P(SeamOfPart, PasteIntoAnotherPart) {
  Do("copy @");
  OpenPlate("Twin");
  made = Dump();
  Play(Concat("paste onto ", kind.destination ? kind.destination : "Drill/wall"));
  if (kind.destination) return Do("expect no box\n expect @ hidden is no");
  Play("expect unused supports are none");
}

TEST_P(SeamOfPart, PasteWithItsGeometry) {
  std::string all = "copy Block Bore Break Spot Rest Stop";
  for (Feature* each : subject->Father()->Get(zeq::Annotations))
    if (!each->Is(zeq::StatisticalType)) all += Concat(" ", each->DisplayName());
  Play(all + "\n expect no box");
  player::OpenSampleText("part Blank");
  made = Dump();
  // Constructed geometry is never copied.
  if (Fact(*subject, "on") == "Curve.1") return ExpectNoEffect("select nothing\n paste");
  Play("select nothing\n paste\n expect no box\n expect unused supports are none");
  if (subject->Is(zeq::StatisticalType)) return;
  Feature* copy = LikeIn(FeatureNamed("Set.1"));
  ASSERT_TRUE(copy);
  for (const char* fact : {"kind", "text", "validity"}) EXPECT_EQ(Fact(*copy, fact), Fact(*subject, fact));
}

TEST_P(Seam, PasteOfItsGroup) {
  if (!kind.destination) return;
  Feature& follower = Neighbour();
  Do("select @ Near\n start ZEQAutoGroup\n copy Near @");
  Play(Concat("paste onto ", kind.destination, "\n expect no box"));
  Feature& copy = FeatureNamed("Near.1");
  Feature& master = FeatureNamed(Fact(copy, "master"));
  EXPECT_NE(&master, subject);
  EXPECT_EQ(Fact(master, "kind"), Fact(*subject, "kind"));
  EXPECT_EQ(Fact(copy, "on"), kind.destination);
  EXPECT_EQ(Fact(follower, "master"), player::NameOf(subject));
}

// Like any new annotation, the copy is seen, whether or not its source is.
TEST_P(SeamOfPart, PasteInsideACapture) {
  if (!kind.destination) return;
  Do("hide @\n copy @\n select nothing\n start ZEQCapture\n press OK");
  const std::size_t count = subject->Father()->Items(zeq::Annotations).size();
  Play(Concat("paste onto ", kind.destination));
  Feature& copy = *subject->Father()->Get(zeq::Annotations).at(count);
  EXPECT_EQ(Fact(copy, "hidden"), "no");
  Play(Concat("expect Capture.1 annotations contains ", copy.DisplayName(), "\n start ZEQCaptureExit"));
}

TEST_P(Seam, PasteOntoItself) {
  const std::size_t count = subject->Father()->Items(zeq::Annotations).size();
  Do("copy @\n paste onto @");
  const Features annotations = subject->Father()->Get(zeq::Annotations);
  EXPECT_TRUE(annotations.size() > count || Dump() == made);
  if (kind.look != AnnotationKind::Label) return;
  ASSERT_GT(annotations.size(), count);
  EXPECT_EQ(Fact(*annotations[count], "on"), Fact(*subject, "on"));
  EXPECT_EQ(Fact(*annotations[count], "master"), player::NameOf(subject));
}

// A cut that can't keep a copy deletes nothing.
TEST_P(SeamOfPart, Cut) {
  Do("cut @");
  EXPECT_EQ(subject->IsNull(), !subject->Is(zeq::StatisticalType));
}

TEST_P(Seam, EditionWithoutAChange) {
  for (const char* end : {"press OK", "press Cancel", "escape"}) {
    SCOPED_TRACE(end);
    Do("double-click @");
    RefusalOf(end);
    EndCommands();
    ExpectSameMeaning();
    UndoTo(made);
  }
}

TEST_P(SeamOfPart, InversionOfItsView) {
  if (!IsDrawn()) return;
  const QORMathVector normal = VectorFact(View(), "normal"), end = VectorFact(*subject, "leader 1 end in space");
  Play(Concat("select ", View().DisplayName(), "\n start ZEQInvertNormal"));
  EXPECT_EQ(Written(VectorFact(View(), "normal") + normal), "0 0 0");
  EXPECT_EQ(Fact(*subject, "leaders") == "0" ? "0 0 0" : Fact(*subject, "leader 1 end in space"), Written(end));
  ExpectSameMeaning();
}

TEST_P(SeamOfPart, Import) {
  OpenPlate("Twin");
  made = Dump();
  Play("start ZEQImportAnnotSet\n open Plate\n pick Set.1\n press OK");
  EndCommands();
  Play("open Twin\n expect unused supports are none");
  Feature* copy = LikeIn(FeatureNamed("Set.1"));
  ASSERT_TRUE(copy && copy != subject);
  EXPECT_EQ(MeaningOf(*copy), MeaningOf(*subject));
  ExpectAt(*copy, PlaceOf(*subject));

  // From then on each follows its own part, and both in the same way.
  const std::string change = "set Bore diameter to 14\n set Block height to 26\n set Break length to 3";
  const QORMathVector place = PlaceOf(*subject);
  Play(change);
  ExpectAt(*subject, place);
  Play("open Plate\n" + change);
  EXPECT_EQ(Fact(*copy, "text"), Fact(*subject, "text"));
  ExpectAt(*copy, PlaceOf(*subject));
}

TEST_P(SeamOfPart, DuplicationIntoAProduct) {
  Feature& set = zeq::CreateSet(*RootProductOf(
      &player::OpenSampleText("product Press\ninstance Plate.1 of Plate move 0 0 100 turn 90 about 1 0 0")));
  TheEngine().MakeStep("Set");
  made = Dump();
  EXPECT_EQ(QORComponent<QORIZEQDuplicator>(QORIZEQDuplicator::ComponentName)
                ->Duplicate(QORIXOVSet_var(subject->Father()), QORIXOVSet_var(&set), true, true),
            S_OK);
  TheEngine().MakeStep("Duplicate");
  Feature* copy = LikeIn(set);
  ASSERT_TRUE(copy);
  EXPECT_EQ(Fact(*copy, "kind"), Fact(*subject, "kind"));
  EXPECT_EQ(Fact(*copy, "validity"), "valid");
  const QORMathVector place = PlaceOf(*subject);
  if (IsDrawn()) ExpectAt(*copy, {place.x, -place.z, place.y + 100});
}

TEST_P(Seam, Repair) {
  if (!kind.destination || FirstFace().find('+') != std::string::npos)
    return ExpectNoEffect("select @\n start ZEQConnectionMgtCmd");
  Do(Concat("drop ", FirstFace(),
            "\n expect @ validity is geometry lost\n select @\n start ZEQConnectionMgtCmd\n pick ",
            FirstWord(kind.destination), "\n press OK\n expect no box\n expect @ validity is valid"));
  EXPECT_EQ(Fact(*subject, "on"), kind.destination);
  EXPECT_EQ("text: " + Fact(*subject, "text"), kind.text ? "text: " + Quoted(kind.text) : meaning[1]);
  Play("expect unused supports are none");
}

TEST_P(SeamOfPart, Rules) {
  ExpectNoEffect("start ZEQReport");
  Play("expect report verdict lacks \"not sound\"");
}

TEST_P(SeamOfPart, Deletion) {
  Do("delete @\n expect no @\n expect no box");
  EXPECT_EQ(Census(), bare);
  UndoTo(made);
  Play("delete Set.1\n expect no Set.1\n expect unused supports are none");
  EXPECT_EQ(Census(), plain);
}

// Without its geometry it says so, and can still be looked at, edited and deleted.
TEST_P(SeamOfPart, LossOfGeometry) {
  Do("delete feature Bore\n delete feature Break\n delete feature Rest\n delete feature Block\n"
     "expect @ validity is geometry lost\n start ZEQReport");
  EndCommands();
  for (const char* act : {"double-click @", "select @\n drag @ by 3 3 3", "copy @\n paste onto Spot/face"}) {
    RefusalOf(Spelt(act));
    EndCommands();
  }
  Do("delete @\n expect no @");
}

std::string NameOfRow(const testing::TestParamInfo<Seam::ParamType>& row) {
  return Concat(std::get<AnnotationKind>(row.param).name, std::get<bool>(row.param) ? "Turned" : "");
}

INSTANTIATE_TEST_SUITE_P(, Seam, testing::Combine(testing::ValuesIn(AnnotationKinds()), testing::Bool()), NameOfRow);
INSTANTIATE_TEST_SUITE_P(, SeamOfPart, testing::Combine(testing::ValuesIn(AnnotationKinds()), testing::Values(false)),
                         NameOfRow);

}  // namespace
