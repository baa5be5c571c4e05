/*
 * Remembers, once per session, the command set put in force last, and hands it out only while the
 * editor it was put in force for is the current one.
 */
#include "command/CommandSet.h"

#include "component/Session.h"

namespace {

struct LatestCommandSet {
  QORWeak<QORStackableCommandSet> set;
};

}  // namespace

const QORStackableCommandSet* QORStackableCommandSet::InForce() {
  const QORStackableCommandSet* set = host::InSession<LatestCommandSet>().set;
  return set && set->editor_ && set->editor_ == QORFrmEditor::GetCurrentEditor() ? set : nullptr;
}

void QORStackableCommandSet::PutInForce(QORFrmEditor* editor) {
  editor_ = editor;
  host::InSession<LatestCommandSet>().set = this;
}
