#include <algorithm>

#include "command/Editor.h"
#include "component/Registration.h"
#include "geometry/ProductStore.h"
#include "model/Path.h"

namespace host {
namespace {

// The feature and its fathers, the topmost first. A connector has the line of its element, below its instance.
Features LineOf(Feature* feature) {
  Features line;
  if (feature && feature->Is(ConnectorType)) {
    line = LineOf(feature->Get(connector::Instance));
    const Features element = LineOf(feature->Get(connector::Element));
    if (line.empty() || element.empty()) return {};
    line.insert(line.end(), element.begin(), element.end());
    return line;
  }
  for (; feature; feature = feature->Father()) line.insert(line.begin(), feature);
  return line;
}

// The first instances that lead from the product down to the root of another document, and that root if it is a part.
std::optional<Features> WayDown(const Feature& product, Feature& root) {
  if (PartShownBy(product) == &root) return Features{&root};
  if (product.Get(product::Reference) == &root) return Features();
  for (Feature* instance : product.Items(product::Instances))
    if (std::optional<Features> way = WayDown(*instance, root)) {
      way->insert(way->begin(), instance);
      return way;
    }
  return std::nullopt;
}

// What of the line follows that object; nothing when the object doesn't contain the line's end. Nothing follows a part
// that the line reaches through an instance, since the object may stand for it in another.
std::optional<Features> RestBelow(Feature* object, const Features& line) {
  if (!object) return std::nullopt;
  const auto isInstance = [](const Feature* each) { return each->Is(InstanceType); };
  const auto found = std::ranges::find(line, object);
  if (found != line.end() && (object->Is(ProductType) || std::none_of(line.begin(), found, isInstance)))
    return Features(found + 1, line.end());

  std::optional<Features> way = object->Is(ProductType) ? WayDown(*object, *line.front()) : std::nullopt;
  if (!way) return std::nullopt;
  Feature* shown = way->empty() ? object : way->back();
  for (Feature* each : std::span(line).subspan(1)) {
    if (isInstance(each)) each = shown = InstanceWithin(*shown, *each);
    if (!each) return std::nullopt;
    way->push_back(each);
  }
  return way;
}

QORPathElement_var Joined(const QORPathElement& context, int kept, const Features& rest) {
  const auto path = QORNew<QORPathElement>();
  for (int index = 0; index < kept; ++index) path->AddChildElement(context[index]);
  for (Feature* feature : rest) path->AddChildElement(feature);
  return path;
}

QORPathElement_var PathBelow(const QORPathElement& context, const Features& line) {
  for (int kept = context.GetSize(); kept > 0; --kept)
    if (const std::optional<Features> rest = RestBelow(Feature::Of(context[kept - 1]), line))
      return Joined(context, kept, *rest);
  return nullptr;
}

}  // namespace

// The path of a feature leads through its fathers, and through the instances that show its part.
class BuildPathView : public FeatureView, public QORIBuildPath {
public:
  HRESULT BuildPath(const QORPathElement* context, QORPathElement** path) override {
    const Features line = IsNull() ? Features() : LineOf(&Self());
    if (line.empty()) return E_FAIL;
    const bool isRooted = line.front()->Is(PartType) || line.front()->Is(ProductType);
    if (isRooted && context && context->GetSize() > 0) return Give(path, PathBelow(*context, line));

    QORFrmEditor* editor = QORFrmEditor::GetCurrentEditor();
    const QORPathElement_var shown = PathBelow(QORPathElement(editor ? editor->GetRootObject() : nullptr), line);
    return Give(path, shown ? shown : Joined({}, 0, line));
  }
};
QOR_EXTENSION(BuildPathView, "QORFeature", QORIBuildPath)

}  // namespace host
