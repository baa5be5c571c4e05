#pragma once

#include <optional>

#include "drafting/Drawing.h"
#include "services/CreationBase.h"
#include "ttrs/PickData.h"

class QORIProduct;
class QORIZEQFactory;

// When the creation starts, or that it never does.
enum QORZEQCmdModeUtilisation {
  QORZEQModeCreation = 0,  // with the first pick
  QORZEQModeEdition = 1,
  QORZEQModeAdvisor = 2,    // by itself, on the objects that the caller hands over
  QORZEQModeDeviation = 6,  // with the first pick, of a point; without support, view and drawing
};

// The one sequence of all creations, from the first pick to the open dialog. It calls a hook for whatever differs from
// kind to kind.
//
// | step                                   | hook                        | when it fails              | undone by  |
// |----------------------------------------|-----------------------------|----------------------------|------------|
// | take the geometry or annotation picked | GetProjectModFromSel        | it is linked as a whole    |            |
// | find or make the set                   |                             | box, end                   | the end    |
// | make the annotation on its support     | CreateZEQ                   | end                        | the end    |
// | find or make the view, find the place: |                             | end                        | the end    |
// |   on geometry, with a stand-in         | CreateDimVisuWitDimUI       | it stands for itself       | this step  |
// |   on an annotation, below or beside it | AnalyseZEQSelectedForOffset | beside it                  |            |
// | draw, and attach the drawing           | CreateDftAnnot              | it stays without a drawing | the end    |
// | link leaders and position              |                             | the end tries again        | the end    |
// | apply the toolbar                      | OverloadToolbar             | nothing                    | the end    |
// | show it, open the dialog               | CreatePanel                 | end                        | the end    |
//
// A command that ends here is broken off, and like each one whose dialog is closed without OK it leaves nothing behind.
class QORZEQCmdCreationSequence : public QORZEQCmdCreationBase {
public:
  // With `flag` 1 the pick offers the wider choice of geometry that notes have.
  explicit QORZEQCmdCreationSequence(QORZEQCmdModeUtilisation mode,
                                     QORCommandMode commandMode = QORCommandModeExclusive, unsigned char flag = 0);

  HRESULT BuildGraph() override;
  // The new annotation will follow the edition of that restricted area, which may be null.
  void PutOnArea(QORBaseUnknown* area) { area_ = area; }
  // Pick data without a pick.
  void SetPointAndVector(const QORPickData& pick) { Picked = pick; }
  // The new annotation goes into the view of its companion, to be read with that.
  void GoWith(QORIZEQ* companion) { companion_ = companion; }

protected:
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
  // Complete and visible.
  virtual HRESULT CreatePanel() { return S_OK; }

  // The creation on `Support`, and on `AttachmentElement`. They return when the panel is open.
  bool DoAction(void* data = nullptr);
  bool DoActionWithZEQ(void* data = nullptr);

  // Where the user has clicked on geometry, the annotation stays in whichever view.
  static void StayWhereClicked(QORIZEQ* annotation, const QORPickData& pick);
  // For the edit constructors.
  void InsertTTRSInHSOForEditContext();
  void GenerateAnnotationAndUpdateVisu();
  // Moves the annotation into a view that contains its zone direction, found or made, unless it lies in one. Fails when
  // it has to go and can't.
  HRESULT TransfertAnnotToDirectionPlaneView();
  void CompleteAnnotation() override;

  const QORZEQCmdModeUtilisation Mode;
  QORIZEQ_var AttachmentElement;  // the annotation on which the new one stands
  std::optional<QORPickData> Picked;
  std::optional<QORMathPoint2D> AnchorPoint;
  bool OnPattern = false;  // the first member of the support gives view and anchor point
  bool NoLeader = false;   // it hangs on its target by a link, and the end links nothing

private:
  struct Spot;

  bool StartsWithPick() const { return Mode == QORZEQModeCreation || Mode == QORZEQModeDeviation; }
  void AddSelectionAgent();
  bool AcceptsPick(QORPathElementAgent* agent);
  bool CreateOnPick();
  bool CreateOnPoint();

  bool Create();
  bool Present(bool made);
  bool TakeSetOfTarget();
  bool MakeAnnotation();
  void LeaveSizeToAxis();
  QORPickData PickData() const;
  QORIZEQ_var StandInForSearch();
  std::optional<Spot> SpotOnGeometry();
  std::optional<Spot> SpotOnAnnotation();
  void PutOnDimension(Spot& spot);
  void PutOnDrawing(Spot& spot);
  bool Draw(Spot& spot);
  void FindPlace();
  void LinkWhatIsUnlinked(const QORMathPoint2D* end);

  unsigned char flag_;
  QORBaseUnknown_var area_;
  QORIZEQ_var companion_;
  bool creationTried_ = false;
  int pickedAnchor_ = QORAnchorDimensionLine;  // where on a dimension the pick lay
  int anchorOnAttachment_ = QORAnchorOwnPoint;
};

// A creation command for which several surfaces that are selected when it starts become one support.
class QORZEQCmdCreationBaseForPropagationSel : public QORZEQCmdCreationSequence {
public:
  using QORZEQCmdCreationSequence::QORZEQCmdCreationSequence;
  HRESULT BuildGraph() override;
};
