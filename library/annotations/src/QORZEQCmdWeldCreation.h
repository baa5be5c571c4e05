#pragma once

#include "QORZEQPanelCmd.h"
#include "annotation/Note.h"

// Creates or edits a weld symbol. What an edition has changed is one undo step, however the command ends.
class QORZEQCmdWeldCreation : public QORZEQPanelCmd<QORZEQCmdCreationSequence> {
public:
  QORZEQCmdWeldCreation() : QORZEQCmdWeldCreation(QORZEQModeCreation) {}
  explicit QORZEQCmdWeldCreation(QORIZEQWeld* weld) : QORZEQCmdWeldCreation(QORZEQModeEdition) { Annotation = weld; }
  ~QORZEQCmdWeldCreation() override;

  HRESULT BuildGraph() override;

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT CreatePanel() override;

private:
  explicit QORZEQCmdWeldCreation(QORZEQCmdModeUtilisation mode)
      : QORZEQPanelCmd("QORZEQCmdWeldCreation", "WeldingSymbol", mode) {}

  int transaction_ = 0;
};
