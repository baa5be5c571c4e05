#include "annotation/Labels.h"

#include <algorithm>
#include <cwchar>
#include <map>
#include <optional>
#include <ranges>
#include <set>

#include "annotation/Datums.h"
#include "annotation/SetStore.h"
#include "component/Session.h"
#include "drafting/DraftingStore.h"
#include "model/Watcher.h"

namespace host::zeq {
namespace {

constexpr const LateType* LabelledTypes[] = {&DatumType, &NonSemanticDatumType, &TargetType, &NonSemanticTargetType,
                                             &FlagNoteType};

bool BearsLabel(const Feature& feature) { return std::ranges::count(LabelledTypes, &feature.Type()); }

bool IsTarget(const Feature& feature) { return feature.Is(TargetType) || feature.Is(NonSemanticTargetType); }

// Of a target, its letters.
QORUnicodeString LabelBorneBy(const Feature& annotation) {
  if (IsTarget(annotation)) return LettersOf(LabelOf(annotation));
  return annotation.Is(FlagNoteType) ? TextOfAnnotation(annotation) : LabelOf(annotation);
}

// The place of a label in the order in which labels are handed out.
using Rank = long long;

// A to Z, and then under ISO AA, BB to ZZ, elsewhere AA, AB to ZZ, and so on; without letters, the whole numbers.
struct Series {
  QORUnicodeString LabelAt(Rank rank) const {
    const Rank count = std::ssize(letters);
    if (letters.empty()) return std::to_string(rank);
    if (repeatsLetters) return std::wstring(rank / count + 1, letters[rank % count]);
    std::wstring label;
    for (Rank left = rank; left >= 0; left = left / count - 1) label.insert(label.begin(), letters[left % count]);
    return label;
  }

  // Where to begin for a text that may be no label of the series.
  Rank RankNear(const QORUnicodeString& text) const {
    constexpr std::size_t LettersThatCount = 4;
    const std::wstring& wide = text.Wide();
    if (letters.empty()) return static_cast<int>(std::wcstol(wide.c_str(), nullptr, 10));
    if (wide.empty() || wide[0] < L'A' || wide[0] > L'Z') return 0;
    const auto placeOf = [&](wchar_t letter) { return std::ranges::lower_bound(letters, letter) - letters.begin(); };
    if (repeatsLetters) return (std::ssize(wide) - 1) * std::ssize(letters) + placeOf(wide[0]);
    Rank rank = -1;
    for (const wchar_t letter : wide.substr(0, LettersThatCount))
      rank = (rank + 1) * std::ssize(letters) + placeOf(letter);
    return rank;
  }

  std::optional<Rank> RankOf(const QORUnicodeString& label) const {
    const Rank rank = RankNear(label);
    return LabelAt(rank) == label ? std::optional(rank) : std::nullopt;
  }

  bool operator==(const Series&) const = default;

  std::wstring_view letters;
  bool repeatsLetters = false;
};

constexpr Series IsoLabels{L"ABCDEFGHJKLMNPRSTUVWYZ", true}, OtherLabels{L"ABCDEFGHJKLMNPRSTUVWXYZ"};

const Series& LabelsOfDatums(const Feature& set) { return set.Get(Standard) == "ISO" ? IsoLabels : OtherLabels; }

class TakenRanks {
public:
  void Take(Rank rank) {
    taken_.insert(rank);
    endsOfRuns_.erase(rank - 1);
    if (!taken_.contains(rank + 1)) endsOfRuns_.insert(rank);
  }
  void Free(Rank rank) {
    taken_.erase(rank);
    endsOfRuns_.erase(rank);
    if (taken_.contains(rank - 1)) endsOfRuns_.insert(rank - 1);
  }
  Rank FirstFree(Rank from) const { return taken_.contains(from) ? *endsOfRuns_.lower_bound(from) + 1 : from; }

private:
  std::set<Rank> taken_;
  std::set<Rank> endsOfRuns_;  // taken, and the next one is free
};

// The labels of one series in one set.
class Register {
public:
  explicit Register(Series series) : series_(series) {}
  const Series& GetSeries() const { return series_; }
  void SetSeries(Series series) {
    if (std::exchange(series_, series) == series) return;
    ranks_ = {};
    for (const auto& [label, bearers] : bearers_)
      if (const auto rank = series_.RankOf(label)) ranks_.Take(*rank);
  }

  void Enter(const QORUnicodeString& label, Feature& bearer) {
    bearers_[label][bearer.Number()] = &bearer;
    if (const auto rank = series_.RankOf(label)) ranks_.Take(*rank);
  }

  void Withdraw(const QORUnicodeString& label, const Feature& bearer) {
    Bearers& bearers = bearers_.at(label);
    bearers.erase(bearer.Number());
    if (!bearers.empty()) return;
    bearers_.erase(label);
    if (const auto rank = series_.RankOf(label)) ranks_.Free(*rank);
  }

  Features BearersOf(const QORUnicodeString& label) const {
    if (!bearers_.contains(label)) return {};
    const auto bearers = bearers_.at(label) | std::views::values;
    return {bearers.begin(), bearers.end()};
  }

  QORUnicodeString FirstFree(Rank from, const Feature* own) const {
    const Rank free = ranks_.FirstFree(from);
    const std::optional<Rank> kept = own ? RankBorneOnlyBy(*own) : std::nullopt;
    return series_.LabelAt(kept && *kept >= from ? std::min(*kept, free) : free);
  }

private:
  using Bearers = std::map<unsigned, Feature*>;  // by their numbers

