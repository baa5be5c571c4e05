// What the controls of the limits dialog do to the dimension, and what is kept for the next one.

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimLimitWnd.h"
#include "QORZEQDimensionToolbox.h"
#include "annotation/Set.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Session.h"
#include "component/Settings.h"
#include "component/Text.h"
#include "parameters/Units.h"
#include "services/Options.h"

namespace {

using Options = QORIZEQEditorUIXOVSettingAtt;

// These subtypes are also the ones that StoreDlgCtrlValues keeps; SetChamferValueForm looks its
// form up with at(), which throws for a chamfer whose subtype is missing here.
const std::map<int, QORDrwDimChfValueForm> ChamferForms{{QORZEQDistanceSubType, QORDrwChfOneDistance},
                                                        {QORZEQChamferDistancesSubType, QORDrwChfTwoDistances},
                                                        {QORZEQChamferAngleSubType, QORDrwChfDistanceAndAngle}};

// No limits mend a view that can't show the size, or features that have changed, and the dimension has to be kept to be
// transferred or connected. The class of the other side may be meant.
constexpr const char* NotMendedByLimits[] = {"ZEQRuleAnnotationPlane", "ZEQRuleDimMeasurable", "ZEQRuleDimMembers",
                                             "ZEQRuleDimFitSide"};

// A control that the dialog doesn't have leaves its parameter null; it then reads as 0 here, and
// SetReal passes over it.
double RealOf(QORIVbeParm* parameter) {
  double value = 0;
  if (parameter) parameter->GetReal(&value);
  return value;
}

void SetReal(QORIVbeParm* parameter, double value) {
  if (parameter) parameter->SetReal(value);
}

// Without the repository the answer is no, as `uses` stays 0.
bool UsesLastTolerances() {
  int uses = 0;
  if (const QORSettingRepository* settings = QORSettingRepository::GetRepository("QORZEQEditor"))
    settings->ReadSetting("QORXOVUseLastTolerancesSetting", &uses);
  return uses;
}

// What the user is told of limits that can't be confirmed; else empty.
QORUnicodeString ObjectionToLimits(QORBaseUnknown* dimension) {
  const QORIZEQValidity_var validity = dimension;
  QORListValQORString rules;
  int status = 0;
  if (validity && SUCCEEDED(validity->Check(&status, rules))) {
    // Counted before the removal, to tell "nothing but rules that limits don't mend" from "no rule
    // named". With ZEQRuleDimMembers and ZEQRuleDimFitSide violated, the count is 2 and the list
    // ends empty: no objection. An invalid status without rules has a count of 0 and goes on to
    // the general message.
    const int violated = rules.Size();
    for (const char* rule : NotMendedByLimits) rules.RemoveValue(rule);
    if (status == QORZEQValid || (violated > 0 && rules.Size() == 0)) return {};
  }
  // The list counts from 1, so this is the first rule left. A dimension that can't be checked gets
  // here too, and is objected to.
  return rules.Size() ? QORMsgCatalog::BuildMessage("QORZEQRules", (rules[1] + ".Help").Utf8().c_str())
                      : QORMsgCatalog::BuildMessage("QORZEQCommand", "QORZEQ.DimensionLimitOfSizeInvalidMessage");
}

}  // namespace

// The family is the key under which confirmed values are kept, so an angle does not hand its
// limits to a length.
auto QORZEQDimLimitWnd::GetFamily() const -> Family {
  if (QORZEQDimensionToolbox::IsAngular(type_)) return Angular;
  return type_ == QORZEQChamferDimension ? Chamfer : Linear;
}

bool QORZEQDimLimitWnd::IsAsmeOrAnsiStandard() const { return QORZEQFollowsAsme(dimension_); }

int QORZEQDimLimitWnd::GetDefaultGeneralClass() const {
  if (GetFamily() != Chamfer)
    return QOROption(GetFamily() == Angular ? &Options::GetAngularGeneralTolClass : &Options::GetLinearGeneralTolClass,
                     0);
  // Chamfers have a class setting for each of the two kinds of standard, read by name; without the
  // options the index stays 0.
  int index = 0;
  if (const auto options = QORComponent<Options>(Options::Controller))
    options->GetIntegerOption(
        IsAsmeOrAnsiStandard() ? "QORXOVChamferGeneralTolASMEClassSetting" : "QORXOVChamferGeneralTolClassSetting",
        &index);
  return index;
}

