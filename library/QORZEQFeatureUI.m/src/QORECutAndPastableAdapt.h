#pragma once

#include "annotation/Set.h"
#include "command/Selection.h"
#include "model/CutAndPaste.h"

// The base of the extensions through which annotations are cut, copied, pasted and deleted. Its operations work on the
// annotation that it extends. In a paste that is the copy, and its source lies on the clipboard.
class QORECutAndPastableAdapt : public ObjectCCP_EARLYSPEC {
public:
  int BoundaryExtract(QORBoundary& boundary) override;
  int Create(QORBaseUnknown_Associations& map) override;
  int BoundaryRemove(QORBoundary& boundary) override;

protected:
  using Map = QORBaseUnknown_Associations;

  // Does with the copy what the clipboard says.
  void UpdateCopy(Map& map, Destinations destinations);
  // Ties the copy to its place, draws it there and puts it into the active set.
  virtual void Paste(Map&, Destinations, bool /*withGeometry*/) {}
  static void BuildSelectionFromList(Destinations destinations, QORSO& selection);

  bool SetTTRS(QORITTRS* ttrs);
  // All supports or none. False when one of them has no like in the document of the copy.
  bool ReplaceTTRSByCopies(const Map& map);
  // The TTRS's copy, else one on the same geometry, as far as the document of the copies has that.
  static QORITTRS_var ReuseWireframeTTRS(QORBaseUnknown* ttrs, const Map& map);
  // The items of the list become their copies; those without one leave it.
  void MapListToCopies(const char* attribute, const Map& map);

  // The set is made when there is none.
  QORIXOVSet_var GetActiveSet();
  // Empty when no set takes it.
  QORIXOVSet_var AppendToActiveSet();
  // Builds and shows what is in its set.
  HRESULT AttachToSet();

  // The last step of a removal that was agreed on.
  virtual void PrepareRemoval() {}
  // The host deletes those that nothing uses once all is done.
  void AddTTRSToBoundary(QORBoundary& boundary);

private:
  // The drawing of the source, by which the copy on the clipboard is drawn later.
  void KeepTemporaryLink(const Map& map);
  static bool ConfirmDefaultAnnotationRemoval(QORBoundary& boundary);
  std::vector<QORBaseUnknown_var> Dependants();
  std::vector<QORBaseUnknown_var> ProjectedZoneElements();
};
