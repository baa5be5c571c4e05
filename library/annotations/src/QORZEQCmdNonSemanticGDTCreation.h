#pragma once

#include "QORZEQPanelCmd.h"
#include "annotation/Tolerance.h"
#include "drafting/FrameDialog.h"

// Creates or edits a tolerance frame that holds whatever is typed. While its dialog is open, a pick on another frame
// copies that one's content.
class QORZEQCmdNonSemanticGDTCreation : public QORZEQPanelCmd<QORZEQCmdCreationBaseForPropagationSel> {
public:
  QORZEQCmdNonSemanticGDTCreation() : QORZEQCmdNonSemanticGDTCreation(QORZEQModeCreation) {}
  explicit QORZEQCmdNonSemanticGDTCreation(QORIZEQGeometricTolerance* tolerance);

  HRESULT BuildGraph() override;

protected:
  HRESULT GetProjectModFromSel(QORPathElement* path, int& mode, int flag) override;
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT OverloadToolbar() override;
  HRESULT CreatePanel() override;
  bool ConfirmPanel() override;

private:
  explicit QORZEQCmdNonSemanticGDTCreation(QORZEQCmdModeUtilisation mode)
      : QORZEQPanelCmd("QORZEQCmdNonSemanticGDTCreation", "Tolerance", mode) {}
  bool IsAnotherFrame(QORPathElementAgent* agent);
  void CopyPickedFrame();

  QOROwned<QORPathElementAgent> frameAgent_;
  QORWeak<QORDftGDTDialog> dialog_;
};
