// The entries of the menus that change how a dimension measures. Each header names its choice.

#include "annotation/DimensionLimits.h"
#include "annotation/Dimensions.h"
#include "annotation/Standards.h"
#include "component/Registration.h"
#include "component/Text.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLook.h"
#include "drafting/DimensionModel.h"
#include "drafting/Drawing.h"
#include "model/Attempt.h"
#include "parameters/ParameterStore.h"
#include "workbench/Selected.h"

using namespace host;

namespace {

int ChoiceIn(const QORString* argument) { return argument ? std::atoi(argument->Utf8().c_str()) : 0; }

void MeasureAnew(Feature& dimension) {
  QORIDrwDimDimensionMdl_var(&dimension)->Update();
  dimension.SetUpToDate(false);
}

}  // namespace

// A radius becomes a diameter, or the reverse. Its limits go on admitting the same parts.
class QORDrwDimSwapCmd : public OneShotCommand {
public:
  explicit QORDrwDimSwapCmd(const QORString* into) : toDiameter_(into && *into == "Diameter") {}

private:
  void Run() override {
    Features dimensions = SelectedDimensions(*this, IsRound);
    std::erase_if(dimensions, [&](Feature* each) { return !Applies(*each); });
    if (std::ranges::any_of(dimensions, HasClass)) return QORDecline(*this, "ClassOfDiameter");
    for (Feature* dimension : dimensions) Swap(*dimension);
  }

  bool Applies(Feature& dimension) const {
    if (Is<QORIZEQDimVisu>(&dimension)) return false;
    return toDiameter_ ? QORIDrwDimDimensionMdl_var(&dimension)->CanBecomeDiameter()
                       : QORIDrwDimDimension_var(&dimension)->IsDiameterDim();
  }

  static bool IsRound(Feature* dimension) {
    const QORIDrwDimDimension_var drawing = dimension;
    return drawing->IsDiameterDim() || drawing->IsRadiusDim();
  }

  static bool HasClass(const Feature* dimension) {
    return dimension->Get(zeq::LinearSubType) == QORZEQThreadSubType ||
           dimension->Get(zeq::Drawing)->Find(dim::Designation) ||
           dimension->Get(zeq::ValueType) == QORZEQTabulatedClass;
  }

  void Swap(Feature& dimension) const {
    const double factor = toDiameter_ ? 2 : 0.5;
    Feature& drawing = *dimension.Get(zeq::Drawing);
    drawing.Set(dim::Type, SwappedType(drawing.Get(dim::Type)));
    const std::string symbol = drawing.Get(dim::SymbolBefore).Utf8();
    drawing.Set(dim::SymbolBefore,
                Concat(symbol.starts_with('S') ? "S" : "", toDiameter_ ? QORIDrwDimTexts::DiameterSymbol : "R"));
    MeasureAnew(dimension);
    if (dimension.Is(zeq::SemanticDimensionType)) {
      dimension.Set(zeq::LinearSubType, toDiameter_ ? QORZEQDiameterSubType : QORZEQRadiusSubType);
      dimension.Set(zeq::EnvelopeCondition, zeq::FollowsAsme(dimension));
    }
    zeq::RestateLimits(dimension, factor);
  }

  static QORDrwDimType SwappedType(QORDrwDimType type) {
    constexpr int Apart = QORDrwDimDiameter - QORDrwDimRadius;
    if (type == QORDrwDimDiameterCone) return QORDrwDimRadius;
    return QORDrwDimType(type < QORDrwDimDiameter ? type + Apart : type - Apart);
  }

  const bool toDiameter_;
};
QOR_COMMAND(QORDrwDimSwapCmd, QORCommand)

