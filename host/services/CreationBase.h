#pragma once

#include <optional>

#include "annotation/Annotation.h"
#include "command/StateCommand.h"
#include "ttrs/PickData.h"

// The services are only named here: a command includes those that it calls.
QOR_HANDLE(QORIXOVSet)
QOR_HANDLE(QORIXOVSetAccess)
QOR_HANDLE(QORIZEQContextServices)
QOR_HANDLE(QORIZEQLeaderServices)
QOR_HANDLE(QORIZEQLinkServices)
QOR_HANDLE(QORIZEQPlacement)
QOR_HANDLE(QORIZEQTTRSServices)
class QORDlgDialog;
class QORIProduct;
class QORIZEQFactory;

// When the creation starts, or that it never does.
enum QORZEQCmdModeUtilisation {
  QORZEQModeCreation = 0,  // with the first pick
  QORZEQModeEdition = 1,
  QORZEQModeAdvisor = 2,  // by itself, on the objects that the caller hands over
  QORZEQModeCreationToo = 3,
  QORZEQModeAddLeader = 4,
  QORZEQModeAddDimensionDisplay = 5,
  QORZEQModeDeviation = 6,  // with the first pick, of a point; without support, view and drawing
};

// Base of the commands that create or edit an annotation. It runs the one sequence of all creations and calls a hook
// for whatever differs from kind to kind.
class QORZEQCmdCreationBase : public QORStateCommand {
public:
  // With `flag` 1 the pick offers the wider choice of geometry that notes have.
  explicit QORZEQCmdCreationBase(QORZEQCmdModeUtilisation mode, QORCommandMode commandMode = QORCommandModeExclusive,
                                 unsigned char flag = 0);
  ~QORZEQCmdCreationBase() override;

