#pragma once

#include "annotation/Set.h"
#include "model/CutAndPaste.h"

// The base of the extensions through which annotations are cut, copied, pasted and deleted. Its operations work on the
// annotation that it extends: in a paste, that is the copy.
class QORECutAndPastableAdapt : public ObjectCCP_EARLYSPEC {
public:
  int BoundaryRemove(QORBoundary& boundary) override;

protected:
  // The last step of a removal that was agreed on.
  virtual void PrepareRemoval() {}
  // The host deletes those that nothing uses once all is done.
  void AddTTRSToBoundary(QORBoundary& boundary);

private:
  static bool ConfirmDefaultAnnotationRemoval(QORBoundary& boundary);
  std::vector<QORBaseUnknown_var> Dependants();
  std::vector<QORBaseUnknown_var> ProjectedZoneElements();
};
