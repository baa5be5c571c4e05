/*
 * Makes dimensions from selections or TTRS without a command, and either hands out a finished one
 * or takes back what was begun. A request first settles definition and drafting types, from the
 * caller or else from type and subtype. The base class then draws the dimension inside an attempt,
 * and checks on threads and angles run before the attempt is kept. The method that takes
 * generative parameters goes its own way: it draws a non-semantic dimension, then tries to replace
 * it by a semantic one.
 */
#include "QORIZEQDimFactoryAdvanced.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionTypes.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQFactoryAdvancedBase.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"
#include "model/Attempt.h"
#include "model/FeatureInterfaces.h"
#include "services/Options.h"

namespace {

using Base = QORZEQFactoryAdvancedBase;

// An empty list means that type and subtype set no limit. Angular and chamfer dimensions ignore
// the subtype; the linear ones are decided by it.
QORRawCollint DraftingTypesFor(QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype) {
  if (type == QORZEQAngularDimension) return {QORDrwDimAngle, QORDrwDimSlope};
  if (type == QORZEQChamferDimension) return {QORDrwDimChamfer};
  if (type != QORZEQLinearDimension && type != QORZEQAssociatedLinearDimension) return QORRawCollint();
  switch (subtype) {
    case QORZEQDistanceSubType:
      return {QORDrwDimDistance,          QORDrwDimLength,     QORDrwDimDistanceOffset, QORDrwDimDistanceMin,
              QORDrwDimLengthCurvilinear, QORDrwDimLengthOfArc};
    case QORZEQDiameterSubType:
    // A thread is drawn as a diameter, so it shares that list. Whether there really is a thread is
    // tested later, once the dimension exists.
    case QORZEQThreadSubType:
      return {QORDrwDimDiameter, QORDrwDimDiameterTangent, QORDrwDimDiameterCylinder, QORDrwDimDiameterCone,
              QORDrwDimDiameterEdge};
    case QORZEQRadiusSubType:
      return {QORDrwDimRadius, QORDrwDimRadiusTangent, QORDrwDimRadiusCylinder, QORDrwDimRadiusEdge};
    default: return QORRawCollint();
  }
}

// Left to the geometry alone, a dimension that is asked for as a radius or an angle would be drawn as a diameter. The
// plain linear type asks for nothing in particular.
QORRawCollint TypesImpliedBy(QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype) {
  // The oriented types are looked up as their plain counterparts, because DraftingTypesFor doesn't
  // list them and would return nothing. An oriented distance therefore does get the six distance
  // types, unlike the plain one below.
  if (type == QORZEQOrientedLinearDimension) return DraftingTypesFor(QORZEQLinearDimension, subtype);
  if (type == QORZEQOrientedAngularDimension) return DraftingTypesFor(QORZEQAngularDimension, subtype);
  // Linear with diameter gives the five diameter types, associated linear with distance gives six,
  // and linear with distance gives none.
  const bool isPlain = type == QORZEQLinearDimension && subtype == QORZEQDistanceSubType;
  return isPlain ? QORRawCollint() : DraftingTypesFor(type, subtype);
}

// How a dimension is to be drawn: as the caller says, and where it says nothing, as type and subtype imply.
class Request {
public:
  Request(const QORDimDefinition* definition, const QORRawCollint* allowedTypes, QORZEQDimensionType type,
          QORZEQLinearDimensionSubType subtype)
      : givenTypes_(allowedTypes), impliedTypes_(TypesImpliedBy(type, subtype)) {
    // A given definition is taken whole, so the subtype then has no say in the form of a chamfer's
    // value.
    if (definition)
      definition_ = *definition;
    else if (subtype == QORZEQChamferAngleSubType)
      definition_.chamferValueForm = QORDrwChfDistanceAndAngle;
  }

