/*
 * Tells which pieces of a thread a dimension stands on, and finds the same pieces on the threads
 * of other walls. A piece is known by its construction code: PiecesOfThreadUnder gathers the codes
 * from the dimension's support, and PiecesOnWalls looks for them in the tree of each wall's
 * thread. ThreadOn leads from a wall to that thread.
 */
#include "workbench/ThreadsOfWalls.h"

#include <algorithm>

#include "annotation/DimensionStore.h"
#include "constructed/ConstructedStore.h"
#include "geometry/ProductStore.h"
#include "geometry/ThreadStore.h"
#include "model/Copies.h"
#include "ttrs/TTRSStore.h"
#include "workbench/ElementsOfSolid.h"
#include "workbench/PastedCopies.h"

namespace host {
namespace {

Feature* WallUnder(const QORPathElement& path) { return SurfaceUnder(Feature::Of(path.GetLeaf())); }

// Null on a plain wall, and on one that is out of the document's reach.
Feature* ThreadOn(const QORPathElement& path, QORDocument& document) {
  if (!IsThreaded(path)) return nullptr;
  Feature& wall = ElementIn(InstanceIn(document, InstanceIn(path)), *WallUnder(path));
  Feature* const support = FindOrMakeTTRS(document, {&wall});
  Feature* const known = support ? ThreadGeometryOn(*support) : nullptr;
  // Constructs a thread only on a support that has none yet. Without a support the result is null,
  // and PiecesOnWalls then treats the wall like a plain one.
  return known || !support ? known : Construct(SetIn(&document), QORThreadCylinder, *support);
}

}  // namespace

PiecesOfThread PiecesOfThreadUnder(const Feature& annotation) {
  Feature* const support = annotation.Is(zeq::DimensionType) ? zeq::MainSupportOf(annotation) : nullptr;
  PiecesOfThread pieces;
  for (const Feature* rge : support ? RGEsOf(*support) : Features()) {
    const Feature* const element = rge->Get(RGEElement);
    // One element that is not of a thread empties the whole answer, even if codes were already
    // found.
    if (!element || !IsOfThread(*element)) return {};
    if (const auto code = element->Get(constructed::Code); !std::ranges::count(pieces, code)) pieces.push_back(code);
  }
  return pieces;
}

bool IsThreaded(const QORPathElement& wall) { return ThreadOf(WallUnder(wall)).has_value(); }

QORListValQORBaseUnknown_var PiecesOnWalls(const PiecesOfThread& pieces, const QORListValQORBaseUnknown_var& walls,
                                           QORDocument& document) {
  Features threads;  // once for both halves of a wall
  QORListValQORBaseUnknown_var found;
  for (const QORPathElement_var path : walls) {
    Feature* const thread = ThreadOn(*path, document);
    // The path of a threaded wall is not passed on; its pieces take its place.
    if (!thread) found.Append(path);
    if (!thread || std::ranges::count(threads, thread)) continue;
    threads.push_back(thread);
    for (Feature* each : TreeOf(*thread))
      if (std::ranges::count(pieces, each->Get(constructed::Code))) found.Append(QORPathOf(each));
  }
  return found;
}

}  // namespace host
