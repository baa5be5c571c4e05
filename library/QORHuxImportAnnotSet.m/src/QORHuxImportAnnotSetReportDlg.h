#pragma once

#include "dialog/Windows.h"

// What an import has to tell. It outlives its command, until the user closes it.
class QORHuxImportAnnotSetReportDlg : public QORFrmDialog {
public:
  QORHuxImportAnnotSetReportDlg();
  void Show(const QORUnicodeString& report);
};