// The values confirmed last

auto QORZEQDimLimitWnd::PresentValues() const -> LastValues {
  LastValues present{.valueType = valueType_,
                     .upper = RealOf(upper_.parameter),
                     .lower = RealOf(lower_.parameter),
                     .symmetric = symmetric_->IsChecked(),
                     .isMaximum = maximum_->IsChecked(),
                     .generalClass = generalClasses_->GetSelect()};
  // Kept as the distance from the size, so that it fits a dimension of another size: a limit of
  // 20.5 on a size of 20 is kept as 0.5, and Preset makes 35.5 of it on a size of 35.
  if (valueType_ == QORZEQSingleLimit)
    present.excess = RealOf(single_.parameter) - QORZEQDimensionToolbox::SizeOf(dimension_);
  if (tabulated_.parameter) tabulated_.parameter->GetText(present.tabulated);
  return present;
}

HRESULT QORZEQDimLimitWnd::StoreDlgCtrlValues() {
  // PresentValues reads the check boxes and the class list without a test for null, so it has to
  // wait until the dialog is built.
  if (!isBuilt_) return S_OK;
  LastValues last = PresentValues();
  if (const QORIDftDimChamfer_var chamfer = dimension_) {
    chamfer->GetRepType(&last.chamferRepresentation.emplace());
    // A subtype without a form is left out, because Preset hands the kept one to
    // SetChamferValueForm.
    if (const int subtype = QORZEQAttributes(dimension_).GetInteger("LinearDimSubType"); ChamferForms.contains(subtype))
      last.chamferSubtype = subtype;
  }
  host::InSession<LastValuesByFamily>().insert_or_assign(GetFamily(), last);
  return S_OK;
}

// Null means that there is nothing to preset: outside creation, with the setting off, or before a
// dimension of this family has been confirmed. The pointer leads into the session's store and is
// no copy.
auto QORZEQDimLimitWnd::ValuesToPreset() const -> const LastValues* {
  const LastValuesByFamily& stored = host::InSession<LastValuesByFamily>();
  return inCreation_ && UsesLastTolerances() && stored.contains(GetFamily()) ? &stored.at(GetFamily()) : nullptr;
}

// Writes the numbers straight into the parameters and the states into the controls. The value type
// in `last` is not applied here.
void QORZEQDimLimitWnd::Preset(const LastValues& last) {
  SetReal(upper_.parameter, last.upper);
  SetReal(lower_.parameter, last.lower);
  if (last.excess) SetReal(single_.parameter, QORZEQDimensionToolbox::SizeOf(dimension_) + *last.excess);
  if (tabulated_.parameter) tabulated_.parameter->SetText(last.tabulated);
  symmetric_->SetState(QORDlgCheckedIf(last.symmetric));
  (last.isMaximum ? maximum_ : minimum_)->SetState(QORDlgCheck);
  // A negative index is no entry of the list, so the present selection stays.
  if (last.generalClass >= 0) generalClasses_->SetSelect(last.generalClass);
  if (last.chamferSubtype) SetChamferValueForm(*last.chamferSubtype);
  if (const QORIDftDimChamfer_var chamfer = dimension_; chamfer && last.chamferRepresentation)
    chamfer->SetRepType(*last.chamferRepresentation);
}

// The controls

void QORZEQDimLimitWnd::SelectValueType(int type) {
  // A type without an entry in kinds_ makes at() throw. Of the kinds that have a frame, the chosen
  // one alone is left enabled.
  valueType_ = type;
  kinds_.at(type).button->SetState(QORDlgCheck);
  for (const auto& [each, kind] : kinds_)
    if (kind.frame) kind.frame->SetSensitivity(QORDlgEnabledIf(each == type));
  const bool hasLimits = type != QORZEQInformationOnly;
  if (invert_) invert_->SetSensitivity(QORDlgEnabledIf(hasLimits));
  if (!options_) return;
  options_->SetSensitivity(QORDlgEnabledIf(hasLimits));
  const QORIZEQTabulatedLimits_var limits = dimension_;
  // The envelope can be chosen where there are limits and the dimension lies on a feature of size;
  // elsewhere the button is greyed and unchecked.
  const bool takesEnvelope = hasLimits && limits && limits->IsOnFeatureOfSize();
  envelopeButton_->SetSensitivity(QORDlgEnabledIf(takesEnvelope));
  // The button stands for the departure from the standard's own rule. Under ASME an envelope_ of
  // true leaves it unchecked and false checks it; under other standards it is the other way round.
  // WriteAttributes turns the state back with the same comparison.
  envelopeButton_->SetState(QORDlgCheckedIf(takesEnvelope && envelope_ != IsAsmeOrAnsiStandard()));
}

