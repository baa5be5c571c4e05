/*
 * Questions about annotations, their supports and views are answered here by casting the object to
 * the interface that knows, with no state kept between calls. Geometry and RGE lookups share one
 * helper and differ by mode alone. What concerns an annotation's standard or support is reached
 * from the annotation itself, through its set or its TTRS list, so a caller need hold nothing
 * else. Changes to how things look go through the display interface or the current editor.
 */
#include "QORZEQAnnotationHelpers.h"

#include <ranges>

#include "QORZEQAttributes.h"
#include "annotation/Annotation.h"
#include "annotation/Set.h"
#include "command/Editor.h"
#include "drafting/Leader.h"
#include "geometry/Geometry.h"
#include "model/FeatureInterfaces.h"
#include "model/Path.h"
#include "services/ContextServices.h"
#include "services/TTRSServices.h"

namespace {

// The result of GetElements isn't examined, so a caller can't tell a failed lookup from an object
// that has no such elements.
std::vector<QORBaseUnknown_var> ElementsInMode(QORBaseUnknown* object, QORIZEQTTRSServices::ElementMode mode) {
  const auto services = QORService<QORIZEQTTRSServices>();
  QORIUnknownList_var elements;
  if (services && object) services->GetElements(object, mode, elements.Out());
  return ItemsOf(elements);
}

}  // namespace

void QORZEQRedraw(QORBaseUnknown* object) {
  if (const QORIZEQDisplayUpdate_var display = object) display->Refresh(1);
}

void QORZEQUpdateLeaderStatus(QORBaseUnknown* annotation) {
  const QORIZEQDescriptor_var descriptor = annotation;
  int code = 0;
  // Any state other than a moved link ends here, with the stored status untouched.
  if (!descriptor || FAILED(descriptor->GetState(&code)) || code != QORZEQLinkMoved) return;
  // The same variable held the state a moment ago. Returning on failure keeps that state code from
  // being written as the status.
  if (FAILED(descriptor->GetValidity(nullptr, &code))) return;
  QORZEQAttributes(annotation).SetInteger("Status", code);
  QORZEQRedraw(annotation);
}

void QORZEQRefresh(QORBaseUnknown* object) {
  if (const QORIZEQDisplayUpdate_var display = object) display->Refresh(0);
}

void QORZEQRedisplay(QORBaseUnknown* view) {
  if (const QORIZEQDisplayUpdate_var display = view) display->Redisplay();
  QORZEQRefresh(view);
}

int QORZEQLeaderCountOf(QORBaseUnknown* annotation) {
  int count = 0;
  if (const QORIDrwEltWithLeader_var element = annotation) element->GetLeaderCount(&count);
  return count;
}

void QORZEQHighlightOnly(const std::vector<QORBaseUnknown_var>& objects) {
  QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
  const auto context = QORService<QORIZEQContextServices>();
  // Both are needed before anything is emptied: without an editor or the service, the former
  // highlight stays.
  if (!editor || !context) return;
  editor->GetHSO()->Empty();
  for (QORBaseUnknown* object : objects) context->HighlightObject(object, editor);
}

bool QORZEQFollowsAsme(QORBaseUnknown* annotation) {
  // An annotation without a set has an empty standard name, which equals neither and so gives
  // false.
  const QORUnicodeString standard = QORZEQStandardOf(Ask(annotation, &QORIZEQ::GetSet));
  return standard == "ASME" || standard == "ANSI";
}

QORITTRS_var QORZEQSupportOf(QORBaseUnknown* annotation) { return FirstOf(Ask(annotation, &QORIZEQ::GetTTRSList)); }

bool QORZEQCarriesAnnotations(QORITTRS* ttrs) {
  const QORISpecAttrAccess_var support = ttrs;
  // Being pointed at through the TTRS list is not enough: the user must also belong to a set to
  // count.
  const auto isInSet = [](QORBaseUnknown* user) { return Ask(user, &QORIZEQ::GetSet) != nullptr; };
  return support && support->IsPointedAtBy(isInSet, "TTRSList");
}

void QORZEQReleaseSupports(const std::vector<QORBaseUnknown_var>& supports) {
  if (const auto services = QORService<QORIZEQTTRSServices>())
    for (const QORITTRS_var support : supports) services->ReleaseTTRS(support);
}

std::vector<QORBaseUnknown_var> QORZEQRGEsOf(QORBaseUnknown* object) {
  return ElementsInMode(object, QORIZEQTTRSServices::RGE);
}

std::vector<QORBaseUnknown_var> QORZEQGeometryOf(QORBaseUnknown* object) {
  return ElementsInMode(object, QORIZEQTTRSServices::Geometry);
}

QORBaseUnknown_var QORZEQFirstGeometryOf(QORBaseUnknown* object) {
  const std::vector<QORBaseUnknown_var> geometry = QORZEQGeometryOf(object);
  return geometry.empty() ? nullptr : geometry.front();
}

// The display name of a cell repeats its feature's. One that is all of its feature has no other.
QORUnicodeString QORZEQPathName(const QORPathElement& path) {
  QORUnicodeString names, holder;
  // The path runs from root to leaf, and each name is put in front of those before it, which turns
  // the order round.
  for (const QORISpecObject_var object : path | std::views::drop(1)) {
    if (!object || (Is<QORCell>(object) && object->GetDisplayName() == holder)) continue;
    const QORUnicodeString name = object->GetDisplayName();
    // With a feature shown as "Block" and its cell shown as "Block/top" but named "top", the cell
    // adds just "top", which gives "top/Block" and not "Block/top/Block".
    const bool repeatsHolder = !holder.IsEmpty() && name.Utf8().starts_with(holder.Utf8() + "/");
    names = (repeatsHolder ? object->GetName() : name) + (names.IsEmpty() ? "" : "/") + names;
    // The full display name is kept, not the shortened one, because the next level is compared
    // with it as a prefix.
    holder = name;
  }
  return names;
}

QORUnicodeString QORZEQStandardOf(QORBaseUnknown* object) {
  QORReceivedText name;
  if (const QORIXOVSet_var set = object) set->GetStandardName(name.Out());
  return name.Text();
}
