/*
 * Works out which kinds of annotation to offer for a selection, which of them are in use, and as
 * which geometric types the selection can be seen. The constructor puts each TTRS of the analysis
 * to the expert, narrows the answer and merges it into the totals; `OfType` later filters those
 * totals for one type. Without the expert service, nothing is proposed.
 */
#include "QORZEQAdvisorProposals.h"

#include <algorithm>

#include "QORZEQAdvisorKinds.h"
#include "services/Recognition.h"

namespace {

using namespace QORZEQExpertKind;

// A failed evaluation gives an empty set, which adds nothing when merged.
QORZEQExpertTolerances Evaluate(QORIZEQExpert& expert, QORITTRS* ttrs, bool isDerived) {
  QORZEQExpertTolerances kinds;
  isDerived ? expert.SetDerivedTTRS(ttrs) : expert.SetTTRS(ttrs);
  if (SUCCEEDED(isDerived ? expert.EvaluateDerived() : expert.Evaluate())) expert.GetProposedKinds(kinds);
  return kinds;
}

// What suits one TTRS of the selection is no proposal when its command would be started on another.
QORZEQExpertTolerances KindsCreatedOn(QORITTRS* ttrs, const QORZEQSelectionAnalysis& analysis) {
  QORZEQExpertTolerances kinds;
  for (const QORZEQAdvisorKind& kind : QORZEQAdvisorKind::All())
    kinds[kind.flag] = kind.TargetIn(analysis) && kind.SubjectIn(analysis) == ttrs;
  return kinds;
}

// For a restricted TTRS this leaves the flags from UDFTolerance to FlagNoteProfileFeature, without
// ChamferDim.
void ApplyExpertRestriction(QORITTRS* ttrs, QORZEQExpertTolerances& kinds) {
  const auto recognition = QORService<QORIXOVRecognition>();
  if (!recognition || !recognition->IsRestricted(ttrs)) return;
  for (int flag = 1; flag <= Count; ++flag)
    if (flag < UDFTolerance || flag == ChamferDim || flag > FlagNoteProfileFeature) kinds[flag] = 0;
}

// Only ANSI and ASME know a datum on separate coplanar faces as such; elsewhere it is one on their plane.
void ApplyStandardRestriction(QORITTRS* ttrs, const QORUnicodeString& standard, QORZEQExpertTolerances& kinds) {
  if (CanonicityOf(ttrs) == QORCanonicityInterruptedPlane && standard != "ANSI" && standard != "ASME")
    kinds[DatumProfile] = 0;
}

}  // namespace

QORZEQAdvisorProposals::QORZEQAdvisorProposals(const QORZEQSelectionAnalysis& analysis, QORITTRS* reference,
                                               const QORUnicodeString& standard) {
  const auto expert = QORService<QORIZEQExpert>();
  const auto usage = QORService<QORIZEQUsedKinds>();
  if (!expert) return;
  expert->SetReferenceTTRS(reference);
  for (QORITTRS* ttrs : analysis.AllTTRS()) {
    if (!ttrs) continue;
    const QORZEQExpertTolerances onIt = KindsCreatedOn(ttrs, analysis);
    QORZEQExpertTolerances suitable = Evaluate(*expert, ttrs, false);
    // The derived TTRS is evaluated both ways, and what either finds suitable counts.
    if (analysis.derived == ttrs) suitable.MergeWith(Evaluate(*expert, ttrs, true));
    ApplyExpertRestriction(ttrs, suitable);
    ApplyStandardRestriction(ttrs, standard, suitable);
    suitable.RestrictTo(onIt);
    proposed.MergeWith(suitable);
    // `suitable` has been merged into `proposed` by now, so narrowing it here makes `used` a
    // subset of what is proposed.
    if (usage) suitable.RestrictTo(usage->GetUsedKinds(ttrs, reference));
    if (usage) used.MergeWith(suitable);
  }

  // Later entries override `bestType`: if the selection gives 3 and 7 and the hole gives 5,
  // `types` is 3, 7, 5 and `bestType` is 5.
  for (QORITTRS* ttrs : {analysis.selection, analysis.tabsSlots, analysis.hole, analysis.holes.pattern}) {
    const std::vector<int> own = usage ? usage->GetGeometricTypes(ttrs) : std::vector<int>();
    if (!own.empty()) bestType = own.front();
    for (const int type : own)
      if (!std::ranges::count(types, type)) types.push_back(type);
  }
  // Stable, so the other types keep the order in which they were found.
  std::ranges::stable_partition(types, [](int type) { return type != QORIZEQUsedKinds::AllTypes; });
}

QORZEQExpertTolerances QORZEQAdvisorProposals::OfType(int type) const {
  QORZEQExpertTolerances kinds = proposed;
  if (const auto usage = QORService<QORIZEQUsedKinds>()) usage->RestrictToType(type, kinds);
  if (type == QORIZEQUsedKinds::AllTypes)
    for (int flag = TextSupportFeature; flag <= FlagNoteProfileFeature; ++flag) kinds[flag] = 0;
  return kinds;
}
