#pragma once

#include <optional>
#include <vector>

#include "component/Lists.h"
#include "math/Math.h"

// What a pick means: the objects from the root down to the leaf, which is the thing picked.
QOR_HANDLE(QORPathElement)
class QORPathElement : public virtual QORBaseUnknown {
public:
  QORPathElement() = default;
  explicit QORPathElement(QORBaseUnknown* object) { AddChildElement(object); }
  // Copies are independent, and keep the hit point.
  QORPathElement* Clone() const { return new QORPathElement(*this); }
  // Paths are equal when they hold the same objects.
  bool operator==(const QORPathElement& other) const { return objects_ == other.objects_; }

  int AddChildElement(QORBaseUnknown* child);
  void AddTopElement(QORBaseUnknown* object);
  void RemoveTopElement();
  void RemoveLeaf();

  int GetSize() const { return static_cast<int>(objects_.size()); }
  // From the root, 0 first; null beyond the ends. They add no reference.
  QORBaseUnknown* operator[](int index) const;
  QORBaseUnknown* GetLeaf() const { return (*this)[GetSize() - 1]; }
  auto begin() const { return objects_.begin(); }
  auto end() const { return objects_.end(); }
  bool HoldsDeleted() const;

  // The innermost object that answers.
  template <class T>
  QORHandle<T> Find() const {
    for (int index = GetSize() - 1; index >= 0; --index)
      if (QORHandle<T> found = objects_[index]) return found;
    return nullptr;
  }

  // A new path from the root to the innermost object that fits, without hit point; null when none does.
  QORPathElement* GetSubPath(const IID& iid) const;
  // The same for the first object that is any of the types; `type` tells which, from 0.
  QORPathElement* SearchTypes(const QORListOfQORString& typeNames, int& type) const;

  // Where a click met the element, in the coordinates of the product shown.
  std::optional<QORMathPoint> GetHitPoint() const { return hit_; }
  void SetHitPoint(const std::optional<QORMathPoint>& point) { hit_ = point; }
  bool IsClickedLike(const QORPathElement& other) const;

private:
  template <class Fits>
  int InnermostThat(Fits fits) const;
  QORPathElement* UpTo(int index) const;

  std::vector<QORBaseUnknown_var> objects_;
  std::optional<QORMathPoint> hit_;
};

QOR_HANDLE(QORIBuildPath)
class QORIBuildPath : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIBuildPath, QORBaseUnknown)
  // The object's path below the context, which chooses among the instances of a part and may be null.
  virtual HRESULT BuildPath(const QORPathElement* context, QORPathElement** path) = 0;
};

// Empty when the object has no path there.
QORPathElement_var QORPathOf(QORBaseUnknown* object, const QORPathElement* context = nullptr);
