#include "drafting/DimensionTextCmd.h"

#include "command/Application.h"
#include "dialog/Controls.h"
#include "dialog/Panel.h"
#include "drafting/Drawing.h"

QORDrwDimTextCmd::QORDrwDimTextCmd(QORIDrwDimDimension* dimension, bool after)
    : QORStateCommand("QORDrwDimTextCmd", QORCommandModeShared), dimension_(dimension), place_(after) {}

HRESULT QORDrwDimTextCmd::BuildGraph() {
  const QORIDrwDimTexts_var texts = TextsOf(dimension_);
  if (!texts || FAILED(texts->GetAssociatedTexts(&texts_))) return E_FAIL;

  dialog_ = new QORDlgDialog(QORMainWindow(), "DimensionText", QORDlgWndOK | QORDlgWndCancel);
  dialog_->SetTitle(FindResource("Title").value_or(""));
  auto* editor = new QORDlgEditor(dialog_, "Text");
  editor->SetText(texts_[place_]);
  host::EndWithPanel(*this, GetInitialState("PanelState"), *dialog_.Get(),
                     Action([this, editor] { Write(editor->GetText()); }));
  return S_OK;
}

void QORDrwDimTextCmd::Write(const QORUnicodeString& text) {
  if (dimension_->IsNull()) return;
  texts_[place_] = text;
  TextsOf(dimension_)->SetAssociatedTexts(texts_);
  QORIDrwProperties_var(dimension_)->Refresh();
}

QOR_CLASS(QORDrwDimTextCmd, QORStateCommand)
