#pragma once

#include "scripting/BaseObject.h"
#include "services/TTRSServices.h"

class QORZEQResolvedReference;

// A TTRS in the hands of a script. Adding to it puts a larger TTRS in its place; annotations on the former one stay.
class QORUserSurfaceImpl : public QORBaseObject, public QORIAUserSurface {
public:
  explicit QORUserSurfaceImpl(QORITTRS* ttrs) : ttrs_(ttrs) {}

  // Geometry as it was picked or combined, not what the host has derived from it.
  static bool IsUserSurface(QORITTRS* ttrs);
  // Empty for an object that is no user surface, and when its TTRS is gone.
  static QORITTRS_var TTRSOf(QORBaseUnknown* surface);
  // The TTRS of the components, in the product of `inProductOf`; empty when they make none.
  static QORITTRS_var Combine(QORITTRS* inProductOf, const std::vector<QORBaseUnknown_var>& components);
  // Hands out a new user surface; fails without a TTRS.
  static HRESULT Wrap(QORITTRS* ttrs, QORIAUserSurface** surface);

  HRESULT GetUserSurface(QORITTRS** ttrs) const { return Give(ttrs, ttrs_); }

  HRESULT get_Parent(IUnknown** part) override;
  HRESULT get_Name(QORScriptString* name) override;
  HRESULT put_Name(const QORScriptString& name) override;
  HRESULT AddReference(QORIAReference* reference) override;
  HRESULT AddReferenceInProduct(QORIAProduct* instance, QORIAReference* reference) override;
  HRESULT AddElement(IUnknown* element) override;

private:
  HRESULT AddGeometry(const QORZEQResolvedReference& reference, QORIProduct* shownBy);
  HRESULT ReplaceBy(const std::vector<QORBaseUnknown_var>& components);

  QORITTRS_var ttrs_;
  QORIZEQTTRSServices_var services_ = QORService<QORIZEQTTRSServices>();
};
