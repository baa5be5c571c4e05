/*
 * Runs one duplication from start to end. The place of the source and the factories come first,
 * then the views, and only when all views were copied the annotations, the remaining supports and
 * the captures. Views and annotations enter their pairs in a shared list, through which later
 * steps find the copies of earlier ones. The tally decides, together with the views, whether the
 * run has succeeded, and the lists of failures fill the capture of what was left out.
 */
#include "QORZEQDuplication.h"

#include "QORZEQCmdTTRS.h"
#include "QORZEQProjectedZoneSketch.h"
#include "component/Catalogues.h"
#include "component/Components.h"
#include "geometry/Product.h"
#include "services/Placement.h"

QORZEQDuplication::QORZEQDuplication(QORIXOVSet* source, QORIXOVSet* target, Options options)
    : source_(source), target_(target), options_(std::move(options)) {
  if (source->GetImpl()->IsAKindOf("QORElement")) migration_ = QORService<QORIZEQMigrationServices>();
  // The sets are a pair too, so the copy of the source itself can be looked up like that of an
  // element.
  list_.Add(source, target);
}

HRESULT QORZEQDuplication::Run() {
  if (!Prepare()) return E_FAIL;
  const bool hasViews = CopyViews();
  if (hasViews) {
    CopyAnnotations();
    // This also maps the supports on which no annotation stands.
    for (const QORITTRS_var ttrs : ItemsOf(Ask(source_, &QORIXOVSet::GetTTRSList))) MapTTRS(ttrs);
    CopyCaptures();
    if (migration_)
      for (const auto& [original, copy] : list_.Entries()) ConvertDraftingData(original, QORIZEQ_var(copy));
  }
  const bool hasSucceeded = hasViews && !tally_.HasFailed();
  if (hasSucceeded) list_.Dump();
  if (options_.collectFailures) CaptureFailures();

  // These steps follow a failed run as well, since the copies made before the failure stay in the
  // target.
  const QORISpecObject_var set = target_;
  set->Update();
  QORZEQProjectedZoneSketch::Translate(source_, target_);
  if (hasSucceeded && options_.showWarning) tally_.ShowWarning(!Is<QORIPrtContainer>(set->GetFeatContainer()));
  return OkIf(hasSucceeded);
}

// Before anything is made: the views need the place of the source too.
bool QORZEQDuplication::Prepare() {
  const QORPathElement product(Ask(target_, &QORIXOVSet::GetProduct));
  if (options_.mappingMode == QORIZEQDuplicator::ByGeometry && product.GetSize() > 0)
    context_ = QORPathOf(source_, &product);
  if (context_) {
    // The path ends at the source itself. Without its leaf it leads to the holder, whose
    // transformation into the product becomes the placement. By names no path is looked for, and
    // placement_ stays as constructed.
    context_->RemoveLeaf();
    QORD2iV7KContextToolbox::GetMechPartToContextTransfo(context_, placement_);
  }
  contents_ = QORComponent<QORIZEQContentCopy>(QORIZEQContentCopy::ComponentName);
  // The content copier gets MapTTRS as a callback, so that the supports it asks for go through the
  // mapping of this run.
  return (context_ || !options_.needsContext) && contents_ &&
         SUCCEEDED(QORZEQCmdTTRS::GetTTRSFactory(target_, ttrsFactory_.Out())) &&
         SUCCEEDED(contents_->Begin(target_, placement_, context_, [this](QORITTRS* ttrs) { return MapTTRS(ttrs); }));
}

