/*
 * Fills in the steps of changing a view's support: picking, marking, building the replacement and
 * placing it.
 */
#pragma once

#include "workbench/ChangeViewSupportCmd.h"

// Gives an annotation view another support, orientation, kind and name.
class QORZEQViewAssocCmd : public QORV7KViewChangeViewSupportCmd {
public:
  using QORV7KViewChangeViewSupportCmd::QORV7KViewChangeViewSupportCmd;

  QORPathElementAgent* CreateSupportAgent() override;
  HRESULT MarkSupport(const QORBaseUnknown_var& element, bool marked) override;
  // On entry `view` is the view to replace, on success the new one; a failure leaves it untouched.
  HRESULT CreateViewOnSupport(QORBaseUnknown_var& view, const QORBaseUnknown_var& support, bool withTTRS,
                              QORV7KViewType type) override;
  HRESULT GetSupportTransformation(const QORPathElement* path, QORMathTransformation& transformation) override;
};
