#pragma once

#include <functional>

#include "annotation/Set.h"

class QORPathElement;

// Fills what the factories of a set have made with the contents of members of another set. One instance serves one
// duplication, and remembers which copy stands for which original.
QOR_HANDLE(QORIZEQContentCopy)
class QORIZEQContentCopy : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQContentCopy, QORBaseUnknown)
  static constexpr const char* ComponentName = "QORZEQContentCopy";
  // Finds or makes the TTRS of the target for one of the source; empty when there is none.
  using Mapping = std::function<QORITTRS_var(QORITTRS*)>;

  // Comes first. The placement leads from the source's coordinates into the target's. With a context, the path to the
  // holder of the source set, the target stands on the source's own geometry.
  virtual HRESULT Begin(QORIXOVSet* target, const QORMathTransformation& placement, const QORPathElement* context,
                        Mapping mapping) = 0;
  virtual HRESULT PairViews(QORIZEQView* original, QORIZEQView* copy) = 0;
  // `plain` stands on the right geometry. The answer is also of the original's kind, tied and respecified like it.
  virtual HRESULT CompleteTTRS(QORITTRS* original, QORITTRS* plain, QORITTRS** completed) = 0;
  // Constructed geometry, or its own TTRS: it is constructed again in the target, once.
  virtual HRESULT CopyConstructed(QORBaseUnknown* original, QORBaseUnknown** copy) = 0;

  // For an annotation or view of a kind that the factories of a set don't make: one like it, last in the target.
  virtual HRESULT CreateLike(QORBaseUnknown* original, QORBaseUnknown** copy) = 0;
  // Of an annotation or capture: texts, limits, modifiers, zones, settings. Name and creation code stay the copy's.
  virtual HRESULT CopyValues(QORBaseUnknown* original, QORBaseUnknown* copy) = 0;
  // The copy shows a copy of the drawing, at the same coordinates in that view.
  virtual HRESULT CopyDrawing(QORBaseUnknown* drawing, QORBaseUnknown* copy, QORIZEQView* view) = 0;
  // The copy points at the copies of what the original, or a bare drawing, points at; at nothing where there is none
  // yet, so this may be repeated. Fails when a support, a datum or the reference frame has none.
  virtual HRESULT CopyLinks(QORBaseUnknown* original, QORBaseUnknown* copy) = 0;
  // The standard of the target doesn't know a modifier that the original shows.
  virtual bool HasLostModifier(QORBaseUnknown* original, QORBaseUnknown* copy) = 0;
};