auto QORZEQDimLimitWnd::NumbersShown() const -> Numbers { return {RealOf(upper_.parameter), RealOf(lower_.parameter)}; }

// The size keeps the limits that its class gives it. Who has only tried a class finds those again that he had typed.
void QORZEQDimLimitWnd::WriteClassInNumbers() {
  // notTyped_ holds the numbers that were last put there without the user. If those shown differ,
  // he has typed his own, and they are not overwritten. A size that can't give its limits changes
  // nothing either.
  const bool hasClass = valueType_ == QORZEQTabulatedClass || valueType_ == QORZEQGeneralTolerance;
  const QORIZEQDimensionValue_var size = dimension_;
  double upper = 0, lower = 0;
  if (!hasClass || NumbersShown() != notTyped_ || !size || FAILED(size->GetLimits(&upper, &lower))) return;
  // The box has to be set before SetSymetricLowerLimit reads it. For +0.2 / 0 it must be off, or
  // the lower limit would become -0.2; for +0.1 / -0.1 it goes on.
  symmetric_->SetState(QORDlgCheckedIf(lower == -upper));
  size->SetLimits(upper, lower);
  SetSymetricLowerLimit();
  // Read back last, since the call above may have written the lower limit again; the next
  // comparison needs the numbers as they now stand.
  notTyped_ = NumbersShown();
}

// A first limit is the size that the part has, and not a 0 that nobody has typed.
void QORZEQDimLimitWnd::ProposeSingleLimit() {
  if (RealOf(single_.parameter) == 0) SetReal(single_.parameter, QORZEQDimensionToolbox::SizeOf(dimension_));
}

void QORZEQDimLimitWnd::SetSymetricLowerLimit() {
  // The subtraction gives a plain 0 for an upper limit of 0, where a unary minus would give -0.
  if (symmetric_->IsChecked()) SetReal(lower_.parameter, 0 - RealOf(upper_.parameter));
  if (lower_.frame) lower_.frame->SetSensitivity(QORDlgEnabledIf(!symmetric_->IsChecked()));
}

// The form of the drawn dimension and the attribute are written together; StoreDlgCtrlValues reads
// the subtype back from the attribute.
void QORZEQDimLimitWnd::SetChamferValueForm(int subtype) {
  if (const QORIDftDimChamfer_var chamfer = dimension_) chamfer->SetValueForm(ChamferForms.at(subtype));
  QORZEQAttributes(dimension_).SetInteger("LinearDimSubType", subtype);
}

void QORZEQDimLimitWnd::OnInvertOriented() {
  const QORIZEQBasedTTRS_var oriented = dimension_;
  const std::vector<QORBaseUnknown_var> supports = ComponentsOf(QORZEQSupportOf(dimension_));
  if (!oriented || supports.size() != 2) return;
  // The comparison serves as the index. With supports A and B and the dimension based on A it is
  // true, so 1 picks B; the next call finds it false, and 0 picks A again. That works for exactly
  // two supports, hence the test above.
  oriented->SetBasedTTRS(QORITTRS_var(supports[supports[0] == Ask(oriented, &QORIZEQBasedTTRS::GetBasedTTRS)]));
}

// The dimension

bool QORZEQDimLimitWnd::UpdateModel(bool checkValidity) {
  if (!dimension_ || dimension_->IsNull()) return false;
  // The attributes go in before the check, which judges the dimension and not the controls. An
  // objection holds back the update of the feature, but the drawing is still regenerated and
  // refreshed, so that it shows what has been set.
  if (isBuilt_) WriteAttributes();
  const bool isValid = !checkValidity || CheckDataValidity();
  if (const QORISpecUpdate_var feature = dimension_; feature && isValid) QORXHContext::Run([&] { feature->Update(); });
  if (const QORIZEQRegenerate_var drawing = dimension_) drawing->Regenerate();
  QORZEQRefresh(dimension_);
  return isValid;
}

