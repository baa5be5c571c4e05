#include "QORZEQAttributes.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQLateTypes.h"
#include "QORZEQPainterProperties.h"
#include "annotation/Dimensions.h"
#include "component/Registration.h"
#include "drafting/DimensionModel.h"

namespace {

// The copy of a dimension's properties is made for a drawing that replaces another. A painted dimension keeps where it
// stands, what it measures, and whether it is boxed as theoretically exact.
class DimensionIdentity {
public:
  explicit DimensionIdentity(QORIDrwDimDimension* dimension) : dimension_(dimension) {
    QORIDrwAnnotation_var(dimension_)->GetPosition(&position_);
    Ask(dimension_, &QORIDrwDimDimension::GetValue)->GetOffset(&offset_);
    Ask(dimension_, &QORIDrwDimDimension::GetMeasuringComponent)->GetMeasuringMode(&mode_, nullptr);
    QORIDrwTextProperties_var(dimension_)->GetFrameType(&frame_);
  }

  void Restore() const {
    QORIDrwTextProperties_var(dimension_)->SetFrameType(frame_);
    Ask(dimension_, &QORIDrwDimDimension::GetMeasuringComponent)->SetMeasuringMode(mode_, nullptr);
    Ask(dimension_, &QORIDrwDimDimension::GetValue)->SetOffset(offset_);
    QORIDrwAnnotation_var(dimension_)->SetPosition(position_);
    QORIDrwProperties_var(dimension_)->Refresh();
  }

private:
  const QORIDrwDimDimension_var dimension_;
  QORMathPoint2D position_;
  QORMathVector2D offset_;
  QORDrwDimMeasuringMode mode_ = QORDrwDimAutomatic;
  int frame_ = QORIDrwTextProperties::NoFrame;
};

}  // namespace

// Paints with the look of a dimension, and with its tolerance where that can mean the same.
class QOREZEQDimPainterProperties : public QORZEQPainterProperties {
  void PaintDimension(QORBaseUnknown* target) override {
    const QORIDrwDimDimensionMdl_var from = GetImpl(), to = target;
    if (!from || !to || !Is<QORIZEQ>(target)) return;
    if (SortOf(GetImpl()) != SortOf(target) || !HasLimits(GetImpl()) || !HasLimits(target))
      return ApplyDimPropertiesFromTo(from, to);

    const DimensionIdentity identity{QORIDrwDimDimension_var(target)};
    QORZEQDimensionUIServices::CopyDimensionProperties(QORIZEQ_var(GetImpl()), QORIZEQ_var(target));
    identity.Restore();
  }

  // The fit of a bore means nothing on a chamfer or a thread, and millimetres mean nothing on an angle.
  enum class Sort { Length, Angle, Chamfer, Thread };
  static Sort SortOf(QORBaseUnknown* dimension) {
    if (Is<QORIDftDimChamfer>(dimension)) return Sort::Chamfer;
    if (QORZEQAttributes(dimension).GetInteger("LinearDimSubType") == QORZEQThreadSubType) return Sort::Thread;
    return QORIDrwDimDimensionMdl_var(dimension)->IsWithoutSectors() ? Sort::Length : Sort::Angle;
  }

  static bool HasLimits(QORBaseUnknown* dimension) {
    return !dimension->IsAKindOf("QORZEQBasicDim") && !Is<QORIZEQDimVisu>(dimension);
  }
};

QOR_BOA_EXTENSION(QOREZEQDimPainterProperties, QOR_DIMENSIONS, QORIDrwPainterProperties)
