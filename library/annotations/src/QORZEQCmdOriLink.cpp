#include "QORZEQCmdAddOriLink.h"
#include "QORZEQLinkCmd.h"
#include "component/Registration.h"
#include "drafting/Drawing.h"

class QORZEQCmdOriLink : public QORZEQLinkCmd {
public:
  explicit QORZEQCmdOriLink(const QORString* argument) : QORZEQLinkCmd("QORZEQCmdOriLink", argument) {}

private:
  void StartAdding() override { new QORZEQCmdAddOriLink; }
  bool HasLink(const QORIDrwAnnotation_var& annotation) const override {
    return annotation && Ask(annotation, &QORIDrwAnnotation::GetOrientationLink);
  }
  void RemoveLink(QORIZEQLeaderServices& services, QORIZEQDrawable* annotation) override {
    services.BreakOrientationLink(annotation);
  }
};

QOR_COMMAND(QORZEQCmdOriLink, QORCommand)
