#include <algorithm>

#include "QORZEQAttributes.h"
#include "QORZEQDimensionToolbox.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQLateTypes.h"
#include "QORZEQPainterProperties.h"
#include "annotation/Dimensions.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "dialog/ParameterEditor.h"
#include "drafting/DimensionLook.h"
#include "drafting/DimensionModel.h"
#include "model/Attempt.h"
#include "services/TypedNumber.h"

namespace {

// The copy of a dimension's properties is made for a drawing that replaces another. A painted dimension keeps where it
// stands, what it measures, of how many features, and whether it is boxed as theoretically exact.
class DimensionIdentity {
public:
  explicit DimensionIdentity(QORIDrwDimDimension* dimension) : dimension_(dimension) {
    QORIDrwAnnotation_var(dimension_)->GetPosition(&position_);
    Ask(dimension_, &QORIDrwDimDimension::GetValue)->GetOffset(&offset_);
    Ask(dimension_, &QORIDrwDimDimension::GetMeasuringComponent)->GetMeasuringMode(&mode_, nullptr);
    QORIDrwTextProperties_var(dimension_)->GetFrameType(&frame_);
    TextsOf(dimension_)->GetAssociatedTexts(&texts_);
  }

  void Restore() const {
    RestoreNumber();
    QORIDrwTextProperties_var(dimension_)->SetFrameType(frame_);
    Ask(dimension_, &QORIDrwDimDimension::GetMeasuringComponent)->SetMeasuringMode(mode_, nullptr);
    Ask(dimension_, &QORIDrwDimDimension::GetValue)->SetOffset(offset_);
    QORIDrwAnnotation_var(dimension_)->SetPosition(position_);
    QORIDrwProperties_var(dimension_)->Refresh();
  }

private:
  void RestoreNumber() const {
    const QORIDrwDimTexts_var texts = TextsOf(dimension_);
    QORIDrwDimTexts::Associated painted;
    texts->GetAssociatedTexts(&painted);
    std::ranges::transform(texts_, painted, painted.begin(), host::WithNumberOf);
    texts->SetAssociatedTexts(painted);
  }

  const QORIDrwDimDimension_var dimension_;
  QORMathPoint2D position_;
  QORMathVector2D offset_;
  QORDrwDimMeasuringMode mode_ = QORDrwDimAutomatic;
  int frame_ = QORIDrwTextProperties::NoFrame;
  QORIDrwDimTexts::Associated texts_;
};

}  // namespace

// Paints with the look of a dimension, and with its tolerance where that can mean the same.
class QOREZEQDimPainterProperties : public QORZEQPainterProperties {
  QORUnicodeString PaintDimension(QORBaseUnknown* target) override {
    const QORIDrwDimDimensionMdl_var from = GetImpl(), to = target;
    if (!from || !to || !Is<QORIZEQ>(target)) return {};
    const bool takesLimits = SortOf(GetImpl()) == SortOf(target) && HasLimits(GetImpl()) && HasLimits(target);
    const QORUnicodeString refusal = takesLimits ? PaintLimits(target) : QORUnicodeString();
    if (!takesLimits || !refusal.IsEmpty()) ApplyDimPropertiesFromTo(from, to);
    return refusal;
  }

  // All or nothing: the class of a bore can't go onto a shaft, nor -8 onto a pin of 6.
  QORUnicodeString PaintLimits(QORBaseUnknown* target) {
    QORAttempt attempt;
    const DimensionIdentity identity{QORIDrwDimDimension_var(target)};
    QORZEQDimensionUIServices::CopyDimensionProperties(QORIZEQ_var(GetImpl()), QORIZEQ_var(target));
    identity.Restore();
    const QORUnicodeString refusal = Is<QORIZEQAdvDim>(target) ? RefusalOfLimits(target) : QORUnicodeString();
    attempt.KeepIf(OkIf(refusal.IsEmpty()));
    return refusal;
  }

  static QORUnicodeString RefusalOfLimits(QORBaseUnknown* target) {
    const auto tell = [&](const char* key, const QORUnicodeString& reason) {
      const QORUnicodeString parameters[] = {QORISpecObject_var(target)->GetDisplayName(), reason};
      return QORMsgCatalog::BuildMessage("QORDrwPainterCmd", key, parameters, 2) + "\n";
    };
    if (const QORIZEQTabulatedLimits_var limits = target; limits && !limits->CanHaveItsClass()) {
      QORUnicodeString name;
      if (const QORIVbeParm_var shown = QORZEQAttributes(target).GetObject("TabulatedValue")) shown->GetText(name);
      return tell("ClassRefused", name);
    }
    const QORUnicodeString objection = QORZEQDimensionToolbox::ObjectionToLimits(target);
    return objection.IsEmpty() ? objection : tell("LimitsRefused", objection);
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
