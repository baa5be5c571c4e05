#include "QORZEQCmdAddPosLink.h"
#include "QORZEQLinkCmd.h"
#include "component/Registration.h"
#include "drafting/Dimension.h"

class QORZEQCmdPosLink : public QORZEQLinkCmd {
public:
  explicit QORZEQCmdPosLink(const QORString* argument) : QORZEQLinkCmd("QORZEQCmdPosLink", argument) {}

private:
  void StartAdding() override { new QORZEQCmdAddPosLink; }
  bool HasLink(const QORIDrwAnnotation_var& annotation) const override {
    return annotation && Ask(annotation, &QORIDrwAnnotation::GetPositionLink);
  }
  void RemoveLink(QORIZEQLeaderServices& services, QORIZEQDrawable* annotation) override {
    services.BreakPositionLink(annotation);
    // Out of the group it is read along its own line again.
    if (Is<QORIDrwDimDimension>(annotation)) QORIDrwAnnotationComponent_var(annotation)->SetAngle(0);
  }
};

QOR_COMMAND(QORZEQCmdPosLink, QORCommand)
