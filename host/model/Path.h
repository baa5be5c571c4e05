#pragma once

#include <optional>
#include <vector>

#include "component/Lists.h"
#include "math/Math.h"

// Where a click met the element, in the coordinates of the product shown.
QOR_HANDLE(QORGraphicElementIntersection)
class QORGraphicElementIntersection : public virtual QORBaseUnknown {
public:
  explicit QORGraphicElementIntersection(const QORMathPoint& point) : point_(point) {}
  QORMathPoint GetPoint() const { return point_; }

private:
  QORMathPoint point_;
};

// What a pick means: the objects from the root down to the leaf, which is the thing picked.
QOR_HANDLE(QORPathElement)
class QORPathElement : public virtual QORBaseUnknown {
public:
  QORPathElement() = default;
  explicit QORPathElement(QORBaseUnknown* object) { AddChildElement(object); }
  // Copies are independent, and keep cursor and hit point.
  QORPathElement* Clone() const { return new QORPathElement(*this); }
  // Paths are equal when they hold the same objects.
  bool operator==(const QORPathElement& other) const { return objects_ == other.objects_; }

  int AddChildElement(QORBaseUnknown* child);
  void AddTopElement(QORBaseUnknown* object);
  void RemoveTopElement();
  void RemoveLeaf();
  void RemoveElement(QORBaseUnknown* object);

  int GetSize() const { return static_cast<int>(objects_.size()); }
  // From the root, 0 first; null beyond the ends. Neither these nor the walks add a reference.
  QORBaseUnknown* operator[](int index) const;
  QORBaseUnknown* GetLeaf() const { return (*this)[GetSize() - 1]; }
  auto begin() const { return objects_.begin(); }
  auto end() const { return objects_.end(); }
  bool HoldsDeleted() const;

  // The first step of a walk hands out the leaf, or the top, itself.
  void InitToLeafElement() { cursor_ = GetSize() - 1; }
  QORBaseUnknown* NextFatherElement() { return (*this)[cursor_--]; }
  void InitToTopElement() { cursor_ = 0; }
  QORBaseUnknown* NextChildElement() { return (*this)[cursor_++]; }

  // The innermost object that answers. `Search` and `SearchObject` hand it out with a reference.
  template <class T>
  QORHandle<T> Find() const {
    for (int index = GetSize() - 1; index >= 0; --index)
      if (QORHandle<T> found = objects_[index]) return found;
    return nullptr;
  }
  QORBaseUnknown* Search(const IID& iid) const;
  // By the name of a class or interface; finds the hit point too.
  QORBaseUnknown* SearchObject(const char* className) const;

  // New paths from the root to the innermost object that fits, without hit point; null when none does.
  QORPathElement* GetSubPath(const IID& iid) const;
  QORPathElement* GetSubPath(const char* typeName) const;
  QORPathElement* GetSubPath(QORBaseUnknown* last) const;
  // The same for the first object that is any of the types; `type` tells which, from 0.
  QORPathElement* SearchTypes(const QORListOfQORString& typeNames, int& type) const;

  std::optional<QORMathPoint> GetHitPoint() const;
  void SetHitPoint(const std::optional<QORMathPoint>& point);

private:
  template <class Fits>
  int InnermostThat(Fits fits) const;
  QORPathElement* UpTo(int index) const;

  std::vector<QORBaseUnknown_var> objects_;
  QORGraphicElementIntersection_var hit_;
  int cursor_ = 0;
};

QOR_HANDLE(QORIBuildPath)
class QORIBuildPath : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIBuildPath, QORBaseUnknown)
  // The object's path below the context, which chooses among the instances of a part and may be null.
  virtual HRESULT BuildPath(const QORPathElement* context, QORPathElement** path) = 0;
};

// Empty when the object has no path there.
QORPathElement_var QORPathOf(QORBaseUnknown* object, const QORPathElement* context = nullptr);
