#pragma once

#include "QORZEQCmdDatumSymbolBase.h"
#include "QORZEQJournalingServices.h"
#include "annotation/Datum.h"

// Creates or edits a datum symbol that carries nothing but its label.
class QORZEQCmdDatumCreation : public QORZEQCmdDatumSymbolBase {
public:
  QORZEQCmdDatumCreation() : QORZEQCmdDatumCreation(QORZEQModeCreation) {}
  explicit QORZEQCmdDatumCreation(QORIZEQDatum* datum) : QORZEQCmdDatumCreation(QORZEQModeEdition) {
    Annotation = datum;
  }

  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  HRESULT GetProjectModFromSel(QORPathElement* path, int& mode, int flag) override;
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT CreatePanel() override;

private:
  explicit QORZEQCmdDatumCreation(QORZEQCmdModeUtilisation mode)
      : QORZEQCmdDatumSymbolBase("QORZEQCmdDatumCreation", "DatumFeature", mode) {}

  QORZEQJournalingServices journaling_;
};
