#pragma once

#include "command/StateCommand.h"
#include "dialog/Windows.h"
#include "drafting/DimensionLook.h"

// Edits the text before or after the value of a dimension. A command that is running goes on afterwards.
class QORDrwDimTextCmd : public QORStateCommand {
public:
  QORDrwDimTextCmd(QORIDrwDimDimension* dimension, bool after);

  HRESULT BuildGraph() override;

private:
  void Write(const QORUnicodeString& text);

  const QORIDrwDimDimension_var dimension_;
  const std::size_t place_;
  QORIDrwDimTexts::Associated texts_;
  QOROwned<QORDlgDialog> dialog_;
};
