#include "geometry/ThreadDesignation.h"

#include <algorithm>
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

double CoarsePitchOf(double diameter) {
  const auto isLike = [&](const CoarseThread& each) { return std::abs(each.diameter - diameter) < Resolution; };
  const auto* coarse = std::ranges::find_if(CoarseThreads, isLike);
  return coarse == std::end(CoarseThreads) ? 0 : coarse->pitch;
}

}  // namespace

std::size_t EndOfThreadSize(const std::string& designation) {
  return std::min(designation.find_first_of("- "), designation.size());
}

std::optional<MetricThread> MetricThread::Named(const std::string& name) {
  if (!name.starts_with('M')) return std::nullopt;
  const std::string designation = name.substr(0, EndOfThreadSize(name));
  const std::size_t cross = designation.find('x');
  const auto numberIn = [](const std::string& text) { return ParseNumber(text).value_or(0); };
  MetricThread thread{.diameter = numberIn(designation.substr(1, cross - 1))};
  thread.pitch = cross == designation.npos ? CoarsePitchOf(thread.diameter) : numberIn(designation.substr(cross + 1));
  thread.suffix = name.substr(designation.size());
  return thread.diameter > 0 && thread.pitch > 0 ? std::optional(thread) : std::nullopt;
}

std::string MetricThread::Designation() const {
  const bool isCoarse = std::abs(CoarsePitchOf(diameter) - pitch) < Resolution;
  return isCoarse ? Concat("M", diameter, suffix) : Concat("M", diameter, "x", pitch, suffix);
}

}  // namespace host
