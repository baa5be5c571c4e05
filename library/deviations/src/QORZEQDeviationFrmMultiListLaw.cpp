/*
 * Lets the user choose a statistical law and shows the mean, standard deviation and interval that
 * result. In creation it makes a frame and a new law for each offered kind; in edition it makes a
 * single frame for the kind of the given law and disables the combo. Selecting a line makes its
 * frame the chosen one, which saves its values and calls back ShowStatistics. GetLaw finally saves
 * the chosen frame into its law and hands that law out.
 */
#include "QORZEQDeviationFrmMultiListLaw.h"

#include <algorithm>

#include "QORZEQDeviationFields.h"
#include "QORZEQDeviationLawFrames.h"
#include "QORZEQEditorUIToolbox.h"
#include "QORZEQLengthSpinner.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "services/CreationSequence.h"

namespace {

constexpr int LawFrameRow = 2;
// The interval is this many standard deviations wide: a deviation of 0.1 mm gives 0.6 mm, which is
// shown as 0.0006 m.
constexpr double DeviationsInInterval = 6;

// A constructor has no address, so this gives the table a plain function for each frame class.
template <class Frame>
QORZEQDeviationFrmLaw* NewLawFrame(QORZEQDeviationFrmMultiListLaw* chooser) {
  return new Frame(chooser, "FrameLawDef");
}

struct OfferedLaw {
  int type;
  const char* name;
  QORZEQDeviationFrmLaw* (*newFrame)(QORZEQDeviationFrmMultiListLaw*);
};

// In creation the combo lists the laws in this order, and the first one is preselected. Edition
// searches the table by type.
constexpr OfferedLaw OfferedLaws[] = {
    {QORStatLawNormal, "Normal", NewLawFrame<QORZEQDeviationFrmNormalLaw>},
    {QORStatLawUniform, "Uniform", NewLawFrame<QORZEQDeviationFrmUniformLaw>},
    {QORStatLawConstant, "Constant", NewLawFrame<QORZEQDeviationFrmConstantLaw>},
    {QORStatLawPearson, "Pearson", NewLawFrame<QORZEQDeviationFrmPearsonLaw>},
    {QORStatLawPoisson, "Poisson", NewLawFrame<QORZEQDeviationFrmPoissonLaw>},
    {QORStatLawSnedecor, "Snedecor", NewLawFrame<QORZEQDeviationFrmSnedecorLaw>},
};

QORUnicodeString DisplayNameOfLaw(const char* name) {
  return QORMsgCatalog::BuildMessage("QORZEQDeviationStatLawName", QORString("StatLawName.SD_") + name, nullptr, 0,
                                     name);
}

QORDlgEditor* AddStatistic(QORDialog* frame, const char* stem) {
  QORDlgEditor* editor = QORZEQAddField(frame, stem, QORDlgEdtReadOnly);
  QORZEQEditorUIToolbox().SetLengthUnit(editor, 0);
  return editor;
}

// An undefined statistic is cleared, since a 0 would read as a result.
void ShowStatistic(QORDlgEditor& editor, bool isDefined, double millimetres) {
  if (isDefined)
    editor.SetValue(millimetres / QORZEQMillimetresPerMetre);
  else
    editor.Clear();
}

}  // namespace

QORZEQDeviationFrmMultiListLaw::QORZEQDeviationFrmMultiListLaw(QORDialog* parent, const char* name, QORIZEQ* annotation,
                                                               int commandMode)
    : QORDlgFrame(parent, name) {
  if (!annotation) return;
  // Named with its class because a constructor doesn't dispatch to overrides in derived classes.
  // It has to run before either fill, as both use the combo.
  QORZEQDeviationFrmMultiListLaw::Build();
  if (commandMode == QORZEQModeEdition) {
    FillForEdition(QORIStatLawParam_var(Ask(annotation, &QORIZEQStatisticalLaw::GetLaw)));
  } else {
    QORBaseUnknown_var factory;
    QORZEQEditorUIToolbox().GetLawFactory(annotation, factory.Out());
    FillForCreation(QORIStatLawFactory_var(factory));
  }
}

