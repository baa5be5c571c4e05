#pragma once

#include "QORZEQSelectionAnalysis.h"
#include "knowledge/Expert.h"

// What the advisor offers for one selection and reference frame.
struct QORZEQAdvisorProposals {
  // `reference` is the TTRS of the frame, or null.
  QORZEQAdvisorProposals(const QORZEQSelectionAnalysis& analysis, QORITTRS* reference,
                         const QORUnicodeString& standard);

  // Among all types, the notes on the whole user feature would only repeat the others.
  QORZEQExpertTolerances OfType(int type) const;

  QORZEQExpertTolerances proposed, used;
  std::vector<int> types;  // "all types" last
  int bestType = 0;        // the largest thing that the selection can be seen as
};
