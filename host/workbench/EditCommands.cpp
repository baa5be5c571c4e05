// The commands of the Edit menu. Each works on the selection and ends at once.

#include <optional>
#include <set>

#include "command/Command.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "component/Errors.h"
#include "component/Registration.h"
#include "dialog/Windows.h"
#include "geometry/ElementStore.h"
#include "model/Attempt.h"
#include "model/CutAndPaste.h"
#include "model/ObjectBehaviours.h"
#include "services/SetAccess.h"
#include "workbench/Clipboard.h"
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
  static constexpr const char* Catalogue = host::Clipboard::Catalogue;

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

  // Answers what was copied. The user is told once of each reason for which something is left out.
  std::vector<QORBaseUnknown_var> CopyToClipboard(const QORSO& selection) const {
    std::vector<QORBaseUnknown_var> objects;
    std::set<QORUnicodeString> told;
    for (QORBaseUnknown* object : ObjectsOf(selection)) {
      const std::optional<QORUnicodeString> refusal = RefusalToBeCopied(object);
      if (!refusal) objects.emplace_back(object);
      if (refusal && told.insert(*refusal).second) Tell(*refusal);
    }
    if (!objects.empty()) host::TheClipboard().Copy(objects);
    return objects;
  }

private:
  static std::optional<QORUnicodeString> RefusalToBeCopied(QORBaseUnknown* object) {
    int allowed = 1;
    QORUnicodeString message;
    if (const QORICCPable_var asked = object) asked->IsCopyable(allowed, message);
    if (!allowed) return message;
    const QORICutAndPastable_var copyable = object;
    if (copyable && copyable->ListExtractFormats().Size() > 0) return std::nullopt;
    return QORMsgCatalog::BuildMessage(Catalogue, "CantBeCopied");
  }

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

class QORCopyCmd : public QOREditCmd {
public:
  QORCopyCmd() : QOREditCmd("Copy") {}

private:
  void Run(QORCSO& selection) override {
    const QORCCP_Actor actor(QORCCP_Actor::Copy);
    CopyToClipboard(selection);
  }
};
QOR_COMMAND(QORCopyCmd, QOREditCmd)

// The clipboard needs nothing of the originals, so they go as in a deletion. Only their exact dimensions stay.
class QORCutCmd : public QOREditCmd {
public:
  QORCutCmd() : QOREditCmd("Cut") {}

private:
  void Run(QORCSO& selection) override {
    const QORCCP_Actor actor(QORCCP_Actor::Cut);
    host::DeleteTogether(CopyToClipboard(selection));
  }
};
QOR_COMMAND(QORCutCmd, QOREditCmd)

// Into the part or product in work, onto what is selected.
class QORPasteCmd : public QOREditCmd {
public:
  QORPasteCmd() : QOREditCmd("Paste") {}

private:
  void Run(QORCSO& selection) override {
    QORDocument* target = QORDocument::Of(Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentProduct));
    if (!target) QORError::Raise(QORError("NothingInWork", Catalogue));
    const std::vector<QORPathElement_var> paths = selection.Paths();
    const QORListValQORBaseUnknown_var destinations(paths.begin(), paths.end());
    const QORUnicodeString report = host::TheClipboard().Paste(*target, paths.empty() ? nullptr : &destinations);
    if (!report.IsEmpty()) Tell(report);
  }
};
QOR_COMMAND(QORPasteCmd, QOREditCmd)
