#pragma once

#include "QORZEQPanelCmd.h"
#include "annotation/Note.h"

// Creates a roughness symbol that stands on its surface and turns with it, or edits one.
class QORZEQCmdRoughnessCreation : public QORZEQPanelCmd<QORZEQCmdCreationBaseForPropagationSel> {
public:
  // From a header. With any option the symbol stands where a text would, off the surface.
  explicit QORZEQCmdRoughnessCreation(const QORString* option);
  // From the advisor: on a TTRS, or on the annotation when there is one.
  QORZEQCmdRoughnessCreation(QORITTRS* support, QORBaseUnknown* attachment, unsigned char atPlacement,
                             QORCommandMode commandMode);
  // The edition. A symbol of an earlier document gets its current form first.
  explicit QORZEQCmdRoughnessCreation(QORIZEQRoughness* roughness);

  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT OverloadToolbar() override;
  HRESULT CreatePanel() override;
  void CompleteAnnotation() override;

private:
  QORZEQCmdRoughnessCreation(QORZEQCmdModeUtilisation mode, QORCommandMode commandMode, bool atPlacement);
  void OnTextInput(QORCommand*, QORNotification*, void*);

  const bool atPlacement_;
  QORIZEQAssociativeVisu_var links_;  // open for as long as the dialog is
};
