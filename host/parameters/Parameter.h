#pragma once

// Live parameters: whoever writes one has changed its owner at that moment. Values are metres and radians.

#include "component/Events.h"
#include "component/Lists.h"

namespace QORVbe {
using Boolean = bool;
inline constexpr Boolean True = true;
inline constexpr Boolean False = false;
}  // namespace QORVbe

QOR_HANDLE(QORIParmQuantity)
class QORIParmQuantity : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmQuantity, QORBaseUnknown)
  virtual QORVbe::Boolean IsNumeric() = 0;
};

// One object for each type, so types are compared by identity.
QOR_HANDLE(QORIParmType)
class QORIParmType : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmType, QORBaseUnknown)
  // Texts have none.
  virtual HRESULT GetQuantity(QORIParmQuantity** quantity) = 0;
};

// What a parameter held when it was asked.
QOR_HANDLE(QORIParmValue)
class QORIParmValue : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmValue, QORBaseUnknown)
  virtual HRESULT GetType(QORIParmType** type) = 0;
  virtual HRESULT GetReal(double* value) = 0;
};

// Binds what the user types, not what a program writes. In millimetres and degrees.
QOR_HANDLE(QORIParmRange)
class QORIParmRange : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmRange, QORBaseUnknown)
  virtual HRESULT SetRange(double low, QORVbe::Boolean lowIncluded, double high, QORVbe::Boolean highIncluded) = 0;
  virtual HRESULT SetStep(double step) = 0;
  // 0 when none was set.
  virtual HRESULT GetStep(double* step) = 0;
};

// What a feature owns, directly or not, in an order that its copies keep. Both operations append.
QOR_HANDLE(QORIParmPublisher)
class QORIParmPublisher : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmPublisher, QORBaseUnknown)
  // Without a type: all of them.
  virtual HRESULT GetParameters(QORIParmType* type, QORListValQORBaseUnknown_var& parameters) = 0;
};

// The operations for numbers fail on a text, and the reverse.
QOR_HANDLE(QORIVbeParm)
class QORIVbeParm : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIVbeParm, QORBaseUnknown)
  virtual HRESULT GetReal(double* value) = 0;
  virtual HRESULT SetReal(double value) = 0;
  virtual HRESULT GetText(QORUnicodeString& text) = 0;
  virtual HRESULT SetText(const QORUnicodeString& text) = 0;
  virtual HRESULT GetValueInstance(QORIParmValue** value) = 0;
  virtual HRESULT SetValue(QORIParmValue* value) = 0;
  // Under a root the names of its owners come first: "Bore\diameter".
  virtual HRESULT GetName(QORIParmPublisher* root, QORUnicodeString& name) = 0;
  // In the unit in force: "25mm", "30deg".
  virtual HRESULT Show(QORUnicodeString& text) = 0;
  // Every number has one, open until it is set.
  virtual HRESULT GetRange(QORIParmRange** range) = 0;
};

// Published by a parameter after each write that changed it; never by undo and redo.
class QORParmValueChange : public QORNotification {};

QOR_HANDLE(QORIParmEvents)
class QORIParmEvents : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmEvents, QORBaseUnknown)
  // With 1: publishes a value change without a write.
  virtual HRESULT SendEvent(unsigned char on) = 0;
  virtual HRESULT RemoveCallback(int identifier) = 0;

  // Takes a method of the subscriber or a QOREventSubscriber::Callback.
  template <class Method>
  HRESULT AddValueChangeCallback(QOREventSubscriber* subscriber, Method method, void* data, int* identifier) {
    if (!subscriber || IsNull()) return E_FAIL;
    GiveValue(identifier, subscriber->AddCallback(this, ValueChange, std::move(method), data));
    return S_OK;
  }

  static constexpr const char* ValueChange = "QORParmValueChange";
};

QOR_HANDLE(QORIParmTolerance)
class QORIParmTolerance : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmTolerance, QORBaseUnknown)
  virtual int HasTolerance() = 0;
};

// Answered by the container of a document. A new parameter has no owner until somebody links it as a part.
QOR_HANDLE(QORIVbeParmFactory)
class QORIVbeParmFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIVbeParmFactory, QORBaseUnknown)
  virtual HRESULT CreateLength(const QORUnicodeString& name, double metres, QORIVbeParm** parameter) = 0;
  virtual HRESULT CreateAngle(const QORUnicodeString& name, double radians, QORIVbeParm** parameter) = 0;
  virtual HRESULT CreateString(const QORUnicodeString& name, const QORUnicodeString& text, QORIVbeParm** parameter) = 0;
};

QOR_HANDLE(QORIParmUnit)
class QORIParmUnit : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIParmUnit, QORBaseUnknown)
  virtual HRESULT GetName(QORUnicodeString& name) = 0;
};

QOR_HANDLE(QORIVbeMagnitude)
class QORIVbeMagnitude : public QORIParmType {
  QOR_INTERFACE(QORIVbeMagnitude, QORIParmType)
  virtual HRESULT GetCurrentUnit(QORIParmUnit** unit) = 0;
};

// The session owns what is handed out here.
class QORParmDictionary {
public:
  static QORIVbeMagnitude* LengthType();
  static QORIVbeMagnitude* AngleType();
  // Null for a name that is no unit.
  static QORIParmUnit* FindUnit(const char* name);
};
