/*
 * Turns a chosen kind of annotation into the command that creates it. The constructor looks up the
 * kind's table row and picks the TTRS from the analysis; Start then branches to dimensions,
 * schemas, tolerances, or symbols and notes. Tolerances, symbols and notes get their position and
 * area from Start after construction, whereas dimension commands take their point as an argument.
 * Many branches test ranges of flags, so the numeric order of the flags is part of the logic.
 */
#include "QORZEQAdvisorDispatch.h"

#include <algorithm>

#include "QORZEQAngleDimCmd.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQChamferDimCmd.h"
#include "QORZEQCmdDatumSimpleCreation.h"
#include "QORZEQCmdFlagNoteCreation.h"
#include "QORZEQCmdInstanciateSchema.h"
#include "QORZEQCmdRoughnessCreation.h"
#include "QORZEQCmdTextCreation.h"
#include "QORZEQCmdTolWIDRFCreation.h"
#include "QORZEQDiameterDimCmd.h"
#include "QORZEQHoleDimCmd.h"
#include "QORZEQLengthDistanceDimCmd.h"
#include "QORZEQRadiusDimCmd.h"
#include "QORZEQTolWoDRFCmd.h"
#include "component/Session.h"

using namespace QORZEQExpertKind;

namespace {

constexpr QORCommandMode Exclusive = QORCommandModeExclusive;
// These two live as long as the program, because the datum command is given their address and not
// their value.
constexpr int PlainDatum = 0, CommonDatum = QORZEQCmdDatumSimpleCreation::ProfileDatum;

// All dimension commands that the advisor starts share it.
struct SharedDimensionMode {
  QORDrwDimMode mode{};
};

}  // namespace

QORZEQAdvisorDispatch::QORZEQAdvisorDispatch(Flag kind, const QORZEQSelectionAnalysis& analysis,
                                             QORIZEQReferenceFrame* frame)
    : kind_(QORZEQAdvisorKind::Of(kind)), analysis_(analysis), ttrs_(kind_.TargetIn(analysis)), frame_(frame) {}

void QORZEQAdvisorDispatch::Start() const {
  if (kind_.row == QORZEQAdvisorKind::Dimensions) return StartDimension();
  if (IsAmong(UDFTolerance, UDFPatternTolerance)) return StartSchema();
  // Settled before the command exists: for SecondWhileBare the answer depends on whether the TTRS
  // carries annotations, which a command that creates one could change.
  const std::optional<QORPickData> position = Position();
  const std::optional<Tolerance> tolerance = ToleranceOf(kind_.flag);
  // Both branches return a newly created command, so the pointer is used below without a test.
  QORZEQCmdCreationSequence* command = tolerance ? StartTolerance(*tolerance) : StartSymbolOrNote();
  if (position) command->SetPointAndVector(*position);
  command->PutOnArea(analysis_.area);
}

QORZEQCmdCreationSequence* QORZEQAdvisorDispatch::StartTolerance(const Tolerance& tolerance) const {
  const bool onPattern = IsAmong(PositionPattern, PositionPatternOfNotCylPinHole) ||
                         IsAmong(PositionWithDRFPattern, PositionWithDRFPatternOfNotCylPinHole) ||
                         kind_.flag == PositionWithDRFHolePattern;
  if (tolerance.withFrame)
    return new QORZEQCmdTolWIDRFCreation(tolerance.code, ttrs_, analysis_.context, frame_, analysis_.pickedPoint,
                                         onPattern, Exclusive);
  return new QORZEQTolWoDRFCmd(tolerance.code, ttrs_, analysis_.context, analysis_.pickedPoint, onPattern, Exclusive);
}

QORZEQCmdCreationSequence* QORZEQAdvisorDispatch::StartSymbolOrNote() const {
  QORIZEQ* const context = analysis_.context;
  // Of the datum kinds only DatumProfile passes CommonDatum; the others pass PlainDatum.
  if (IsAmong(DatumSupport, DatumPatternOfRelated))
    return new QORZEQCmdDatumSimpleCreation(ttrs_, context, kind_.flag == DatumProfile ? &CommonDatum : &PlainDatum,
                                            Exclusive);
  if (IsAmong(RoughnessSupport, RoughnessProfile)) return new QORZEQCmdRoughnessCreation(ttrs_, context, 0, Exclusive);
  if (IsAmong(TextSupport, TextPattern) || IsOneOf({TextSupportFeature, TextProfileFeature, TextHolePattern}))
    return new QORZEQCmdTextCreation(ttrs_, context, Exclusive);
  // Reached by elimination. A new kind of note or symbol needs its own branch above, or it starts
  // a flag note.
  return new QORZEQCmdFlagNoteCreation(ttrs_, context, 0, Exclusive);
}

