#include "QORZEQDeviationTabPageStatLawPub.h"

#include "component/Registration.h"

HRESULT QORZEQDeviationTabPageStatLawPub::GetLaw(QORIStatLawParam** law) {
  QORISpecObject_var chosen;
  return Chooser && SUCCEEDED(Chooser->GetLaw(chosen.Out())) ? Give(law, chosen) : E_FAIL;
}

QOR_CLASS(QORZEQDeviationTabPageStatLawPub, QORZEQDeviationTabPageStatLaw)
