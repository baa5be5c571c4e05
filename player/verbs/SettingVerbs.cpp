/*
 * Changes the surroundings of a scenario: settings, environment variables, feature switches and
 * the components that are available. Apart from environment variables, which are set as given,
 * names are checked against known ones first, so a misspelt one is refused instead of having no
 * effect. One table of repositories and keys serves the check of settings, part of the check of
 * components and the printed list.
 */
#include "player/verbs/SettingVerbs.h"

#include "component/Dictionary.h"
#include "component/Refusal.h"
#include "component/Services.h"
#include "component/Settings.h"
#include "drafting/Styles.h"
#include "player/core/Verbs.h"

namespace player {
namespace {

using namespace host;

// The key is a view and does not own its text. The literals in the table last as long as the
// program; a key made from a temporary string would not.
struct Setting {
  std::string_view key;
  const char* meaning;
};

// The name serves three times: to find the entry, to fetch the repository from the host, and as a
// component that can be taken away.
struct Repository {
  std::string_view name;
  std::vector<Setting> settings;
};

// A key that isn't listed here is refused, even if the host knows it, and it must be spelt as the
// host reads it. The order is that of the printed list, and some meanings continue the entry
// before them, such as "... and while it is edited", so a new entry must not be put between those.
// The meanings are only printed; nothing checks a value against them.
const Repository Repositories[] = {
    {"QORZEQEditor",
     {
         {"AnnotationStandard", "what new annotation sets follow: ISO, ASME or ANSI"},
         {"LengthUnit", "in which dialogs show lengths, from the next start on: MM, CM, METER, INCH, FOOT"},
         {"ZEQ_ANNOT_DEFAULTPRECISION_SETTING", "decimals of sizes"},
         {"ZEQ_ANNOT_DEFAULTSEPARATOR_SETTING", "5: decimal comma, 6: decimal point"},
         {"ZEQ_ANNOT_ZEROBEFORE_SETTING", "whether 0.5 has its zero"},
         {"ZEQ_ANNOT_ZEROAFTER_SETTING", "whether decimals are filled with zeros"},
         {"NonSemanticAllowed", "whether dimensions may stay without meaning"},
         {"SemanticUpgrade", "whether new dimensions get their meaning at once"},
         {"AddGeneralTolerance", "whether those without limits then get the general tolerance"},
         {"LinearGeneralTolClass", "its class for lengths, from 0"},
         {"AngularGeneralTolClass", "its class for angles, from 0"},
         {"QORXOVChamferGeneralTolClassSetting", "its class for chamfers, from 0"},
         {"QORXOVChamferGeneralTolASMEClassSetting", "the same under ASME"},
         {"QORXOVUseLastTolerancesSetting", "whether a new dimension begins with the limits confirmed last"},
         {"DimensionValueType", "the kind of limits chosen last"},
         {"ZEQ_SIMPLE_DRF_SETTING", "whether a new datum gets a reference frame of its own"},
         {"ZEQ_SYSTEM_DRF_SETTING", "whether it also gets one with its system"},
         {"ZEQ_TOLX_FRAME2DVISU_SETTING", "width of the picture in the tolerance dialog"},
         {"ZEQ_TOLY_FRAME2DVISU_SETTING", "its height"},
         {"BrokenLinksAutoReconnectionSetting", "whether the repair of lost geometry reconnects by itself"},
         {"BrokenLinksAutoReconnectionModeSetting", "1: it asks before each"},
         {"AnnInfoOption", "1: a distance leads to the axis of what is round, else to the picked side"},
         {"CaptureOption", "whether a new capture keeps the view of the part"},
         {"CaptureOrdering", "whether captures are listed by name"},
         {"PublishedSketchesOnly", "whether sections follow published sketches only"},
         {"NoaAuthoring", "whether notes with attributes can be written"},
         {"ViewLink", "whether new views follow their geometry"},
         {"SnappingMode", "0 none, 1 grid, 2 value, 3 both"},
         {"GridSnap", "whether annotations are placed on the grid"},
         {"GridSpacing", "in millimetres"},
         {"GridGraduations", "of one spacing"},
         {"RotSnapAuto", "whether turning goes in steps"},
         {"RotationStep", "in degrees"},
         {"SymbolSize", "of handles"},
         {"SymbolOption", "whether they grow with the picture"},
         {"ManipMoveLeaderCre", "whether leaders have handles while their annotation is made"},
         {"ManipMoveLeaderMod", "... and while it is edited"},
         {"HandleOption1", "which handles a dimension has, up to HandleOption8"},
         {"HandleOption2", "..."},
         {"HandleOption3", "..."},
         {"HandleOption4", "..."},
         {"HandleOption5", "..."},
         {"HandleOption6", "..."},
         {"HandleOption7", "..."},
         {"HandleOption8", "..."},
         {"CreateHalfDim", "whether new dimensions are half ones"},
         {"DimSketch", "whether dimensions can be made on sketches"},
         {"DimSnap", "whether values snap to the middle of their line"},
         {"DimMoveSubPart", "whether the value moves without its line"},
         {"DimLinePosValue", "distance of a new line from its geometry, in millimetres"},
         {"DimLinePosRelative", "whether it keeps that distance"},
         {"DIMENSION_CONST_OFFSET_SETTING", "the same for dimensions that the workbench makes"},
         {"DimLineUpEnds", "whether lining up also aligns the ends"},
         {"DrwLineUpCumulVal", "whether it aligns the values of cumulated dimensions"},
         {"DrwLineUpStackVal", "... and of stacked ones"},
         {"DrwLineUpAutoFunnel", "whether it makes room for the values"},
         {"ORunCre", "whether a new dimension has handles for: overruns,"},
         {"BlankingCre", "gaps,"},
         {"BeforeCre", "the text before the value,"},
         {"AfterCre", "the text behind it,"},
         {"MoveValueCre", "the value,"},
         {"MoveDimLineCre", "the dimension line,"},
         {"Move2dPartCre", "its parts,"},
         {"MoveLeaderCre", "the leader"},
     }},
    {"QORZEQRuleBaseRepository",
     {
         {"Visualization_Type_setting", "the report lists: 1 what failed, 2 what passed, 3 both"},
         {"Show_Results_setting", "0: it only counts them"},
         {"description_length_setting", "whether it explains the rules"},
         {"output_format_setting", "1 page, 2 text file"},
         {"Report_Path_setting", "its file or folder"},
     }},
    {"QORPartUpdate", {{"AutomaticUpdate", "whether the part follows each change at once"}}},
    {"QORDraftingStandard",
     {
         {"Locked", "1: users can't change the styles"},
         {"Text.Leader.Symbol",
          "how leaders of texts end; likewise for each other style, such as Tolerance or DatumFeature"},
         {"Text.Text.Size", "in millimetres"},
         {"Text.Text.Font", "its name"},
     }},
};

// The name must match exactly, capitals included. The result points into the table, so it stays
// valid, and it is null for an unknown name.
const Repository* RepositoryNamed(const std::string& name) {
  const auto found = std::ranges::find(Repositories, name, &Repository::name);
  return found == std::end(Repositories) ? nullptr : found;
}

// "Tolerance.Text.Size" stands for the same as "Text.Text.Size".
std::string InTable(const std::string& key) {
  const std::size_t dot = key.find('.');
  // In "Tolerance.Text.Size" the part before the first dot names a style and is replaced, which
  // gives "Text.Text.Size". "GridSpacing" has no dot and stays as it is. So does a key whose first
  // part is no style, which then has to be in the table itself.
  return dot != key.npos && StyleNamed(key.substr(0, dot)) ? "Text" + key.substr(dot) : key;
}

// Takes the member to read as a parameter, so the same function lists repositories by name and
// settings by key, from an array or a vector.
template <class Named>
std::vector<std::string> NamesIn(const Named& all, std::string_view std::ranges::range_value_t<Named>::*name) {
  std::vector<std::string> names;
  // Here emplace_back is needed: a string is made from a view only explicitly, which push_back
  // would not do.
  for (const auto& each : all) names.emplace_back(each.*name);
  return names;
}

void CheckSetting(const std::string& repository, const std::string& key) {
  const Repository* found = RepositoryNamed(repository);
  // The lines below use found without another test, so they depend on RefuseUnknown not returning.
  if (!found) RefuseUnknown("repository of settings", repository, NamesIn(Repositories, &Repository::name));
  // Looks up the key in its table form, but the refusal shows it as the scenario wrote it.
  if (!std::ranges::count(found->settings, InTable(key), &Setting::key))
    RefuseUnknown("setting of " + repository, key, NamesIn(found->settings, &Setting::key));
}

void SetSetting(const Act& act) {
  // The part in brackets of the verb may be left out; the setting then belongs to QORZEQEditor.
  const std::string name = act.Has("REPOSITORY") ? act.Text("REPOSITORY") : "QORZEQEditor";
  CheckSetting(name, act.Text("KEY"));
  QORSettingRepository* repository = QORSettingRepository::GetRepository(name.c_str());
  // Being in the table doesn't mean being available: SetComponent accepts the names of
  // repositories too, and one taken away earlier is missing here.
  if (!repository) throw Refusal("the repository " + name + " was taken away");
  const QORUnicodeString value = act.Text("VALUE");
  // Written under the key as given, not its table form, so "Tolerance.Text.Size" changes that
  // style and not Text. The value goes in as text, whatever the setting means.
  repository->WriteSetting(act.Text("KEY").c_str(), &value);
}

// For names that are known as a plain list; the same list is handed to the refusal as the choice.
void Check(const char* what, const std::string& name, const std::vector<std::string>& known) {
  if (!std::ranges::count(known, name)) RefuseUnknown(what, name, known);
}

void SetSwitch(const Act& act) {
  // The switches are listed here by hand, so a new one is refused until its name is added.
  Check("feature switch", act.Text("NAME"), {"ZEQVJX10", "ZEQVJX11", "ZEQVJX13"});
  // Anything but "on" switches off; the verb allows only these two words.
  SetFeatureSwitch(act.Text("NAME"), act.Has("on"));
}

// Four sources make up the known names: the repositories of the table, the types and factories of
// the dictionary, and the numbered services. The list is put together anew on each call.
void SetComponent(const Act& act) {
  std::vector<std::string> known = NamesIn(Repositories, &Repository::name);
  for (const auto& names : {Dictionary::TypeNames(), Dictionary::FactoryNames(), NumberedService::Names()})
    known.insert(known.end(), names.begin(), names.end());
  Check("component", act.Text("NAME"), known);
  // The word "missing" is not looked for; the absence of "back" stands for it.
  SetComponentAvailable(act.Text("NAME"), act.Has("back"));
}

// Clearing a variable passes no value at all, which is different from setting it to an empty text.
const Verbs configuring{
    "Settings",
    {
        {"setting KEY [of REPOSITORY] is VALUE",
         "Writes a setting; without a repository, of QORZEQEditor. All are listed at the end.", SetSetting},
        {"variable NAME is VALUE", "Sets an environment variable.",
         [](const Act& act) { SetEnvironment(act.Text("NAME"), act.Text("VALUE")); }},
        {"variable NAME is unset", "Clears it.",
         [](const Act& act) { SetEnvironment(act.Text("NAME"), std::nullopt); }},
        {"switch NAME on|off", "A feature switch; all are on at first.", SetSwitch},
        {"component NAME is missing|back", "Takes a component of the host away, or gives it back.", SetComponent},
    }};

}  // namespace

// Prints the table as it stands, one line for each key, such as "GridSpacing: in millimetres". The
// styles that InTable accepts in place of Text are not listed one by one; the meaning of
// "Text.Leader.Symbol" mentions them.
void PrintSettings(std::ostream& out) {
  out << "\nWhat can be set\n";
  for (const Repository& repository : Repositories) {
    out << "  of " << repository.name << '\n';
    for (const Setting& setting : repository.settings) out << "    " << setting.key << ": " << setting.meaning << '\n';
  }
}

}  // namespace player
