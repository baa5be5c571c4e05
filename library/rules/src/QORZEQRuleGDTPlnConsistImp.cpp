#include "QORZEQRuleGDTAdapter.h"
#include "annotation/DefaultSearch.h"

// A flatness tolerance lies on planar geometry. A tolerance whose first line can't be read fails too.
class QORZEQRuleGDTPlnConsistImp : public QORZEQRuleGDTAdapter {
  Outcome EvaluateOne(QORBaseUnknown* candidate) override {
    if (!Is<QORIZEQGeometricTolerance>(candidate)) return NotApplicable;
    const auto kinds = GetLineKinds(candidate, 1);
    if (!kinds) return Fails;
    if (kinds->empty() || kinds->front() != QORZEQKind::Flatness) return NotApplicable;
    return PassesIf(GetGeometryType(candidate) == QORClassPlanar || IsDefaultForPlanes(candidate));
  }

  // A default annotation has no support of its own.
  static bool IsDefaultForPlanes(QORBaseUnknown* tolerance) {
    int isAutomatic = 0, family = QORZEQNoFaces;
    if (const QORIZEQDefaultAnnotation_var byDefault = tolerance) byDefault->GetAutomaticFlag(&isAutomatic);
    if (const QORIZEQDefaultAnnotationSearch_var search = tolerance) search->GetFamily(&family);
    return isAutomatic && family == QORZEQPlanarFaces;
  }
};
QOR_RULE(QORZEQRuleGDTPlnConsistImp, "ZEQRuleGDTPlnConsist")