  std::optional<Rank> RankBorneOnlyBy(const Feature& bearer) const {
    const auto found = bearers_.find(LabelBorneBy(bearer));
    const bool isAlone =
        found != bearers_.end() && found->second.size() == 1 && found->second.contains(bearer.Number());
    return isAlone ? series_.RankOf(found->first) : std::nullopt;
  }

  Series series_;
  std::map<QORUnicodeString, Bearers> bearers_;
  TakenRanks ranks_;
};

struct Registers {
  Register& For(const Feature& bearer) {
    return bearer.Is(FlagNoteType) ? flagNotes : IsTarget(bearer) ? targets : datums;
  }

  Register datums;
  Register targets{Series()};
  Register flagNotes{Series()};
};

// A set is read whole once; from then on, after each update, only those of its members that may have changed.
class LabelIndex : Watcher {
public:
  const Registers& Of(const Feature& set) {
    const Series& series = LabelsOfDatums(set);
    if (sets_.try_emplace(&set, Registers{Register(series)}).second)
      for (const LateType* type : LabelledTypes)
        for (Feature* member : MembersOfType(set, *type)) doubtful_.insert(member);
    Settled();
    sets_.at(&set).datums.SetSeries(series);
    return sets_.at(&set);
  }

private:
  struct Filed {
    bool operator==(const Filed&) const = default;

    Register* in = nullptr;
    QORUnicodeString label;
  };

  // A label lies in a parameter of the annotation, in its drawing, or in a link within the text of that.
  // The label of a target may come from its datum.
  void Changed(Feature& feature) override {
    if (sets_.empty()) return;
    Doubt(feature);
    if (feature.Father()) Doubt(*feature.Father());
  }
  void Settled() override {
    for (Feature* bearer : std::exchange(doubtful_, {})) Refile(*bearer);
  }
  void Closing() override {
    Settled();
    std::erase_if(sets_, [](const auto& each) { return each.first->IsNull(); });
  }

  void Doubt(Feature& feature) {
    if (BearsLabel(feature)) doubtful_.insert(&feature);
    for (Feature* target : feature.Items(Targets))
      if (target) doubtful_.insert(target);
    if (!feature.Is(DrawingType)) return;
    for (const Feature::Pointer& pointer : feature.Pointers())
      if (BearsLabel(*pointer.from)) doubtful_.insert(pointer.from);
  }

  void Refile(Feature& bearer) {
    const auto set = bearer.IsNull() ? sets_.end() : sets_.find(bearer.Father());
    const Filed filed = set == sets_.end() ? Filed() : Filed{&set->second.For(bearer), LabelBorneBy(bearer)};
    if (const auto former = filed_.find(&bearer); former != filed_.end()) {
      if (former->second == filed) return;
      former->second.in->Withdraw(former->second.label, bearer);
      filed_.erase(former);
    }
    if (!filed.in) return;
    filed.in->Enter(filed.label, bearer);
    filed_.emplace(&bearer, filed);
  }

  std::map<const Feature*, Registers> sets_;
  std::map<const Feature*, Filed> filed_;
  std::set<Feature*> doubtful_;
};

const Registers& RegistersOf(const Feature& set) { return InSession<LabelIndex>().Of(set); }

}  // namespace

void KeepTrackOfLabels(const Feature& set) { RegistersOf(set); }

Feature* DatumLabelled(const Feature& set, const QORUnicodeString& label) {
  for (Feature* datum : AllDatumsLabelled(set, label))
    if (datum->Is(DatumType)) return datum;
  return nullptr;
}

Features AllDatumsLabelled(const Feature& set, const QORUnicodeString& label) {
  return RegistersOf(set).datums.BearersOf(label);
}

Features TargetsLetteredLike(const Feature& set, const Feature& target) {
  return RegistersOf(set).targets.BearersOf(LabelBorneBy(target));
}

QORUnicodeString LettersOf(const QORUnicodeString& targetLabel) {
  const std::wstring& label = targetLabel.Wide();
  return label.substr(0, label.find_last_not_of(L"0123456789") + 1);
}

bool IsLabelOfOtherStandard(const Feature& set, const QORUnicodeString& label) {
  return !LabelsOfDatums(set).RankOf(label) && (IsoLabels.RankOf(label) || OtherLabels.RankOf(label));
}

QORUnicodeString DatumLabelFor(const Feature& datum, const QORUnicodeString& label) {
  const Feature& set = *datum.Father();
  const auto isOther = [&](const Feature* each) { return each != &datum; };
  const bool isTaken = std::ranges::any_of(AllDatumsLabelled(set, label), isOther);
  return isTaken || IsLabelOfOtherStandard(set, label) ? FreeDatumLabel(set, &datum, "A") : label;
}

QORUnicodeString FreeDatumLabel(const Feature& set, const Feature* own, const QORUnicodeString& from) {
  const Register& datums = RegistersOf(set).datums;
  return datums.FirstFree(datums.GetSeries().RankNear(from), own);
}

QORUnicodeString FreeFlagNoteNumber(const Feature& set, const Feature* own, int from) {
  return RegistersOf(set).flagNotes.FirstFree(from, own);
}

// One without a text only points to what the others say.
const Feature* OtherMeaningOfFlag(const Feature& flagNote) {
  const QORUnicodeString meaning = flagNote.Is(FlagNoteType) ? flagNote.Get(HiddenText) : "";
  if (meaning.IsEmpty()) return nullptr;
  for (const Feature* each : RegistersOf(*flagNote.Father()).flagNotes.BearersOf(LabelBorneBy(flagNote)))
    if (const QORUnicodeString other = each->Get(HiddenText); !other.IsEmpty() && other != meaning) return each;
  return nullptr;
}

}  // namespace host::zeq
