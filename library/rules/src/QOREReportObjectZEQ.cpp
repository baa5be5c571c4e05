#include "QORZEQLateTypes.h"
#include "component/Registration.h"
#include "knowledge/Rules.h"

// An annotation as a report shows it: a tuple of one.
class QOREReportObjectZEQ : public QORIReportObject {
public:
  int GetValidity() override { return 3; }
  QORUnicodeString GetFromCheck() override { return "QOREReportObjectZEQ::GetFromCheck"; }
  QORISpecObject_var GetObjectFromTuple(int) override { return this; }
  int TupleSize() override { return 1; }
};
// A reference frame isn't drawn, but rules check it.
QOR_EXTENSION(QOREReportObjectZEQ, QOR_LABELS " " QOR_DIMENSIONS " QORZEQReferenceFrame", QORIReportObject)
