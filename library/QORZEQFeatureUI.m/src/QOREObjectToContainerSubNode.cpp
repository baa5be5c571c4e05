#include "annotation/SubNode.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "model/FeatureInterfaces.h"
#include "model/ObjectBehaviours.h"

// Whoever asks where a selected node of the tree lies is about to work on it, and gets what it groups instead.
class QOREObjectToContainerSubNode : public QORIObjectToContainer {
public:
  QORBaseUnknown_var GetContainer() override {
    if (QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor()) ReplaceByChildren(*editor->GetCSO());
    const QORISpecObject_var object = Ask(this, &QORIZEQSubNode::GetNodeObject);
    return object ? object->GetFeatContainer() : nullptr;
  }

private:
  void ReplaceByChildren(QORCSO& selection) {
    for (const QORPathElement_var& path : selection.Paths()) {
      if (!IsEqual(path->GetLeaf())) continue;
      for (QORBaseUnknown* child : ItemsOf(Ask(this, &QORIZEQSubNode::GetChildren))) {
        QORPathElement below = *path;
        below.AddChildElement(child);
        selection.AddElement(&below, 0);
      }
      return selection.RemoveElement(path, 0);
    }
  }
};

QOR_EXTENSION(QOREObjectToContainerSubNode, "QORZEQSubNode", QORIObjectToContainer)
