#pragma once

#include "dialog/Controls.h"
#include "dialog/Panel.h"
#include "drafting/DimensionLook.h"

// Edits the text before or after the value of a dimension. A command that is running goes on afterwards.
class QORDrwDimTextCmd : public QORStateCommand {
public:
  QORDrwDimTextCmd(QORIDrwDimDimension* dimension, bool after);

  HRESULT BuildGraph() override;

private:
  void Write();

  const QORIDrwDimDimension_var dimension_;
  const std::size_t place_;
  QORIDrwDimTexts::Associated texts_;
  host::Panel<QORDlgDialog> dialog_{*this, Action(&QORDrwDimTextCmd::Write)};
  QORDlgEditor* editor_ = nullptr;
};
