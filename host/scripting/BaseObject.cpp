/*
 * Answers the common questions about an automation object, its application, parent and name, from
 * the feature that Feature::Of finds for it. Without a feature, parent and name give E_FAIL.
 */
#include "scripting/BaseObject.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "model/Feature.h"

using host::Feature;

HRESULT QORGetScriptApplication(IUnknown** application) { return Give(application, QORApplicationFrame::GetFrame()); }

HRESULT QORBaseObject::get_Application(IUnknown** application) { return QORGetScriptApplication(application); }

HRESULT QORBaseObject::get_Parent(IUnknown** parent) {
  const Feature* feature = Feature::Of(this);
  return feature ? Give(parent, feature->Father()) : E_FAIL;
}

HRESULT QORBaseObject::get_Name(QORScriptString* name) {
  const Feature* feature = Feature::Of(this);
  return feature ? GiveValue(name, feature->DisplayName()) : E_FAIL;
}

HRESULT QORBaseObject::put_Name(const QORScriptString& name) {
  Feature* feature = Feature::Of(this);
  if (!feature) return E_FAIL;
  // Goes to the alias interface of the feature, not of this object, whose own SetAlias calls
  // put_Name and would lead back here.
  QORIAlias_var(feature)->SetAlias(name);
  return S_OK;
}

QORUnicodeString QORBaseObject::GetAlias() {
  // Stays empty when get_Name fails, so an object without a feature has to override get_Name to be
  // found by name.
  QORScriptString name;
  get_Name(&name);
  return name;
}

QOR_CLASS(QORBaseObject, QORBaseUnknown, QORIAlias)
