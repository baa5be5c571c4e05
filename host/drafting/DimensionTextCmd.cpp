#include "drafting/DimensionTextCmd.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "drafting/Drawing.h"

QORDrwDimTextCmd::QORDrwDimTextCmd(QORIDrwDimDimension* dimension, bool after)
    : QORStateCommand("QORDrwDimTextCmd", QORCommandModeShared), dimension_(dimension), place_(after) {}

HRESULT QORDrwDimTextCmd::BuildGraph() {
  const QORIDrwDimTexts_var texts = TextsOf(dimension_);
  if (!texts || FAILED(texts->GetAssociatedTexts(&texts_))) return E_FAIL;

  dialog_ = new QORDlgDialog(QORMainWindow(), "DimensionText", QORDlgWndOK | QORDlgWndCancel);
  dialog_->SetTitle(FindResource("Title").value_or(""));
  editor_ = new QORDlgEditor(dialog_, "Text");
  editor_->SetText(texts_[place_]);
  dialog_.EndsCommandIn({GetInitialState("PanelState")});
  dialog_->SetVisibility(QORDlgShow);
  return S_OK;
}

void QORDrwDimTextCmd::Write() {
  if (dimension_->IsNull()) return;
  texts_[place_] = editor_->GetText();
  TextsOf(dimension_)->SetAssociatedTexts(texts_);
  QORIDrwProperties_var(dimension_)->Refresh();
}

QOR_CLASS(QORDrwDimTextCmd, QORStateCommand)
