#pragma once

// A document of plain features, for tests of what lies below geometry and annotations.

#include "model/Feature.h"
#include "model/Journal.h"
#include "support/HostTest.h"

namespace things {

inline constexpr host::Attribute<int> N{"N"};
inline constexpr host::Attribute<int> Sum{"Sum"};  // N and the sum of what `Next` leads to
inline constexpr host::LinkKey Next{"Next"};
inline constexpr host::PartKey Piece{"Piece"};
inline constexpr host::ListKey Friends{"Friends"};
inline constexpr host::ChildrenKey Children{"Children"};

inline void AddUp(host::Feature& thing) {
  thing.Set(Sum, thing.Get(N) + (thing.Get(Next) ? thing.Get(Next)->Get(Sum) : 0));
}

inline const host::LateType Thing{
    {.name = "Thing", .keys = {&N, &Sum, &Next, &Piece, &Friends, &Children}, .update = AddUp}};

class ThingTest : public HostTest {
protected:
  ThingTest() {
    document.AddRoot(root);
    host::TheJournal().Forget();
    QORApplicationFrame::Open().GetLayout().Show(document);
  }

  host::Feature& Make(const host::LateType& type = Thing) {
    host::Feature& thing = host::Feature::Create(document, type);
    root.Append(Children, &thing);
    return thing;
  }

  QORDocument& document = QORDocument::Create("QORPart", "Things");
  host::Feature& root = host::Feature::Create(document, Thing);
  host::Journal& journal = host::TheJournal();
};

}  // namespace things
