#pragma once

#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "services/SchemaServices.h"

class QORZEQSchemaPreviewViewer;

// Offers the schemas that the catalogue has for one user feature, and says why one can't be applied.
class QORZEQInstanciateSchemaWindow : public QORDlgDialog {
public:
  struct Input {
    QORIXOVSet_var schema;            // empty while OK is disabled
    QORIZEQReferenceFrame_var frame;  // only for a schema that needs one
    bool schemaView;
  };

  QORZEQInstanciateSchemaWindow();
  // The target set is null for a part that has none yet.
  void Init(QORIXOVSet* target, QORISpecObject* feature);
  Input GetInstantiationInput() const;

private:
  void Build() override;
  void LoadSchemas(QORISpecObject* feature);
  void FillReferenceFrameList();
  QORIXOVSet_var SelectedSchema() const;
  void OnSchemaSelected();
  void UpdateOKState();
  QORUnicodeString Objections() const;

  const QORIZEQUdfSchemaServices_var services_;
  QOROpenCatalog catalog_;
  QORListValQORICatalogDescription_var schemas_;
  QORUnicodeString whyNoSchema_;
  QORIXOVSet_var target_;
  std::vector<QORBaseUnknown_var> frames_;

  QORDlgCombo* schemaCombo_ = nullptr;
  QORDlgFrame* datumFrame_ = nullptr;
  QORDlgMultiList* datumList_ = nullptr;
  QORDlgRadioButton* schemaView_ = nullptr;
  QORZEQSchemaPreviewViewer* preview_ = nullptr;

  bool upToDate_ = false;
  bool rerootNeeded_ = false;
  bool compatibleStandard_ = false;
};
