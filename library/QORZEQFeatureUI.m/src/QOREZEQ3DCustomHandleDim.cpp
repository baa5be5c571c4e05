#include "QOREZEQ3DCustomHandleDim.h"

#include "QORZEQDimAgent.h"
#include "annotation/Dimensions.h"
#include "component/Registration.h"
#include "services/Options.h"

namespace {

constexpr unsigned AlwaysShown = 0x218007;

struct HandleOption {
  int position;
  unsigned bit;
  bool preset = false;
  bool alsoOfDisplays = false;
};
constexpr HandleOption HandleOptions[] = {
    {.position = 1, .bit = 0x400, .alsoOfDisplays = true},                  // overrun
    {.position = 2, .bit = 0x800, .preset = true, .alsoOfDisplays = true},  // blanking
    {.position = 3, .bit = 0x8},                                            // text before the value
    {.position = 4, .bit = 0x10},                                           // text after it
    {.position = 5, .bit = 0x80000},                                        // value
    {.position = 7, .bit = 0x800000},                                       // second part of the line
    {.position = 8, .bit = 0x80000000, .preset = true},                     // leader
    {.position = 6, .bit = 0x100000, .alsoOfDisplays = true},               // dimension line
};

unsigned StyleWord(bool isDisplay) {
  using Settings = QORIZEQEditorUIXOVSettingAtt;
  const auto settings = QORComponent<Settings>(Settings::Controller);
  unsigned style = AlwaysShown;
  if (!settings) return style;
  for (const HandleOption& option : HandleOptions) {
    unsigned char wanted = option.preset;
    settings->GetHandleOption(option.position, &wanted);
    if (wanted && (option.alsoOfDisplays || !isDisplay)) style |= option.bit;
  }
  return style;
}

}  // namespace

QORCommand* QOREZEQ3DCustomHandleDim::CreateAgent(QORBaseUnknown* annotation) {
  const QORIDrwDimDimension_var dimension = annotation;
  if (!dimension) return nullptr;
  auto* agent =
      new QORZEQDimAgent(dimension, StyleWord(Is<QORIZEQDimVisu>(annotation)), QORZEQDimAgent::FromCustomHandle);
  agent->Build();
  return agent;
}

QOR_CLASS(QOREZEQ3DCustomHandleDim, QORBaseUnknown, QORI3DCustomHandle)
