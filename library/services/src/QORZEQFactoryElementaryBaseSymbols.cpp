// Datums, datum targets and roughness symbols.

#include "QORZEQAttributes.h"
#include "QORZEQFactoryElementaryBase.h"
#include "component/Settings.h"
#include "drafting/Text.h"
#include "model/FeatureInterfaces.h"
#include "services/LeaderServices.h"

namespace {

// What a datum is labelled when the set offers no service to propose a label, and what a datum
// target is drawn with.
constexpr const wchar_t* FirstLabel = L"A";
constexpr int RoughnessAnchorKind = 6;

// Entering the datum's list also ties the target to the datum's label.
void SetUpDatumTarget(QORIZEQDatum& datum, QORITTRS* surface, QORIZEQ* target) {
  const QORIZEQList_var targets = Ask(&datum, &QORIZEQDatum::GetTargetList);
  // The list is handed back to the datum after the append, and the target gets its form only when
  // both steps succeed.
  if (targets && SUCCEEDED(targets->Append(target)) && SUCCEEDED(datum.SetTargetList(targets))) {
    // Both conditions are needed: a surface of the spherical class whose canonicity is not a point
    // gets QORZEQNoForm.
    const bool isPoint = ClassOf(surface) == QORClassSpherical && CanonicityOf(surface) == QORCanonicityPoint;
    QORZEQAttributes(target).SetInteger("TargetForm", isPoint ? QORZEQPointForm : QORZEQNoForm);
  }
  // Runs even when the datum did not take the target into its list.
  if (const QORISpecUpdate_var feature = target) feature->Update();
}

// Behind the target's own.
void CopyDatumTTRSToTarget(QORIZEQDatum* datum, QORIZEQ* target) {
  // A target with support a and a datum with b and c end up as a, b, c. Nothing is filtered, so a
  // support that both have stands in the list twice.
  std::vector<QORBaseUnknown_var> supports = ItemsOf(Ask(target, &QORIZEQ::GetTTRSList));
  std::ranges::copy(ItemsOf(Ask(datum, &QORIZEQ::GetTTRSList)), std::back_inserter(supports));
  target->SetTTRSList(QORCreateQORITTRSList(std::move(supports)));
}

HRESULT CreateEmptyRoughness(QORIDrwAnnotationFactory& drafting, const QORMathPoint2D& position,
                             QORIDftRough** symbol) {
  // One blank for each of the six texts of the symbol, unless the project check holds; then the
  // factory gets no texts at all.
  const QORUnicodeString blanks[] = {" ", " ", " ", " ", " ", " "};
  return drafting.CreateRoughness(position, QORZEQCheckProject("ZEQVJX13", 13) ? nullptr : blanks, symbol);
}

// The symbol stands on the surface, and upright to it.
void TieToSurface(QORIZEQ* roughness, const QORIZEQTTRSTarget_var& surface) {
  const auto links = QORService<QORIZEQLinkServices>();
  // A surface without the target interface leaves the symbol drawn but tied to nothing.
  if (!links || !surface) return;
  links->LinkElement(roughness, {.anchor = QORAnchorInPlane, .surface = surface});
  links->LinkElement(roughness, {.surface = surface, .sort = QORIZEQLinkServices::Orientation});
}

}  // namespace

HRESULT QORZEQFactoryElementaryBase::CreateDatumFeature(QORITTRS* surface, QORIZEQ** annotation) {
  const auto draw = [this](QORIZEQ* datum, QORIDrwAnnotationFactory& drafting, const QORPlace& place) {
    QORUnicodeString label = FirstLabel;
    // The label starts as the first one and is overwritten only if the set makes a proposal.
    if (const QORIZEQSetServices_var set = this) set->ProposeDatumLabel(datum, &label);
    QORIDrwDatumFeature_var symbol;
    if (FAILED(drafting.CreateDatumFeature(place.anchor, LabelPosition(place), label, symbol.Out()))) return;
    // Set before the drawing is linked, because linking writes the drawing from the annotation's
    // attributes. A datum whose symbol could not be created gets no label here.
    QORIZEQDatum_var(datum)->SetLabel(label.Wide().c_str());
    LinkDrawingRepresentation(datum, symbol, place.depth);
  };
  return Create("DatumFeature", surface, annotation, &QORIZEQFactory::CreateDatum, draw);
}

HRESULT QORZEQFactoryElementaryBase::CreateDatumTarget(QORITTRS* surface, QORIZEQDatum* datum, QORIZEQ** annotation) {
  const auto make = [&](QORIZEQFactory* set, QORIZEQ** target) {
    // A datum of another set is refused before anything is made. A null datum is allowed and gives
    // a target that belongs to none.
    if (datum && Ask(datum, &QORIZEQ::GetSet) != QORIXOVSet_var(set)) return E_FAIL;
    const HRESULT result = set->CreateDatumTarget(target);
    // Trouble in tying the target to its datum does not change the result: the target counts as
    // made.
    if (SUCCEEDED(result) && datum) SetUpDatumTarget(*datum, surface, *target);
    return result;
  };
  const auto draw = [&](QORIZEQ* target, QORIDrwAnnotationFactory& drafting, const QORPlace& place) {
    QORIDrwDatumTarget_var symbol;
    if (FAILED(drafting.CreateDatumTarget(place.anchor, LabelPosition(place), {}, FirstLabel, symbol.Out()))) return;
    QORIZEQDatumTarget_var(target)->SetLabel(FirstLabel);
    // The datum's supports are added only to a target whose drawing was linked; a target without a
    // datum keeps just its own.
    if (SUCCEEDED(LinkDrawingRepresentation(target, symbol, place.depth)) && datum)
      CopyDatumTTRSToTarget(datum, target);
  };
  return Create("DatumTarget", surface, annotation, make, draw);
}

HRESULT QORZEQFactoryElementaryBase::CreateRoughness(QORITTRS* surface, QORIZEQ** annotation) {
  const auto draw = [&](QORIZEQ* roughness, QORIDrwAnnotationFactory& drafting, const QORPlace& place) {
    QORIDftRough_var symbol;
    if (FAILED(CreateEmptyRoughness(drafting, place.anchor, symbol.Out()))) return;
    // The links to the surface and the anchor kind follow once the symbol is attached; they are
    // set on the annotation and not on the drawn symbol.
    LinkDrawingRepresentation(roughness, symbol, place.depth);
    TieToSurface(roughness, surface);
    if (const QORIDrwTextProperties_var look = roughness) look->SetAnchorKind(RoughnessAnchorKind);
  };
  return Create("RoughnessSymbol", surface, annotation, &QORIZEQFactory::CreateRoughness, draw);
}
