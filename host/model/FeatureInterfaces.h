#pragma once

// What every feature, container and document answers.

#include <functional>
#include <variant>

#include "component/Lists.h"

namespace host {
struct Key;
}
using QORISpecAttrKey = const host::Key;

QOR_HANDLE(QORDocument)
QOR_HANDLE(QORISpecObject)
using QORListValQORISpecObject_var = QORList<QORISpecObject_var>;

// Handed to every update; empty means the whole feature.
QOR_HANDLE(QORIDomain)
class QORIDomain : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDomain, QORBaseUnknown)
};

QOR_HANDLE(QORISpecUpdate)
class QORISpecUpdate : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORISpecUpdate, QORBaseUnknown)
  // 0 makes the next update work; 1 takes the present state as updated.
  virtual void SetUpToDate(int state) = 0;
  // May raise QORError.
  virtual HRESULT Update(const QORIDomain_var& domain = {}) = 0;
};

class QORISpecObject : public QORISpecUpdate {
  QOR_INTERFACE(QORISpecObject, QORISpecUpdate)
  // With one reference, or null.
  virtual QORISpecObject* GetFather() = 0;
  virtual QORBaseUnknown_var GetFeatContainer() = 0;
  // The feature has changed: what follows it is placed anew.
  virtual void Refresh() = 0;
  virtual QORUnicodeString GetName() = 0;
  virtual QORUnicodeString GetDisplayName() = 0;
  virtual void SetDisplayName(const QORUnicodeString& name) = 0;
};

// Attributes by name. Item 0 is the single value; items of a list count from 1.
QOR_HANDLE(QORISpecAttrAccess)
class QORISpecAttrAccess : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORISpecAttrAccess, QORBaseUnknown)
  // Null when the feature doesn't declare it. All other operations take null as an attribute that isn't there.
  virtual QORISpecAttrKey* GetAttributeKey(const QORUnicodeString& name) = 0;
  // 1 when declared here, empty or not.
  virtual int TestAttribute(QORISpecAttrKey* key) = 0;
  virtual unsigned char GetBoolean(QORISpecAttrKey* key) = 0;
  virtual void SetBoolean(QORISpecAttrKey* key, unsigned char value) = 0;
  virtual int GetInteger(QORISpecAttrKey* key) = 0;
  virtual void SetInteger(QORISpecAttrKey* key, int value) = 0;
  virtual QORUnicodeString GetString(QORISpecAttrKey* key) = 0;
  virtual void SetString(QORISpecAttrKey* key, const QORUnicodeString& value) = 0;
  virtual QORISpecObject_var GetSpecObject(QORISpecAttrKey* key, int item = 0) = 0;
  virtual HRESULT SetSpecObject(QORISpecAttrKey* key, const QORBaseUnknown_var& value, int item = 0) = 0;
  virtual HRESULT AddToList(QORISpecAttrKey* key, const QORBaseUnknown_var& value) = 0;
  virtual HRESULT Reset(QORISpecAttrKey* key) = 0;
  virtual int GetListSize(QORISpecAttrKey* key) = 0;
  // The objects that point at the feature and answer the interface, oldest first; with an attribute's name, only those
  // that point through it. The caller deletes the list.
  virtual QORListValQORBaseUnknown_var* ListPointingObjects(const IID& iid, const char* attribute = nullptr) = 0;
  // Stops at the first that is wanted. The test must change nothing.
  virtual bool IsPointedAtBy(const std::function<bool(QORBaseUnknown*)>& isWanted, const char* attribute = nullptr) = 0;
};

QOR_HANDLE(QORIDescendants)
class QORIDescendants : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDescendants, QORBaseUnknown)
  virtual void GetAllChildren(const char* interfaceName, QORListValQORISpecObject_var* out) = 0;
};

QOR_HANDLE(LifeCycleObject)
class LifeCycleObject : public virtual QORBaseUnknown {
  QOR_INTERFACE(LifeCycleObject, QORBaseUnknown)
  // Harmless when the feature is gone already.
  virtual HRESULT remove(int mode = 0) = 0;
};

QOR_HANDLE(QORIAlias)
class QORIAlias : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIAlias, QORBaseUnknown)
  virtual QORUnicodeString GetAlias() = 0;
  virtual void SetAlias(const QORUnicodeString& name) = 0;
};

// The value of a property; it is read back as the sort that it was made from.
using CORBAAny = std::variant<short, int, unsigned, double>;

QOR_HANDLE(QORIProperty)
class QORIProperty : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIProperty, QORBaseUnknown)
  virtual int HasProperty(const char* name) = 0;
  virtual HRESULT GetProperty(CORBAAny& value, const char* name) = 0;
  virtual HRESULT SetProperty(const char* name, const CORBAAny& value) = 0;
};

QOR_HANDLE(QORILinkableObject)
class QORILinkableObject : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORILinkableObject, QORBaseUnknown)
  virtual QORDocument* GetDocument() = 0;
};

QOR_HANDLE(QORIContainer)
class QORIContainer : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIContainer, QORBaseUnknown)
  // Appends the members of a late type or interface, in the order of creation, and answers how many. For an
  // interface it has to ask every feature.
  virtual int ListMembers(const char* typeName, QORListValQORBaseUnknown_var& out) = 0;
};
