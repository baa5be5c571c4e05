#pragma once

#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "ttrs/TTRS.h"

// Lists the TTRS that are associated with a constructed geometry, directly and on demand indirectly, and removes
// associations.
class QORZEQWndConstructedGeometry : public QORDlgDialog {
public:
  QORZEQWndConstructedGeometry();
  void Build() override;

  void SetCG(QORITTRS* ttrs);
  const QORITTRS_var& GetCG() const { return geometry_; }
  // Selects its line when it has one; else it is new, and the lists are read again.
  void ShowAssociatedTTRS(QORITTRS* ttrs);

private:
  struct List {
    std::vector<QORITTRS_var> Selected() const;

    int relation;
    QORDlgMultiList* control = nullptr;
    std::vector<QORITTRS_var> rows;
  };

  QORDlgFrame* BuildList(List& list, const char* frameName);
  void RefreshLists();
  QORUnicodeString GetCreationModeText(QORITTRS* ttrs);
  QORUnicodeString Text(const char* key) { return FindResource(key).value_or(key); }
  void ShowIndirect(bool shown);

  void OnListSelect(const List& list);
  void OnRemove();
  void OnMoreLess() { ShowIndirect(indirectFrame_->GetVisibility() != QORDlgShow); }

  QORITTRS_var geometry_;
  List direct_{1}, indirect_{14};
  QORDlgFrame* indirectFrame_ = nullptr;
  QORDlgPushButton *remove_ = nullptr, *moreLess_ = nullptr;
};
