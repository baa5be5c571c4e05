#include "services/GlobalCopy.h"

#include <algorithm>
#include <map>

#include "annotation/CaptureContents.h"
#include "annotation/Datum.h"
#include "annotation/Datums.h"
#include "annotation/ExtractionViews.h"
#include "annotation/Labels.h"
#include "annotation/SetStore.h"
#include "annotation/Standards.h"
#include "annotation/ViewPlanes.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "drafting/TextStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "model/Document.h"
#include "parameters/ParameterStore.h"
#include "services/Newcomers.h"
#include "services/SetCopy.h"
#include "ttrs/SidesOfPrism.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// Whether the candidate lies on the wanted surface, curve or point, and holds a point from its midst.
bool Covers(const Feature& candidate, const Shape& wanted) {
  const Shape shape = *ShapeOf(&candidate);
  if (shape.kind != wanted.kind) return false;
  if (wanted.Is(Shape::Kind::Plane) && !candidate.Is(FaceType)) return AreCoplanar(shape, wanted);
  const bool isCarried = wanted.Dimension() == 1 ? shape.Direction().IsParallel(wanted.Direction())
                                                 : wanted.Dimension() == 0 || wanted.Is(Shape::Kind::FreeForm) ||
                                                       LieOnOneSurface(shape, wanted);
  return isCarried && shape.Holds(wanted.PointOn());
}

// Datums come before what names them, frames before their tolerances.
int RankOf(const Feature* annotation) {
  return annotation->Is(zeq::DatumType) ? 0 : annotation->Is(zeq::ReferenceFrameType) ? 1 : 2;
}

// One import. An element finds its like by where it lies. Without a mirror, an element that has moved is found by its
// name, and its annotations move along as in a part that has changed.
class SetImport : SetCopy {
public:
  SetImport(const Feature& source, Feature& set, const Motion& motion) : SetCopy(set, motion), source_(source) {
    for (Feature* each : document_.AllFeatures())
      if (ShapeOf(each) && !each->Ancestor(zeq::SetType)) candidates_[&each->Type()].push_back(each);
  }

  // False when the set has annotations, and none of them could be copied.
  bool Run() {
    if (set_.Get(zeq::Standard) != source_.Get(zeq::Standard))
      Report("OtherStandard", {source_.Get(zeq::Standard), set_.Get(zeq::Standard)});
    for (const Feature* view : source_.Items(zeq::Views)) CopyView(*view);
    for (Feature* geometry : source_.Items(zeq::Geometry))
      if (!Like(geometry)) Report("NoGeometry", {geometry->DisplayName()});
    Features annotations = source_.Get(zeq::Annotations);
    std::ranges::stable_sort(annotations, {}, RankOf);
    for (const Feature* annotation : annotations) CopyAnnotation(*annotation);
    for (const Feature* capture : source_.Items(zeq::Captures)) SettleCapture(CopyDrawable(*capture));

    const std::size_t before = set_.Items(zeq::Annotations).size();
    for (const ChildrenKey* members : {&zeq::Views, &zeq::Annotations, &zeq::Captures}) Enter(*members);
    if (motion_.mirror) TurnViewsRound();
    RelabelDatums();
    if (!set_.Get(zeq::ActiveView)) set_.Set(zeq::ActiveView, Like(source_.Get(zeq::ActiveView)));
    for (Feature* ttrs : settled_)
      if (ttrs->Number() > firstNumber_) ReleaseTTRS(*ttrs);
    Feature::UpdateChanged();
    ReportWhatToCheck();
    return annotations.empty() || set_.Items(zeq::Annotations).size() > before;
  }

  const QORUnicodeString& GetReport() const { return report_; }

private:
  void Report(const char* key, const Texts& parameters) { report_ += LineOfReport(key, parameters); }

  void CopyView(const Feature& view) {
    Feature& copy = Copy(view);
    PlaceView(view, copy);
    copy.Set(zeq::Clip, false);
  }

  Feature& CopyDrawable(const Feature& drawable) {
    Feature& copy = Copy(drawable);
    Feature* view = Like(zeq::ViewOf(drawable));
    if (view) copy.Set(zeq::Drawing, &CopyDrawing(*drawable.Get(zeq::Drawing), *view));
    if (view && motion_.mirror && ShownBy(*copy.Get(zeq::Drawing)) == &copy)
      copy.Set(zeq::Depth, 0 - copy.Get(zeq::Depth));
    return copy;
  }

  void CopyAnnotation(const Feature& annotation) {
    const auto hasLike = [&](Feature* each) { return Like(each) != nullptr; };
    if (!std::ranges::all_of(annotation.Items(zeq::FrameDatums), hasLike))
      return Report("NoDatum", {annotation.DisplayName()});
    if (!std::ranges::all_of(annotation.Items(zeq::Supports), hasLike))
      return Report("NoGeometry", {annotation.DisplayName()});
    Feature* datum = annotation.Is(zeq::TargetType) ? zeq::DatumOfTarget(annotation) : nullptr;
    for (Feature* named : {datum, annotation.Get(zeq::ReferenceFrame)})
      if (named && !hasLike(named)) return Report("NoDatum", {annotation.DisplayName()});

    Feature& copy = CopyDrawable(annotation);
    TurnDirections(copy);
    if (CopyLinksOfMember(annotation, copy)) return;
    copy.Remove();
    Report("NoGeometry", {annotation.DisplayName()});
  }

