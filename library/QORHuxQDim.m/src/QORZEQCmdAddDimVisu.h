#pragma once

#include "services/CreationBase.h"

// Shows the size of an annotation's support as a dimension at its leader. It has no graph yet, so nothing offers it.
class QORZEQCmdAddDimVisu : public QORZEQCmdCreationBase {
public:
  static constexpr bool IsBuilt = false;

  QORZEQCmdAddDimVisu(QORBaseUnknown* object, unsigned char flag, QORCommandMode mode);
  HRESULT BuildGraph() override { return E_NOTIMPL; }

protected:
  const QORBaseUnknown_var Object;
  const unsigned char Flag;
};
