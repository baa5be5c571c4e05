// The two dimensions of a thread: its diameter and its depth.

#include <set>

#include "QORIZEQDimFactoryAdvanced.h"
#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionUIServices.h"
#include "annotation/FeatureDimensioning.h"
#include "command/Selection.h"
#include "component/Errors.h"
#include "constructed/ConstructedGeometry.h"
#include "parameters/Parameter.h"
#include "services/ContextServices.h"
#include "services/DimensionServices.h"
#include "ttrs/RGE.h"

namespace {

// A definition with nothing set, shared by the depth and the diameter dimension when they are
// created.
const QORDimDefinition Cleared;

// The designation, such as "M10", says it all; without one, diameter and pitch do.
QORListValQORISpecObject_var DiameterParametersOf(const QORIPrtThreadStandard_var& thread) {
  // The text stays empty when there is no thread or no designation, and then diameter and pitch
  // are taken. Null parameters are left out, so the list holds from none to two.
  QORIVbeParm_var designation, diameter, pitch;
  QORUnicodeString text;
  if (thread) thread->GetDiameterParameters(designation.Out(), diameter.Out(), pitch.Out());
  if (designation) designation->GetText(text);
  QORListValQORISpecObject_var parameters;
  for (const QORISpecObject_var parameter : text.IsEmpty() ? std::vector{diameter, pitch} : std::vector{designation})
    if (parameter) parameters.Append(parameter);
  return parameters;
}

// "M10", or its diameter and pitch; empty on a plain wall.
std::string NameOfThreadOn(QORBaseUnknown* wall) {
  QORISpecObject_var thread;
  QORService<QORIZEQDimensionGeometry>()->GetThread(wall, thread.Out());
  std::string name;
  for (const QORIVbeParm_var parameter : DiameterParametersOf(thread)) {
    QORUnicodeString text;
    parameter->Show(text);
    // Each part ends in a space, which keeps diameter and pitch apart. A designation shown as
    // "M10" gives "M10 ", which is fine since names are only compared with each other.
    name += text.Utf8() + " ";
  }
  return name;
}

// A size of several holes says of each that it is threaded so.
bool AreThreadedAlike(QORBaseUnknown* support) {
  // Equal names fall together in the set. Two M10 walls leave one name and pass, an M10 wall and a
  // plain one leave two, plain walls leave only the empty name, and no walls leave none.
  std::set<std::string> names;
  for (const QORBaseUnknown_var& wall : QORZEQGeometryOf(support)) names.insert(NameOfThreadOn(wall));
  return names.size() == 1 && !names.contains("");
}

// A dimension that can't be updated stays as it was made.
void UpdateAndShow(QORIZEQ* dimension) {
  const QORISpecUpdate_var update = dimension;
  // Marked as out of date first, so that the update has work to do. Regenerating and refreshing
  // follow it, so that the drawing shows the updated values.
  update->SetUpToDate(0);
  QORXHContext::Run([&] { update->Update(); });
  if (const QORIZEQRegenerate_var drawing = dimension) drawing->Regenerate();
  QORZEQRefresh(dimension);
}

}  // namespace

HRESULT QORZEQDimensionUIServices::GetThreadPlanesTTRS(QORIXOVGeometry* geometry, QORITTRSList** planes) {
  if (!geometry || !planes) return E_FAIL;
  QORBaseUnknown_var first, second;
  // Geometry that has no thread limits leaves both ends null, which leads to the empty list below.
  if (const QORIZEQThreadLimits_var limits = geometry) limits->GetLimits(first.Out(), second.Out());
  const QORITTRS_var start = OwnTTRSOf(first), end = OwnTTRSOf(second);
  // Both planes or none: a depth can't be measured from one plane alone, so a single one isn't
  // handed out.
  return Give(planes, start && end ? QORCreateQORITTRSList({start, end}) : QORCreateQORITTRSList());
}

// Measures the distance between the two planes that limit the thread, then ties the dimension to
// the thread's depth parameter.
HRESULT QORZEQDimensionUIServices::CreateDeptThreadDim(QORIXOVGeometry* geometry, QORISpecObject* thread,
                                                       QORIZEQAdvDim** dimension) const {
  const auto context = QORService<QORIZEQContextServices>();
  const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
  QORITTRSList_var planes;
  QORSO_var group;
  // The tests run from left to right: the services are known to exist before they are used, and
  // the planes are found before they are grouped.
  if (!thread || !dimension || !context || !factory || !QORService<QORIXOVGeometryFactory>() ||
      FAILED(GetThreadPlanesTTRS(geometry, planes.Out())) || FAILED(context->BuildTTRSGroup(planes, group.Out())))
    return E_FAIL;

  const QORRawCollint types{QORDrwDimLength, QORDrwDimDistance};
  QORIZEQSemanticDimension_var made;
  if (FAILED(factory->CreateDimensionOnSelectionWithTypes(group, nullptr, QORAnnOtherElement, &Cleared, &types,
                                                          QORZEQLinearDimension, QORZEQDistanceSubType, made.Out(),
                                                          resolutionInWorkObject_)))
    return E_FAIL;
  const QORIZEQ_var annotation = made;
  // The depth parameter is optional: without one the dimension is still made, but no parameter is
  // recorded for it.
  if (const QORISpecObject_var depth = Ask(thread, &QORIPrtThreadStandard::GetDepthParameter))
    RecordParameters(annotation, {depth}, QORISpecObject_var(geometry));
  // Comes last, so that the update already sees the recorded parameter.
  UpdateAndShow(annotation);
  return Give(dimension, made);
}

