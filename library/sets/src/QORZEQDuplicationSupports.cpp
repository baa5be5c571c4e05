// For a TTRS of the source, the one of the target that stands on the same geometry.

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQDuplication.h"
#include "command/Selection.h"
#include "model/FeatureInterfaces.h"
#include "services/TTRSServices.h"
#include "ttrs/RGE.h"

namespace {

constexpr int AllInOneTTRS = 0;

// An entry without a geometric element makes this false. Null entries are passed over, and a
// support with no entries at all passes.
bool HasAllItsGeometry(QORBaseUnknown* ttrsOrElement) {
  return std::ranges::none_of(QORZEQRGEsOf(ttrsOrElement),
                              [](const QORIRGE_var& rge) { return rge && !Ask(rge, &QORIRGE::GetGeometricElement); });
}

}  // namespace

// A composite that the target had already keeps its name in front.
QORITTRS_var QORZEQDuplication::MapTTRS(QORITTRS* original) {
  // A TTRS mapped before gets the same answer again, so annotations that share a support in the
  // source share it in the target too.
  if (const QORITTRS_var known = list_.FindCopy<QORITTRS>(original)) return known;
  if (!original) return nullptr;
  QORBaseUnknown_var constructed;
  if (SUCCEEDED(contents_->CopyConstructed(original, constructed.Out()))) {
    // CopyConstructed may already have listed the pair, and a second entry is avoided.
    if (!list_.FindCopy(original)) list_.Add(original, constructed);
    return constructed;
  }

  QORITTRS_var copy;
  const QORITTRS_var plain = original->IsComposite() ? MapComposite(original) : MapGeometry(original);
  // The plain mapping may be null here, when a component or a path wasn't found. CompleteTTRS
  // decides whether a copy can still be had.
  if (FAILED(contents_->CompleteTTRS(original, plain, copy.Out()))) return nullptr;
  const bool keepsName = original->IsComposite() && QORZEQCarriesAnnotations(copy);
  Stamp(copy);
  // This return, like the one above, comes before the pair is listed, so a failed TTRS is tried
  // afresh the next time it is asked for.
  if (migration_ && !original->IsComposite() && !ConvertAssociatedElement(original, copy)) return nullptr;
  if (const QORITTRS_var standIn = migration_ ? ConvertAttachedElements(original, copy) : nullptr)
    contents_->CompleteTTRS(original, standIn, copy.Out());
  // A composite that carried annotations as "B" and now also serves "A" becomes "B-A". Any other
  // copy takes the original's name, and equal names are left alone.
  if (NameOf(copy) != NameOf(original))
    QORIAlias_var(copy)->SetAlias(keepsName ? NameOf(copy) + "-" + NameOf(original) : NameOf(original));
  list_.Add(original, copy);
  return copy;
}

// Goes through MapTTRS for each component, so nested composites are mapped from the inside out and
// shared components once. One component that can't be mapped gives up the whole composite, though
// those mapped before it stay in the list.
QORITTRS_var QORZEQDuplication::MapComposite(QORITTRS* original) {
  QORListValQORBaseUnknown_var components;
  for (const QORITTRS_var component : ComponentsOf(original)) {
    const QORITTRS_var mapped = MapTTRS(component);
    if (!mapped) return nullptr;
    components.Append(mapped);
  }
  QORITTRS_var composite;
  ttrsFactory_->CreateTTRS(components, composite.Out());
  return composite;
}

// The support of a target of the earlier generation has no name but that of its element.
QORITTRS_var QORZEQDuplication::MapGeometry(QORBaseUnknown* ttrsOrElement) const {
  const Objects elements = QORZEQGeometryOf(ttrsOrElement);
  if (options_.mappingMode == QORIZEQDuplicator::ByNames) {
    const bool isOfTarget = !elements.empty() && ttrsOrElement->GetImpl()->IsAKindOf("QORTTRSTarget");
    return MapByName(NameOf(isOfTarget ? elements.back().Get() : ttrsOrElement));
  }
  // With part of the geometry gone, a selection of the rest would give a support smaller than the
  // original.
  if (!HasAllItsGeometry(ttrsOrElement)) return nullptr;
  QORSO selection;
  for (QORBaseUnknown* element : elements) {
    // Without a context no path can be made, and one element without a path is enough to give up.
    const QORPathElement_var path = context_ ? QORPathOf(element, context_) : nullptr;
    if (!path) return nullptr;
    selection.AddElement(path);
  }
  QORITTRS_var mapped;
  ttrsFactory_->CreateFromSelection(selection, AllInOneTTRS, false, mapped.Out());
  return mapped;
}

// Paths that end at no geometry may end at features, which then stand for their faces.
QORITTRS_var QORZEQDuplication::MapByName(const QORUnicodeString& name) const {
  const auto named = options_.namedPaths.find(name);
  if (named == options_.namedPaths.end()) return nullptr;
  QORSO selection;
  for (QORPathElement* path : named->second) selection.AddElement(path);
  QORITTRS_var mapped;
  if (FAILED(ttrsFactory_->CreateFromSelection(selection, AllInOneTTRS, false, mapped.Out())))
    ttrsFactory_->CreateFromSelection(selection, AllInOneTTRS, true, mapped.Out());
  return mapped;
}

// Stops at the first support that can't be mapped. An annotation without supports passes.
bool QORZEQDuplication::MapSupports(QORIZEQ* original) {
  return std::ranges::all_of(ItemsOf(Ask(original, &QORIZEQ::GetTTRSList)),
                             [&](const QORITTRS_var& support) { return MapTTRS(support) != nullptr; });
}