bool QORZEQDuplication::CopyViews() {
  const QORIZEQViewFactory_var factory = target_;
  for (const QORIZEQView_var view : ItemsOf(Ask(source_, &QORIXOVSet::GetViewList))) {
    QORMathPlane plane;
    int kind = QORZEQFrontView;
    view->GetKind(&kind);
    QORIZEQView_var copy;
    // An extraction view is made in the likeness of the original and gets its links below; any
    // other is made from its plane, moved into the target's coordinates. When neither works the
    // copy stays empty and counts as failed.
    if (Is<QORIZEQExtractionView>(view))
      copy = CreateLike(view);
    else if (SUCCEEDED(view->GetPlane(&plane)))
      factory->CreateView(copy.Out(), placement_ * plane, kind);
    tally_.Count(Tally::View, copy != nullptr);
    if (!copy) {
      failedViews_.push_back(view);
      continue;
    }
    if (Is<QORIZEQExtractionView>(view)) contents_->CopyLinks(view, copy);
    Stamp(copy);
    CopyName(view, copy);
    QORShowNew(copy);
    contents_->PairViews(view, copy);
    list_.Add(view, copy);
    QORZEQG7G9MigrationReport(view, copy, true, Tally::ReportTextOf(Tally::View)).WriteInMigrationReport();
  }
  // A target that already has an active view keeps it; otherwise the copy of the source's active
  // view takes the role.
  if (!Ask(target_, &QORIXOVSet::GetActiveView))
    target_->SetActiveView(list_.FindCopy<QORIZEQView>(Ask(source_, &QORIXOVSet::GetActiveView)));
  return failedViews_.empty();
}

// A capture may show later ones, so all are made before any is filled with its members.
void QORZEQDuplication::CopyCaptures() {
  std::vector<QORZEQDuplicatedList::Entry> captures;
  for (const QORBaseUnknown_var& capture : ItemsOf(Ask(source_, &QORIXOVSet::GetCaptureList))) {
    const QORIXOVCapture_var copy = Ask(target_, &QORIZEQCaptureFactory::CreateCapture);
    if (FAILED(contents_->CopyValues(capture, copy))) continue;
    Stamp(copy);
    CopyName(capture, copy);
    Place(capture, copy);
    captures.push_back({capture, copy});
  }
  for (const auto& [capture, copy] : captures) {
    contents_->CopyLinks(capture, copy);
    if (migration_) KeepFirstView(QORIXOVCapture_var(copy));
    QORShowNew(copy);
  }
}

void QORZEQDuplication::CaptureFailures() const {
  if (failedViews_.empty() && failedAnnotations_.empty()) return;
  const QORIXOVCapture_var capture = Ask(target_, &QORIZEQCaptureFactory::CreateCapture);
  if (!capture) return;
  Stamp(capture);
  capture->SetViews(QORCreateQORIZEQList(failedViews_));
  // After a failed view no annotation was tried, so this list is then empty and the capture shows
  // views only.
  capture->SetAnnotations(QORCreateQORIZEQList(failedAnnotations_));
  const QORUnicodeString source = NameOf(source_);
  QORIAlias_var(capture)->SetAlias(
      QORMsgCatalog::BuildMessage("QORZEQAliasSetMigrated", "AliasCaptureNonMigratedData", &source, 1));
  QORShowNew(capture);
}

QORBaseUnknown_var QORZEQDuplication::CreateLike(QORBaseUnknown* original) const {
  QORBaseUnknown_var copy;
  contents_->CreateLike(original, copy.Out());
  return copy;
}

void QORZEQDuplication::Stamp(QORBaseUnknown* made) const {
  if (versioning_) versioning_->Upgrade(made, 1);
}

void QORZEQDuplication::Delete(QORBaseUnknown* partialCopy) {
  if (const auto deletion = QORService<QORIZEQPlacement>(); deletion && partialCopy) deletion->Delete(partialCopy);
}

QORUnicodeString QORZEQDuplication::NameOf(QORBaseUnknown* object) {
  const QORIAlias_var named = object;
  return named ? named->GetAlias() : QORUnicodeString();
}

void QORZEQDuplication::CopyName(QORBaseUnknown* original, QORBaseUnknown* copy) {
  if (const QORIAlias_var named = copy) named->SetAlias(NameOf(original));
}
