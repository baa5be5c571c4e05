#include "QOREZEQPowerCopiedDimension.h"

#include "QORZEQDimensionSupports.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQLateTypes.h"
#include "QORZEQPasteError.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "dialog/Windows.h"
#include "model/Document.h"

QORIProduct_var QOREZEQPowerCopiedDimension::GetRootProduct(QORBaseUnknown* object) {
  return PrdGiveDocRootProduct(QORDocument::Of(object));
}

QOREZEQPowerCopiedDimension::Drawing QOREZEQPowerCopiedDimension::CompleteDimension(QORIZEQ* dimension,
                                                                                    QORITTRS* former) {
  QORZEQDimensionUIServices services;
  QORIZEQView_var view;
  bool created = false, activated = false;
  services.SearchConvenientView(dimension, view.Out(), &created, &activated, true);
  services.SetReferenceProductContext(GetRootProduct(dimension), nullptr);
  const QORITTRS_var measured = QORZEQDimensionSupports::MeantBy(former, QORZEQDistanceSubType);
  services.SetComesFromRoundSlot(CanonicityOf(measured) == QORCanonicityCylindricalTabSlot);
  QORIDftAnnotation_var drawing;
  const bool drawn = SUCCEEDED(services.CreateDraftingDimensionWithNewTTRSAndView(dimension, nullptr, drawing.Out())) &&
                     SUCCEEDED(QORIZEQDrawable_var(dimension)->SetRepresentation(drawing));
  services.RestoreActiveView();
  if (!drawn) return Drawing::None;
  return SUCCEEDED(QORZEQDimensionUIServices::CalculateZ(dimension)) ? Drawing::Sound : Drawing::OutOfPlane;
}

HRESULT QOREZEQPowerCopiedDimension::Complete(bool removeOnFailure) {
  if (completed_) return S_OK;
  const Drawing drawing = CompleteDimension(QORIZEQ_var(this));
  completed_ = drawing != Drawing::None;
  if (completed_) {
    QORShowNew(this);
  } else if (removeOnFailure) {
    QORZEQDimensionUIServices::DeleteDimension(this);
    QORDlgNotify::Show("QORZEQPasteError", QORDlgNfyWarning,
                       QORZEQPasteError(QORZEQPasteError::DimensionNotDrawn).GetNLSMessage(),
                       QORMsgCatalog::BuildMessage("QORCCPNotify", "Paste"));
  }
  return OkIf(drawing == Drawing::Sound);
}

HRESULT QOREZEQPowerCopiedDimension::SetCompleted(bool completed) {
  completed_ = completed;
  return S_OK;
}

QOR_EXTENSION(QOREZEQPowerCopiedDimension, QOR_DIMENSIONS, QORIZEQPowerCopiedDimension)
