#include "QORZEQLeaderToolbox.h"

#include <algorithm>

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQEditorUIServices.h"
#include "QORZEQMessageBoxes.h"
#include "dialog/Windows.h"
#include "drafting/Dimension.h"
#include "services/CreationBase.h"
#include "services/LeaderServices.h"
#include "services/LinkPoints.h"
#include "services/Recognition.h"
#include "services/TTRSServices.h"
#include "services/UIResources.h"

namespace {

using Toolbox = QORZEQLeaderToolbox;

struct Master {
  explicit Master(const QORIZEQAssociativeVisu_var& slave) {
    if (slave) slave->GetMaster(annotation.Out(), nullptr, &positioned);
  }
  QORBaseUnknown_var annotation;
  int positioned = 0;
};

// An annotation has one master at most.
bool CheckAnnotationTarget(const QORIZEQDrawable_var& annotation, const QORIZEQDrawable_var& target, Toolbox::Use use) {
  if (!annotation || !Is<QORIZEQ>(target) || QORZEQSupportOf(annotation) != QORZEQSupportOf(target) ||
      Ask(annotation, &QORIZEQDrawable::GetDraftingView) != Ask(target, &QORIZEQDrawable::GetDraftingView) ||
      Toolbox::DependsOn(target, annotation) ||
      !QORService<QORIZEQLinkServices>()->MayHangOn(QORIZEQ_var(target), QORIZEQ_var(annotation)))
    return false;
  const Master master(annotation);
  return !master.annotation || (master.annotation == target && !(master.positioned && use == Toolbox::ForLeader));
}

bool PathBelongsToTTRS(const QORPathElement& path, QORBaseUnknown* ttrs) {
  const auto recognition = QORService<QORIXOVRecognition>();
  return std::ranges::any_of(path, [&](const QORBaseUnknown_var& element) {
    return (element == path.GetLeaf() || (recognition && recognition->Recognise(element))) &&
           SUCCEEDED(QORZEQUIResourcesServices::IsBelongingToTTRS(element, ttrs, &path));
  });
}

QORBaseUnknown_var FindTargetTTRS(const QORPathElement& path, QORBaseUnknown* annotation) {
  for (const QORBaseUnknown_var& ttrs : ItemsOf(Ask(annotation, &QORIZEQ::GetTTRSList)))
    if (PathBelongsToTTRS(path, ttrs)) return ttrs;
  return nullptr;
}

std::optional<QORMathPoint> ComputePointOnTTRS(QORBaseUnknown* geometry, QORBaseUnknown* annotation) {
  const auto cut = QORService<QORIZEQLinkPoints>();
  if (!cut || !Is<QORITTRS>(geometry)) return std::nullopt;
  cut->SetAnnotation(QORIZEQ_var(annotation));
  cut->SetGeometry(geometry);
  QORMathSetOfPoints points;
  if (FAILED(cut->Compute()) || FAILED(cut->GetPoints(&points)) || points.GetCount() == 0) return std::nullopt;
  return points.GetPoint(0);
}

// The smallest part of the support that holds the picked element.
QORBaseUnknown_var PickedPartOf(QORBaseUnknown* support, const QORPathElement& path) {
  QORListValQORBaseUnknown_var surfaces;
  if (const auto services = QORService<QORIZEQTTRSUpdate>()) services->Expand(QORITTRS_var(support), surfaces);
  for (const QORBaseUnknown_var& surface : surfaces)
    if (PathBelongsToTTRS(path, surface)) return surface;
  return nullptr;
}

void ShowSlavesModified(int count) {
  constexpr const char* Catalogue = "QORZEQCmdCreation";
  constexpr int Style = 0x4040200;
  if (count == 0) return;
  const char* message = count == 1 ? "MessageZSlaveModified" : "MessageZSlavesModified";
  QORZEQShowBox("information", Style, Catalogue, "HeaderZSlaveModified", message);
}

}  // namespace

bool QORZEQLeaderToolbox::TakesLeaders(QORBaseUnknown* annotation) { return Is<QORIDrwEltWithLeader>(annotation); }

bool QORZEQLeaderToolbox::DependsOn(QORBaseUnknown* annotation, QORBaseUnknown* other) {
  std::vector<QORBaseUnknown_var> seen;
  for (QORBaseUnknown_var each = annotation; each && std::ranges::count(seen, each) == 0;
       each = Master(each).annotation) {
    if (each == other) return true;
    seen.push_back(each);
  }
  return false;
}

