#pragma once

#include "command/OtherDocument.h"
#include "geometry/Product.h"

// Picks, in the window of another document, a set to import into a part.
class QORHuxImportAnnotSetOtherDocAgent : public QOROtherDocumentAgent {
public:
  explicit QORHuxImportAnnotSetOtherDocAgent(QORIPrtPart* part);
  QORIPrtPart* GetPart() const { return part_; }

private:
  QORIPrtPart_var part_;
};
