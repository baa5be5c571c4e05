#include "annotation/Lists.h"

#include <algorithm>

#include "component/Registration.h"

class AnnotationList : public QORIZEQList {
public:
  explicit AnnotationList(std::vector<QORBaseUnknown_var> items) : items_(std::move(items)) {}

  int GetCount() override { return static_cast<int>(items_.size()); }
  HRESULT GetItem(int index, QORBaseUnknown** item) override {
    return Give(item, index >= 0 && index < GetCount() ? items_[index].Get() : nullptr);
  }
  HRESULT Append(QORBaseUnknown* item) override {
    if (item) items_.emplace_back(item);
    return OkIf(item);
  }
  HRESULT Remove(QORBaseUnknown* item) override {
    const auto found = std::ranges::find_if(items_, [&](const QORBaseUnknown_var& each) { return each == item; });
    if (found == items_.end()) return E_FAIL;
    items_.erase(found);
    return S_OK;
  }
  const std::vector<QORBaseUnknown_var>& Items() const override { return items_; }

private:
  std::vector<QORBaseUnknown_var> items_;
};
QOR_CLASS(AnnotationList, QORBaseUnknown, QORIZEQList)

QORIZEQList_var QORCreateQORIZEQList(std::vector<QORBaseUnknown_var> items) {
  return QORNew<AnnotationList>(std::move(items));
}

std::vector<QORBaseUnknown_var> ItemsOf(QORIZEQList* list) {
  return list ? list->Items() : std::vector<QORBaseUnknown_var>();
}
