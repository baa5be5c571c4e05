#pragma once

#include "QORZEQCmdDatumSymbolBase.h"
#include "annotation/Datum.h"

// Creates or edits the symbol of a datum target that belongs to no datum.
class QORZEQCmdTargetCreation : public QORZEQCmdDatumSymbolBase {
public:
  QORZEQCmdTargetCreation() : QORZEQCmdTargetCreation(QORZEQModeCreation) {}
  explicit QORZEQCmdTargetCreation(QORIZEQDatumTarget* target) : QORZEQCmdTargetCreation(QORZEQModeEdition) {
    Annotation = target;
  }

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT CreatePanel() override;

private:
  explicit QORZEQCmdTargetCreation(QORZEQCmdModeUtilisation mode)
      : QORZEQCmdDatumSymbolBase("QORZEQCmdTargetCreation", "DatumTarget", mode) {}
};
