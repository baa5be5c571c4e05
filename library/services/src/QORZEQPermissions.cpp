/*
 * Puts either permission question to an object through one helper, which takes the question as a
 * member pointer.
 */
#include "QORZEQPermissions.h"

#include "annotation/Annotation.h"

namespace {

int Allows(const QORIZEQPermissions_var& object, HRESULT (QORIZEQPermissions::*question)(int*)) {
  int allowed = 0;
  // A question that fails without writing an answer leaves 0, a refusal.
  if (object) (object.Get()->*question)(&allowed);
  return allowed != 0;
}

}  // namespace

int QORZEQModificationAllowed(QORBaseUnknown* object) {
  return Allows(object, &QORIZEQPermissions::IsModificationAllowed);
}

int QORZEQEditionAllowed(QORBaseUnknown* object) { return Allows(object, &QORIZEQPermissions::IsEditionAllowed); }
