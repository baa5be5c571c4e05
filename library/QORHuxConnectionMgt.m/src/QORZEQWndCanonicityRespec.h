#pragma once

#include "QORZEQFramePoint.h"
#include "annotation/Annotation.h"
#include "dialog/Windows.h"
#include "model/RevocableChange.h"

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
  bool IsReplaced() const;
  QORITTRS_var OriginalTTRS() const;
  const char* ObjectionTo(QORITTRS* picked) const;
  HRESULT StandOn(QORITTRS* ttrs);
  HRESULT LetStandIn(QORITTRS* picked);
  void Show(QORITTRS* ttrs);
  void TakeBackReplacement();
  void RestoreOriginalTTRS();

  const char* ObjectionToOK() const;
  void OnOK(QORCommand*, QORNotification* notification, void*);
  static void ShowError(const char* titleKey, const char* messageKey);

  const QORIZEQ_var annotation_;
  const QORITTRS_var initial_;
  QORITTRS_var ttrs_;
  QORRevocableChange replacement_;  // since the user has chosen to redefine the support from other geometry
  QORRevocableChange pick_;         // since the last replacement
  int mode_ = QORITTRSCanonicityRespec::FromGeometry;
  bool hadNumbers_ = false;

  QORDlgRadioButton* fromGeometry_ = nullptr;
  QORDlgRadioButton* otherGeometry_ = nullptr;
  QORDlgRadioButton* byMathematics_ = nullptr;
  QORDlgFrame* classFrame_ = nullptr;
  QORDlgCombo* classCombo_ = nullptr;
  QORDlgEditor* canonicityField_ = nullptr;
  QORZEQFramePoint* pointFrame_ = nullptr;
};