  HRESULT BuildGraph() override;
  int Activate(QORCommand* from, QORNotification* notification) override;
  // Decides about undo, links and update. It leaves panel, annotation and services alone.
  int Cancel(QORCommand* from, QORNotification* notification) override;
  // Pick data without a pick.
  void SetPointAndVector(const QORPickData& pick) { Picked = pick; }
  // Turns the first like the second and puts it below that, left edge under left edge.
  static HRESULT PositionAnnotToAnnot(QORIDrwAnnotationComponent* moved, QORIDrwAnnotationComponent* reference,
                                      double gap);
  // From the product shown into the object's document. That is the one in work, but the pick may have met it in
  // another instance than the one in work.
  static QORMathTransformation IntoDocumentOf(QORBaseUnknown* object, const QORPathElement& picked);

protected:
  // The hooks, in the order of a creation.
  virtual HRESULT GetStyleType(QORListValQORUnicodeString& names);
  virtual HRESULT GetProjectModFromSel(QORPathElement* path, int& mode, int flag);
  // The set exists; no view is chosen yet. The result has one reference.
  virtual QORIZEQ* CreateZEQ(QORIZEQFactory* factory);
  // The dimension made here stands for the annotation in the search for a view, and is deleted right after.
  virtual HRESULT CreateDimVisuWitDimUI(QORIXOVSet* set, QORIProduct* product, int type, int subtype,
                                        QORIZEQ** dimension);
  // S_OK: the new annotation goes below the dimension that was picked.
  virtual HRESULT AnalyseZEQSelectedForOffset() { return S_OK; }
  // The annotation has its TTRS but no drawing. A change of `anchor` moves the place that the leader is linked to.
  virtual QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                            QORMathPoint2D& placement);
  // Drawn and linked; overrides what the toolbar has just written.
  virtual HRESULT OverloadToolbar() { return S_OK; }
  // Complete and visible. A failure ends the command and nothing stays.
  virtual bool ActShowPanel(void*) { return SUCCEEDED(CreatePanel()); }
  virtual HRESULT CreatePanel() { return S_OK; }
  // The base never calls it: the derived command's destructor does.
  virtual HRESULT DeletePanel() { return S_OK; }
  virtual QORBaseUnknown_var GetFeatureToUpdate() { return Annotation; }
  virtual QORIXOVSet_var GetSetOfFeatureToUpdate();

  // The creation on `Support`, and on `AttachmentElement`. They return when the panel is open.
  bool DoAction(void* data = nullptr);
  bool DoActionWithZEQ(void* data = nullptr);
  // Their step that finds or makes `Set`. It tells the user when there can be none.
  bool TakeSet();

  // Adds the agent "AgentPanel", whose valuation ends the command, to the main state.
  QORDialogAgent* AddPanelAgent();
  // The dialog becomes the command's; each way of closing it reaches `OnPanelClosed`.
  void WatchPanel(QORDlgDialog& dialog);
  virtual void OnPanelClosed(QORCommand* dialog, QORNotification* notification, void* data);
  // Ends the command through "AgentPanel", also when the graph is built only later.
  void ClosePanel(bool withoutOK);
  // A click on nothing ends the command. Flag 0 enables that in the add-leader mode only.
  void EnableExitByClickInEmptySpace(QORDialogState* state, int flag);

  void InsertTTRSInHSOForEditContext();
  void GenerateAnnotationAndUpdateVisu();
  void UpdateManagement();
  // Moves the annotation into a view that contains its zone direction, found or made, unless it lies in one. Fails when
  // it has to go and can't.
  HRESULT TransfertAnnotToDirectionPlaneView();
  // A position below the dimension in `AttachmentElement`.
  HRESULT OffsetZEQSelectedDim(QORMathPoint2D& position);

  // Filters on the agent's candidate.
  int FilterUIActiveObject(QORPathElementAgent* agent);
  int FilterModifiable(QORPathElementAgent* agent);
  int FilterDefAnnotAuto(QORPathElementAgent* agent);
  int FilterSameZEQSet(QORPathElementAgent* agent);

  const QORZEQCmdModeUtilisation Mode;
  QORDialogState* MainState = nullptr;
  QOROwned<QORPathElementAgent> SelectionAgent;
  QOROwned<QORPathElementAgent> SecondAgent;
  QOROwned<QORDialogAgent> PanelAgent;
  QORDialogTransition* ExitTransition = nullptr;
  QOROwned<QORIndicationAgent> PositionAgent;

  QORIZEQ_var Annotation;
  QORITTRS_var Support;
  QORIZEQ_var AttachmentElement;  // the annotation on which the new one stands
  QORIXOVSet_var Set;
  int SetCreated = 0;
  std::optional<QORPickData> Picked;
  std::optional<QORMathPoint2D> AnchorPoint;
  bool ClosedWithoutOK = false;
  bool OnPattern = false;    // the first member of the support gives view and anchor point
  bool NoLeader = false;     // it hangs on its target by a link, and the end links nothing
  bool ForceLeader = false;  // it draws a leader in spite of an `AttachmentElement`
  QORCommand* ManipAgent = nullptr;
  QORIZEQAssociativeVisu_var AssociativeVisu;  // closed at the end when it is still held

  // Any of them may be missing.
  const QORIZEQTTRSServices_var TTRSServices;
  const QORIZEQPlacement_var AnnotationServices;
  const QORIZEQContextServices_var EditorServices;
  const QORIZEQLeaderServices_var LeaderService;
  const QORIZEQLinkServices_var LinkService;
  const QORIXOVSetAccess_var SetService;
  // From the product shown into the part in work.

private:
  struct Spot;

  bool StartsWithPick() const {
    return Mode == QORZEQModeCreation || Mode == QORZEQModeCreationToo || Mode == QORZEQModeDeviation;
  }
  void AddSelectionAgent();
  bool AcceptsPick(QORPathElementAgent* agent);
  bool CreateOnPick();
  bool CreateOnPoint();

  bool Create();
  bool Present(bool made);
  bool MakeAnnotation();
  QORPickData PickData() const;
  QORIZEQ_var StandInForSearch();
  std::optional<Spot> SpotOnGeometry();
  std::optional<Spot> SpotOnAnnotation();
  bool Draw(Spot& spot);
  int AnchorOnAttachment() const;
  void LinkWhatIsUnlinked(const QORMathPoint2D* end);

  unsigned char flag_;
  bool creationTried_ = false;
  bool closedBeforeGraph_ = false;
  std::optional<int> pickedAnchor_;  // where on a dimension the pick lay
  std::vector<QORITTRS_var> highlighted_;
};

// The same, but several surfaces that are selected when the command starts become one support.
class QORZEQCmdCreationBaseForPropagationSel : public QORZEQCmdCreationBase {
public:
  using QORZEQCmdCreationBase::QORZEQCmdCreationBase;
  HRESULT BuildGraph() override;
};