void QORZEQDimLimitWnd::WriteAttributes() {
  const QORZEQAttributes attributes(dimension_);
  attributes.SetInteger("ValueType", valueType_);
  // The type goes to the global settings as well as to this dimension.
  if (const auto settings = QORComponent<QORIZEQGlobalSettingAtt>(QORIZEQGlobalSettingAtt::Controller))
    settings->SetDimensionValueType(valueType_);
  switch (valueType_) {
    case QORZEQNumericalLimits: attributes.SetBoolean("SymetricLowerLimit", symmetric_->IsChecked()); break;
    case QORZEQTabulatedClass: UpdateTabulatedLimits(); break;
    // Stored as an integer: 1 for a maximum, 0 for a minimum.
    case QORZEQSingleLimit: attributes.SetInteger("SimpleLimitType", maximum_->IsChecked()); break;
    case QORZEQGeneralTolerance: UpDateGeneralTolerance(); break;
  }
  // Emptied for the other value types, or the text of a general tolerance would outlast the change
  // to another type.
  if (const QORISpecAttrAccess_var access = dimension_; valueType_ != QORZEQGeneralTolerance)
    access->SetString(access->GetAttributeKey("TolGeneralString"), {});
  if (GetFamily() != Chamfer)
    attributes.SetBoolean("EnvelopCondition",
                          envelopeButton_ && envelopeButton_->IsChecked() != IsAsmeOrAnsiStandard());
  if (controlledRadius_) attributes.SetBoolean("ControlRadius", controlledRadius_->IsChecked());
}

void QORZEQDimLimitWnd::UpDateGeneralTolerance() {
  const QORIZEQGeneralTolerance_var general = dimension_;
  const QORIZEQSetServices_var set = Ask(dimension_, &QORIZEQ::GetSet);
  if (!general || !set) return;
  // The set prepares the dimension before the class is written, and the text is asked for last
  // because it depends on that class.
  set->PrepareGeneralTolerance(QORIZEQ_var(dimension_));
  general->SetClassIndex(generalClasses_->GetSelect());
  general->SetDefaultIndex(-1);
  QORUnicodeString text;
  general->GetToleranceText(&text);
  generalValue_->SetText(text);
  generalValue_->SetShortHelp(text);
}

void QORZEQDimLimitWnd::UpdateTabulatedLimits() {
  const QORIZEQTabulatedLimits_var table = dimension_;
  double upper = 0, lower = 0;
  // A dimension without a table and a class that the table can't answer both end as "?".
  const bool isKnown = table && SUCCEEDED(table->GetTabulatedLimits(&upper, &lower));
  const auto shown = [](double limit) { return host::WithUsersSeparator(host::DrawnLength(limit)); };
  tabulatedLimits_->SetText(
      isKnown ? host::Concat(shown(upper), " / ", shown(lower), " ", host::DrawnLengthUnit().symbol) : "?");
}

// Tells the user and changes nothing; what follows from the answer is up to UpdateModel.
bool QORZEQDimLimitWnd::CheckDataValidity() {
  const QORUnicodeString objection = ObjectionToLimits(dimension_);
  if (objection.IsEmpty()) return true;
  QORDlgNotify::Show("DimensionDataInvalid", QORDlgNfyWarning, objection,
                     QORMsgCatalog::BuildMessage("QORZEQCommand", "QORZEQ.DimensionLimitOfSizeInvalidTitle"));
  return false;
}

HRESULT QORZEQDimLimitWnd::SendNotifOtherVBE() {
  QORListValQORISpecObject_var parameters;
  QORISpecObject_var feature;
  // A dimension that isn't driven by parameters leaves the list empty, and no event is sent.
  if (const QORIZEQGenerativeParameters_var driven = dimension_) driven->GetParameters(&parameters, feature.Out());
  for (const QORIParmEvents_var parameter : parameters)
    if (parameter) parameter->SendEvent(true);
  return OkIf(dimension_);
}