  // Puts the copies into the set. A view whose support is missing in the part stays where it is.
  void Enter(const ChildrenKey& members) {
    for (Feature* member : source_.Items(members)) {
      Feature* copy = Like(member);
      if (!copy) continue;
      if (HasLostTolerance(*member)) {
        copy->Remove();
        continue;
      }
      if (!CopyLinksOfMember(*member, *copy) && copy->Is(zeq::ViewType)) copy->Set(zeq::LinkToSupport, false);
      if (copy->Is(zeq::ViewType) && !FollowsSupport(*copy)) zeq::NoteSupportPlane(*copy);
      if (zeq::FollowsProfile(*member) && !zeq::FollowsProfile(*copy)) Report("NoProfile", {member->DisplayName()});
      if (IsLeftEmpty(*member, *copy)) {
        Report("EmptyCapture", {member->DisplayName()});
        copy->Remove();
        continue;
      }
      MakeNamesUnique(*copy);
      set_.Append(members, copy);
      if (copy->Is(zeq::CaptureType) && GiveOwnName(*copy)) Report("Renamed", {member->Get(Alias), copy->Get(Alias)});
      if (copy->Is(zeq::AnnotationType)) zeq::JoinOpenCaptures(*copy);
      copy->Announce(Change::Created);
    }
  }

  // An exact dimension tells the place of what a tolerance limits, and says nothing without the tolerance.
  bool HasLostTolerance(const Feature& dimension) {
    const Features tolerances = dimension.PointedAtBy(zeq::BasicDimensions);
    return !tolerances.empty() &&
           std::ranges::none_of(tolerances, [&](Feature* each) { return Like(each) != nullptr; });
  }

  // A capture of which no annotation was copied would hide everything.
  static bool IsLeftEmpty(const Feature& capture, const Feature& copy) {
    return !capture.Items(zeq::CapturedAnnotations).empty() && copy.Items(zeq::CapturedAnnotations).empty();
  }

  // The copied views of a mirrored set show the mirror image from behind, where nobody could read it.
  void TurnViewsRound() {
    for (Feature* view : source_.Items(zeq::Views)) zeq::InvertView(*Like(view));
  }

  // Datums, symbols and the symbols of their targets that shared a label still do.
  void RelabelDatums() {
    std::map<QORUnicodeString, QORUnicodeString> labels;
    for (const LateType* type : {&zeq::DatumType, &zeq::NonSemanticDatumType})
      for (Feature* datum : zeq::MembersOfType(source_, *type)) {
        const QORIZEQDatum_var copy = Like(datum);
        const QORUnicodeString label = zeq::LabelOf(*datum);
        if (!copy) continue;
        if (!labels.contains(label)) labels[label] = LabelHere(label);
        if (labels[label] != label) copy->SetLabel(labels[label].Wide().c_str());
      }
    for (Feature* target : zeq::MembersOfType(source_, zeq::NonSemanticTargetType)) {
      const QORIZEQDatumTarget_var copy = Like(target);
      const QORUnicodeString label = zeq::LabelOf(*target), letters = zeq::LettersOf(label);
      if (!copy || !labels.contains(letters)) continue;
      const QORUnicodeString number = label.Wide().substr(letters.Wide().size());
      copy->SetLabel((labels[letters] + number).Wide().c_str());
    }
  }

  // A label that the set has already would make frames ambiguous.
  QORUnicodeString LabelHere(const QORUnicodeString& label) {
    const auto isFormer = [this](const Feature* each) { return each->Number() <= firstNumber_; };
    const bool isTaken = std::ranges::any_of(zeq::AllDatumsLabelled(set_, label), isFormer);
    if (!isTaken && !zeq::IsLabelOfOtherStandard(set_, label)) return label;
    const QORUnicodeString free = zeq::FreeDatumLabel(set_, nullptr, "A");
    report_ += TellNewLabel(set_, label, free);
    return free;
  }

  void ReportWhatToCheck() {
    const auto showsLost = [](const Feature& annotation) {
      return annotation.Get(zeq::Drawing) && ShowsLostParameter(*annotation.Get(zeq::Drawing));
    };
    for (Feature* annotation : source_.Items(zeq::Annotations)) {
      Feature* copy = Like(annotation);
      if (!copy) continue;
      if (zeq::HasLostModifier(*copy, *annotation))
        Report("LostModifier", {copy->DisplayName(), set_.Get(zeq::Standard)});
      if (showsLost(*copy) && !showsLost(*annotation)) Report("LostAttribute", {copy->DisplayName()});
      if (const Feature* other = zeq::OtherMeaningOfFlag(*copy); other && !zeq::OtherMeaningOfFlag(*annotation))
        Report("FlagTaken", {copy->DisplayName(), other->DisplayName()});
    }
  }

