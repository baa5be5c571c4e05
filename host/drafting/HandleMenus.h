#pragma once

#include "dialog/MenuControls.h"
#include "drafting/Leader.h"

// Base of what fills the viewer's menu for a handle. It belongs to the handle's agent and hears its own items.
class QORHandleMenu : public QORCommand {
protected:
  // An item's title is a text of a catalogue, by default that of its name.
  struct Label {
    const char* catalogue;
    const char* name;
    const char* key = name;
  };

  QORHandleMenu(QORCommand* father, const char* name) : QORCommand(NotStarted(), father, name) {}

  QORDlgPushItem& AddItem(QORDialog& menu, const Label& label, std::function<void()> act, bool isSensitive = true);
  static QORDlgSubMenu& AddSubMenu(QORDialog& menu, const Label& label, bool isSensitive = true);
};

// Base of the menu on the handle of a leader point.
class QORExtAnnotMenuHandle : public QORHandleMenu {
public:
  static constexpr const char* Catalogue = "QORDrwAnnotMenuHandle";

  // `shared`: the agent serves a running command, which the commands that the menu starts must not end.
  QORExtAnnotMenuHandle(QORCommand* father, const char* name, QORIDrwAnnotationComponent* annotation,
                        QORIDrwLeader* leader, int pointIndex, bool shared);

  // What has changed becomes an undo step with the text of that key; in a running command it joins the command's.
  static void RegisterUndo(const char* key);

protected:
  // True when several annotations are selected.
  static bool IsNeeddedToDispatchOnCSO();
  // On all leaders of the element and their further ends; fails when it has none.
  static HRESULT ChangeLeaderSymbol(QORIDrwEltWithLeader* element, int symbol);

  const QORIDrwAnnotationComponent_var Annotation;
  const QORIDrwLeader_var Leader;
  int PointIndex;
  QORMathPoint2D HandlePosition;
  const QORCommandMode CommandMode;
};

// The sub-menu of the symbol at the bend of a leader, which says how far round the part the annotation applies.
class QORDbcAnchorSymbolSubMenu : public QORHandleMenu {
public:
  QORDbcAnchorSymbolSubMenu(QORCommand* father, QORDialog& menu, QORIDrwLeader* leader, QORBaseUnknown* annotation);
};
