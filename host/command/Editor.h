#pragma once

#include <vector>

#include "command/Selection.h"
#include "model/Document.h"

class QORDiaNoEngine;

// The editor of one document. Late type "QORFrmEditor".
class QORFrmEditor : public virtual QORBaseUnknown {
public:
  static constexpr const char* SelectCommand = "Select";
  static constexpr const char* UIACTIVEOBJECT_CHANGECOMPLETED = "UIACTIVEOBJECT_CHANGECOMPLETED";

  explicit QORFrmEditor(QORDocument& document);
  // The editor of the active window, or null.
  static QORFrmEditor* GetCurrentEditor();
  static std::vector<QORFrmEditor*> All();

  QORDocument* GetDocument() const { return document_; }
  QORBaseUnknown* GetRootObject() const;
  QORCSO* GetCSO() { return &selection_; }
  QORHSO* GetHSO() { return &highlighted_; }
  QORISO* GetISO() { return &interactive_; }
  QORCallbackManager* GetCallbackManager() { return &callbacks_; }
  QORDiaNoEngine* GetNoEngine();

  // The object whose workshop is shown, and the object in work. At first both are the root.
  QORPathElement GetUIActiveObject() const { return uiActive_; }
  void SetUIActiveObject(const QORPathElement& path);
  QORPathElement GetActiveObject() const { return active_; }
  void SetActiveObject(const QORPathElement& path) { active_ = path; }
  // What was in work when the user turned to the present workshop, also by way of others. Null outside one.
  QORPathElement_var GetActiveBeforeWorkshop() const;

  // Name of a command class or of a header; it is started whenever the place stays free.
  QORString GetDefaultCommand() const { return defaultCommand_; }
  void SetDefaultCommand(const QORString& name) { defaultCommand_ = name; }
  QORString GetWorkshop() const { return workshop_; }
  void SetWorkshop(const QORString& name) { workshop_ = name; }

  // Lets go of what has vanished: selected and highlighted paths, the active object.
  void FollowModel();

private:
  QORDocument_var document_;
  QORCSO selection_;
  QORHSO highlighted_;
  QORISO interactive_;
  QORCallbackManager callbacks_;
  QORPathElement uiActive_;
  QORPathElement active_;
  QORPathElement beforeWorkshop_;
  QORString defaultCommand_ = SelectCommand;
  QORString workshop_;
};

QORFrmEditor* QORAfrGetEditorFromDocument(QORDocument* document);
