#pragma once

#include "QORZEQInstanciateSchemaWindow.h"
#include "dialog/Panel.h"
#include "ttrs/PickData.h"
#include "ttrs/RGE.h"

// Applies a tolerancing schema to the user feature of a TTRS. On a pattern it goes to the first member, and a text
// counts them all.
class QORZEQCmdInstanciateSchema : public QORStateCommand {
public:
  // Without a TTRS it ends at once.
  explicit QORZEQCmdInstanciateSchema(QORITTRS* ttrs = nullptr, bool onPattern = false);

  // Where the text of the pattern points.
  void SetPatternPosition(const QORPickData& position) { patternPosition_ = position; }

  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

private:
  bool PrepareInstantiation();
  void ActInstantiate();

  const QORITTRS_var ttrs_;
  const bool onPattern_;
  const QORIZEQUdfSchemaServices_var services_;
  std::optional<QORPickData> patternPosition_;
  QORIRGE_var rge_;
  QORISpecObject_var feature_;
  host::Panel<QORZEQInstanciateSchemaWindow> window_{*this, Action(&QORZEQCmdInstanciateSchema::ActInstantiate)};
  bool isApplied_ = false;
};
