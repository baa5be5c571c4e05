#pragma once

#include "QORZEQTargetSettings.h"
#include "services/CreationSequence.h"

class QORDlgCheckButton;
class QORZEQDatumAndTargetWind;
class QORZEQDatumTargetWind;
class QORZEQTTRSAgent;

// Creates or edits a datum: its label, its direction, its targets, and the reference frames that come with a new one.
class QORZEQCmdDatumSimpleCreation : public QORZEQCmdCreationSequence {
public:
  // The datum mode of a group of surfaces that targets are to establish; all other datums have 0.
  static constexpr int ProfileDatum = 2;

  // From the advisor: on a TTRS, or on the annotation when there is one.
  QORZEQCmdDatumSimpleCreation(QORITTRS* support, QORBaseUnknown* attachment, const int* datumMode,
                               QORCommandMode commandMode);
  // The edition; the dialog opens at once.
  explicit QORZEQCmdDatumSimpleCreation(QORIZEQDatum* datum);
  ~QORZEQCmdDatumSimpleCreation() override;

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  HRESULT GetProjectModFromSel(QORPathElement* path, int& mode, int flag) override;
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  HRESULT CreateDimVisuWitDimUI(QORIXOVSet* set, QORIProduct* product, int type, int subtype,
                                QORIZEQ** dimension) override;
  HRESULT AnalyseZEQSelectedForOffset() override { return E_FAIL; }
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT OverloadToolbar() override;
  HRESULT CreatePanel() override;
  bool ConfirmPanel() override;

private:
  // A reference frame that an option of the dialog creates: of this datum and the ones before it.
  struct FrameOption {
    const char* agent;
    const char* setting;
    int datumCount;
    QORDlgCheckButton* button = nullptr;
    QORIZEQ_var frame = nullptr;
  };
  // What one pick has made. After its undo the target is gone, and the rest is what a redo makes it from.
  struct TargetPick {
    QORITTRS_var geometry;
    QORPickData where;
    QORIZEQ_var target = nullptr;
    std::optional<QORZEQTargetSettings> undone = std::nullopt;
  };

  static void AnchorAsSymbol(QORBaseUnknown* annotation);
  void RunOnNotify(const char* agent, QORCommand* sender, QORNotification* notification, std::function<void()> act);
  QORZEQTTRSAgent* AddPickAgent(QORDiaAction action);
  void GivePicksTo(QORZEQTTRSAgent* agent);

  void AddOption(FrameOption option);
  void FollowOption(FrameOption& option);
  void NameDatumsIn(const FrameOption& option);

  void AddDirectionAgents();
  void ActDirectionPlane();
  bool CheckDirectionPlane(QORITTRS* plane) const;

  // In QORZEQCmdDatumSimpleCreationTargets.cpp
  void AddTargetAgents();
  void ActAddTarget();
  void ActEditTarget();
  void ActRemoveTarget();
  void ActTargetGeometry();
  void UndoTargetGeometry();
  void RedoTargetGeometry();
  QORIZEQ_var CreateTarget();
  bool PlaceTarget(const TargetPick& pick);
  void DeleteTarget(QORBaseUnknown* target);
  void RememberTargetForm();
  void OpenTargetPanel(QORBaseUnknown* target);
  void OnTargetPanelClosed(QORCommand*, QORNotification* notification, void*);
  void CloseTargetPanel();

  int datumMode_ = 0;
  QORWeak<QORZEQDatumAndTargetWind> panel_;
  QOROwned<QORZEQDatumTargetWind> targetPanel_;
  QORZEQTTRSAgent* planeAgent_ = nullptr;
  QORZEQTTRSAgent* targetAgent_ = nullptr;
  std::vector<FrameOption> options_;

  QORIZEQ_var newTarget_;  // while its dialog is open; empty while that of an existing target is
  QORZEQTargetForm formOfNext_ = QORZEQPointForm;
  std::vector<TargetPick> picks_, undonePicks_;
};
