/*
 * Builds the drafting entries for the selected dimensions as a chain that starts at `Head`. The
 * selection is summed up once per request, and from that summary the groups decide whether they
 * have something to append. They come in a fixed order: swap, sectors, modes, interruptions. Check
 * entries show the state of a command header found by name, so ticking goes together with adding.
 */
#include <span>

#include "QORZEQDimensionMenuSelection.h"
#include "QORZEQLateTypes.h"
#include "QORZEQMenuToolbox.h"
#include "command/Behaviours.h"
#include "command/Headers.h"
#include "component/Registration.h"
#include "drafting/DimensionModel.h"

using namespace QORZEQMenuToolbox;

namespace {

using Dimensions = QORZEQDimensionMenuSelection;

// Ties a drafting mode to the check header that stands for it.
struct ModeEntry {
  int mode;
  const char* header;
};
constexpr ModeEntry MeasuringEntries[] = {{QORDrwDimAutomatic, "QORDrwDimCheckAutoHdr"},
                                          {QORDrwDimHorizontal, "QORDrwDimCheckHorizHdr"},
                                          {QORDrwDimVertical, "QORDrwDimCheckVertHdr"},
                                          {QORDrwDimTrueDimension, "QORDrwDimCheckTrueDimHdr"}};
constexpr ModeEntry RepresentationEntries[] = {
    {QORDrwDimRepOffset, "QORDrwDimCheckRepOffsetHdr"}, {QORDrwDimRepParallel, "QORDrwDimCheckRepParallelHdr"},
    {QORDrwDimRepLinear, "QORDrwDimCheckRepLinearHdr"}, {QORDrwDimRepHorizontal, "QORDrwDimCheckRepHorHdr"},
    {QORDrwDimRepVertical, "QORDrwDimCheckRepVertHdr"}, {QORDrwDimRepIsometric, "QORDrwDimCheckRepIsometricHdr"}};

// The tick belongs to the listed header of this name and not to the menu, so it has to be set on
// each build, even to false. An unknown header is skipped, and an empty icon name leaves the
// present icon.
void Tick(const std::string& name, bool ticked, const std::string& icon = {}) {
  QORCheckHeader* header = QORCommandHeader::GetHeaderFromList(name.c_str());
  if (!header) return;
  header->SetCheckState(ticked);
  if (!icon.empty()) header->SetIconName(icon.c_str());
}

void AddCheck(QORCmdContainer& menu, const std::string& name, bool ticked, const std::string& icon = {}) {
  Add(menu, name.c_str());
  Tick(name, ticked, icon);
}

// Gives the starter a name of its own, apart from the header it runs.
std::unique_ptr<QORCmdStarter> MakeStarter(const char* name, const char* header) {
  auto starter = std::make_unique<QORCmdStarter>(name);
  starter->SetCommand(header);
  return starter;
}

// False when the dimension has no such mode.
bool AddMode(QORCmdContainer& menu, const Dimensions::Modes& modes, const ModeEntry& entry) {
  // `Locate` gives 0 for a mode that isn't in the list.
  if (!modes.possible.Locate(entry.mode)) return false;
  AddCheck(menu, entry.header, modes.current == entry.mode);
  return true;
}

}  // namespace

// The drafting entries of dimensions: radius or diameter, the sector of an angle, modes, interruptions.
class QOREContextualSubMenuDimension : public QORExtIContextualSubMenu {
public:
  QORCmdAccess* GetContextualSubMenu() override;

private:
  void AppendSwap(const Dimensions& selection);
  void AppendSectors(int sector, bool complementary);
  void AppendMergedModes(const Dimensions& selection);
  void AppendModes(const char* name, const Dimensions::Modes& modes, std::span<const ModeEntry> entries);
  void AppendStarter(const char* name, const char* header);
  void Append(std::unique_ptr<QORCmdAccess> entry);
};

QORCmdAccess* QOREContextualSubMenuDimension::GetContextualSubMenu() {
  // Drops the chain handed out last time, so a caller must not hold on to it past the next
  // request.
  Head.reset();
  const Dimensions selection;
  AppendSwap(selection);
  // A sector and a current mode belong to one dimension, so a selection of several gets neither
  // group.
  if (selection.dimensions == 1) {
    if (selection.sector) AppendSectors(*selection.sector, selection.complementary);
    // The merged menu sorts out `hasDisplay` entry by entry, whereas the separate menus are
    // skipped altogether when it is set.
    if (!Dimensions::KeepsModesApart()) {
      AppendMergedModes(selection);
    } else if (!selection.hasDisplay) {
      AppendModes("ZEQDimMeasMode", selection.measuring, MeasuringEntries);
      AppendModes("ZEQDimRepMode", selection.representation, RepresentationEntries);
    }
  }
  // The interruption entries don't depend on the number of dimensions.
  if (selection.hasExtensionLines) AppendStarter("QORDrwInterruptDimAddStr", "QORDrwInterruptDimAddHdr");
  if (selection.hasInterruptions) AppendStarter("QORDrwInterruptDimRemStr", "QORDrwInterruptDimRemHdr");
  return Head.get();
}

