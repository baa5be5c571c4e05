#pragma once

#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "model/Path.h"
#include "services/ExtractionServices.h"

// Asks the command to open the panel's sketch, or a new one, in the sketcher.
class QORZEQEditSketchNotification : public QORNotification {};

// The panel of an extraction view. The view that its settings give stands in the model at once. A sketch is known by
// its path, which tells the instance.
class QORZEQCmdCreateExtractionViewWnd : public QORDlgDialog {
public:
  explicit QORZEQCmdCreateExtractionViewWnd(QORIZEQExtractionServices::Kind kind);
  void Build() override;

  // Both may be null.
  QORPathElement* GetSketch() const { return sketch_; }
  QORIZEQView* GetView() const { return view_; }
  void SetSketch(QORPathElement* sketch);
  // Another sketch is seen from its usual side.
  void SetSketchAndCreateView(QORPathElement* sketch);
  // The view before goes, also when there is no sketch; or when it is no profile, which the user is told.
  void CreateView();

private:
  QORDlgFrame* BuildKindFrame();
  QORDlgFrame* BuildSketchFrame();
  void InvertDirection();
  void OnOK(QORCommand*, QORNotification* notification, void*);

  const QORIZEQExtractionServices::Kind kind_;
  QORDlgRadioButton* sectionCut_ = nullptr;
  QORDlgSelectorList* sketchLine_ = nullptr;
  QORDlgPushButton* invert_ = nullptr;
  QORPathElement_var sketch_;
  QORIZEQView_var view_;
  bool inverted_ = false;
  QORZEQEditSketchNotification editSketch_;
};
