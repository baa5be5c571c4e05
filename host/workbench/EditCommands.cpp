// The commands of the Edit menu. Each works on the selection and ends at once.

#include "command/Command.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "component/Registration.h"
#include "dialog/Windows.h"
#include "geometry/ElementStore.h"
#include "model/Attempt.h"
#include "model/CutAndPaste.h"
#include "model/ObjectBehaviours.h"
#include "workbench/Deletion.h"

class QOREditCmd : public QORCommand {
public:
  int Activate(QORCommand*, QORNotification*) final {
    if (!GetEditor()) return 1;
    try {
      QORAttempt attempt;
      Run(*GetEditor()->GetCSO());
      attempt.KeepIf(S_OK);
    } catch (const QORError& error) {
      Tell(error.GetNLSMessage());
    }
    return 0;
  }

protected:
  static constexpr const char* Catalogue = "QORCCPNotify";

  explicit QOREditCmd(const char* action) : action_(action) {}
  // An error that it raises is shown, and leaves the documents as they were.
  virtual void Run(QORCSO& selection) = 0;

  void Tell(const QORUnicodeString& message) const {
    QORDlgNotify::Show(action_, QORDlgNfyWarning, message, QORMsgCatalog::BuildMessage(Catalogue, action_));
  }

  // A plane, line or point stands for its feature.
  static std::vector<QORBaseUnknown_var> ObjectsOf(const QORSO& selection) {
    using namespace host;
    std::vector<QORBaseUnknown_var> objects;
    for (const QORPathElement_var& path : selection.Paths()) {
      Feature* wire = Feature::Of(path->GetLeaf(), WireType);
      objects.emplace_back(wire ? MakerOf(wire) : path->GetLeaf());
    }
    if (objects.empty()) QORError::Raise(QORError("NothingSelected", Catalogue));
    return objects;
  }

private:
  const char* action_;
};
QOR_CLASS(QOREditCmd, QORCommand)

class QORDeleteCmd : public QOREditCmd {
public:
  QORDeleteCmd() : QOREditCmd("Delete") {}

private:
  void Run(QORCSO& selection) override {
    // Asked for its container, a node of the tree puts what it groups into the selection in its own place.
    for (const QORIObjectToContainer_var node : ObjectsOf(selection))
      if (node) node->GetContainer();
    std::vector<QORBaseUnknown_var> objects = ObjectsOf(selection);
    if (std::erase_if(objects, [](QORBaseUnknown* each) { return !Is<QORICutAndPastable>(each); }) > 0)
      Tell(QORMsgCatalog::BuildMessage(Catalogue, "CantBeDeleted"));
    host::DeleteTogether(std::move(objects));
  }
};
QOR_COMMAND(QORDeleteCmd, QOREditCmd)
