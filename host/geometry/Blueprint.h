#pragma once

#include <map>
#include <string>

#include "geometry/ElementStore.h"

namespace host {

// The elements that a feature makes, by name. Building them keeps those that are there already, so that links to a
// face outlast every change of its size, and find it again when it has been gone.
class Blueprint {
public:
  // A face of this feature, by name, or one of another feature.
  struct Side {
    Side(const char* name) : name(name) {}
    Side(std::string name) : name(std::move(name)) {}
    Side(Feature* foreign, const char* nameWhenGone);

    std::string name;
    Feature* foreign = nullptr;
  };

  void AddFace(std::string name, Shape shape, Modelling madeAs = Modelling::Plain);
  void AddBase(std::string name, Shape shape, double rise);
  void AddCorner(std::string name, Shape shape, Modelling madeAs, Shape corner);
  // An edge or a vertex, named after the faces that meet there.
  void AddBetween(std::vector<Side> sides, Shape shape);
  // An element of another feature, moved, with the prefix before its name.
  void AddCopy(Feature& original, const std::string& prefix, const QORMathTransformation& move);
  void BuildInto(Feature& maker) const;

private:
  struct Item {
    const LateType* type;
    std::string name;
    Shape shape;
    Modelling madeAs = Modelling::Plain;
    std::vector<Side> sides = {};
    Feature* original = nullptr;
    double rise = 0;
    Shape corner = {};
  };
  class Builder;

  std::string NameOf(const Item& item) const;

  std::vector<Item> items_;
};

bool CanBeSplit(const Shape& face);

}  // namespace host
