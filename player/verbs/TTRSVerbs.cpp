/*
 * Makes TTRS readable in scenarios. A TTRS gets its name from the paths of its RGEs, and one
 * describer adds its class, canonicity and role as words, looked up in the tables here. A second
 * describer starts from an annotation instead and tells the canonicity of its main support,
 * through the same table.
 */
#include <map>

#include "annotation/AnnotationStore.h"
#include "player/core/Facts.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace player {
namespace {

using namespace host;

// The code is the index, so the words must stand in the order of the enumerators: 0 gives
// "spherical" and 6 "unknown".
const char* NameOfClass(QORMmrTTRSClass code) {
  constexpr const char* names[] = {"spherical", "cylindrical", "planar", "prismatic", "revolute", "complex", "unknown"};
  return names[code];
}

// Both describers below read this with at(), which throws std::out_of_range for a value that has
// no entry. A new canonicity therefore needs a line here.
const std::map<int, const char*> canonicityNames{
    {QORCanonicityUnknown, "unknown"},
    {QORCanonicityUndefined, "undefined"},
    {QORCanonicitySphere, "sphere"},
    {QORCanonicityCircle, "circle"},
    {QORCanonicityTorus, "torus"},
    {QORCanonicityCone, "cone"},
    {QORCanonicityRevolute, "revolute"},
    {QORCanonicityPlane, "plane"},
    {QORCanonicityCylindricalPinHole, "cylindrical pin or hole"},
    {QORCanonicityOtherPinHole, "other pin or hole"},
    {QORCanonicityTabSlot, "tab or slot"},
    {QORCanonicityAngularTabSlot, "angular tab or slot"},
    {QORCanonicityThread, "thread"},
    {QORCanonicityOther, "other"},
    {QORCanonicityCylindricalTabSlot, "cylindrical tab or slot"},
    {QORCanonicityElongatedPinHole, "elongated pin or hole"},
    {QORCanonicityRectangularPinHole, "rectangular pin or hole"},
    {QORCanonicityRoundedRectangularPinHole, "rounded rectangular pin or hole"},
    {QORCanonicityFillet, "fillet"},
    {QORCanonicityPoint, "point"},
    {QORCanonicityAxis, "axis"},
    {QORCanonicityInterruptedPlane, "interrupted plane"},
};

// Read with at() as well, so each role that a TTRS can have needs its entry.
const std::map<int, const char*> roleNames{
    {QORRoleSupport, "support"},
    {QORRoleRelated, "related"},
    {QORRoleProfile, "profile"},
    {QORRolePattern, "pattern"},
    {QORRolePatternOfRelated, "pattern of related"},
    {QORRolePatternOfOtherPinHoles, "pattern of other pins or holes"},
};

// "Block/top", "Block/top,Block/bottom"; "lost" stands for an element that is gone.
std::string NameByGeometry(Feature& ttrs) {
  std::vector<std::string> names;
  // One RGE may add several names, one for each path, and "lost" besides: two paths and a lost
  // element give "Block/top,Block/bottom,lost".
  for (Feature* rge : RGEsOf(ttrs)) {
    for (const QORPathElement_var& path : PathsOf(*rge)) names.push_back(NameOf(path));
    if (HasLostGeometry(*rge)) names.push_back("lost");
  }
  // A TTRS without a single name still reads "lost", so its name is never empty.
  return names.empty() ? "lost" : Join(names, ",");
}

// This works in one direction. The first function answers every name with a null path, so a text
// is not turned into a TTRS here; the second names a path that ends in a TTRS and gives an empty
// text for others.
const Naming ttrsNames{{[](const std::string&, std::vector<std::string>&) { return QORPathElement_var(); },
                        [](const QORPathElement& path) {
                          Feature* ttrs = Feature::Of(path.GetLeaf(), TTRSType);
                          return ttrs ? NameByGeometry(*ttrs) : "";
                        }}};

const Describer ttrsFacts{10, [](Feature& ttrs, Facts& facts) {
                            if (!ttrs.Is(TTRSType)) return;
                            facts.Add("geometry", &ttrs);
                            facts.Add("class", NameOfClass(ttrs.Get(ttrs::Class)));
                            facts.Add("canonicity", canonicityNames.at(ttrs.Get(ttrs::Canonicity)));
                            facts.Add("role", roleNames.at(ttrs.Get(ttrs::Role)));
                            facts.Add("feature of size", IsFeatureOfSize(&ttrs));
                          }};

// There is no test of the type: whatever has no main support gets no fact.
const Describer supportFacts{11, [](Feature& annotation, Facts& facts) {
                               if (const Feature* support = zeq::MainSupportOf(annotation))
                                 facts.AddDetail("counts as", canonicityNames.at(support->Get(ttrs::Canonicity)));
                             }};

}  // namespace
}  // namespace player
