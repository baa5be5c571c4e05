#pragma once

#include "model/FeatureInterfaces.h"

class QORCommandAvailabilityToolbox {
public:
  // 0 when the objects can be reordered: all are annotations, all views or all captures, of one set.
  static int QORDbcReorderObjectCommandAvailable(const QORListValQORISpecObject_var& objects);
};
