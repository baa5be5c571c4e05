#include "QORZEQImpactedAnnotation.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQLabels.h"
#include "annotation/Datum.h"
#include "knowledge/Validity.h"
#include "model/FeatureInterfaces.h"

QORUnicodeString QORZEQImpactedAnnotation::GetDisplayName() const {
  const QORUnicodeString name = QORISpecObject_var(annotation_)->GetDisplayName(), label = QORZEQLabelOf(annotation_);
  return label.IsEmpty() ? name : name + " (" + label + ")";
}

auto QORZEQImpactedAnnotation::AskValidity() const -> Validity {
  const QORIZEQValidity_var judged = annotation_;
  QORReceivedText rules;
  int code = NotAvailable;
  if (judged) judged->GetValidity(rules.Out(), &code);
  return {code, code == QORZEQValid ? QORUnicodeString() : rules.Text()};
}

void QORZEQImpactedAnnotation::ComputeValidity() {
  if (!HasFailed()) actual_ = AskValidity();
}

void QORZEQImpactedAnnotations::Add(QORBaseUnknown* object, QORZEQImpactedAnnotation::ImpactType impactType) {
  const QORIZEQ_var annotation = object;
  if (!annotation || !places_.emplace(annotation->GetImpl(), records_.size()).second) return;
  if (const QORITTRS_var support = QORZEQSupportOf(annotation))
    placesBySupport_[support->GetImpl()].push_back(records_.size());
  records_.emplace_back(annotation, impactType);
}

std::vector<QORZEQImpactedAnnotation*> QORZEQImpactedAnnotations::StandingOn(QORBaseUnknown* ttrs) {
  std::vector<QORZEQImpactedAnnotation*> standing;
  for (const std::size_t place : placesBySupport_[ttrs->GetImpl()])
    if (QORZEQSupportOf(records_[place].GetAnnotation()) == ttrs) standing.push_back(&records_[place]);
  return standing;
}

QORZEQImpactedAnnotation* QORZEQImpactedAnnotations::Find(QORBaseUnknown* annotation) {
  const auto place = annotation ? places_.find(annotation->GetImpl()) : places_.end();
  return place != places_.end() ? &records_[place->second] : nullptr;
}

std::vector<QORIZEQ_var> QORZEQImpactedAnnotations::Annotations() const {
  std::vector<QORIZEQ_var> annotations;
  for (const QORZEQImpactedAnnotation& record : records_) annotations.emplace_back(record.GetAnnotation());
  return annotations;
}
