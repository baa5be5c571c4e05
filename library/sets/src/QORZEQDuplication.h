#pragma once

#include <map>

#include "QORIZEQDuplicator.h"
#include "QORZEQDuplicatedList.h"
#include "QORZEQDuplicationTally.h"
#include "annotation/Capture.h"
#include "annotation/View.h"
#include "model/Path.h"
#include "services/ContentCopy.h"
#include "services/Migration.h"
#include "ttrs/Versioning.h"

// One call of the duplicator. The target's factories make each copy, and the host fills it. Each group of steps has a
// source file of its own.
class QORZEQDuplication {
public:
  struct Options {
    bool showWarning = false;
    bool collectFailures = false;
    bool needsContext = false;
    int mappingMode = QORIZEQDuplicator::ByGeometry;
    std::map<QORUnicodeString, std::vector<QORPathElement_var>> namedPaths = {};
  };

  QORZEQDuplication(QORIXOVSet* source, QORIXOVSet* target, Options options);
  HRESULT Run();

private:
  using Objects = std::vector<QORBaseUnknown_var>;
  using Tally = QORZEQDuplicationTally;
  struct Kind;

  // The run, views and captures
  bool Prepare();
  bool CopyViews();
  void CopyCaptures();
  void CaptureFailures() const;
  QORBaseUnknown_var CreateLike(QORBaseUnknown* original) const;
  void Stamp(QORBaseUnknown* made) const;
  static void Delete(QORBaseUnknown* partialCopy);
  static QORUnicodeString NameOf(QORBaseUnknown* object);
  static void CopyName(QORBaseUnknown* original, QORBaseUnknown* copy);

  // Supports. Each is empty when the geometry isn't found.
  QORITTRS_var MapTTRS(QORITTRS* original);
  QORITTRS_var MapComposite(QORITTRS* original);
  QORITTRS_var MapGeometry(QORBaseUnknown* ttrsOrElement) const;
  QORITTRS_var MapByName(const QORUnicodeString& name) const;
  bool MapSupports(QORIZEQ* original);

  // Annotations
  void CopyAnnotations();
  static const Kind& KindOf(QORIZEQ* annotation);
  void CopyAnnotation(QORIZEQ* original, const Kind& kind);
  QORIZEQ_var CreateTolerance(QORIZEQ* original);
  bool Fill(QORIZEQ* original, QORIZEQ* copy, const Kind& kind);
  bool HasAssociates(QORIZEQ* original) const;
  void NoteFormatOfProperties(QORIZEQ* original);
  bool Place(QORBaseUnknown* drawing, QORIZEQView* view, double depth, QORBaseUnknown* copy);
  bool Place(QORBaseUnknown* original, QORBaseUnknown* copy);

  // Migration. Without data of the earlier generation each has nothing to do, and succeeds.
  bool ConvertAssociatedElement(QORITTRS* original, QORITTRS* copy);
  QORITTRS_var ConvertAttachedElements(QORITTRS* original, QORITTRS* copy);
  bool ConvertSize(QORBaseUnknown* element, QORITTRS* ttrs) const;
  bool ConvertAnnotation(QORIZEQ* original, QORIZEQ* copy);
  bool ConvertDisplays(QORIZEQ* original, QORIZEQ* copy);
  bool ConvertProjectedZone(QORIZEQ* original, QORIZEQ* copy);
  static bool ConvertProfileShift(QORIZEQ* original, QORIZEQ* copy);
  static void KeepFirstView(QORIXOVCapture* copy);
  void ConvertDraftingData(QORBaseUnknown* original, QORIZEQ* copy) const;

  const QORIXOVSet_var source_, target_;
  const Options options_;
  const QORIZEQFactory_var factory_ = target_;
  const QORITTRSVersionningServices_var versioning_ = CreateQORITTRSVersionningServices();
  QORIZEQMigrationServices_var migration_;  // only for a source of the earlier generation
  QORITTRSFactory_var ttrsFactory_;
  QORIZEQContentCopy_var contents_;
  QORPathElement_var context_;       // from the target's product down to the holder of the source
  QORMathTransformation placement_;  // from the source's coordinates into the target's

  QORZEQDuplicatedList list_;
  Tally tally_;
  Objects failedViews_, failedAnnotations_;
};