HRESULT QORZEQDimensionUIServices::CreateDiamThreadDim(QORIXOVGeometry* geometry, QORISpecObject* thread,
                                                       QORIZEQAdvDim** dimension) const {
  const auto factory = QORService<QORIZEQDimFactoryAdvanced>();
  const QORRawCollint types{QORDrwDimDiameterEdge, QORDrwDimDiameter};
  QORIZEQSemanticDimension_var made;
  // A diameter needs only the TTRS of the threaded geometry itself, so no planes are looked up and
  // no group is built.
  if (!thread || !dimension || !factory ||
      FAILED(factory->CreateDimensionAtPosition(OwnTTRSOf(geometry), nullptr, QORAnnOtherElement, &Cleared, &types,
                                                QORZEQLinearDimension, QORZEQThreadSubType, made.Out(),
                                                resolutionInWorkObject_, nullptr)))
    return E_FAIL;
  const QORIZEQ_var annotation = made;
  // The outcome doesn't decide about the dimension: a thread without usable parameters still gets
  // one.
  SetDiameterThreadDimensionParameters(annotation, thread, QORISpecObject_var(geometry));
  // Set before the update below, so that the dimension is already classed as a thread when it is
  // updated and drawn.
  QORZEQAttributes(annotation).SetInteger("ValueType", QORZEQThreadClass);
  UpdateAndShow(annotation);
  return Give(dimension, made);
}

HRESULT QORZEQDimensionUIServices::SetDiameterThreadDimensionParameters(QORIZEQ* dimension, QORBaseUnknown* thread,
                                                                        QORISpecObject* generatingFeature) {
  if (!dimension || !thread || !generatingFeature) return E_INVALIDARG;
  const QORListValQORISpecObject_var parameters = DiameterParametersOf(thread);
  const QORIZEQSetServices_var set = Ask(dimension, &QORIZEQ::GetSet);
  // Tested from left to right: the set is prepared only when there is something to record, and
  // nothing is recorded unless the preparation succeeds.
  if (parameters.Size() == 0 || !set || FAILED(set->PrepareThreadParameters(dimension))) return E_FAIL;
  return RecordParameters(dimension, parameters, generatingFeature);
}

// Does more than look: when it finds a thread, it also records that thread's parameters on the
// dimension. Null means that the walls are plain or not threaded alike, or that no element gave a
// thread.
QORISpecObject_var QORZEQDimensionUIServices::AnalyseIfDimensionIsOnAThread(QORIZEQ* dimension) {
  const auto geometry = QORService<QORIZEQDimensionGeometry>();
  QORIUnknownList_var elements;
  // The element list is filled only if the geometry service exists, so the loop below never uses
  // that service when it is null.
  if (geometry && AreThreadedAlike(QORZEQSupportOf(dimension)))
    geometry->GetGeometricElements(dimension, elements.Out());
  for (const QORISpecObject_var element : ItemsOf(elements))
    if (QORISpecObject_var thread; SUCCEEDED(geometry->GetThread(element, thread.Out()))) {
      // The first threaded element speaks for all, since their names are known to be equal. The
      // thread is returned even if its parameters can't be recorded.
      SetDiameterThreadDimensionParameters(dimension, thread, element);
      return thread;
    }
  return nullptr;
}

QORBaseUnknown_var QORZEQDimensionUIServices::FindThreadOfDepth(QORITTRS* ttrs) {
  // Gives null for an RGE whose geometric element isn't a thread plane.
  const auto threadBehind = [](const QORIRGE_var& rge) {
    return Ask(QORIZEQCGThreadPlane_var(Ask(rge, &QORIRGE::GetGeometricElement)), &QORIZEQCGThreadPlane::GetThread);
  };
  const std::vector<QORBaseUnknown_var> rges = QORZEQRGEsOf(ttrs);
  // Two planes measure a depth only if the same thread is behind both. Two ordinary planes pass
  // this test as well, null being equal to null, but what is then returned is that same null.
  const bool isDepth = rges.size() == 2 && threadBehind(rges.front()) == threadBehind(rges.back());
  return isDepth ? threadBehind(rges.front()) : nullptr;
}