  Features LikeInPart(Feature& feature) override {
    if (const auto known = elements_.find(&feature); known != elements_.end()) return known->second;
    Features likes;
    if (const std::optional<Shape> shape = ShapeOf(&feature))
      likes = FindElements(feature, motion_(*shape));
    else
      for (Feature* piece : PiecesOf(feature)) std::ranges::copy(LikeInPart(*piece), std::back_inserter(likes));
    const bool isElsewhere = !motion_.mirror && (likes.empty() || IsLikeOfAnother(*likes.front(), feature));
    const Features namesake = isElsewhere ? FindNamesake(feature) : Features();
    if (!namesake.empty()) likes = namesake;
    PairGeometry(feature, likes, !namesake.empty());
    return elements_[&feature] = likes;
  }

  Features FindElements(const Feature& element, const Shape& wanted) {
    Features found;
    const Features& candidates = candidates_[&element.Type()];
    std::ranges::copy_if(candidates, std::back_inserter(found), [&](Feature* each) { return Covers(*each, wanted); });
    if (found.empty()) return {};
    Feature* nearest = std::ranges::min(found, {}, [&](const Feature* each) {
      return std::pair(ShapeOf(each)->Centre().DistanceTo(wanted.Centre()),
                       ShapeOf(each)->PointOn().DistanceTo(wanted.PointOn()));
    });
    const bool isHalved =
        nearest->Is(FaceType) && wanted.HasAxis() && wanted.IsClosed() && !ShapeOf(nearest)->IsClosed();
    return isHalved ? FacesOnSurfaceOf(*nearest) : Features{nearest};
  }

  // The name that the like of the element has in this part. Where the like solid is turned, its side has another name.
  QORUnicodeString NameHere(Feature& element) const {
    const std::string name = element.DisplayName().Utf8(), role = OriginalOf(element).Name().Utf8();
    const Feature* const solid = MakerOf(&OriginalOf(element));
    const Features solids = solid ? document_.FeaturesWithAlias(solid->DisplayName()) : Features();
    if (solids.empty() || !name.ends_with(role)) return name;
    const QORUnicodeString like = SidesOfPrism(*solid).LikeOn(SidesOfPrism(*solids.front()), role);
    return name.substr(0, name.size() - role.size()) + like.Utf8();
  }

  // The element of the same name and kind, also for a face that is split in the source and whole in this part.
  Features FindNamesake(Feature& element) {
    const Features there = AsItIsNow(&element);
    if (there.empty()) return {};
    const Features& candidates = candidates_[&element.Type()];
    const QORUnicodeString name = NameHere(element);
    const Shape wanted = motion_(*ShapeOf(there.front()));
    const auto isOfSort = [&](const Shape& shape) {
      return shape.kind == wanted.kind && shape.hollow == wanted.hollow;
    };
    const auto namesake = std::ranges::find_if(
        candidates, [&](const Feature* each) { return each->DisplayName() == name && isOfSort(*ShapeOf(each)); });
    if (namesake == candidates.end()) return {};
    const Shape shape = *ShapeOf(*namesake);
    const bool isResized =
        shape.Is(Shape::Kind::Cylinder) && AreCoaxial(shape, wanted) && !LieOnOneSurface(shape, wanted);
    Report(isResized ? "Resized" : "FoundByName", {element.DisplayName()});
    return {*namesake};
  }

  // Whether the face that was found is the like of another one: the top of a thinner part may lie where this part has
  // the floor of a pocket.
  bool IsLikeOfAnother(const Feature& like, Feature& element) const {
    return like.DisplayName() != NameHere(element) &&
           !source_.Document()->FeaturesWithAlias(like.DisplayName()).empty();
  }

  bool FollowsSupport(const Feature& view) const {
    Feature* support = zeq::MainSupportOf(view);
    return support && HasAxesOfOriginal(*support);
  }

  const Feature& source_;
  const unsigned firstNumber_ = document_.AllFeatures().back()->Number();
  std::unordered_map<const LateType*, Features> candidates_;
  std::unordered_map<const Feature*, Features> elements_;
  QORUnicodeString report_;
};

}  // namespace

class QORZEQGlobalCopyServices : public QORIZEQGlobalCopyServices {
public:
  HRESULT CopySet(QORIXOVSet* source, QORIPrtPart* target, const QORMathPlane* symmetry,
                  QORUnicodeString* report) override {
    const Feature* from = Feature::Of(source, zeq::SetType);
    Feature* part = Feature::Of(target, PartType);
    if (!from || !part || from->Father() == part) return E_FAIL;

    QORAttempt attempt;
    Feature& set = zeq::FindOrMakeSet(*part, from->Get(zeq::Standard));
    SetImport setImport(*from, set, {.mirror = symmetry ? std::optional(*symmetry) : std::nullopt});
    const bool hasCopied = setImport.Run();
    const QORUnicodeString verdict = hasCopied ? "" : QORMsgCatalog::BuildMessage(ComponentName, "NothingCopied");
    GiveValue(report, setImport.GetReport() + verdict);
    return attempt.KeepIf(OkIf(hasCopied));
  }
};
QOR_COMPONENT(QORZEQGlobalCopyServices, QORIZEQGlobalCopyServices)

}  // namespace host
