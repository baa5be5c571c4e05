#pragma once

#include <unordered_map>

#include "annotation/Annotation.h"

// An annotation that a repair touches: why, and whether it is valid before and after.
class QORZEQImpactedAnnotation {
public:
  enum ImpactType { ByGeometry = 1, ByReference = 2, ByMaterial = 3 };
  // Beside the codes that annotations report.
  static constexpr int NotAvailable = -1, ReconnectionFailed = 100;

  struct Validity {
    int code = NotAvailable;
    QORUnicodeString diagnostic = {};  // the identifiers of the violated rules
  };

  QORZEQImpactedAnnotation(QORIZEQ* annotation, ImpactType impactType)
      : annotation_(annotation), impactType_(impactType) {}

  QORIZEQ* GetAnnotation() const { return annotation_; }
  ImpactType GetImpactType() const { return impactType_; }
  // With the label of a datum or a target: "Datum.1 (A)".
  QORUnicodeString GetDisplayName() const;

  // Notes the validity that the annotation has before the repair.
  void RecordInitialValidity() { initial_ = AskValidity(); }

  const Validity& GetInitialValidity() const { return initial_; }
  const Validity& GetActualValidity() const { return actual_; }
  void SetActualValidity(Validity validity) { actual_ = std::move(validity); }
  bool IsChecked() const { return actual_.code != NotAvailable; }
  bool HasFailed() const { return actual_.code == ReconnectionFailed; }
  // An annotation whose reconnection has failed isn't asked.
  void ComputeValidity();

private:
  Validity AskValidity() const;

  QORIZEQ_var annotation_;
  ImpactType impactType_;
  Validity initial_;
  Validity actual_;
};

// One record for each annotation, in the order of adding; the first reason stays.
class QORZEQImpactedAnnotations {
public:
  // Nothing happens for what is no annotation.
  void Add(QORBaseUnknown* annotation, QORZEQImpactedAnnotation::ImpactType impactType);
  QORZEQImpactedAnnotation* Find(QORBaseUnknown* annotation);
  // The annotations that had the TTRS as their main support when they were added, and still have.
  std::vector<QORZEQImpactedAnnotation*> StandingOn(QORBaseUnknown* ttrs);
  // A copy, for walks that add to the records.
  std::vector<QORIZEQ_var> Annotations() const;

  auto begin() { return records_.begin(); }
  auto end() { return records_.end(); }

private:
  std::vector<QORZEQImpactedAnnotation> records_;
  std::unordered_map<QORBaseUnknown*, std::size_t> places_;
  std::unordered_map<QORBaseUnknown*, std::vector<std::size_t>> placesBySupport_;
};
