#pragma once

#include "QORZEQIdentitySet.h"
#include "QORZEQImpactedAnnotation.h"
#include "constructed/ConstructedGeometry.h"
#include "services/LeaderServices.h"
#include "ttrs/Builders.h"

// One RGE or TTRS of a repair, and what takes its place. A tree of them is applied from the leaves up.
class QORZEQTTRSConnection {
public:
  enum Kind {
    Kept,       // its new element is known already
    Leaf,       // the RGE of the picked element
    Group,      // a TTRS of the new elements of all its sub-connections
    Composite,  // the old TTRS, with those components exchanged that have changed
  };
  struct Context {
    QORITTRSBuilder& ttrsBuilder;
    QORIElementBuilder& elementBuilder;
    // Only these are reconnected. Where that fails, the record says so.
    QORZEQImpactedAnnotations& records;
    QORIZEQLinkServices::Arrival arrival;
    QORZEQIdentitySet reconnected = {};
  };

  // `given` is the new element of a kept one, and the picked element of a leaf.
  QORZEQTTRSConnection(Kind kind, QORBaseUnknown* oldElement, QORBaseUnknown* given = nullptr);

  void AddSubConnection(QORZEQTTRSConnection& connection) { subConnections_.push_back(&connection); }
  // Others go on using the old TTRS, so it keeps its link, and what is linked to it.
  void LeaveLinks() { movesLinks_ = false; }
  // Others beside it are such pieces of threads: a picked wall counts as that of the thread on it.
  void MeanThread(QORConstructionCode piece) { piece_ = piece; }
  // Once, however many parents it has.
  HRESULT ApplyTree(Context& context);

  QORBaseUnknown* GetNewElement() const { return new_; }
  // Nothing used the new element before this repair.
  bool HasMadeElement() const { return made_; }

private:
  HRESULT Apply(Context& context);
  HRESULT BuildLeaf(Context& context);
  QORListValQORBaseUnknown_var NewComponents() const;
  void MoveLinks(QORITTRS& from, QORITTRS& to) const;
  void ReconnectImpactedAnnotations(Context& context) const;

  Kind kind_;
  QORBaseUnknown_var old_;
  QORBaseUnknown_var picked_;
  QORBaseUnknown_var new_;
  std::vector<QORZEQTTRSConnection*> subConnections_;
  bool visited_;
  bool movesLinks_ = true;
  QORConstructionCode piece_ = QORNoConstruction;
  bool made_ = false;
};
