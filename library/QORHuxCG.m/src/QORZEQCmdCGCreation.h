#pragma once

#include "QORZEQWndCGCreation.h"
#include "command/Palette.h"
#include "dialog/Panel.h"
#include "services/Propagation.h"
#include "services/TTRSAgent.h"

// Creates, edits and deletes the constructed geometry of one TTRS. Only OK keeps what was done.
class QORZEQCmdCGCreation : public QORStateCommand {
public:
  // The user designates the TTRS, by its geometry or by an annotation on it.
  QORZEQCmdCGCreation() : QORStateCommand("QORZEQCmdCGCreation") {}
  // Edits a geometry that is built on the TTRS.
  QORZEQCmdCGCreation(QORITTRS* ttrs, QORBaseUnknown* geometry);

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  void BuildContextState(QORDialogState* context, QORDialogState* edit);
  void AddPanelAgents(QORDialogState* state, QORDialogState* edit);

  void ActAnnotationPicked();
  void ActGeometryPicked();
  void ActCanonicityPropagation() { Propagate(QORIXOVPropagation::Canonicity); }
  void ActPatternPropagation() { Propagate(QORIXOVPropagation::Pattern); }
  void Propagate(QORIXOVPropagation::Mode mode);
  void OfferPropagation(QORIXOVPropagation::Kind kind);
  void Designate(QORITTRS* ttrs);
  bool IsCGCapable(const QORITTRSCGCapability_var& ttrs) const;

  void CreatePanel();
  void StartPlanePick(bool isSecond);
  void ActPlanePicked();
  bool CheckPlaneReference(QORITTRS* picked) const;

  QORITTRS_var ttrs_;
  QORITTRS_var referenceTTRS_;  // the first geometry that was picked
  QORBaseUnknown_var edited_;
  QORPathElement_var oldPath_;
  std::vector<QORITTRS_var> picked_;  // at the end, those that nobody uses go again
  bool picksSecondPlane_ = false;

  QOROwned<QORPathElementAgent> annotationAgent_;
  QOROwned<QORZEQTTRSAgent> geometryAgent_, planeAgent_;
  QOROwned<QORSktCheckAgent> canonicityAgent_, cylindersAgent_, spheresAgent_, threadsAgent_;
  QOROwned<QORDialogAgent> firstPlaneAgent_, secondPlaneAgent_;
  host::Panel<QORZEQWndCGCreation> panel_{*this};
};
