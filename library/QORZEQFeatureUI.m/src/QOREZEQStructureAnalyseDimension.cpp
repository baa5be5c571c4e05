#include <algorithm>
#include <optional>

#include "QORZEQStructureAnalyse.h"
#include "annotation/Tolerance.h"
#include "component/Registration.h"

namespace {

// Of a datum of its frame, or with null of the toleranced feature. Nothing where there can be no material condition.
std::optional<bool> HasMaterialCondition(const QORIZEQMaterialCondition_var& tolerance, const QORIZEQ_var& datum) {
  int code = QORZEQNoMaterialCondition;
  if (!tolerance || FAILED(tolerance->GetMaterialCondition(datum, &code))) return std::nullopt;
  return code >= QORZEQMaximumMaterial && code <= QORZEQNoActualSize;
}

bool HasConditionOnDatum(QORBaseUnknown* tolerance) {
  const QORIZEQReferenceFrame_var frame = Ask(tolerance, &QORIZEQToleranceWithDRF::GetReferenceFrame);
  return std::ranges::any_of(ItemsOf(Ask(frame, &QORIZEQReferenceFrame::GetDatumList)), [&](QORBaseUnknown* datum) {
    return Is<QORIZEQDatum>(datum) && HasMaterialCondition(tolerance, datum).value_or(false);
  });
}

}  // namespace

// The tolerances whose material condition depends on the size: those of the feature, then those that name its datums.
class QOREZEQStructureAnalyseDimension : public QORZEQStructureAnalyse {
public:
  void GetChildren(QORListValQORBaseUnknown_var& children) override {
    const QORITTRS_var feature = Ask(GetImpl(), &QORIZEQSingleTTRS::GetTTRS);
    for (QORBaseUnknown* tolerance : PointingAt<QORIZEQToleranceModifier>(feature))
      if (HasMaterialCondition(tolerance, nullptr).value_or(HasConditionOnDatum(tolerance))) children.Append(tolerance);

    QORListValQORBaseUnknown_var ofDatums;
    for (const QORIStructureAnalyse_var datum : PointingAt<QORIZEQDatum>(feature))
      if (datum) datum->GetChildren(ofDatums);
    for (QORBaseUnknown* tolerance : ofDatums)
      if (HasConditionOnDatum(tolerance)) children.Append(tolerance);
  }
};

QOR_EXTENSION(QOREZEQStructureAnalyseDimension, "QORZEQDimension", QORIStructureAnalyse)