  // Points into this object, as Types may too, so the request has to outlive the call that
  // receives the pointers.
  const QORDimDefinition* Definition() const { return &definition_; }
  // The caller's list wins even when it is empty. With no list and nothing implied the result is
  // null, not a pointer to an empty list.
  const QORRawCollint* Types() const { return givenTypes_ || impliedTypes_.Size() == 0 ? givenTypes_ : &impliedTypes_; }

private:
  QORDimDefinition definition_;
  // Borrowed, unlike the definition, which is copied: the caller's list must stay alive as long as
  // the request.
  const QORRawCollint* givenTypes_;
  QORRawCollint impliedTypes_;
};

// The new one takes place and name of the given dimension. Empty, and nothing has changed, when it would not be valid.
QORIZEQ_var MakeSemantic(QORIZEQ* dimension, QORBaseUnknown* feature, const QORListPtrQORBaseUnknown* parameters) {
  // Leaving before KeepIf succeeds undoes the semantic dimension, so the given one is still there
  // for the caller to fall back on.
  QORAttempt attempt;
  QORIZEQ_var semantic;
  // The order counts: validity is asked last, of a dimension that already has its parameters.
  if (FAILED(QORZEQDimensionUIServices::CreateSemanticFromNonSemantic(dimension, semantic.Out())) ||
      FAILED(Base::SetGenerativeParameters(semantic, feature, parameters)) ||
      !QORZEQDimensionUIServices::IsValid(semantic))
    return nullptr;
  if (const QORIZEQRegenerate_var drawing = semantic) drawing->Regenerate();
  // Read while the old dimension still exists, and set on the new one after the deletion, so the
  // two don't bear the name at the same time.
  const QORUnicodeString name = QORIAlias_var(dimension)->GetAlias();
  // Deleting the old dimension decides the whole exchange. If that fails, the new one goes and the
  // old one remains.
  if (FAILED(attempt.KeepIf(QORZEQDimensionUIServices::DeleteDimension(dimension)))) return nullptr;
  QORIAlias_var(semantic)->SetAlias(name);
  return semantic;
}

// Empty when the user's options let it stay in neither form.
QORIZEQ_var TieToParameters(QORIZEQ* dimension, QORBaseUnknown* feature, const QORListPtrQORBaseUnknown* parameters) {
  // A failed upgrade is no error yet: the dimension is as it was, and the second option decides
  // whether it may stay non-semantic. With both options off the result is empty, and the caller
  // then drops the drawing as well.
  if (QOROption(&QORIZEQEditorUIXOVSettingAtt::GetSemanticUpgrade, 1))
    if (QORIZEQ_var semantic = MakeSemantic(dimension, feature, parameters)) return semantic;
  const bool mayStay = QOROption(&QORIZEQEditorUIXOVSettingAtt::GetNonSemanticAllowed, 1);
  return mayStay && SUCCEEDED(Base::SetGenerativeParameters(dimension, feature, parameters)) ? dimension : nullptr;
}

// Hands out what `make` has made, or takes it back.
template <class Interface, class Make>
HRESULT HandOut(Interface** dimension, Make make) {
  // Tested before anything is made, since a dimension that can't be handed out would be made in
  // vain.
  if (!dimension) return E_FAIL;
  QORAttempt attempt;
  QORIDrwDimDimension_var made;
  // Giving is part of the attempt: a dimension that lacks the wanted interface is taken back like
  // one that could not be made.
  return SUCCEEDED(make(made.Out())) ? attempt.KeepIf(Give(dimension, made)) : E_FAIL;
}

// The dimension reads as the thread is called, not as its wall measures. False where there is no thread.
bool NameThread(QORIZEQ* dimension) {
  if (!QORZEQDimensionUIServices::AnalyseIfDimensionIsOnAThread(dimension)) return false;
  QORZEQAttributes(dimension).SetInteger("ValueType", QORZEQThreadClass);
  // The text has changed with the value type, so the drawing is written anew.
  QORZEQRedraw(dimension);
  return true;
}

// A linear dimension that shows an angle is taken back too: its limits would be millimetres.
template <class Make>
HRESULT HandOutSemantic(QORIZEQSemanticDimension** dimension, QORZEQDimensionType type,
                        QORZEQLinearDimensionSubType subtype, Make make) {
  // The checks sit inside the function given to HandOut, so that a refusal counts as a failure to
  // make and the attempt removes the drawing.
  return HandOut(dimension, [&](QORIDrwDimDimension** made) {
    if (FAILED(make(made))) return E_FAIL;
    // A thread is settled here and skips the angle check. Asking for a thread on a plain hole
    // fails; it doesn't fall back to a diameter.
    if (subtype == QORZEQThreadSubType) return OkIf(NameThread(QORIZEQ_var(*made)));
    // A linear request that the geometry turned into QORDrwDimAngle fails here. An associated
    // linear one passes, as the test covers the plain linear type alone.
    return OkIf(type != QORZEQLinearDimension ||
                QORZEQDimensionTypes::GetDraftingDimensionType(*made) != QORDrwDimAngle);
  });
}

}  // namespace

// The component through which other libraries, and the host's service 44, make dimensions without a command.
class QORZEQDimFactoryAdvanced : public QORZEQFactoryAdvancedBase, public QORIZEQDimFactoryAdvanced {
public:
  HRESULT CreateDimensionOnSelection(QORSO* selection, QORIView* view, QORAnnInfo info,
                                     const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                     QORIZEQNonSemanticDimension** dimension, bool resolveInProcess) override {
    // No type is asked for, so there is nothing to imply: definition and drafting types reach the
    // base class as given, even when null.
    return HandOut(dimension, [&](QORIDrwDimDimension** made) {
      return Base::CreateDimensionOnSelection(selection, view, info, definition, allowedTypes, false,
                                              QORZEQUndefinedDimension, QORZEQDistanceSubType, made, resolveInProcess);
    });
  }