// An angle is measured in the quadrant 1 to 4 or, with 0, the other way round. The value goes along.
class QORDrwDimSectorCmd : public OneShotCommand {
public:
  explicit QORDrwDimSectorCmd(const QORString* quadrant) : quadrant_(ChoiceIn(quadrant)) {}

private:
  void Run() override {
    const auto isAngle = [](Feature* each) { return MeasureOf(*each->Get(zeq::Drawing)) == Measure::Angle; };
    for (Feature* dimension : SelectedDimensions(*this, isAngle)) {
      Feature& drawing = *dimension->Get(zeq::Drawing);
      if (!FigureOf(drawing)) continue;
      const int sector = NextSector(drawing.Get(dim::Sector));
      if (sector == drawing.Get(dim::Sector)) continue;
      // From one odd or even sector to another the angle grows with the geometry as before, else it shrinks.
      const bool isReversed = (sector ^ drawing.Get(dim::Sector)) & 1;
      const double former = MeasuredValueOf(drawing);
      drawing.Set(dim::Sector, sector);
      const QORMathPoint2D middle = DimensionLineOf(drawing)[1] + drawing.Get(dim::ValueOffset);
      MeasureAnew(*dimension);
      if (isReversed) zeq::RestateLimits(*dimension, -1, former + MeasuredValueOf(drawing));
      QORIDrwAnnotation_var(dimension)->SetPosition(middle);
    }
  }

  int NextSector(int sector) const {
    const auto* present = std::ranges::find_if(QORDrwDimQuadrants, [&](auto& each) { return each.Holds(sector); });
    const bool chooses = quadrant_ >= 1 && quadrant_ <= std::ssize(QORDrwDimQuadrants);
    const QORDrwDimQuadrant& next = chooses ? QORDrwDimQuadrants[quadrant_ - 1] : *present;
    return (sector == present->inside) == chooses ? next.inside : next.outside;
  }

  const int quadrant_;
};
QOR_COMMAND(QORDrwDimSectorCmd, QORCommand)

// Takes a `QORDrwDimMeasuringMode`. A curve keeps its length, and is only drawn in that direction.
class QORDrwDimMeasuringCmd : public OneShotCommand {
public:
  explicit QORDrwDimMeasuringCmd(const QORString* mode) : mode_(ChoiceIn(mode)) {}

private:
  void Run() override {
    for (Feature* dimension : SelectedDimensions(*this))
      if (FAILED(Change(*dimension))) return QORDecline(*this, "NothingToMeasure");
  }

  HRESULT Change(Feature& dimension) const {
    const QORIDrwDimDimensionMdl_var model = &dimension;
    Feature& drawing = *dimension.Get(zeq::Drawing);
    const double former = MeasuredValueOf(drawing);
    QORRawCollint measuring, representation;
    model->GetPossibleModes(measuring, representation);
    QORAttempt attempt;
    if (measuring.Locate(mode_)) drawing.Set(dim::Mode, QORDrwDimMeasuringMode(mode_));
    const bool isDirected = mode_ == QORDrwDimHorizontal || mode_ == QORDrwDimVertical;
    model->SetRepresentationMode(isDirected ? mode_ : QORDrwDimRepLinear);

    const QORMathPoint2D position = drawing.Get(DrawingPosition);
    MeasureAnew(dimension);
    zeq::RestateLimits(dimension, 1, MeasuredValueOf(drawing) - former);
    QORIDrwAnnotation_var(&dimension)->SetPosition(position);
    return attempt.KeepIf(OkIf(!isDirected || MeasuredValueOf(drawing) > QORFunctionEpsg()));
  }

  const int mode_;
};
QOR_COMMAND(QORDrwDimMeasuringCmd, QORCommand)

// Takes a `QORDrwDimRepresentationMode`.
class QORDrwDimRepresentationCmd : public OneShotCommand {
public:
  explicit QORDrwDimRepresentationCmd(const QORString* mode) : mode_(ChoiceIn(mode)) {}

private:
  void Run() override {
    for (Feature* dimension : SelectedDimensions(*this)) {
      if (FAILED(QORIDrwDimDimensionMdl_var(dimension)->SetRepresentationMode(mode_)))
        return QORDecline(*this, "NotDrawnSo");
      MeasureAnew(*dimension);
    }
  }

  const int mode_;
};
QOR_COMMAND(QORDrwDimRepresentationCmd, QORCommand)
