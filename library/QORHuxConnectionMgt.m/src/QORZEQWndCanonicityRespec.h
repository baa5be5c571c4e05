#pragma once

#include "QORZEQFramePoint.h"
#include "annotation/Annotation.h"
#include "dialog/Windows.h"

// Says what the main support of an annotation counts as: what its geometry is, other geometry that takes its place, or
// a sphere, cylinder or plane by numbers. It changes the model as the user goes; its command takes that back on Cancel.
class QORZEQWndCanonicityRespec : public QORDlgDialog {
public:
  // The annotation has a support.
  explicit QORZEQWndCanonicityRespec(QORIZEQ* annotation);
  void Build() override;

  bool IsRedefinitionFromGeometry() const { return mode_ == QORITTRSCanonicityRespec::OtherGeometry; }
  // In the place of the support that the annotation had before any pick. A refusal is shown.
  HRESULT ReplaceTTRS(QORITTRS* picked);
  HRESULT ApplyRespecification();

private:
  void BuildClassFrame(QORDialog* parent);
  QORDlgRadioButton* AddModeButton(QORDialog* parent, const char* name, int row, int mode);
  void InitFromTTRS();
  void SetMode(int mode);

  QORITTRSFactory_var Factory() const;
  QORITTRS_var OriginalTTRS() const;
  const char* ObjectionTo(QORITTRS* picked) const;
  HRESULT MakeSupport(QORITTRS* ttrs, bool isTrial);
  HRESULT StandOn(QORITTRS* picked);
  void RestoreInitialTTRS();
  void RestoreOriginalTTRS();
  HRESULT LeaveInitialTTRS();

  const char* ObjectionToOK() const;
  void OnOK(QORCommand*, QORNotification* notification, void*);
  static void ShowError(const char* titleKey, const char* messageKey);

  const QORIZEQ_var annotation_;
  const QORITTRS_var initial_;  // on which it keeps its place until OK
  QORITTRS_var ttrs_;
  int mode_ = QORITTRSCanonicityRespec::FromGeometry;
  bool hadNumbers_ = false;
  bool replaced_ = false;  // the TTRS stands in for the one that it is linked to
  bool wasReplaced_ = false;

  QORDlgRadioButton* fromGeometry_ = nullptr;
  QORDlgRadioButton* otherGeometry_ = nullptr;
  QORDlgRadioButton* byMathematics_ = nullptr;
  QORDlgFrame* classFrame_ = nullptr;
  QORDlgCombo* classCombo_ = nullptr;
  QORDlgEditor* canonicityField_ = nullptr;
  QORZEQFramePoint* pointFrame_ = nullptr;
};