  HRESULT CreateDimensionOnTTRS(QORITTRS* ttrs, QORIView* view, QORAnnInfo info, const QORDimDefinition* definition,
                                const QORRawCollint* allowedTypes, QORIZEQNonSemanticDimension** dimension,
                                QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                bool resolveInProcess) override {
    const Request request(definition, allowedTypes, type, subtype);
    // The result is non-semantic, so this uses HandOut directly: no thread is named, and an angle
    // in answer to a linear request is accepted.
    return HandOut(dimension, [&](QORIDrwDimDimension** made) {
      return Base::CreateDimensionOnTTRS(ttrs, view, info, request.Definition(), request.Types(), false, type, subtype,
                                         made, resolveInProcess, nullptr);
    });
  }

  HRESULT CreateDimensionOnSelectionWithTypes(QORSO* selection, QORIView* view, QORAnnInfo info,
                                              const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                              QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                              QORIZEQSemanticDimension** dimension, bool resolveInProcess) override {
    const Request request(definition, allowedTypes, type, subtype);
    return HandOutSemantic(dimension, type, subtype, [&](QORIDrwDimDimension** made) {
      return Base::CreateDimensionOnSelection(selection, view, info, request.Definition(), request.Types(), true, type,
                                              subtype, made, resolveInProcess);
    });
  }

  HRESULT CreateDimensionAtPosition(QORITTRS* ttrs, QORIView* givenView, QORAnnInfo info,
                                    const QORDimDefinition* definition, const QORRawCollint* allowedTypes,
                                    QORZEQDimensionType type, QORZEQLinearDimensionSubType subtype,
                                    QORIZEQSemanticDimension** dimension, bool resolveInProcess,
                                    const QORMathPoint* position) override {
    const Request request(definition, allowedTypes, type, subtype);
    return HandOutSemantic(dimension, type, subtype, [&](QORIDrwDimDimension** made) {
      QORZEQDimensionUIServices services;
      QORIView_var view = givenView;
      // Made inside the attempt, so a view created here goes too if the dimension fails. It is
      // chosen for the completed TTRS, which for a chamfer is the derived one, while the dimension
      // itself is created on the TTRS as given.
      if (!view && FAILED(CreateViewForDimension(QORZEQDimensionSupports::Completed(ttrs, request.Types()), &services,
                                                 true, type, subtype, view.Out())))
        return E_FAIL;
      return Base::CreateDimensionOnTTRS(ttrs, view, info, request.Definition(), request.Types(), true, type, subtype,
                                         made, resolveInProcess, position);
    });
  }

  HRESULT CreateDimensionWithDefinition(QORSO* selection, QORBaseUnknown* feature,
                                        const QORListPtrQORBaseUnknown* parameters, QORZEQDimensionType type,
                                        QORZEQLinearDimensionSubType subtype, QORAnnInfo info,
                                        const QORDimDefinition* givenDefinition, const QORRawCollint* givenTypes,
                                        const void*, QORIZEQ** dimension, bool resolveInProcess) override {
    if (!feature || !parameters || !dimension) return E_FAIL;
    // Here plain linear distance does get its six types, where a Request would leave them open.
    const QORRawCollint types = givenTypes ? *givenTypes : DraftingTypesFor(type, subtype);
    QORDimDefinition definition = givenDefinition ? *givenDefinition : QORDimDefinition();
    // For a chamfer the value form is overwritten even in a caller's definition. Distance and
    // angle needs both the angle subtype and no given types; in all other cases it becomes two
    // distances. Without given types the caller's info is replaced as well.
    if (type == QORZEQChamferDimension) {
      const bool withAngle = !givenTypes && subtype == QORZEQChamferAngleSubType;
      definition.chamferValueForm = withAngle ? QORDrwChfDistanceAndAngle : QORDrwChfTwoDistances;
      if (!givenTypes) info = QORAnnExtremity;
    }

    QORAttempt attempt;
    QORIDrwDimDimension_var made;
    // Drawn as non-semantic and without a view. Whether it becomes semantic is decided in the next
    // step, by the user's options.
    if (FAILED(Base::CreateDimensionOnSelection(selection, nullptr, info, &definition, &types, false, type, subtype,
                                                made.Out(), resolveInProcess)))
      return E_FAIL;
    // The result may be another object than the one just made, which has then been deleted. From
    // here on just the result may be used.
    const QORIZEQ_var result = TieToParameters(QORIZEQ_var(made), feature, parameters);
    if (!result) return E_FAIL;
    QORZEQRedraw(result);
    // If the result can't be given in the asked form, the drawing, the parameters and any
    // replacement are all undone.
    return attempt.KeepIf(Give(dimension, result));
  }
};

QOR_COMPONENT(QORZEQDimFactoryAdvanced, QORIZEQDimFactoryAdvanced)
