#include "drafting/DimensionFactory.h"

#include "drafting/DimensionDrawingStore.h"
#include "drafting/DraftingView.h"
#include "geometry/ElementStore.h"
#include "geometry/Product.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"

using namespace host;

namespace {

bool IsOfferedIn(int mode, QORDrwDimType type) {
  const bool isStraight = MeasureOf(type) == Measure::Distance || type == QORDrwDimLength;
  if (mode == QORDrwDimHorizontal || mode == QORDrwDimVertical) return isStraight;
  return mode != QORDrwDimTrueDimension || isStraight || MeasureOf(type) == Measure::Length;
}

Feature* CreateEnd(Feature& view, const QORAnnSelection& record, const QORAnnAssociativity& associativity,
                   Feature* instance) {
  if (!record.GetShape()) return nullptr;
  Feature* element = Feature::Of(record.GetMeasuredElement());
  if (!element) {
    element = ElementFor(Feature::Of(record.GetSelectedObject()));
    if (instance) element = &ConnectorOf(*element, *instance);
  }
  Feature& end = Feature::Create(*view.Document(), DimensionEndType);
  end.Set(dimend::Element, element);
  end.Set(dimend::Code, associativity.code);
  end.Set(dimend::Kind, associativity.kind);
  end.Set(dimend::Classification, associativity.classification);
  return &end;
}

}  // namespace

std::optional<QORAnnDecisionExpert> QORAnnDecisionExpert::sCreateInstance(QORIView* view,
                                                                          const QORListPtrQORAnnSelection& records) {
  if (!view) return std::nullopt;
  MeasuredElements elements;
  for (const QORAnnSelection* record : records) {
    std::optional<Shape> shape = record ? record->GetShape() : std::nullopt;
    if (!shape) return std::nullopt;
    elements.push_back({std::move(*shape)});
  }
  QORAnnDecisionExpert expert;
  expert.offered_ = TypesOffered(elements);
  return expert;
}

HRESULT QORAnnDecisionExpert::SetMeasuringMode(int mode) {
  return mode >= QORDrwDimModeNone && mode <= QORDrwDimTrueDimension ? GiveValue(&mode_, mode) : E_FAIL;
}

HRESULT QORAnnDecisionExpert::GetTypeList(QORRawCollint& types, int& defaultIndex) const {
  types.RemoveAll();
  for (const QORDrwDimType type : offered_)
    if (IsOfferedIn(mode_, type)) types.Append(type);
  defaultIndex = 1;
  return S_OK;
}

HRESULT QORDrwDimServices::CreateConnectorFromSelection(const QORAnnSelection& record,
                                                        const QORAnnAssociativity& associativity, QORIProduct* product,
                                                        QORIView* view, bool onConstructedGeometry,
                                                        bool resolutionInWorkObject, QORIDrwConnector** connector) {
  Feature* holder = Feature::Of(view, DraftingViewType);
  if (!holder || !connector) return E_FAIL;
  Feature* instance =
      onConstructedGeometry ? nullptr : InstanceIn(*holder->Document(), Feature::Of(product, InstanceType));
  Feature* end = CreateEnd(*holder, record, associativity, instance);
  if (end) end->Set(dimend::ResolvedInWorkObject, resolutionInWorkObject);
  return Give(connector, end);
}

HRESULT QORDrwDimFactory::CreateDimension(const QORDimensionDefinition& definition,
                                          QORIDrwDimDimension** dimension) const {
  Feature* view = Feature::Of(view_, DraftingViewType);
  if (!view || !dimension) return E_FAIL;
  std::vector<PickedEnd> ends;
  for (const QORDimensionDefinition::Element& element : definition.elements) {
    Feature* end = Feature::Of(element.connector, DimensionEndType);
    if (!end || end->Father()) return E_FAIL;
    ends.push_back({end, element.point, element.info});
  }
  return Give(dimension, CreateDimensionDrawing(*view, ends, definition.type, definition.options));
}

HRESULT QORDrwDimFactory::CreateDimensionFromSelections(const QORListPtrQORAnnSelection& records, QORDrwDimType type,
                                                        const QORDimDefinition& definition,
                                                        QORIDrwDimDimension** dimension) const {
  Feature* view = Feature::Of(view_, DraftingViewType);
  if (!view || !dimension) return E_FAIL;
  QORAttempt attempt;
  std::vector<PickedEnd> ends;
  for (const QORAnnSelection* record : records) {
    QORAnnAssociativity associativity;
    if (!record || FAILED(record->GetAssociativity(associativity))) return E_FAIL;
    Feature* end = CreateEnd(*view, *record, associativity, nullptr);
    if (!record->GetBody()) {
      end->Set(dimend::Drawn, Feature::Of(record->GetSelectedObject()));
      end->Set(dimend::IsSubstitute, record->GetMeasuredElement() != nullptr);
    }
    ends.push_back({end, record->Get2DPoint(), record->GetInfo()});
  }
  return attempt.KeepIf(Give(dimension, CreateDimensionDrawing(*view, ends, type, definition)));
}
