/*
 * Turns the two public calls into one set of options each and hands them to a fresh
 * QORZEQDuplication through Run, which first refuses unusable sets. The call with options finds
 * supports as its mapping mode says and may add a line to the migration report afterwards.
 */
#include "QORIZEQDuplicator.h"
#include "QORZEQDuplication.h"
#include "component/Catalogues.h"
#include "component/Registration.h"

// Each call is a duplication of its own; nothing is kept in between.
class QORZEQDuplicator : public QORIZEQDuplicator {
public:
  HRESULT Duplicate(QORIXOVSet* source, QORIXOVSet* target, bool showWarning, bool collectFailures) override {
    return Run(source, target, {.showWarning = showWarning, .collectFailures = collectFailures, .needsContext = true});
  }

  HRESULT DuplicateWithOptions(QORIXOVSet* source, QORIXOVSet* target, bool showWarning, bool,
                               const QORListPtrQORBaseUnknown* paths, QORListValQORUnicodeString names, int mappingMode,
                               int partiallyInactive) override {
    QORZEQDuplication::Options options{.showWarning = showWarning, .mappingMode = mappingMode};
    // Paths and names belong together by position, counted from 1, and the shorter list sets the
    // end: 3 paths with 2 names give 2 pairs. A name that occurs twice gathers both paths, and
    // entries that are no paths are skipped.
    for (int each = 1; paths && each <= std::min(paths->Size(), names.Size()); ++each)
      if (const QORPathElement_var path = (*paths)[each]) options.namedPaths[names[each]].push_back(path);
    const HRESULT result = Run(source, target, std::move(options));
    // Written whatever the result was, as long as there are two sets to name.
    if (partiallyInactive && source && target)
      WriteInMigrationReport(false,
                             QORMsgCatalog::BuildMessage(QORZEQDuplicationTally::Catalogue, "PartialInactive.Text"),
                             source, target);
    return result;
  }

  HRESULT WriteInMigrationReport(bool status, QORUnicodeString text, QORBaseUnknown* original,
                                 QORBaseUnknown* copy) override {
    return QORZEQG7G9MigrationReport(original, copy, status, text).WriteInMigrationReport();
  }

private:
  static HRESULT Run(QORIXOVSet* source, QORIXOVSet* target, QORZEQDuplication::Options options) {
    // A set can't be duplicated into itself.
    if (!source || !target || source->IsNull() || target->IsNull() || source->IsEqual(target)) return E_FAIL;
    return QORZEQDuplication(source, target, std::move(options)).Run();
  }
};

QOR_COMPONENT(QORZEQDuplicator, QORIZEQDuplicator)
