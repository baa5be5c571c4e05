#pragma once

// Deviations, correlated deviations and distances between two points. They have neither support nor drawing, and keep
// all values as they are given.

#include <vector>

#include "annotation/Annotation.h"
#include "geometry/Product.h"

QOR_HANDLE(QORIZEQDeviation)
class QORIZEQDeviation : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDeviation, QORBaseUnknown, "C17F1520-A3EF-11D3-A951-006094B99C4B")
};

QOR_HANDLE(QORIZEQDistancePtPt)
class QORIZEQDistancePtPt : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDistancePtPt, QORBaseUnknown, "20237AB2-0831-11D5-856E-00008656F176")
};

// One value, in millimetres, and one direction for each point; another number of them is refused. None at first.
QOR_HANDLE(QORIZEQDeviationCorrelated)
class QORIZEQDeviationCorrelated : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDeviationCorrelated, QORBaseUnknown, "F1392812-9F76-11D4-84FA-00008656F176")
  virtual HRESULT SetValues(const std::vector<double>& values) = 0;
  virtual HRESULT GetValues(std::vector<double>* values) = 0;
  virtual HRESULT SetDirections(const std::vector<QORMathVector>& directions) = 0;
  virtual HRESULT GetDirections(std::vector<QORMathVector>* directions) = 0;
};

// Deviations and distances.
QOR_HANDLE(QORIXOVAnnotationTas)
class QORIXOVAnnotationTas : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIXOVAnnotationTas, QORBaseUnknown)
  virtual HRESULT SetDirection(const QORMathVector& direction) = 0;
  virtual HRESULT GetDirection(QORMathVector* direction) = 0;
};

// All but distances.
QOR_HANDLE(QORIZEQDeviationType)
class QORIZEQDeviationType : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDeviationType, QORBaseUnknown, "090DD83F-0E5D-42FF-8BF0-CADE467359CE")
  enum Type { Global = 0, Local = 1, NotChosen = 2 };

  virtual HRESULT SetType(int type) = 0;
  virtual HRESULT GetType(int* type) = 0;
};

// Places count from 0. A point that was deleted keeps its place and its connector, and has no element.
QOR_HANDLE(QORIZEQPointList)
class QORIZEQPointList : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPointList, QORBaseUnknown, "9A49B0D2-5E30-11D5-858C-00008656F176")
  static constexpr int AtEnd = -1;

  virtual HRESULT AddConnector(QORIConnector* connector, int position) = 0;
  virtual HRESULT ReplaceConnector(int index, QORIConnector* connector) = 0;
  virtual int GetCount() = 0;
  virtual HRESULT GetConnector(int index, QORIConnector** connector) = 0;
  virtual HRESULT GetLinkedElement(int index, QORBaseUnknown** element) = 0;
};

// The reference frame in which it is measured.
QOR_HANDLE(QORIZEQPositioningSystem)
class QORIZEQPositioningSystem : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQPositioningSystem, QORBaseUnknown, "F1392813-9F76-11D4-84FA-00008656F176")
  virtual HRESULT SetPositioningSystem(QORISpecObject* frame) = 0;
  virtual HRESULT GetPositioningSystem(QORISpecObject** frame) = 0;
};

// The law becomes the annotation's own, and the one before is deleted. That of another annotation is refused.
QOR_HANDLE(QORIZEQStatisticalLaw)
class QORIZEQStatisticalLaw : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQStatisticalLaw, QORBaseUnknown, "5A3F8C8B-FF1D-11D3-948F-0004AC96129F")
  virtual HRESULT SetLaw(QORISpecObject* law) = 0;
  virtual HRESULT GetLaw(QORISpecObject** law) = 0;
};

// Answered by sets.
QOR_HANDLE(QORITasAnnotFactory)
class QORITasAnnotFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITasAnnotFactory, QORBaseUnknown)
  virtual HRESULT CreateDeviation(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateDeviationCorrelated(QORIZEQ** annotation) = 0;
  virtual HRESULT CreateDistancePtPt(QORIZEQ** annotation) = 0;
};

// Answered by documents.
QOR_HANDLE(QORIZEQDocumentRoot)
class QORIZEQDocumentRoot : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQDocumentRoot, QORBaseUnknown, "5E386D4D-4349-11D3-A92D-006094B99C4B")
  // The object answers QORIStatLawFactory.
  virtual HRESULT GetLawFactoryObject(QORBaseUnknown** object) = 0;
};
