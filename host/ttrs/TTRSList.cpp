#include "component/Registration.h"
#include "ttrs/TTRS.h"

class TTRSList : public QORITTRSList {
public:
  explicit TTRSList(std::vector<QORBaseUnknown_var> items) : items_(std::move(items)) {}

  const std::vector<QORBaseUnknown_var>& Items() const override { return items_; }

private:
  std::vector<QORBaseUnknown_var> items_;
};
QOR_CLASS(TTRSList, QORBaseUnknown, QORITTRSList)

QORITTRSList_var QORCreateQORITTRSList(std::vector<QORBaseUnknown_var> items) {
  return QORNew<TTRSList>(std::move(items));
}

std::vector<QORBaseUnknown_var> ItemsOf(QORITTRSList* list) {
  return list ? list->Items() : std::vector<QORBaseUnknown_var>();
}

QORITTRS_var FirstOf(QORITTRSList* list) { return list && !list->Items().empty() ? list->Items().front() : nullptr; }
