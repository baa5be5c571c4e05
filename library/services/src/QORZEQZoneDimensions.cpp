/*
 * Reads the dimensions of a projected zone from two named attributes of its tolerance, and answers
 * the opposite question by going from a dimension back to the objects that point at it.
 */
#include "QORZEQZoneDimensions.h"

#include <algorithm>
#include <memory>

#include "QORZEQAttributes.h"

std::vector<QORIZEQ_var> QORZEQZoneDimensionsOf(QORBaseUnknown* tolerance) {
  std::vector<QORIZEQ_var> dimensions;
  for (const char* name : {"Dimension1", "Dimension2"})
    if (const QORIZEQ_var dimension = QORZEQAttributes(tolerance).GetObject(name)) dimensions.push_back(dimension);
  return dimensions;
}

QORITTRS_var QORZEQProlongedFeatureOf(QORITTRS* support) {
  const std::vector<QORBaseUnknown_var> components = ComponentsOf(support);
  return !components.empty() && Is<QORITTRS>(components.back()) ? QORITTRS_var(components.back())
                                                                : QORITTRS_var(support);
}

bool QORZEQIsZoneDimension(QORBaseUnknown* dimension) {
  // The list is owned here and freed on return; a null one counts as no user.
  const std::unique_ptr<QORListValQORBaseUnknown_var> users(
      QORISpecAttrAccess_var(dimension)->ListPointingObjects(QORIZEQ::InterfaceId));
  const auto isIt = [&](const QORIZEQ_var& each) { return each == dimension; };
  // Pointing at the dimension isn't enough: the user has to hold it in one of the two zone
  // attributes.
  return users && std::ranges::any_of(*users, [&](QORBaseUnknown* user) {
           return std::ranges::any_of(QORZEQZoneDimensionsOf(user), isIt);
         });
}
