#include "geometry/ThreadDesignation.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "component/Text.h"
#include "math/Math.h"

namespace host {
namespace {

struct CoarseThread {
  double diameter, pitch;
};
constexpr CoarseThread CoarseThreads[] = {
    {1, 0.25}, {1.2, 0.25}, {1.4, 0.3}, {1.6, 0.35}, {1.8, 0.35}, {2, 0.4},  {2.5, 0.45}, {3, 0.5}, {3.5, 0.6},
    {4, 0.7},  {5, 0.8},    {6, 1},     {7, 1},      {8, 1.25},   {10, 1.5}, {12, 1.75},  {14, 2},  {16, 2},
    {18, 2.5}, {20, 2.5},   {22, 2.5},  {24, 3},     {27, 3},     {30, 3.5}, {33, 3.5},   {36, 4},  {39, 4},
    {42, 4.5}, {45, 4.5},   {48, 5},    {52, 5},     {56, 5.5},   {60, 5.5}, {64, 6}};

// Of ISO 261, coarse and fine. No thread in inches has one of them.
constexpr double MetricPitches[] = {0.2, 0.25, 0.3, 0.35, 0.4, 0.45, 0.5, 0.6, 0.7, 0.75, 0.8, 1, 1.25,
                                    1.5, 1.75, 2,   2.5,  3,   3.5,  4,   4.5, 5,   5.5,  6,   8};

constexpr std::string_view Metric = "M", OnPipe = "G", BySizes = "Ø";

// The parallel pipe threads of ISO 228, whose name isn't their diameter.
struct PipeThread {
  std::string_view size;
  double diameter, pitch;
};
constexpr PipeThread PipeThreads[] = {
    {"1/16", 7.723, 0.907},   {"1/8", 9.728, 0.907},    {"1/4", 13.157, 1.337},   {"3/8", 16.662, 1.337},
    {"1/2", 20.955, 1.814},   {"5/8", 22.911, 1.814},   {"3/4", 26.441, 1.814},   {"7/8", 30.201, 1.814},
    {"1", 33.249, 2.309},     {"1 1/8", 37.897, 2.309}, {"1 1/4", 41.91, 2.309},  {"1 1/2", 47.803, 2.309},
    {"1 3/4", 53.746, 2.309}, {"2", 59.614, 2.309},     {"2 1/4", 65.71, 2.309},  {"2 1/2", 75.184, 2.309},
    {"2 3/4", 81.534, 2.309}, {"3", 87.884, 2.309},     {"3 1/2", 100.33, 2.309}, {"4", 113.03, 2.309},
    {"4 1/2", 125.73, 2.309}, {"5", 138.43, 2.309},     {"5 1/2", 151.13, 2.309}, {"6", 163.83, 2.309}};

bool IsMetricPitch(double pitch) {
  return std::ranges::any_of(MetricPitches, [&](double each) { return std::abs(each - pitch) < Resolution; });
}

double CoarsePitchOf(double diameter) {
  const auto isLike = [&](const CoarseThread& each) { return std::abs(each.diameter - diameter) < Resolution; };
  const auto* coarse = std::ranges::find_if(CoarseThreads, isLike);
  return coarse == std::end(CoarseThreads) ? 0 : coarse->pitch;
}

// "G1/4", also with its class behind it: "G1/4 A". The longest size that fits is meant, so that "G1 1/4" isn't "G1".
std::optional<NamedThread> PipeThreadNamed(std::string_view name) {
  const PipeThread* found = nullptr;
  for (const PipeThread& each : PipeThreads)
    if (name.substr(1).starts_with(each.size) && (!found || each.size.size() > found->size.size())) found = &each;
  const std::string_view suffix = found ? name.substr(1 + found->size.size()) : name;
  const std::size_t next = suffix.find_first_not_of(' ');
  // A number that goes on is a size that isn't known.
  if (!found || (next != suffix.npos && next == suffix.find_first_of("0123456789/.,"))) return std::nullopt;
  return NamedThread{.diameter = found->diameter, .pitch = found->pitch, .suffix = std::string(suffix), .sign = OnPipe};
}

// "6H", or "5g6g" with a class for each of its diameters; both parts of a joint can have theirs: "6H/6g".
std::vector<std::string> MetricClassesIn(const std::string& designation) {
  std::vector<std::string> words = Split(designation.substr(EndOfThreadSize(designation)), " -/");
  std::erase_if(words, [](const std::string& word) {
    return !std::isdigit(word.front()) || std::string_view("EFGHefgh").find(word.back()) == std::string_view::npos;
  });
  return words;
}

bool IsMetric(const std::string& designation) {
  return designation.starts_with(Metric) && designation.find_first_of("0123456789") == Metric.size();
}

}  // namespace

std::size_t EndOfThreadSize(const std::string& designation) {
  return std::min(designation.find_first_of("- "), designation.size());
}

bool NamesPossibleClass(const std::string& designation, bool isInternal) {
  const std::vector<std::string> classes = MetricClassesIn(designation);
  const auto isOfThisSide = [&](const std::string& name) { return bool(std::isupper(name.back())) == isInternal; };
  return classes.empty() || (IsMetric(designation) && std::ranges::any_of(classes, isOfThisSide));
}

const Texts& ThreadClassesBeside(const std::string& designation, bool isInternal) {
  static const Texts Internal{"4H", "5H", "6H", "7H", "8H"}, External{"4h", "6g", "8g"}, None;
  if (!IsMetric(designation) || !MetricClassesIn(designation).empty()) return None;
  return isInternal ? Internal : External;
}

std::optional<NamedThread> NamedThread::Named(const std::string& name) {
  if (name.starts_with(OnPipe)) return PipeThreadNamed(name);
  NamedThread thread{.sign = name.starts_with(BySizes) ? BySizes : Metric};
  if (!name.starts_with(thread.sign)) return std::nullopt;
  const std::string sizes = name.substr(thread.sign.size(), EndOfThreadSize(name) - thread.sign.size());
  const std::size_t cross = sizes.find('x');
  const auto numberIn = [](const std::string& text) { return ParseNumber(text).value_or(0); };
  thread.diameter = numberIn(sizes.substr(0, cross));
  thread.pitch = cross == sizes.npos ? CoarsePitchOf(thread.diameter) : numberIn(sizes.substr(cross + 1));
  thread.suffix = name.substr(thread.sign.size() + sizes.size());
  return thread.diameter > 0 && thread.pitch > 0 ? std::optional(thread) : std::nullopt;
}

// What follows the size of a metric thread, such as its class, means nothing on a pipe thread, nor the other way round.
std::string NamedThread::Designation() const {
  constexpr double Rounding = 0.01;  // such a diameter is often given as 13.16
  const auto isLike = [&](const PipeThread& each) {
    return std::abs(each.diameter - diameter) < Rounding && std::abs(each.pitch - pitch) < Rounding;
  };
  const auto* pipe = std::ranges::find_if(PipeThreads, isLike);
  const bool isPipe = pipe != std::end(PipeThreads), isCoarse = std::abs(CoarsePitchOf(diameter) - pitch) < Resolution;
  const std::string_view present = isPipe ? OnPipe : IsMetricPitch(pitch) ? Metric : BySizes;
  const std::string size = isPipe     ? Concat(present, pipe->size)
                           : isCoarse ? Concat(present, diameter)
                                      : Concat(present, diameter, "x", pitch);
  return present == sign ? size + suffix : size;
}

}  // namespace host
