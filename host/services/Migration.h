#pragma once

// The host's side of the migration of a set of the earlier generation.

#include <optional>
#include <vector>

#include "annotation/Set.h"
#include "component/Services.h"

// Tells the data that only the earlier generation has. An object that this host has made has none.
QOR_HANDLE(QORIZEQMigrationServices)
class QORIZEQMigrationServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQMigrationServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 9};

  struct Attachments {
    std::vector<QORBaseUnknown_var> elements;
    bool firstStandsIn = false;
  };
  struct ProjectedZone {
    QORITTRS_var reference;
    QORMathPoint points[2];
    QORBaseUnknown_var dimensions[2];
  };
  // The anchors are codes of QORLinkAnchor.
  struct DraftingData {
    bool hasLeader;
    bool onDisplay;
    QORBaseUnknown_var carrier;
    int leaderAnchor;
    int ownAnchor;
  };

  virtual QORITTRS_var GetAssociatedElement(QORITTRS* ttrs) = 0;
  virtual Attachments GetAttachedElements(QORITTRS* ttrs) = 0;
  // In millimetres.
  virtual std::optional<double> GetSize(QORBaseUnknown* element) = 0;
  virtual std::optional<ProjectedZone> GetProjectedZone(QORIZEQ* tolerance) = 0;
  virtual std::vector<QORBaseUnknown_var> GetDisplayDrawings(QORIZEQ* annotation) = 0;
  // The view in which such a drawing lies.
  virtual HRESULT GetViewOfDrawing(QORBaseUnknown* drawing, QORIZEQView** view) = 0;
  virtual std::optional<DraftingData> GetDraftingData(QORBaseUnknown* annotation) = 0;
  // The copy of an annotation has been given these data with its values; they are dropped.
  virtual HRESULT ForgetEarlierData(QORBaseUnknown* copy) = 0;
};

// One line of the report, which lasts for the session.
class QORZEQG7G9MigrationReport {
public:
  // Either object may be null.
  QORZEQG7G9MigrationReport(QORBaseUnknown* original, QORBaseUnknown* copy, bool status, const QORUnicodeString& text);
  HRESULT WriteInMigrationReport() const;
  // In the order of writing: "OK Text: Text.1 -> Text.1", "KO Dimension: Dimension.2".
  static const std::vector<QORUnicodeString>& Lines();

private:
  QORUnicodeString line_;
};
