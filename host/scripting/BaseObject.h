#pragma once

#include "model/FeatureInterfaces.h"
#include "scripting/Automation.h"

// Base of automation objects. One that extends a feature has the name and the father of that feature. Any other answers
// QORIAlias with its `Name`, by which a collection finds it.
class QORBaseObject : public virtual QORIABase, public QORIAlias {
public:
  HRESULT get_Application(IUnknown** application) override;
  HRESULT get_Parent(IUnknown** parent) override;
  HRESULT get_Name(QORScriptString* name) override;
  HRESULT put_Name(const QORScriptString& name) override;
  // Only collections have items.
  HRESULT GetItem(const QORScriptString&, IUnknown**) override { return E_FAIL; }

  QORUnicodeString GetAlias() override;
  void SetAlias(const QORUnicodeString& name) override { put_Name(name); }
};

HRESULT QORGetScriptApplication(IUnknown** application);

// Base of collections, which are named after their interface.
template <class Collection>
class QORBaseCollection : public Collection {
public:
  HRESULT get_Application(IUnknown** application) override { return QORGetScriptApplication(application); }
  HRESULT get_Name(QORScriptString* name) override { return GiveValue(name, Collection::InterfaceName); }
};
