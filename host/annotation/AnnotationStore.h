#pragma once

// Sets, views, captures and annotations in the store. Tolerances and dimensions have headers of their own.

#include <functional>

#include "drafting/ShowerKeys.h"
#include "math/Math.h"
#include "model/Feature.h"

class QORIZEQList;
class QORITTRSList;

namespace host::zeq {

// A set is a child of its part or product, and the father of its members.
extern const LateType SetType;
inline constexpr ChildrenKey Annotations{"_FtrList"};
inline constexpr ChildrenKey Views{"Views"};
inline constexpr ChildrenKey Captures{"Captures"};
inline constexpr ChildrenKey Geometry{"Geometry"};
inline constexpr PartKey DittoSketch{"DittoSketch"};
inline constexpr LinkKey ActiveView{"ActiveView"};
inline constexpr Attribute<QORUnicodeString> Standard{"Standard"};

// Of annotations and views: their TTRS, the main one first.
using shower::Supports;

// Of annotations, views and captures.
using shower::Hidden;

// The plane of a view is that of its drafting view.
extern const LateType ViewType;
inline constexpr PartKey DraftingView{"DraftingView"};
inline constexpr Attribute<int> ViewKind{"Kind", 1};
inline constexpr Attribute<bool> LinkToSupport{"LinkToSupport"};
inline constexpr Attribute<bool> Inverted{"Inverted"};
inline constexpr Attribute<bool> Clip{"Clip"};
inline constexpr Attribute<bool> HasDisplayArea{"DisplayArea"};
// A section along a profile. The section is built on one view for each plane of the cut, and these views hold its
// annotations.
extern const LateType ExtractionViewType;
inline constexpr ListKey ComponentViews{"ComponentViews"};

// The base of annotations and captures: what can have a drawing, and then answers for it.
extern const LateType DrawableType;
inline constexpr LinkKey Drawing{"Drawing"};
using shower::Depth;
inline constexpr Attribute<double> FurtherReal{"Real"};
enum Permission { MayModify = 1, MayEdit = 2, MayTransfer = 4, MayRelink = 8 };
inline constexpr Attribute<int> Permissions{"Permissions", MayModify | MayEdit | MayTransfer | MayRelink};
inline constexpr Attribute<bool> Restricted{"Restricted"};

// With a stored viewpoint, a capture has a label in a view.
extern const LateType CaptureType;
void LabelIn(const Feature& view, Feature& capture);
void KeepLabelClear(Feature& label);
inline constexpr ListKey CapturedAnnotations{"Annotations"};
inline constexpr ListKey CapturedViews{"Views"};
inline constexpr ListKey CapturedCaptures{"Captures"};
inline constexpr ListKey CapturedGeometry{"Geometry"};
// The annotations that the user has hidden in the capture although others hang on them.
inline constexpr ListKey LeftOutOfCapture{"LeftOut"};
inline constexpr ListKey HiddenByCapture{"HiddenOthers"};
inline constexpr LinkKey CurrentView{"CurrentView"};
inline constexpr Attribute<bool> StoredViewpoint{"StoredViewpoint"};
inline constexpr Attribute<QORMathPlane> ViewpointPlane{"ViewpointPlane"};
inline constexpr Attribute<bool> Current{"Current"};
inline constexpr Attribute<bool> ActiveViewState{"ActiveViewState"};
// Of captures and flag notes.
inline constexpr Attribute<QORUnicodeString> HiddenText{"HiddenText"};

// The base of every annotation. A feature of this very type only ties TTRS together.
extern const LateType AnnotationType;
using shower::Status;
inline constexpr Attribute<bool> Flag{"Flag", true};
inline constexpr Attribute<int> Instance{"Instance"};
inline constexpr LinkKey TemporaryLink{"TemporaryLink"};
inline constexpr LinkKey DimVisu{"DimVisu"};
inline constexpr ListKey DimensionsVisu{"DimensionsVisu"};
inline constexpr ListKey RelatedItems{"RelatedItems"};

extern const Block AssociatedAnnotationsBlock;
inline constexpr ListKey AssociatedAnnotations{"AnnotAdvanced"};
extern const Block DefaultAnnotationBlock;
inline constexpr PartKey DefaultRadius{"Radius"};
inline constexpr Attribute<bool> Automatic{"Automatic"};
inline constexpr Attribute<int> Family{"Family"};

// "QORZEQWithLeaders", the base of the kinds that carry leaders.
extern const LateType WithLeadersType;
// The restricted area on which the annotation was put. The annotation stands on the geometry of the area, and follows
// when the area is edited.
inline constexpr LinkKey BearingArea{"RestrictedArea"};
// The number of the geometry on which the annotation stood when its area was deleted.
inline constexpr Attribute<int> GeometryOfLostArea{"GeometryOfLostArea"};
extern const LateType TextType;
inline constexpr Attribute<bool> Special{"Special"};
extern const LateType FlagNoteType;
// Of flag notes and notes with attributes.
inline constexpr Attribute<QORUnicodeString> HyperlinkAlias{"HyperlinkAlias"};
inline constexpr Attribute<Texts> Hyperlinks{"Hyperlinks"};
extern const LateType RoughnessType;
extern const LateType WeldType;
extern const LateType NonSemanticDatumType;
extern const LateType NonSemanticTargetType;
extern const LateType NonSemanticGDTType;

extern const LateType NoaType;
inline constexpr Attribute<bool> NoaReference{"NoaReference"};
inline constexpr Attribute<bool> NoaInstCommentsEditable{"NoaInstCommentsEditable"};
inline constexpr Attribute<bool> NoaModifiableOnInstances{"ModifiableOnInstances"};
inline constexpr Attribute<QORUnicodeString> NoaTypeText{"TypeText"};
inline constexpr Attribute<QORUnicodeString> NoaText{"RepresentationText"};
inline constexpr Attribute<QORUnicodeString> NoaComments{"Comments"};
inline constexpr Attribute<int> NoaKind{"NoaKind", 1};
inline constexpr Attribute<bool> NoaAssociative{"Associative"};
inline constexpr LinkKey NoaDitto{"Ditto"};
inline constexpr LinkKey CatalogDescriptionDitto{"CatalogDescriptionDitto"};

// The view whose drafting view holds the drawing of an annotation or capture; null without a drawing.
Feature* ViewOf(const Feature& drawable);
// The text that the drawing shows; empty without a drawing.
QORUnicodeString TextOfAnnotation(const Feature& annotation);
// Whether the annotation only tells something, and demands nothing of its geometry.
bool IsNote(const Feature& annotation);
Feature* MainSupportOf(const Feature& annotationOrView);
// The annotation on which the drawable stands or at which it points. `PositionMasterOf` answers only one on which it
// stands. Null without one.
Feature* MasterOf(const Feature& drawable);
Feature* PositionMasterOf(const Feature& drawable);
// On how many annotations the drawable stands, one on the other.
int MastersAbove(const Feature* drawable);
// The oldest first, in both lists.
Features SlavesOf(const Feature& master);
Features AnnotationsIn(const Feature& view);
bool HoldsAnnotations(const Feature& view, const std::function<bool(QORBaseUnknown*)>& counts = {});
// The sketch is made at the first call.
Feature& DittoSketchOf(Feature& set);

// Between the store and the lists of the interfaces. What is no live feature is left out.
HRESULT GiveList(QORIZEQList** out, std::span<Feature* const> features);
HRESULT GiveList(QORITTRSList** out, std::span<Feature* const> features);
Features FeaturesOf(QORIZEQList* list);
Features FeaturesOf(QORITTRSList* list);

}  // namespace host::zeq
