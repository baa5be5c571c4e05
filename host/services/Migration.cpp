#include "services/Migration.h"

#include "annotation/AnnotationStore.h"
#include "annotation/EarlierGeneration.h"
#include "annotation/View.h"
#include "component/Registration.h"
#include "component/Session.h"
#include "component/Text.h"

namespace host {
namespace {

struct MigrationLog {
  std::vector<QORUnicodeString> lines;
};

template <class AnyKey>
auto EarlierValue(QORBaseUnknown* object, const AnyKey& key) -> decltype(Feature::Of(object)->Get(key)) {
  if (const Feature* feature = Feature::Of(object)) return feature->Get(key);
  return {};
}

std::vector<QORBaseUnknown_var> EarlierList(QORBaseUnknown* object, const ListKey& key) {
  const Features features = EarlierValue(object, key);
  return {features.begin(), features.end()};
}

}  // namespace

class MigrationServices : public QORIZEQMigrationServices {
public:
  QORITTRS_var GetAssociatedElement(QORITTRS* ttrs) override { return EarlierValue(ttrs, earlier::AssociatedElement); }
  Attachments GetAttachedElements(QORITTRS* ttrs) override {
    return {EarlierList(ttrs, earlier::AttachedElements), EarlierValue(ttrs, earlier::FirstStandsIn)};
  }
  std::optional<double> GetSize(QORBaseUnknown* element) override {
    const double size = EarlierValue(element, earlier::ElementSize);
    return size > 0 ? std::optional(size) : std::nullopt;
  }

  std::optional<ProjectedZone> GetProjectedZone(QORIZEQ* object) override {
    if (!EarlierValue(object, earlier::ZoneReference)) return std::nullopt;
    const Feature& tolerance = *Feature::Of(object);
    return ProjectedZone{tolerance.Get(earlier::ZoneReference),
                         {tolerance.Get(earlier::ZonePoints[0]), tolerance.Get(earlier::ZonePoints[1])},
                         {tolerance.Get(earlier::ZoneObjects[0]), tolerance.Get(earlier::ZoneObjects[1])}};
  }

  std::vector<QORBaseUnknown_var> GetDisplayDrawings(QORIZEQ* annotation) override {
    return EarlierList(annotation, earlier::DisplayDrawings);
  }
  HRESULT GetViewOfDrawing(QORBaseUnknown* drawing, QORIZEQView** view) override {
    return Give(view, Feature::Of(drawing) ? Feature::Of(drawing)->Ancestor(zeq::ViewType) : nullptr);
  }

  std::optional<DraftingData> GetDraftingData(QORBaseUnknown* object) override {
    if (!EarlierValue(object, earlier::HasDraftingData)) return std::nullopt;
    const Feature& annotation = *Feature::Of(object);
    return DraftingData{annotation.Get(earlier::HasLeader), annotation.Get(earlier::OnDisplay),
                        annotation.Get(earlier::Carrier), annotation.Get(earlier::LeaderAnchor),
                        annotation.Get(earlier::OwnAnchor)};
  }

  HRESULT ForgetEarlierData(QORBaseUnknown* object) override {
    using namespace earlier;
    Feature* copy = Feature::Of(object);
    if (!copy) return E_FAIL;
    copy->Set(DisplayDrawings, {});
    for (const Key* key : std::initializer_list<const Key*>{
             &ZoneReference, &ZonePoints[0], &ZonePoints[1], &ZoneObjects[0], &ZoneObjects[1], &HasDraftingData,
             &HasLeader, &OnDisplay, &Carrier, &LeaderAnchor, &OwnAnchor})
      copy->Write(*key, Value());
    return S_OK;
  }
};
QOR_SERVICE(MigrationServices, QORIZEQMigrationServices)

}  // namespace host

using namespace host;

QORZEQG7G9MigrationReport::QORZEQG7G9MigrationReport(QORBaseUnknown* original, QORBaseUnknown* copy, bool status,
                                                     const QORUnicodeString& text)
    : line_(Concat(status ? "OK " : "KO ", text)) {
  if (const Feature* feature = Feature::Of(original)) line_ += ": " + feature->DisplayName();
  if (const Feature* feature = Feature::Of(copy)) line_ += " -> " + feature->DisplayName();
}

HRESULT QORZEQG7G9MigrationReport::WriteInMigrationReport() const {
  InSession<MigrationLog>().lines.push_back(line_);
  return S_OK;
}

const std::vector<QORUnicodeString>& QORZEQG7G9MigrationReport::Lines() { return InSession<MigrationLog>().lines; }
