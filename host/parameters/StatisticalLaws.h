#pragma once

// Statistical laws. Their lengths are millimetres.

#include "component/Lists.h"

enum QORStatLawType {
  QORStatLawNormal = 0,       // Mean, StandardDeviation
  QORStatLawConstant = 1,     // Constant
  QORStatLawPearson = 3,      // Nu
  QORStatLawUniform = 7,      // MinLimit, MaxLimit
  QORStatLawSnedecor = 9,     // DOF_m, DOF_n
  QORStatLawSample = 11,      // SampleFile, VariableCount; the file is never read
  QORStatLawPoisson = 12,     // Lambda
  QORStatLawPercentage = 13,  // only older data hold it
};

// A law keeps whatever it is given, by name. Reading fails for what was never set.
QOR_HANDLE(QORIStatLawParam)
class QORIStatLawParam : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIStatLawParam, QORBaseUnknown)
  virtual HRESULT GetLawType(int* type) = 0;
  virtual HRESULT SetParameter(const QORUnicodeString& name, double number) = 0;
  virtual HRESULT SetParameter(const QORUnicodeString& name, const QORUnicodeString& text) = 0;
  virtual HRESULT GetParameter(const QORUnicodeString& name, double* number) = 0;
  virtual HRESULT GetParameter(const QORUnicodeString& name, QORUnicodeString* text) = 0;
};

// Reading fails where the law has no such thing.
QOR_HANDLE(QORIStatValues)
class QORIStatValues : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIStatValues, QORBaseUnknown)
  virtual HRESULT GetMean(double* mean) = 0;
  virtual HRESULT GetStandardDeviation(double* deviation) = 0;
};

// Answered by the container of a document. A law that no annotation comes to use is removed by whoever made it.
QOR_HANDLE(QORIStatLawFactory)
class QORIStatLawFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIStatLawFactory, QORBaseUnknown)
  // Name and type must belong together.
  virtual HRESULT CreateLaw(const QORUnicodeString& name, int type, QORIStatLawParam** law) = 0;
};
