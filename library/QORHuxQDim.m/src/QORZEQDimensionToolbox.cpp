/*
 * Gathers helpers for commands that create, value and replace dimensions. They keep no state of
 * their own: the set in work, the active view and the attributes are read from the model at each
 * call. A creating command gets its view from ActiveOrNewView, which also reports whether the view
 * is new, and can pass that on to TellOfOtherView for the right message. Replace hands a
 * dimension's name and links to its successor before the old one is deleted.
 */
#include "QORZEQDimensionToolbox.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQDimensionUIServices.h"
#include "QORZEQLengthSpinner.h"
#include "annotation/Dimensions.h"
#include "annotation/Set.h"
#include "command/Editor.h"
#include "component/Catalogues.h"
#include "dialog/Windows.h"
#include "drafting/Drawing.h"
#include "model/FeatureInterfaces.h"
#include "services/CaptureDisplay.h"
#include "services/DimensionServices.h"
#include "services/Placement.h"
#include "services/Toolbar.h"
#include "services/UIResources.h"

QORIXOVSet_var QORZEQDimensionToolbox::SetInWork() {
  // Null means that the user has already been shown the error, so callers just stop.
  const QORIXOVSet_var set = Ask(QORService<QORIXOVSetAccess>(), &QORIXOVSetAccess::GetCurrentSet);
  if (!set) QORZEQDisplayError::Display();
  return set;
}

// Prefers the active view, then an existing view in the plane that faces the viewer, and creates
// one only when neither is there. The flag is written only for a new view, so the caller must set
// it to false beforehand.
QORIZEQView_var QORZEQDimensionToolbox::ActiveOrNewView(QORFrmEditor* editor, bool* created) {
  const QORIXOVSet_var set = SetInWork();
  QORIZEQView_var view = Ask(set, &QORIXOVSet::GetActiveView);
  const auto search = QORService<QORIZEQViewSearch>();
  if (view || !set || !search) return view;
  const QORMathPlane plane = search->PlaneFacingViewer(set);
  if (FAILED(set->FindView(plane, view.Out()))) {
    if (FAILED(QORIZEQViewFactory_var(set)->CreateView(view.Out(), plane, QORZEQFrontView))) return nullptr;
    GiveValue(created, true);
    QORShowNew(view);
  }
  set->SetActiveView(view);
  // Redisplay and toolbar follow the activation, since both are to show the view that is now
  // active.
  QORZEQRedisplay(view);
  QORZEQPropTBToolbox::UpdateTBDescriptions(editor);
  return view;
}

void QORZEQDimensionToolbox::ShowViewMessage(QORIZEQ* dimension, bool viewCreated) {
  const std::string stem = viewCreated ? "QORZEQ.NewViewCreated" : "QORZEQ.ViewNotActive";
  const QORUnicodeString view = QORISpecObject_var(Ask(dimension, &QORIZEQDrawable::GetView))->GetDisplayName();
  QORDlgNotify::Show("ViewCreatedOrChanged", QORDlgNfyWarning,
                     QORMsgCatalog::BuildMessage("QORZEQCommand", (stem + "Message").c_str(), &view, 1),
                     QORMsgCatalog::BuildMessage("QORZEQCommand", (stem + "Title").c_str()));
}

void QORZEQDimensionToolbox::TellOfOtherView(QORIZEQ* dimension, bool viewCreated) {
  // Starting at 1 means that a dimension without a view, or a failed query, counts as active and
  // gives no message.
  int active = 1;
  if (const QORIZEQView_var view = Ask(dimension, &QORIZEQDrawable::GetView)) view->IsCurrent(&active);
  if (!active) ShowViewMessage(dimension, viewCreated);
}

int QORZEQDimensionToolbox::CountViews() {
  const QORIZEQList_var views = Ask(QORSetInWork(), &QORIXOVSet::GetViewList);
  return views ? views->GetCount() : 0;
}

void QORZEQDimensionToolbox::Valuate(QORIZEQ* dimension) {
  const auto expert = QORService<QORIZEQExpertValuateFromAnnot>();
  const QORZEQAttributes attributes(dimension);
  const int type = attributes.GetInteger("DimensionType"), subtype = attributes.GetInteger("LinearDimSubType");
  bool valuated = false, toleranced = false;
  if (expert && SUCCEEDED(expert->SetAnnotation(dimension))) expert->Valuate(&valuated, &toleranced);
  // The type and subtype from before are written back, so that the expert can change the value but
  // not the kind of dimension. This happens also when there is no expert.
  attributes.SetInteger("DimensionType", type);
  attributes.SetInteger("LinearDimSubType", subtype);
}

bool QORZEQDimensionToolbox::IsAngular(int type) {
  return type == QORZEQAngularDimension || type == QORZEQOrientedAngularDimension;
}

// Lengths are converted from millimetres to metres, so 25 gives 0.025, while angles are returned
// as measured. A result of 0 can also mean that there is no value or that reading it failed.
double QORZEQDimensionToolbox::SizeOf(QORBaseUnknown* dimension) {
  const QORIZEQDimensionValue_var measured = dimension;
  double size = 0;
  if (!measured || FAILED(measured->GetValue(&size))) return 0;
  return IsAngular(QORZEQAttributes(dimension).GetInteger("DimensionType")) ? size : size / QORZEQMillimetresPerMetre;
}

int QORZEQDimensionToolbox::ComputeZEQStatus(QORIZEQ* annotation) {
  // An annotation that offers no validity interface gets status 0.
  int status = 0;
  if (const QORIZEQValidity_var validity = annotation) validity->GetValidity(nullptr, &status);
  return status;
}

// With a null successor the former annotation is simply removed, and its name and links go with
// it.
void QORZEQDimensionToolbox::Replace(QORIZEQ* former, QORIZEQ* successor) {
  if (!former || former->IsNull()) return;
  if (const QORISpecObject_var feature = successor) {
    // Name, links and captures are all taken over while the former annotation still exists, as
    // they are looked up through it.
    feature->SetDisplayName(QORISpecObject_var(former)->GetDisplayName());
    // The caller owns the returned list, so it is freed here. It may also be null, hence the test.
    const std::unique_ptr<QORListValQORBaseUnknown_var> links(
        QORISpecAttrAccess_var(former)->ListPointingObjects(QORIDrwAssociativeLink::InterfaceId));
    if (links)
      for (const QORIDrwAssociativeLink_var link : *links) link->SetTarget(successor);
    if (const auto captures = QORService<QORIZEQCaptureDisplay>()) captures->ShowSuccessor(former, successor);
  }
  // The toolbar must let go of the annotation before it is deleted, or it would go on describing
  // an object that is gone.
  QORZEQPropTBToolbox::RemoveFromTB(QORFrmEditor::GetCurrentEditor(), former);
  QORZEQDimensionUIServices::DeleteDimension(former);
}
