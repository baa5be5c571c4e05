#pragma once

#include "QORZEQPanelCmd.h"
#include "annotation/Note.h"

// Puts an instance of a note with attributes from a catalogue on the picked geometry.
class QORZEQCmdNoaInstantiation : public QORZEQPanelCmd<QORZEQCmdCreationSequence> {
public:
  // Without a reference there is nothing to do, and the command ends at once.
  explicit QORZEQCmdNoaInstantiation(QORIZEQNoa* reference = nullptr);

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override;
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override;
  HRESULT OverloadToolbar() override;
  HRESULT CreatePanel() override;

private:
  const QORIZEQNoa_var reference_;
};
