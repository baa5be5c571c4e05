/*
 * Turns the HRESULT getters of a TTRS into plain values, with a fixed answer for null, for other
 * objects and for failure.
 */
#include "ttrs/TTRS.h"

#include <memory>

namespace {

int Read(QORITTRSAdvanced_var ttrs, HRESULT (QORITTRSAdvanced::*getter)(int&)) {
  // The result of the getter isn't looked at, so a getter that fails without writing leaves 0.
  int value = 0;
  if (ttrs) (ttrs.Get()->*getter)(value);
  return value;
}

}  // namespace

QORMmrTTRSClass ClassOf(QORBaseUnknown* object) {
  // Preset to unknown because 0 would mean spherical.
  QORMmrTTRSClass code = QORClassUnknown;
  if (const QORITTRS_var ttrs = object) ttrs->GetClass(&code);
  return code;
}

int CanonicityOf(QORBaseUnknown* ttrs) { return Read(ttrs, &QORITTRSAdvanced::GetCanonicity); }

int RoleOf(QORBaseUnknown* ttrs) { return Read(ttrs, &QORITTRSAdvanced::GetRole); }

bool IsFeatureOfSize(QORBaseUnknown* ttrs) {
  return Read(ttrs, &QORITTRSAdvanced::GetFeatureOfSizeStatus) == QORFeatureOfSize;
}

std::vector<QORBaseUnknown_var> ComponentsOf(QORBaseUnknown* object) {
  const QORITTRS_var ttrs = object;
  QORListValQORBaseUnknown_var* received = nullptr;
  if (!ttrs || FAILED(ttrs->GetComponents(&received))) return {};
  // The list belongs to the caller of GetComponents; the pointer deletes it after its handles are
  // copied.
  const std::unique_ptr<QORListValQORBaseUnknown_var> components(received);
  return {components->begin(), components->end()};
}
