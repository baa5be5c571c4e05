#include "QORZEQRuleAdapter.h"

// The targets with the same letters, in whatever set, are numbered from 1 without gap or repeat; they pass or fail
// together. A malformed label is left to the rule on target numbers.
class QORZEQRuleTargetSequentialNumbersImp : public QORZEQRuleAdapter {
  struct Group {
    std::vector<QORBaseUnknown*> members;
    std::vector<int> numbers;
  };

  void EvaluateAll() override {
    for (Group& group : GroupTargets()) {
      std::ranges::sort(group.numbers);
      const bool inRow = std::ranges::equal(group.numbers, std::views::iota(1, std::ssize(group.numbers) + 1));
      for (QORBaseUnknown* member : group.members) Record(member, PassesIf(inRow));
    }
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
      group.members.push_back(candidate);
      group.numbers.push_back(*number);
    }
    return groups;
  }
};
QOR_RULE(QORZEQRuleTargetSequentialNumbersImp, "ZEQRuleTargetSequentialNumbers")
