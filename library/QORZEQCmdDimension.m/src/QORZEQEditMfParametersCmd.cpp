/*
 * Finds the constraint behind the first selected dimension, starts its edition and waits for the
 * outcome. The search goes from the selected path over the driving parameters to the constraint.
 * An edition that ends with its output set may update the part; one that ends without it just
 * leaves the command.
 */
#include "annotation/Constraints.h"
#include "annotation/Dimensions.h"
#include "command/Behaviours.h"
#include "command/Editor.h"
#include "command/StateCommand.h"
#include "component/Registration.h"
#include "workbench/PartUpdate.h"

// Changes the part through the selected dimension: it runs the edition of the constraint that drives it.
class QORZEQEditMfParametersCmd : public QORStateCommand {
public:
  QORZEQEditMfParametersCmd() : QORStateCommand("QORZEQEditMfParametersCmd") {}
  HRESULT BuildGraph() override;

private:
  QORIDimCst_var FindConstraint() const;
  void UpdatePart();
};

HRESULT QORZEQEditMfParametersCmd::BuildGraph() {
  const QORIEdit_var constraint = FindConstraint();
  auto* const edition = constraint ? dynamic_cast<QORDialogAgent*>(constraint->Activate(nullptr)) : nullptr;
  // Without a constraint, or with an edition that is no dialog agent, the graph gets no state.
  if (!edition) return S_OK;
  QORDialogState* editing = GetInitialState("EditParam");
  AddTransition(editing, nullptr, IsOutputSetCondition(edition), Action(&QORZEQEditMfParametersCmd::UpdatePart));
  AddTransition(editing, nullptr, IsOutputNotSetCondition(edition));
  return S_OK;
}

QORIDimCst_var QORZEQEditMfParametersCmd::FindConstraint() const {
  const QORPathElement* const selected = GetEditor() ? GetEditor()->GetCSO()->PathAt(0) : nullptr;
  const QORIZEQGenerativeParameters_var driven = selected ? selected->Find<QORIZEQGenerativeParameters>() : nullptr;
  QORListValQORISpecObject_var parameters;
  QORISpecObject_var feature;
  // The list counts from 1, and its first parameter is the one whose constraint is edited.
  if (!driven || FAILED(driven->GetParameters(&parameters, feature.Out())) || !parameters[1]) return nullptr;

  // The father is tried first; the container is asked when he is no dimension constraint.
  QORIDimCst_var constraint = QORISpecObject_var::Take(parameters[1]->GetFather());
  // The parameter's container, not the feature's: the geometry of a thread may lie in a product.
  if (const QORIDimProvider_var provider = parameters[1]->GetFeatContainer(); provider && !constraint)
    provider->GetConstraint(QORIVbeParm_var(parameters[1]), constraint.Out());
  return constraint;
}

void QORZEQEditMfParametersCmd::UpdatePart() {
  // Other update settings leave the part as the edition made it.
  if (QORMMUpdateSettings::GetAutomaticUpdate() == 1) QORPrtUpdateCom::Run();
}

QOR_COMMAND(QORZEQEditMfParametersCmd, QORStateCommand)
