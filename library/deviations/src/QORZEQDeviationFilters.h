#pragma once

// What the commands of correlated deviations and distances let the user pick.

#include <functional>

#include "annotation/Set.h"
#include "command/Agents.h"
#include "geometry/Product.h"

// A product that can hold an annotation set.
class QORZEQDeviationProductFilter : public QORAcquisitionFilter {
public:
  int IsElementValid(QORPathElement* candidate) override;
  static bool AcceptProduct(QORIProduct* product);
};

// A point, or a geometrical set, to which an annotation of the context product can be linked.
class QORZEQDeviationPointFilter : public QORAcquisitionFilter {
public:
  int IsElementValid(QORPathElement* candidate) override;
  void SetContextProduct(QORIProduct* product) { context_ = product; }
  // The dialog may refuse it too.
  void AskAlso(std::function<bool(const QORPathElement&)> accepts) { accepts_ = std::move(accepts); }
  QORIProduct* GetContextProduct() const { return context_; }

private:
  QORIProduct_var context_;
  std::function<bool(const QORPathElement&)> accepts_;
};

// A reference frame of one set; nothing until it has that set.
class QORZEQDeviationSetFilter : public QORAcquisitionFilter {
public:
  int IsElementValid(QORPathElement* candidate) override;
  void SetSet(QORIXOVSet* set) { set_ = set; }

private:
  QORIXOVSet_var set_;
};
