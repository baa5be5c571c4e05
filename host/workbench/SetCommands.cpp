// The entries of the menus that act on whole sets, and on the drafting standard.

#include "annotation/Annotation.h"
#include "annotation/AnnotationStore.h"
#include "annotation/Visibility.h"
#include "component/Registration.h"
#include "drafting/Styles.h"
#include "workbench/Selected.h"

using namespace host;

// Takes the selected sets off the screen, or puts them back. What is hidden by itself stays so.
class QORZEQSetVisuCmd : public OneShotCommand {
  void Run() override {
    for (const QORIZEQVisibility_var set : SelectedFeatures(*this, zeq::SetType)) set->SetShown(!set->IsShown());
  }
};
QOR_COMMAND(QORZEQSetVisuCmd, QORCommand)

// Writes the drawings of the selected sets anew.
class QORUpdateCSOCmd : public OneShotCommand {
  void Run() override {
    for (const Feature* set : SelectedFeatures(*this, zeq::SetType))
      for (const QORIZEQRegenerate_var annotation : set->Get(zeq::Annotations)) annotation->Regenerate();
  }
};
QOR_COMMAND(QORUpdateCSOCmd, QORCommand)

// New annotations of the same style will look like the selected ones.
class QORDrwSetAsDefaultCmd : public OneShotCommand {
  void Run() override {
    for (const Feature* annotation : SelectedFeatures(*this, zeq::AnnotationType))
      if (const Feature* drawing = annotation->Get(zeq::Drawing); drawing && !TakeAsStyle(*drawing))
        return QORDecline(*this, "StylesLocked");
  }
};
QOR_COMMAND(QORDrwSetAsDefaultCmd, QORCommand)
