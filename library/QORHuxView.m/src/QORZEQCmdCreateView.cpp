#include "QORZEQViewCreationBase.h"
#include "component/Registration.h"

namespace {

int KindOf(const QORString* argument) {
  if (argument && *argument == "SectionView") return QORZEQSectionView;
  if (argument && *argument == "SectionCut") return QORZEQSectionCutView;
  return QORZEQFrontView;
}

}  // namespace

// Makes a front view, a section view or a section cut, as its header says.
class QORZEQCmdCreateView : public QORZEQViewCreationBase {
public:
  explicit QORZEQCmdCreateView(const QORString* argument) : QORZEQViewCreationBase(KindOf(argument)) {}

  HRESULT BuildGraph() override {
    BuildCreationGraph(nullptr, Action(&QORZEQCmdCreateView::CreateView));
    return S_OK;
  }
};

QOR_COMMAND(QORZEQCmdCreateView, QORZEQViewCreationBase)
