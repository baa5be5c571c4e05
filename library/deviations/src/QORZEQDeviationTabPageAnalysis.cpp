#include "QORZEQDeviationTabPageAnalysis.h"

#include "component/Registration.h"

QORZEQDeviationTabPageAnalysis::QORZEQDeviationTabPageAnalysis(QORDlgTabContainer* container, const char* name,
                                                               QORIZEQ* annotation)
    : QORZEQDeviationAnalysisTabPage(container, name, TypeOf(annotation)), annotation_(annotation) {}

int QORZEQDeviationTabPageAnalysis::TypeOf(const QORIZEQDeviationType_var& annotation) {
  int type = QORIZEQDeviationType::NotChosen;
  if (annotation) annotation->GetType(&type);
  return type;
}

QOR_CLASS(QORZEQDeviationTabPageAnalysis, QORZEQDeviationAnalysisTabPage)
