#pragma once

// While a macro is recorded, commands write down the calls that would do their work again.

#include <string>
#include <vector>

#include "scripting/Values.h"

// One call, or one assignment. The host names the objects and quotes the texts.
QOR_HANDLE(QORIStatement)
class QORIStatement : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIStatement, QORBaseUnknown)
  // An object, with the interface through which the macro sees it.
  struct Object {
    Object() = default;
    template <class Interface>
    Object(Interface* object) : object(object), interfaceName(Interface::InterfaceName) {}
    template <class Interface>
    Object(const QORHandle<Interface>& object) : Object(object.Get()) {}

    QORBaseUnknown_var object;
    std::string_view interfaceName;
  };

  virtual void SetReceiver(const Object& receiver) = 0;
  // The name of an operation, or the path of a property with " = " behind it.
  virtual void SetMemberText(const char* member) = 0;
  virtual void AddArgument(const QORScriptVariant& value) = 0;
  virtual void SetResult(const Object& result) = 0;
};

QOR_HANDLE(QORIScript)
class QORIScript : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIScript, QORBaseUnknown)
  virtual HRESULT CreateStatement(QORIStatement** statement) = 0;
  // Fails for what lies beyond the part of the first statement.
  virtual HRESULT Append(QORIStatement* statement) = 0;
};

QOR_HANDLE(QORIScriptManager)
class QORIScriptManager : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIScriptManager, QORBaseUnknown)
  // Both fail while no macro is recorded.
  virtual HRESULT GetRecording(IUnknown** recording) = 0;
  virtual HRESULT GetCurrentScript(QORIScript** script) = 0;
};

HRESULT GetScriptManager(QORIScriptManager** manager);

namespace host {

bool IsRecording();
void StartRecording();
// What has been recorded so far, or by the last recording: one statement a line.
std::vector<std::string> RecordedMacro();
void StopRecording();

}  // namespace host