void QORZEQDeviationFrmMultiListLaw::Build() {
  auto* choice = QORZEQAddRow(this, new QORDlgFrame(this, "FramePtyStatLaw"));
  auto* label = new QORDlgLabel(choice, "LabelStatLaw");
  combo_ = new QORDlgCombo(choice, "ComboStatLaw");
  choice->SetHorizontalAttachment(0, 0, {label, combo_});
  AddAnalyseNotificationCB(combo_, combo_->GetComboSelectNotification(), [this](auto...) { OnLawSelected(); });
  (new QORDlgLabel(this, "Label2"))->SetVisibility(QORDlgHide);

  auto* results = QORZEQAddRow(this, new QORDlgFrame(this, "FrameResults"));
  mean_ = AddStatistic(results, "Mean");
  deviation_ = AddStatistic(results, "SD");
  interval_ = AddStatistic(results, "IT");
}

// All frames share one place, where only the chosen one is shown.
QORZEQDeviationFrmLaw* QORZEQDeviationFrmMultiListLaw::Adopt(QORZEQDeviationFrmLaw* frame) {
  // Build must come before the law is set, which fills the editors. Hiding the frame doesn't ask
  // for statistics, so it needs no law yet.
  frame->Build();
  frame->SetGridConstraints(LawFrameRow, 0, 1, 1, 0);
  frame->SetChosen(false);
  return frames_.emplace_back(frame);
}

HRESULT QORZEQDeviationFrmMultiListLaw::FillForCreation(QORIStatLawFactory* factory) {
  if (!factory) return E_FAIL;
  // A line and its frame are added together, so the index of the line is also that of the frame,
  // as OnLawSelected expects. Each kind gets its law at once; a frame removes its own at the end
  // if nothing has taken it.
  for (const OfferedLaw& offered : OfferedLaws) {
    combo_->SetLine(DisplayNameOfLaw(offered.name));
    Adopt(offered.newFrame(this))->CreateLaw(factory);
  }
  combo_->SetSelect(0, 1);
  return S_OK;
}

HRESULT QORZEQDeviationFrmMultiListLaw::FillForEdition(QORIStatLawParam* law) {
  combo_->SetSensitivity(QORDlgDisable);
  int type = 0;
  if (!law || FAILED(law->GetLawType(&type))) return E_FAIL;
  const OfferedLaw* offered = std::ranges::find(OfferedLaws, type, &OfferedLaw::type);
  isFrameless_ = offered == std::end(OfferedLaws);
  // A percentage law has no parameters to show here, so its name alone counts as success. Another
  // kind without a frame gets an empty line and E_FAIL.
  if (isFrameless_) {
    combo_->SetLine(type == QORStatLawPercentage ? DisplayNameOfLaw("Percentage") : QORUnicodeString());
  } else {
    combo_->SetLine(DisplayNameOfLaw(offered->name));
    Adopt(offered->newFrame(this))->SetLaw(law);
  }
  combo_->SetSelect(0, 1);
  return OkIf(!isFrameless_ || type == QORStatLawPercentage);
}

void QORZEQDeviationFrmMultiListLaw::OnLawSelected() {
  const int line = combo_->GetSelect();
  if (line < 0 || line >= std::ssize(frames_)) return;
  if (chosen_) chosen_->SetChosen(false);
  chosen_ = frames_[line];
  chosen_->SetChosen(true);
}

HRESULT QORZEQDeviationFrmMultiListLaw::ShowStatistics(QORIStatLawParam* law) {
  // Without an annotation Build never ran, and the three editors are null as well.
  if (!combo_) return E_FAIL;
  const QORIStatValues_var statistics = law;
  double mean = 0, deviation = 0;
  const bool hasMean = statistics && SUCCEEDED(statistics->GetMean(&mean));
  const bool hasDeviation = statistics && SUCCEEDED(statistics->GetStandardDeviation(&deviation));
  ShowStatistic(*mean_, hasMean, mean);
  ShowStatistic(*deviation_, hasDeviation, deviation);
  // The interval is derived from the deviation, so it is empty whenever the deviation is.
  ShowStatistic(*interval_, hasDeviation, deviation * DeviationsInInterval);
  return OkIf(hasMean && hasDeviation);
}

HRESULT QORZEQDeviationFrmMultiListLaw::GetLaw(QORISpecObject** law) {
  QORIStatLawParam_var saved;
  // The save comes first, so that a law is handed out just when its values were written. Without a
  // chosen frame there is no law to give.
  if (!chosen_ || FAILED(chosen_->SaveValues(false)) || FAILED(chosen_->GetLaw(saved.Out()))) return E_FAIL;
  return Give(law, saved);
}

QOR_CLASS(QORZEQDeviationFrmMultiListLaw, QORDlgFrame)
