/*
 * Keeps the pairs of a duplication twice, as a list in order of entry and as a map for lookup by
 * original, and prints the list as a table.
 */
#include "QORZEQDuplicatedList.h"

#include <fstream>
#include <iomanip>

#include "component/Settings.h"
#include "model/FeatureInterfaces.h"

namespace {

void WriteClassAndName(std::ostream& file, QORBaseUnknown* object, int classWidth, int nameWidth) {
  file << std::setw(classWidth) << object->IsA();
  if (const QORIAlias_var named = object) file << std::setw(nameWidth) << named->GetAlias().Utf8();
}

}  // namespace

HRESULT QORZEQDuplicatedList::Add(QORBaseUnknown* original, QORBaseUnknown* copy) {
  // The copy of an annotation that failed comes in as null; it is refused here, so no later step
  // finds it.
  if (!original || !copy) return E_FAIL;
  entries_.push_back({original->GetImpl(), copy->GetImpl()});
  // The map holds bare pointers; the handles in entries_ are what holds on to the objects. Keys
  // are implementations, so the interface through which an original is given makes no difference.
  copies_[original->GetImpl()].push_back(copy->GetImpl());
  return S_OK;
}

void QORZEQDuplicatedList::Dump() const {
  QORString path;
  if (FAILED(QORMakePath(QORGetEnv("VRK_HPZ_OUT"), QORGetEnv("DUMP_DUPLICATED_LIST_OUTFILE"), path))) return;
  if (std::ofstream file(path.Utf8()); file) Dump(file);
}

void QORZEQDuplicatedList::Dump(std::ostream& file) const {
  file << std::right << std::setw(40) << "Duplicated List"
       << "\n\n";
  file << std::setw(14) << "Original set" << std::setw(35) << "Copied set" << '\n' << std::left;
  for (const auto& [original, copy] : entries_) {
    WriteClassAndName(file << '\n', original, 20, 17);
    WriteClassAndName(file << "->  ", copy, 13, 15);
  }
  file << '\n';
}
