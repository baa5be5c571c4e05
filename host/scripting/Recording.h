#pragma once

// While a macro is recorded, commands write down the calls that would do their work again.

#include <functional>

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
  virtual HRESULT Append(QORIStatement* statement) = 0;
  // `write` appends what makes the object again. It is called whenever the macro is read, so the macro has the object
  // as it is by then, and leaves it out while it is deleted.
  virtual void AppendCreation(QORBaseUnknown* made, const std::function<void()>& write) = 0;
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
// What has been recorded so far, or by the last recording: one statement a line, then a comment on each new annotation
// that the statements don't make again as it is.
std::vector<std::string> RecordedMacro();
void StopRecording();

}  // namespace host
