#pragma once

#include "QORZEQAdvisorKinds.h"

class QORIZEQReferenceFrame;
class QORZEQCmdCreationSequence;

// Starts the command that creates one kind of annotation, on the TTRS of the selection that the kind is about.
class QORZEQAdvisorDispatch {
public:
  // The frame may be null.
  QORZEQAdvisorDispatch(QORZEQExpertKind::Flag kind, const QORZEQSelectionAnalysis& analysis,
                        QORIZEQReferenceFrame* frame);
  void Start() const;

private:
  QORZEQCmdCreationSequence* StartTolerance(const QORZEQExpertKind::Tolerance& tolerance) const;
  QORZEQCmdCreationSequence* StartSymbolOrNote() const;
  void StartDimension() const;
  void StartSchema() const;
  bool IsOneOf(std::initializer_list<QORZEQExpertKind::Flag> flags) const;
  bool IsAmong(QORZEQExpertKind::Flag first, QORZEQExpertKind::Flag last) const;
  const std::optional<QORPickData>& Position() const;

  const QORZEQAdvisorKind& kind_;
  // A copy: the constructor of a command may change the selection.
  const QORZEQSelectionAnalysis analysis_;
  const QORITTRS_var ttrs_;
  QORIZEQReferenceFrame* const frame_;
};
