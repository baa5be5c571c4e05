#include "QORZEQRuleAdapter.h"

#include <ranges>
#include "annotation/Set.h"

// The targets with the same letters are numbered from 1 without gap or repeat, in their set or throughout the document.
// A malformed label is left to the rule on target numbers.
class QORZEQRuleTargetSequentialNumbersImp : public QORZEQRuleAdapter {
  struct Target {
    QORBaseUnknown* annotation;
    int number;
  };
  using Targets = std::vector<Target>;

  // With the same letters.
  struct Group {
    Targets& In(const QORIXOVSet_var& set) {
      const auto known = std::ranges::find(sets, set, &std::pair<QORIXOVSet_var, Targets>::first);
      return known != sets.end() ? known->second : sets.emplace_back(set, Targets()).second;
    }

    std::vector<std::pair<QORIXOVSet_var, Targets>> sets;
  };

  void EvaluateAll() override {
    for (const Group& group : GroupTargets()) {
      Targets all;
      for (const auto& [set, targets] : group.sets) std::ranges::copy(targets, std::back_inserter(all));
      const bool isOneRow = AreInRow(all);
      for (const auto& [set, targets] : group.sets) {
        const Outcome outcome = PassesIf(isOneRow || AreInRow(targets));
        for (const Target& target : targets) Record(target.annotation, outcome);
      }
    }
  }

  static bool AreInRow(Targets targets) {
    std::ranges::sort(targets, {}, &Target::number);
    return std::ranges::equal(targets, std::views::iota(1, std::ssize(targets) + 1), {}, &Target::number);
  }

  // In the order in which their letters first appear.
  std::vector<Group> GroupTargets() const {
    std::vector<Group> groups;
    std::unordered_map<std::wstring, std::size_t> placeByLetters;
    for (const QORBaseUnknown_var& candidate : Candidates()) {
      const std::optional<TargetLabel> label = SplitTargetLabel(candidate);
      const std::optional<int> number = label ? label->GetNumber() : std::nullopt;
      if (!number || label->letters.IsEmpty()) continue;
      const auto [place, isNew] = placeByLetters.try_emplace(label->letters.Wide(), groups.size());
      Group& group = isNew ? groups.emplace_back() : groups[place->second];
      group.In(Ask(candidate, &QORIZEQ::GetSet)).push_back({candidate, *number});
    }
    return groups;
  }
};
QOR_RULE(QORZEQRuleTargetSequentialNumbersImp, "ZEQRuleTargetSequentialNumbers")
