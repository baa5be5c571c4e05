#pragma once

#include "annotation/DefaultSearch.h"
#include "dialog/ListControls.h"
#include "dialog/Windows.h"

class QORDlgContextualMenu;
class QORVbeParamFrame;

// The surfaces of a default annotation: a list, or a family that the host searches. Each choice is written at once.
class QORZEQWndDefAnnot : public QORDlgDialog {
public:
  explicit QORZEQWndDefAnnot(QORIZEQ* annotation);

  // Shows what the annotation holds. One that has just become a default annotation takes the first family offered.
  void Refresh(bool isNew);
  // Takes off the leaders and the position link that hold on the TTRS; with null, all of them.
  void DetachFromTTRS(QORITTRS* ttrs);

private:
  void BuildSurfaceList(QORDialog& frame);
  void BuildFamilies(QORDialog& frame);
  QORDlgFrame* BuildRadius(QORDialog& frame);
  QORUnicodeString Text(const char* key);

  std::vector<QORBaseUnknown_var> Surfaces() const;
  void RefreshSurfaceList();
  void ShowFamily();
  void UpdateSensitivity();
  QORZEQSurfaceFamily SelectedFamily() const;
  void WriteFamily();

  void OnSearchModeChange();
  void OnRemove();
  void OnContextMenu(QORDlgContextualMenu& menu);
  void OpenDiagnostic(const QORUnicodeString& ruleIds);

  const QORIZEQ_var annotation_;
  const QORIZEQDefaultAnnotationSearch_var search_ = annotation_;
  const bool isInSchema_;
  const std::vector<QORZEQSurfaceFamily> families_;  // by line of the combo
  QORDlgRadioButton *manual_, *automatic_;
  QORDlgMultiList* surfaces_;
  QORDlgPushButton* remove_;
  QORDlgCombo* family_;
  QORDlgCheckButton* ofRadius_;
  QORVbeParamFrame* radius_;
};
