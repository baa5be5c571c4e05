#include "QORZEQCopyRefusal.h"
#include "component/Registration.h"

// A node of the tree is itself neither copied nor deleted.
class QORECutAndPastableSubNode : public QORICutAndPastable, public QORZEQCopyRefusal {
public:
  QORECutAndPastableSubNode() : QORZEQCopyRefusal("QORZEQ.SubNodeCantBeCopyMessage") {}

  QORListOfQORString ListExtractFormats() override { return QORListOfQORString(); }
  int BoundaryExtract(QORBoundary&) override { return 1; }
  int Create(QORBaseUnknown_Associations&) override { return 0; }
  int Update(QORBaseUnknown_Associations&, Destinations) override { return 0; }
  int BoundaryRemove(QORBoundary&) override { return 0; }
};

QOR_EXTENSION(QORECutAndPastableSubNode, "QORZEQSubNode", QORICutAndPastable, QORICCPable)
