#pragma once

#include "annotation/Annotation.h"
#include "dialog/ListControls.h"
#include "model/Path.h"

class QORFrmEditor;

// Shows a direction that the user has picked in the viewer, with a button to clear it. Picking and clearing are up to
// its owner. The name gives the title: "ToleranceZone", "ProjectedDirection" or "DatumDirection".
class QORZEQTolZoneFrame : public QORDlgFrame {
public:
  QORZEQTolZoneFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, int style);
  ~QORZEQTolZoneFrame() override;

  QORDlgSelectorList* GetSelector() const { return selector_; }
  QORDlgPushButton* GetCheckSelectionButton() const { return clear_; }
  // Of label and selector; the button is sensitive while an element is shown.
  void SetSensitivity(int state);

  // Names and highlights the first element of the TTRS, and turns the annotation's dimension to follow it.
  HRESULT HighlightElements(QORITTRS* direction);
  // Nothing is named or highlighted any more.
  HRESULT ShowSelectionText();
  // Empties the attribute. Its TTRS goes unless something else stands on it. Fails when it held none.
  HRESULT ResetDirection(const QORUnicodeString& attribute);

private:
  const char* GetDatumDirectionKey() const;
  void ShowElement(QORBaseUnknown* element);
  void Highlight(QORBaseUnknown* element);
  void Unhighlight();
  void OrientZoneDimension(QORITTRS& direction);

  const QORIZEQ_var annotation_;
  QORDlgLabel* label_;
  QORDlgSelectorList* selector_;
  QORDlgPushButton* clear_;
  QORWeak<QORFrmEditor> editor_;
  std::vector<QORPathElement_var> highlighted_;
};
