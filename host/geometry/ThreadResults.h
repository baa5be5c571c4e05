#pragma once

// A thread is a feature, or a technological result that the faces of a hole or shaft carry.

#include <vector>

#include "geometry/Geometry.h"
#include "geometry/Product.h"

QOR_HANDLE(QORPathElement)

QOR_HANDLE(QORIPrtTechResThread)
class QORIPrtTechResThread : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrtTechResThread, QORBaseUnknown)
  enum Type { External = 0, Internal = 1 };

  virtual HRESULT GetThreadType(int* type) = 0;
  // In millimetres.
  virtual HRESULT GetPitch(double* pitch) = 0;
  virtual HRESULT GetStandardName(QORUnicodeString& name) = 0;
};

// A feature that carries results, and its faces that do.
QOR_MARKER(QORITerTechRes)

QOR_HANDLE(QORITerTechnoResultServices)
class QORITerTechnoResultServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITerTechnoResultServices, QORBaseUnknown)
  // Appends those of the face at the end of the path; fails when it has none.
  virtual HRESULT ListResults(const QORPathElement& path, QORListValQORBaseUnknown_var& results) = 0;
  // The walls that carry a result, a thread, or the thread of a hole or shaft: its own first, then its copies in
  // patterns. The context chooses the instance.
  virtual std::vector<QORPathElement_var> GetGeometry(QORBaseUnknown* thread, const QORPathElement* context) = 0;
};

// Empty when the component is missing.
QORITerTechnoResultServices_var QORCreateQORITerTechnoResultServices();

QOR_HANDLE(QORIPrtThreadAnalysisServices)
class QORIPrtThreadAnalysisServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIPrtThreadAnalysisServices, QORBaseUnknown)
  static constexpr const char* ComponentName = "QOREPrtThreadAnalysisServices";
  // Appends every thread of the part once: as its hole or shaft, or as a result.
  virtual HRESULT GetThreads(QORIPrtPart* part, QORListValQORBaseUnknown_var& threads) = 0;
};
