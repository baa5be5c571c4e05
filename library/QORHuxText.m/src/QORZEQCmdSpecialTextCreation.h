#pragma once

#include "QORZEQEditorUIServices.h"
#include "services/CreationSequence.h"

// Draws the text that counts the members of a pattern, such as "4x". It has no dialog and ends by itself.
class QORZEQCmdSpecialTextCreation : public QORZEQCmdCreationBaseForPropagationSel {
public:
  // The text exists already, without a drawing; for null one is made.
  QORZEQCmdSpecialTextCreation(QORBaseUnknown* pattern, QORIZEQ* specialText, QORCommandMode commandMode);

  int Cancel(QORCommand* from, QORNotification* notification) override;

protected:
  HRESULT GetStyleType(QORListValQORUnicodeString& names) override;
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT CreatePanel() override;

private:
  // Empty for what is no pattern.
  QORUnicodeString CountText() const;

  const QORIZEQ_var specialText_;
  const QORZEQEditorUIServices::Reference services_;
};
