/*
 * Lets the user choose a component from the open catalogues and has it instantiated. The browser
 * reads the catalogues once, in its constructor, so one opened later isn't listed. Each selection
 * renews the preview and the OK button. The command then hands the chosen description and its
 * editor to the component, which does the instantiation itself.
 */
#include "workbench/CatalogBrowser.h"

#include "command/Application.h"
#include "component/Registration.h"
#include "dialog/Panel.h"
#include "drafting/DittoStore.h"
#include "drafting/DraftingStore.h"

using namespace host;

void QORCuiDescriptionPreviewFrame::SetDescription(QORICatalogDescription* description) {
  const QORBaseUnknown_var component = Ask(description, &QORICatalogDescription::GetDescribedObject);
  // A drawing is previewed by its text, another feature by the figure of its detail, and what is
  // no feature by an empty text.
  if (const Feature* drawing = DrawingBehind(component)) return picture_->SetText(TextOfDrawing(*drawing));
  picture_->SetText(Feature::Of(component) ? FigureOfDetail(*Feature::Of(component)) : QORUnicodeString());
}

QORCatalogBrowser::QORCatalogBrowser(QORDialog* parent)
    : QORDlgDialog(parent, "CatalogBrowser", QORDlgWndOK | QORDlgWndCancel) {
  auto* preview = new QORCuiDescriptionPreviewFrame(this, "ComponentPreview");
  SetHorizontalAttachment(0, 1, {list_, preview});
  // The root entry of a chapter is a family whose descriptions lead to further families. The
  // components are the descriptions in these; an entry of the root that stands for something else
  // is passed over.
  for (const QORDocument* document : QORDocument::All())
    for (const QORICatalogChapter_var chapter : document->Roots())
      if (const QORICatalogFamily_var root = Ask(chapter, &QORICatalogChapter::GetRootEntry))
        for (const QORICatalogDescription_var& entry : root->GetDescriptions())
          if (const QORICatalogFamily_var family = Ask(entry, &QORICatalogDescription::GetDescribedObject))
            List(*family);

  // No row is selected yet, so OK stays off until the callback below finds a choice.
  SetOKSensitivity(QORDlgDisable);
  AddAnalyseNotificationCB(list_, list_->GetListSelectNotification(), [this, preview](auto...) {
    preview->SetDescription(GetSelectedDescription());
    SetOKSensitivity(QORDlgEnabledIf(GetSelectedDescription()));
  });
}

void QORCatalogBrowser::List(QORICatalogFamily& family) {
  for (const QORICatalogDescription_var& description : family.GetDescriptions()) {
    // Row and description are added together, because GetSelectedDescription uses the row number
    // as the index into descriptions_. Sorting or filtering one of them alone would return the
    // wrong component.
    list_->SetLine(description->GetName());
    descriptions_.push_back(description);
  }
}

QORICatalogDescription_var QORCatalogBrowser::GetSelectedDescription() const {
  const std::vector<int> rows = list_->GetSelectedRows();
  return rows.empty() ? nullptr : descriptions_[rows.front()];
}

// Registered below for QORFrmEditor, so that an editor can be asked for a browser without the
// command.
class CatalogBrowserFactory : public QORICatalogBrowserFactory {
public:
  QORCatalogBrowser* CreateBrowser(QORDialog* parent) override { return new QORCatalogBrowser(parent); }
};

// The user chooses a component, and its own command takes it into the document.
class QORCatalogInstantiateCmd : public QORStateCommand {
public:
  QORCatalogInstantiateCmd() : QORStateCommand("QORCatalogInstantiateCmd") {}

  HRESULT BuildGraph() override {
    browser_ = new QORCatalogBrowser(QORMainWindow());
    browser_.EndsCommandIn({GetInitialState("Choose")});
    browser_->SetVisibility(QORDlgShow);
    return S_OK;
  }

private:
  void Instantiate() {
    const QORICatalogDescription_var description = browser_->GetSelectedDescription();
    const QORICatalogInstantiation_var component = Ask(description, &QORICatalogDescription::GetDescribedObject);
    // A component that doesn't offer QORICatalogInstantiation and one whose Instantiate fails both
    // lead to the warning.
    if (component && SUCCEEDED(component->Instantiate(description, GetEditor()))) return;
    QORDlgNotify::Show("NotInstantiable", QORDlgNfyWarning, FindResource("NotInstantiable").value_or(""),
                       FindResource("Title").value_or(""));
  }

  Panel<QORCatalogBrowser> browser_{*this, Action(&QORCatalogInstantiateCmd::Instantiate)};
};

QOR_CLASS(QORCuiDescriptionPreviewFrame, QORDlgFrame)
QOR_CLASS(QORCatalogBrowser, QORDlgDialog)
QOR_EXTENSION(CatalogBrowserFactory, "QORFrmEditor", QORICatalogBrowserFactory)
QOR_COMMAND(QORCatalogInstantiateCmd, QORStateCommand)
