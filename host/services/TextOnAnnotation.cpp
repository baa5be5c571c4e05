#include "services/TextOnAnnotation.h"

#include "annotation/Set.h"
#include "component/Registration.h"
#include "drafting/FindPlace.h"
#include "drafting/Text.h"
#include "model/Attempt.h"
#include "services/LeaderServices.h"

namespace host {
namespace {

constexpr double Gap = 1;
enum Corner { LowerLeft = 0, UpperLeft = 2 };

std::optional<QORMathPoint2D> CornerOf(const QORIDrwAnnotationComponent_var& drawing, Corner corner) {
  QORMathPoint2D box[4];
  return drawing && SUCCEEDED(drawing->GetBox(box)) ? std::optional(box[corner]) : std::nullopt;
}

QORIDftAnnotation_var DrawBelow(QORIZEQ* master, const QORUnicodeString& text) {
  const QORIDrwAnnotationFactory_var view = Ask(master, &QORIZEQDrawable::GetDraftingObject);
  const std::optional<QORMathPoint2D> foot = CornerOf(master, LowerLeft);
  QORIDrwText_var made;
  if (!view || !foot || FAILED(view->CreateText(*foot, text, made.Out()))) return nullptr;
  const QORIDftAnnotation_var drawing = made;
  drawing->Move(*foot - CornerOf(made, UpperLeft).value_or(*foot) + QORMathVector2D(0, -Gap));
  FindPlace(*DrawingBehind(drawing));
  return drawing;
}

}  // namespace

class TextOnAnnotation : public QORIZEQTextOnAnnotation {
public:
  HRESULT CreateAnnotationFromText(QORIZEQ* annotation, const QORUnicodeString& text, QORIZEQ** created) override {
    QORAttempt attempt;
    const QORIZEQ_var note = Ask(Ask(annotation, &QORIZEQ::GetSet), &QORIZEQFactory::CreateText);
    const QORIDftAnnotation_var drawing = note ? DrawBelow(annotation, text) : nullptr;
    const auto links = QORService<QORIZEQLinkServices>();
    if (!drawing || !links) return E_FAIL;

    double depth = 0;
    QORIZEQDrawable_var(annotation)->GetDepth(&depth);
    note->SetTTRSList(Ask(annotation, &QORIZEQ::GetTTRSList));
    QORIZEQDrawable_var(note)->SetRepresentation(drawing);
    QORIZEQDrawable_var(note)->SetDepth(depth);
    if (FAILED(links->LinkAnnotations(annotation, note)) || FAILED(QORIZEQDisplayUpdate_var(note)->Build()))
      return E_FAIL;
    return attempt.KeepIf(Give(created, note));
  }
};
QOR_SERVICE(TextOnAnnotation, QORIZEQTextOnAnnotation)

}  // namespace host
