#pragma once

#include "annotation/Lists.h"

// A node of the tree below a set, which groups the members of one family. It is no feature: it follows the set by
// itself. Late type "QORZEQSubNode".
QOR_HANDLE(QORIZEQSubNode)
class QORIZEQSubNode : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQSubNode, QORBaseUnknown, "B3F77E4D-697A-11D6-BE57-0002B33BD2CE")
  // "Views", "Captures", "Datums", "Tolerances", "Dimensions" or "Notes".
  virtual const char* GetName() = 0;
  // The set that the node belongs to.
  virtual HRESULT GetNodeObject(QORBaseUnknown** object) = 0;
  virtual HRESULT GetChildren(QORIZEQList** objects) = 0;
};

// Always the same objects for one set; none for anything else.
std::vector<QORIZEQSubNode_var> QORSubNodesOf(QORBaseUnknown* set);