QORBaseUnknown_var QORZEQLeaderToolbox::FindTarget(QORBaseUnknown* annotation, const QORPathElement& picked, Use use) {
  const auto other = picked.Find<QORIDrwMarkupable>();
  if (!other) return FindTargetTTRS(picked, annotation);
  return CheckAnnotationTarget(annotation, other, use) ? other : nullptr;
}

std::optional<QORMathPoint> QORZEQLeaderToolbox::ComputeEndPoint(QORBaseUnknown* annotation,
                                                                 const QORPathElement& picked, QORBaseUnknown* target) {
  if (const auto hit = picked.GetHitPoint()) return QORZEQCmdCreationBase::IntoDocumentOf(annotation, picked) * *hit;
  const auto onElement = ComputePointOnTTRS(PickedPartOf(target, picked), annotation);
  return onElement ? onElement : ComputePointOnTTRS(target, annotation);
}

QORIDftLeader_var QORZEQLeaderToolbox::CreateLeader(QORBaseUnknown* annotation, QORMathPoint2D end,
                                                    QORIDrwLeader* trunk, int point) {
  const auto services = QORService<QORIZEQLeaderServices>();
  const QORIDrwEltWithLeader_var drawing = annotation;
  if (!services || !drawing) return nullptr;
  if (SUCCEEDED(QORZEQEditorUIServices::MustSnapOnGrid(nullptr, nullptr, 0))) QORZEQEditorUIServices::SnapOnGrid(end);

  QORIDrwLeader_var leader;
  int symbol = -1, last = 0;
  QORZEQEditorUIServices::GetCurrentStyleLeaderSymbol("Text", symbol);
  if (trunk)
    services->AddLeaderEnd(trunk, point, end, leader.Out());
  else if (SUCCEEDED(services->CreateLeader(drawing, end, symbol)) && SUCCEEDED(drawing->GetLeaderCount(&last)))
    drawing->GetLeader(last, leader.Out());
  return leader;
}

// On a dimension it ends in the middle of the line, and keeps its direction.
bool QORZEQLeaderToolbox::LinkLeader(QORBaseUnknown* annotation, QORIDftLeader* leader, QORBaseUnknown* target) {
  const auto links = QORService<QORIZEQLinkServices>();
  if (!links || !leader) return false;
  const QORIZEQTTRSTarget_var surface = target;
  const QORIDrwMarkupable_var master = surface ? nullptr : target;
  const QORIDrwDimLine_var line = Ask(master, &QORIDrwDimDimension::GetDimensionLine);
  QORMathPoint2D points[3];
  const bool onLine = line && SUCCEEDED(line->GetPoints(points));
  return SUCCEEDED(links->LinkLeader(
      QORIZEQ_var(annotation),
      {.leader = leader,
       .end = onLine ? &points[1] : nullptr,
       .master = master,
       .surface = surface,
       .sort = Is<QORIDrwDimDimension>(master) ? QORIZEQLinkServices::Orientation : QORIZEQLinkServices::Position}));
}

int QORZEQLeaderToolbox::SetDepthWithSlaves(QORBaseUnknown* annotation, double depth) {
  QORIZEQDrawable_var(annotation)->SetDepth(depth);
  std::vector<QORBaseUnknown_var> moving{annotation};
  for (std::size_t next = 0; next < moving.size(); ++next) {
    const QORBaseUnknown_var each = moving[next];
    Refresh(each);
    for (const QORBaseUnknown_var& slave : ItemsOf(Ask(each, &QORIZEQSlaveAnnotations::GetSlaveAnnotations)))
      if (std::ranges::count(moving, slave) == 0) moving.push_back(slave);
  }
  return static_cast<int>(moving.size()) - 1;
}

void QORZEQLeaderToolbox::TakeDepthOf(QORBaseUnknown* annotation, QORBaseUnknown* target) {
  const QORIZEQDrawable_var slave = annotation, master = target;
  double own = 0, wanted = 0;
  if (!slave || !master || FAILED(slave->GetDepth(&own)) || FAILED(master->GetDepth(&wanted))) return;
  if (std::abs(own - wanted) > QORFunctionEpsg()) ShowSlavesModified(SetDepthWithSlaves(annotation, wanted));
}

void QORZEQLeaderToolbox::Refresh(QORBaseUnknown* annotation) {
  if (const QORIDrwProperties_var properties = annotation) properties->Refresh();
}