void QORZEQAdvisorDispatch::StartDimension() const {
  // The address of the session's object, so a mode set through one dimension command is there for
  // the next.
  QORDrwDimMode* const mode = &host::InSession<SharedDimensionMode>().mode;
  // Points into analysis_, so it is good only as long as this object; null when there is no
  // position.
  const QORMathPoint* const point = Position() ? &Position()->point : nullptr;
  const bool onPattern = IsOneOf({DiameterPattern, ThreadDiameterPattern, RadiusPattern, LinearSizePattern,
                                  AngularSizePattern, LinearSize1stHolePattern, LinearSize2ndHolePattern});
  const bool joinsContext = analysis_.context && !IsOneOf({ThreadDiameterSupport, ThreadDiameterPattern,
                                                           TorusSmallDiameterSupport, LinearSizeOriented});
  // The single flags are tested before the range, so that AngularSizeOriented gets the oriented
  // type and not the plain angular one. What matches nothing is linear.
  const QORZEQDimensionType type = IsOneOf({TorusSmallDiameterSupport, TorusSmallRadiusSupport})
                                       ? QORZEQAssociatedLinearDimension
                                   : kind_.flag == LinearSizeOriented                ? QORZEQOrientedLinearDimension
                                   : kind_.flag == AngularSizeOriented               ? QORZEQOrientedAngularDimension
                                   : IsAmong(AngularSizeSupport, AngularSizePattern) ? QORZEQAngularDimension
                                                                                     : QORZEQLinearDimension;

  // The last branch takes all the remaining kinds. LinearSize1stHolePattern, for example, ends
  // there with onPattern true, side A as ttrs_ and the whole hole pattern passed to SetHole; a
  // kind such as LinearSizeRelated passes null instead.
  if (kind_.flag == ChamferDim)
    new QORZEQChamferDimCmd(ttrs_, point);
  else if (IsAmong(ThreadDiameterSupport, ThreadDiameterPattern))
    new QORZEQDiameterDimCmd(mode, ttrs_, point, onPattern, type, QORZEQThreadSubType, joinsContext, Exclusive, false);
  else if (IsOneOf({DiameterSupport, DiameterPattern, TorusSmallDiameterSupport, TorusHighDiameterSupport}))
    new QORZEQDiameterDimCmd(mode, ttrs_, point, onPattern, type, QORZEQDiameterSubType, joinsContext, Exclusive,
                             false);
  else if (IsOneOf({RadiusSupport, RadiusPattern, TorusSmallRadiusSupport, TorusHighRadiusSupport}))
    new QORZEQRadiusDimCmd(mode, ttrs_, point, onPattern, type, Exclusive, false);
  else if (IsAmong(LinearSizeCylTabSlot, LinearSize2ndNotCylPinHole))
    (new QORZEQHoleDimCmd(mode, ttrs_, kind_.flag == LinearSize2ndNotCylPinHole ? 2 : 1, point, false, Exclusive,
                          false))
        ->SetHole(ttrs_);
  else if (IsAmong(AngularSizeSupport, AngularSizePattern))
    new QORZEQAngleDimCmd(mode, ttrs_, point, onPattern, type, Exclusive, false);
  else
    (new QORZEQLengthDistanceDimCmd(mode, ttrs_, point, onPattern, type, joinsContext, Exclusive, false))
        ->SetHole(IsOneOf({LinearSize1stHolePattern, LinearSize2ndHolePattern}) ? analysis_.holes.pattern : nullptr);
}

void QORZEQAdvisorDispatch::StartSchema() const {
  auto* command = new QORZEQCmdInstanciateSchema(ttrs_, kind_.flag == UDFPatternTolerance);
  // Asking after construction does no harm here: both schema kinds have the position Second, which
  // doesn't look at the annotations of the TTRS.
  if (Position()) command->SetPatternPosition(*Position());
}

bool QORZEQAdvisorDispatch::IsOneOf(std::initializer_list<Flag> flags) const {
  return std::ranges::count(flags, kind_.flag);
}

// Both ends are included. A flag inserted between two others joins each range that spans its
// place, so check the ranges here when the flags change.
bool QORZEQAdvisorDispatch::IsAmong(Flag first, Flag last) const { return kind_.flag >= first && kind_.flag <= last; }

// A second annotation of a TTRS goes to its other element, so that the two don't lie on each other.
const std::optional<QORPickData>& QORZEQAdvisorDispatch::Position() const {
  // For RoughnessSupport, a bare TTRS gives the second position and one that carries annotations
  // gives the first. Either can be empty, which callers test.
  const bool isFirst = kind_.position == QORZEQAdvisorKind::First ||
                       (kind_.position == QORZEQAdvisorKind::SecondWhileBare && QORZEQCarriesAnnotations(ttrs_));
  return isFirst ? analysis_.firstPosition : analysis_.secondPosition;
}
