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
QOR_EXTENSION(QOREReportObjectZEQ,
              "QORZEQText QORZEQFlagNote QORZEQNoa QORZEQWeld QORZEQRoughness QORZEQNonSemanticDatum "
              "QORZEQNonSemanticTarget QORZEQNonSemanticGDT QORZEQNonSemanticDimension QORZEQDatum QORZEQTarget "
              "QORZEQReferenceFrame QORZEQToleranceWithoutDRF QORZEQToleranceWithDRF QORZEQDimension QORZEQBasicDim "
              "QORZEQCoordDim",
              QORIReportObject)
