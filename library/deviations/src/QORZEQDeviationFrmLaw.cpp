/*
 * Shows the parameters of one statistical law in editors and carries them to and from that law.
 * Build comes first, since CreateLaw and SetLaw fill the editors it makes. A change in an editor
 * goes through ValueChanged into the working law, whose statistics the chooser then displays,
 * while SaveValues(false) writes the same editors into the real law. Lengths are held in
 * millimetres and shown in metres, so both directions convert.
 */
#include "QORZEQDeviationFrmLaw.h"

#include "QORZEQDeviationFields.h"
#include "QORZEQDeviationFrmMultiListLaw.h"
#include "QORZEQEditorUIToolbox.h"
#include "QORZEQLengthSpinner.h"
#include "component/Registration.h"

namespace {

// A law without a father belongs to no other feature and is removed with its frame. One that has
// been given a father stays.
void RemoveUnlessUsed(const QORISpecObject_var& law) {
  if (law && !law->IsNull() && !QORISpecObject_var::Take(law->GetFather())) LifeCycleObject_var(law)->remove();
}

}  // namespace

QORZEQDeviationFrmLaw::QORZEQDeviationFrmLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name,
                                             const char* lawName, QORStatLawType type,
                                             std::vector<Parameter> parameters)
    : QORDlgFrame(chooser, name),
      chooser_(chooser),
      lawName_(lawName),
      type_(type),
      parameters_(std::move(parameters)) {}

QORZEQDeviationFrmLaw::~QORZEQDeviationFrmLaw() {
  RemoveUnlessUsed(law_);
  RemoveUnlessUsed(workingLaw_);
}

void QORZEQDeviationFrmLaw::Build() {
  constexpr int FieldWidth = 7;
  // The editors keep the order of the parameters, because LoadValues and SaveValues pair the two
  // by index.
  for (const Parameter& parameter : parameters_) {
    QORDlgEditor* editor = editors_.emplace_back(QORZEQAddField(this, parameter.field));
    editor->SetVisibleTextWidth(FieldWidth);
    if (parameter.sort == Length) QORZEQEditorUIToolbox().SetLengthUnit(editor, 0);
    if (parameter.sort == Integer) editor->SetIntegerValue(0);
    AddAnalyseNotificationCB(editor, editor->GetEdtModifyNotification(), [this](auto...) { ValueChanged(); });
  }
}

HRESULT QORZEQDeviationFrmLaw::CreateLaw(QORIStatLawFactory* factory) {
  if (!factory || FAILED(factory->CreateLaw(lawName_, type_, law_.Out()))) return E_FAIL;
  // The preset is what shows where the law gives no value of its own. Saving right afterwards
  // makes the law agree with its editors.
  LoadValues();
  return SaveValues(false);
}

HRESULT QORZEQDeviationFrmLaw::SetLaw(QORIStatLawParam* law) {
  if (!law) return E_FAIL;
  law_ = law;
  // Must be set before LoadValues, which would otherwise start from the presets, and before
  // WorkingLaw is asked, which would otherwise answer with the edited law itself.
  isEdition_ = true;
  LoadValues();
  const QORISpecObject_var feature = law;
  // The working law is made in the same container as the edited one.
  const QORIStatLawFactory_var factory = feature ? feature->GetFeatContainer() : nullptr;
  return factory ? factory->CreateLaw(lawName_, type_, workingLaw_.Out()) : E_FAIL;
}

double QORZEQDeviationFrmLaw::Shown(const Parameter& parameter, double value) {
  return parameter.sort == Length ? value / QORZEQMillimetresPerMetre : value;
}

void QORZEQDeviationFrmLaw::LoadValues() {
  for (std::size_t each = 0; each < editors_.size(); ++each) {
    double value = isEdition_ ? 0 : parameters_[each].preset;
    law_->GetParameter(parameters_[each].name, &value);
    editors_[each]->SetValue(Shown(parameters_[each], value));
  }
}

// What is shown as it is stored isn't written: the way through metres may round it.
HRESULT QORZEQDeviationFrmLaw::SaveValues(bool intoWorkingLaw) {
  QORIStatLawParam* const target = intoWorkingLaw ? WorkingLaw() : law_.Get();
  if (!target) return E_FAIL;
  for (std::size_t each = 0; each < editors_.size(); ++each) {
    const Parameter& parameter = parameters_[each];
    const double typed = editors_[each]->GetValue();
    double stored = 0;
    // For example, a stored length of 1 is shown as 0.001; while the editor still gives 0.001, the
    // law keeps its exact 1.
    if (SUCCEEDED(target->GetParameter(parameter.name, &stored)) && Shown(parameter, stored) == typed) continue;
    if (FAILED(
            target->SetParameter(parameter.name, parameter.sort == Length ? typed * QORZEQMillimetresPerMetre : typed)))
      return E_FAIL;
  }
  return S_OK;
}

void QORZEQDeviationFrmLaw::SetChosen(bool chosen) {
  SetVisibility(QORDlgShownIf(chosen));
  // The statistics are shared by all frames, so the newly chosen one has to replace those of the
  // frame before.
  if (chosen) ValueChanged();
}

void QORZEQDeviationFrmLaw::ValueChanged() {
  // When a value can't be saved, the null law empties the statistics, so none remain from earlier
  // values.
  chooser_->ShowStatistics(SUCCEEDED(SaveValues(true)) ? WorkingLaw() : nullptr);
}

QOR_CLASS(QORZEQDeviationFrmLaw, QORDlgFrame)
