#pragma once

#include "QORZEQNoaAssociativity.h"
#include "QORZEQNoaFrame.h"
#include "drafting/Ditto.h"
#include "workbench/CatalogBrowser.h"

// What a reference draws: a text, or the ditto of a detail from a catalogue. An instance doesn't show this frame.
class QORZEQNoaRepresentationFrame : public QORZEQNoaFrame {
public:
  QORZEQNoaRepresentationFrame(QORIZEQNoa* note, QORDialog* parent, QORDlgDialog& dialog, const char* name,
                               QORZEQNoaForm form);

private:
  void BuildControls();
  QORDlgEditor* AddField(const std::string& stem, int row, int characters);
  void ShowValues();
  void ShowDescription(QORICatalogDescription* description);
  void ShowSide();
  void Listen();

  void OnKindChosen();
  void OnTextTyped();
  void OnAssociativitySwitched();
  void WriteSize();
  void WriteAngle();
  void Preview();

  void Browse();
  void TakeComponent(QORICatalogDescription* description);
  HRESULT ShowAsDitto(QORI2DDetail* detail, bool reusesDitto);
  void RefuseComponent();
  QORIADrawingComponent_var Ditto() const { return Ask(representation_, &QORIZEQNoaDitto::GetDitto); }

  QORDlgDialog& dialog_;
  const QORIZEQNoaDitto_var representation_;
  QORZEQNoaAssociativity associativity_;
  QOROwned<QORCatalogBrowser> browser_;

  QORDlgRadioButton *asText_ = nullptr, *asDitto_ = nullptr;
  QORDlgEditor *text_ = nullptr, *catalogue_ = nullptr, *chapter_ = nullptr, *component_ = nullptr;
  QORDlgEditor *size_ = nullptr, *angle_ = nullptr;
  QORCuiDescriptionPreviewFrame* preview_ = nullptr;
  QORDlgCheckButton* associative_ = nullptr;  // only with the feature switch
  QORDlgPushButton* browse_ = nullptr;
};