void QOREContextualSubMenuDimension::AppendSwap(const Dimensions& selection) {
  // Swapping needs one sort alone. Three radii offer the change to diameter; two radii and one
  // diameter make both sides true and offer nothing, as does a selection with neither.
  if ((selection.radii > 0) == (selection.diameters > 0)) return;
  Append(std::make_unique<QORCmdStarter>(selection.radii ? "QORDrwDimSwapToDiaHdr" : "QORDrwDimSwapToRadHdr"));
  Append(std::make_unique<QORCmdSeparator>("Separator"));
}

void QOREContextualSubMenuDimension::AppendSectors(int sector, bool complementary) {
  const std::string icon = "S_DrwAngleSector";
  std::unique_ptr<QORCmdContainer> menu = MakeSubMenu("ZEQAngleSector");
  int count = 0;
  for (const QORDrwDimQuadrant& quadrant : QORDrwDimQuadrants) {
    // Numbers start at 1. When the second quadrant holds the sector of a complementary angle, its
    // header is `QORDrwDimCheckSector2Hdr` and its icon `S_DrwAngleSector2ComplChk`.
    const std::string number = std::to_string(++count);
    const bool ticked = quadrant.Holds(sector);
    AddCheck(*menu, "QORDrwDimCheckSector" + number + "Hdr", ticked,
             icon + number + (complementary ? "Compl" : "") + (ticked ? "Chk" : ""));
  }
  menu->AddChild(new QORCmdSeparator("Separator"));
  AddCheck(*menu, "QORDrwDimCheckComplementaryHdr", complementary, icon + (complementary ? "Complementary" : "Basic"));
  Append(std::move(menu));
}

// A dimension line that follows its curve has no direction to measure in.
void QOREContextualSubMenuDimension::AppendMergedModes(const Dimensions& selection) {
  const Dimensions::Modes& drawn = selection.representation;
  // A single possible mode is no choice: with one to measure and one to draw there is no menu,
  // with one to measure and two to draw there may be.
  if (selection.measuring.possible.Size() < 2 && drawn.possible.Size() < 2) return;
  std::unique_ptr<QORCmdContainer> menu = MakeSubMenu("ZEQDimRep");
  bool followsCurve = false;
  // `AddMode` stands before the comparison because it adds the entry as it tests it; a mode that
  // is possible but not current still has to appear.
  for (const ModeEntry& entry : {ModeEntry{QORDrwDimRepOffset, "QORDrwDimCheckOffsetHdr"},
                                 ModeEntry{QORDrwDimRepParallel, "QORDrwDimCheckParallelHdr"}})
    if (!selection.hasDisplay && AddMode(*menu, drawn, entry) && drawn.current == entry.mode) followsCurve = true;
  // A child at this point is the offset or the parallel entry, and the linear one leads back from
  // them. The separator is meant for the measuring entries, which are dropped when the line
  // follows its curve.
  if (menu->GetFirstChild()) {
    AddMode(*menu, drawn, {QORDrwDimRepLinear, "QORDrwDimCheckLinearHdr"});
    if (!followsCurve) menu->AddChild(new QORCmdSeparator("Separator"));
  }
  for (const ModeEntry& entry : MeasuringEntries) {
    // With `hasDisplay` set, horizontal and vertical are the measuring modes that remain; the
    // automatic and the true one need it unset.
    const bool isDirected = entry.mode == QORDrwDimHorizontal || entry.mode == QORDrwDimVertical;
    if (!followsCurve && (isDirected || !selection.hasDisplay)) AddMode(*menu, selection.measuring, entry);
  }
  // The modes counted at the start may have been filtered out since, and an empty submenu is
  // thrown away.
  if (menu->GetFirstChild()) Append(std::move(menu));
}

void QOREContextualSubMenuDimension::AppendModes(const char* name, const Dimensions::Modes& modes,
                                                 std::span<const ModeEntry> entries) {
  if (modes.possible.Size() < 2) return;
  std::unique_ptr<QORCmdContainer> menu = MakeSubMenu(name);
  for (const ModeEntry& entry : entries) {
    if (!modes.possible.Locate(entry.mode)) continue;
    // `QORDrwDimCheckAutoHdr` gives a starter named `QORDrwDimCheckAuto`, while the tick below
    // still goes to the full header name.
    const std::string header = entry.header, ownName = header.substr(0, header.rfind("Hdr"));
    menu->AddChild(MakeStarter(ownName.c_str(), entry.header).release());
    Tick(header, modes.current == entry.mode);
  }
  Append(std::move(menu));
}

void QOREContextualSubMenuDimension::AppendStarter(const char* name, const char* header) {
  // A starter whose header doesn't exist would have nothing to run.
  if (HasHeader(header)) Append(MakeStarter(name, header));
}

void QOREContextualSubMenuDimension::Append(std::unique_ptr<QORCmdAccess> entry) {
  // Walks to the end, so that entries keep the order of the calls. The first one becomes `Head`;
  // later ones are released into the chain, which links raw pointers.
  QORCmdAccess* last = Head.get();
  while (last && last->GetNext()) last = last->GetNext();
  if (last)
    last->SetNext(entry.release());
  else
    Head = std::move(entry);
}

QOR_EXTENSION(QOREContextualSubMenuDimension, QOR_DIMENSIONS, QORIContextualSubMenu)
