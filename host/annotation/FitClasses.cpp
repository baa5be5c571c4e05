#include "annotation/FitClasses.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <map>
#include <string>
#include <vector>

namespace host::zeq {
namespace {

// All tables are in micrometres, with one column for each range of sizes. A range includes its upper end.
using Row = std::vector<int>;
constexpr double MicrometresPerMillimetre = 1000;
constexpr double SizeResolution = 1e-7;
constexpr int FinestGrade = 4, CoarsestGrade = 18;

// clang-format off
const Row MainRanges{3,  6, 10,  18,  30,  50,  80, 120, 180, 250, 315, 400, 500};
const std::map<int, Row> Grades{
    {4,  { 3,  4,  4,   5,   6,   7,   8,  10,  12,  14,  16,  18,  20}},
    {5,  { 4,  5,  6,   8,   9,  11,  13,  15,  18,  20,  23,  25,  27}},
    {6,  { 6,  8,  9,  11,  13,  16,  19,  22,  25,  29,  32,  36,  40}},
    {7,  {10, 12, 15,  18,  21,  25,  30,  35,  40,  46,  52,  57,  63}},
    {8,  {14, 18, 22,  27,  33,  39,  46,  54,  63,  72,  81,  89,  97}},
    {9,  {25, 30, 36,  43,  52,  62,  74,  87, 100, 115, 130, 140, 155}},
    {10, {40, 48, 58,  70,  84, 100, 120, 140, 160, 185, 210, 230, 250}},
    {11, {60, 75, 90, 110, 130, 160, 190, 220, 250, 290, 320, 360, 400}},
};

// How far the zone of a shaft lies from the nominal size: below it up to h, above it from k.
const Row FineRanges{3, 6, 10, 18, 30, 40, 50, 65, 80, 100, 120, 140, 160, 180, 200, 225, 250, 280, 315, 355, 400, 450, 500};
const std::map<char, Row> Distances{
    {'d', {20, 30, 40, 50, 65, 80, 100, 120, 145, 170, 190, 210, 230}},
    {'e', {14, 20, 25, 32, 40, 50,  60,  72,  85, 100, 110, 125, 135}},
    {'f', { 6, 10, 13, 16, 20, 25,  30,  36,  43,  50,  56,  62,  68}},
    {'g', { 2,  4,  5,  6,  7,  9,  10,  12,  14,  15,  17,  18,  20}},
    {'h', { 0,  0,  0,  0,  0,  0,   0,   0,   0,   0,   0,   0,   0}},
    {'k', { 0,  1,  1,  1,  2,  2,   2,   3,   3,   4,   4,   4,   5}},
    {'m', { 2,  4,  6,  7,  8,  9,  11,  13,  15,  17,  20,  21,  23}},
    {'n', { 4,  8, 10, 12, 15, 17,  20,  23,  27,  31,  34,  37,  40}},
    {'p', { 6, 12, 15, 18, 22, 26,  32,  37,  43,  50,  56,  62,  68}},
    {'c', {60, 70, 80, 95, 110, 120, 130, 140, 150, 170, 180, 200, 210, 230, 240, 260, 280, 300, 330, 360, 400, 440, 480}},
    {'r', {10, 15, 19, 23,  28,  34,  34,  41,  43,  51,  54,  63,  65,  68,  77,  80,  84,  94,  98, 108, 114, 126, 132}},
    {'s', {14, 19, 23, 28,  35,  43,  43,  53,  59,  71,  79,  92, 100, 108, 122, 130, 140, 158, 170, 190, 208, 232, 252}},
};
// clang-format on

std::size_t ColumnOf(const Row& ranges, double size) {
  return std::ranges::lower_bound(ranges, size - SizeResolution) - ranges.begin();
}

int ValueAt(const Row& row, double size) {
  return row[ColumnOf(row.size() == MainRanges.size() ? MainRanges : FineRanges, size)];
}

// Each coarse grade is ten times the fifth before it.
int WidthOf(int grade, double size) {
  return Grades.contains(grade) ? ValueAt(Grades.at(grade), size) : 10 * WidthOf(grade - 5, size);
}

int LowerOfShaft(char letter, int grade, double size) {
  const int distance = ValueAt(Distances.at(letter), size);
  if (letter <= 'h') return -distance - WidthOf(grade, size);
  return letter == 'k' && grade > 7 ? 0 : distance;
}

// A hole mirrors the shaft of its letter. A fine one from K on is shifted by the step from the next finer grade.
std::optional<int> UpperOfHole(char letter, int grade, double size) {
  if (letter <= 'h') return -LowerOfShaft(letter, grade, size);
  if (grade == FinestGrade) return std::nullopt;
  const std::size_t column = ColumnOf(MainRanges, size);
  if (letter == 'k' && grade > 8 && column > 0) return std::nullopt;
  if (letter == 'n' && grade > 8 && size <= 1 + SizeResolution) return std::nullopt;
  if (letter == 'n' && grade > 8 && column > 0) return 0;
  if (letter == 'm' && grade == 6 && MainRanges[column] == 315) return -9;  // the standard's one exception
  const bool isShifted = column > 0 && grade <= (letter < 'p' ? 8 : 7);
  return -ValueAt(Distances.at(letter), size) + (isShifted ? WidthOf(grade, size) - WidthOf(grade - 1, size) : 0);
}

bool HasGrade(int grade, double size) {
  if (grade < FinestGrade || grade > CoarsestGrade || size < SizeResolution) return false;
  return ColumnOf(MainRanges, size) < MainRanges.size() && (grade < 14 || size > 1 + SizeResolution);
}

// From the loosest shaft to the tightest.
constexpr std::string_view Letters[] = {"a", "b", "c", "cd", "d", "e", "ef", "f", "fg", "g", "h", "js", "j",  "k",
                                        "m", "n", "p", "r",  "s", "t", "u",  "v", "x",  "y", "z", "za", "zb", "zc"};
constexpr std::string_view AllGrades[] = {"01", "0",  "1",  "2",  "3",  "4",  "5",  "6",  "7",  "8",
                                          "9",  "10", "11", "12", "13", "14", "15", "16", "17", "18"};

}  // namespace

bool IsFitClass(std::string_view name) {
  const std::size_t digits = std::min(name.find_first_of("0123456789"), name.size());
  std::string letters(name.substr(0, digits));
  if (std::ranges::all_of(letters, [](unsigned char letter) { return std::isupper(letter); }))
    std::ranges::transform(letters, letters.begin(), [](unsigned char letter) { return std::tolower(letter); });
  return std::ranges::count(Letters, letters) && std::ranges::count(AllGrades, name.substr(digits));
}

std::optional<Limits> LimitsOfFitClass(std::string_view name, double size) {
  const std::string_view letters = name.substr(0, name.find_first_of("123456789"));
  int grade = 0;
  const char* const end = name.data() + name.size();
  if (std::from_chars(name.data() + letters.size(), end, grade).ptr != end || !HasGrade(grade, size))
    return std::nullopt;

  const double width = WidthOf(grade, size);
  const auto below = [&](double upper) {
    return Limits{upper / MicrometresPerMillimetre, (upper - width) / MicrometresPerMillimetre};
  };
  if (letters == "js" || letters == "JS") return below(width / 2);
  const char letter = letters.size() == 1 ? std::tolower(static_cast<unsigned char>(letters[0])) : 0;
  if (!Distances.contains(letter)) return std::nullopt;
  if (letter == letters[0]) return below(LowerOfShaft(letter, grade, size) + width);
  const std::optional<int> upper = UpperOfHole(letter, grade, size);
  return upper ? std::optional(below(*upper)) : std::nullopt;
}

}  // namespace host::zeq
