/*
 * Creates dimension commands for callers that know just the interface. The methods pass their
 * arguments to one template, which allocates the command and reports whether that worked.
 */
#include "QORIZEQCommandServices.h"
#include "QORZEQDiameterDimCmd.h"
#include "component/Registration.h"

namespace {

template <class Command, class... Arguments>
HRESULT Build(QORCommand** command, Arguments&&... arguments) {
  // Checked first, since the new command is written straight through this pointer.
  if (!command) return E_FAIL;
  *command = new (std::nothrow) Command(std::forward<Arguments>(arguments)...);
  // The allocation doesn't throw: when memory runs out the caller gets a null command and a
  // failure code.
  return OkIf(*command);
}

}  // namespace

class QORZEQCommandServices : public QORIZEQCommandServices {
public:
  HRESULT CreateDimCmd(QORCommand** command, QORIZEQAdvDim* dimension, QORCommandMode commandMode) override {
    return Build<QORZEQDimCmd>(command, dimension, commandMode, false);
  }

  HRESULT CreateDiameterDimCmd(QORCommand** command, QORDrwDimMode* mode, const QORSO* selection,
                               const QORMathPoint* point, bool onPattern, QORZEQDimensionType type,
                               QORCommandMode commandMode) override {
    // The command takes the selection by reference, so a null one is refused before it is
    // dereferenced.
    if (!selection) return E_FAIL;
    return Build<QORZEQDiameterDimCmd>(command, mode, *selection, point, onPattern, type, commandMode, false);
  }
};
QOR_COMPONENT(QORZEQCommandServices, QORIZEQCommandServices)
