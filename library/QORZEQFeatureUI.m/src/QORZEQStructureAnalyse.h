#pragma once

#include <memory>

#include "model/FeatureInterfaces.h"
#include "model/StructureAnalyse.h"

// The base of the objects on which annotations depend. None of them lists parents.
class QORZEQStructureAnalyse : public QORIStructureAnalyse {
public:
  void GetParents(QORListValQORBaseUnknown_var&) override {}

protected:
  // The features that point at it and answer the interface, oldest first.
  template <class Interface>
  static QORListValQORBaseUnknown_var PointingAt(const QORISpecAttrAccess_var& object) {
    const std::unique_ptr<QORListValQORBaseUnknown_var> found(
        object ? object->ListPointingObjects(Interface::InterfaceId) : nullptr);
    return found ? *found : QORListValQORBaseUnknown_var();
  }
};
