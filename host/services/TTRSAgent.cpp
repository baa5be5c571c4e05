#include "services/TTRSAgent.h"

#include <algorithm>

#include "annotation/Annotation.h"
#include "component/Registration.h"
#include "services/ContextServices.h"
#include "services/SetAccess.h"

namespace {

bool IsOnlyViewed(const QORPathElement& path) {
  const QORIProduct_var product = path.Find<QORIProduct>();
  return product && product->GetWorkMode() == QORIProduct::VisuMode;
}

// Loading the geometry is the answer to the click, though no agent is valued.
void LoadGeometry(const QORPathElement& path) {
  path.Find<QORIProduct>()->ChangeWorkMode(QORIProduct::BRepMode);
  host::Output::Tick();
}

}  // namespace

QORZEQTTRSAgent::QORZEQTTRSAgent(int mode, QORIProduct* product)
    : QORPathElementAgent("TTRSAgent"), product_(product), wholeFeatures_(mode == FeatureMode) {
  QORListOfQORString types;
  ObtainOrderedTypeList(types);
  SetOrderedTypeList(types);
  SetExplanation(&QORWhyNotInWork);
}

HRESULT QORZEQTTRSAgent::CreateTTRSAgent(int mode, QORZEQTTRSAgent** agent, QORIProduct* product) {
  return agent ? GiveValue(agent, new QORZEQTTRSAgent(mode, product)) : E_FAIL;
}

void QORZEQTTRSAgent::ObtainOrderedTypeList(QORListOfQORString& types) {
  for (const char* type : {"QORITTRSGeometry", "QORIMfPlane", "QORIPQNPlane", "QORIMfLine", "QORIPQNLine",
                           "QORIMfPoint", "QORIPQNPoint", "QORIZEQPlane", "QORIZEQLine", "QORIZEQCylinder",
                           "QORIZEQPoint", "QORIRsur", "QORIREdge", "QORPlane", "QORLine", "QORPoint", "QORSurface"})
    types.Append(type);
}

void QORZEQTTRSAgent::SetCreationMode(int mode) {
  wholeFeatures_ = mode == FeatureMode;
  if (!wholeFeatures_) type_ = mode;
}

HRESULT QORZEQTTRSAgent::GetTTRS(const QORSO* selection, QORITTRS** ttrs, int type) {
  const auto context = QORService<QORIZEQContextServices>();
  QORITTRSFactory_var factory;
  if (!selection || !context || FAILED(context->GetTTRSFactory(GetEditor(), product_, factory.Out()))) return E_FAIL;
  const HRESULT result = factory->CreateFromSelection(*selection, type, wholeFeatures_, ttrs);
  if (SUCCEEDED(result)) picked_.Replace(*selection);
  return result;
}

// The click that loads a product doesn't pick in it too.
void QORZEQTTRSAgent::Take(const std::vector<QORPathElement_var>& paths) {
  QORSO selection;
  for (const QORPathElement_var& path : paths) {
    const bool isAnnotationAmongOthers = paths.size() > 1 && Is<QORIZEQ>(path->GetLeaf());
    if (IsOnlyViewed(*path))
      LoadGeometry(*path);
    else if (!isAnnotationAmongOthers)
      selection.AddElement(path);
  }
  QORITTRS_var ttrs;
  if (SUCCEEDED(GetTTRS(&selection, ttrs.Out(), type_))) TakeTTRS(selection, ttrs);
}

void QORZEQTTRSAgent::TakeTTRS(const QORSO& picked, QORITTRS* ttrs) {
  QORPathElement value = *picked.PathAt(0);
  value.RemoveLeaf();
  value.AddChildElement(ttrs);
  SetValue(&value);
  SetValuation();
}

int QORZEQPrsModeFilter::IsElementValid(QORPathElement* candidate) { return candidate && IsOnlyViewed(*candidate); }

QORZEQDesignModeAgent::QORZEQDesignModeAgent() : QORSelectPathAgent("DModeAgent", QORIProduct::InterfaceName) {
  SetFilter(QORNew<QORZEQPrsModeFilter>());
}

void QORZEQDesignModeAgent::Take(const std::vector<QORPathElement_var>& paths) {
  for (const QORPathElement_var& path : paths) LoadGeometry(*path);
}

QOR_CLASS(QORZEQTTRSAgent, QORPathElementAgent)
