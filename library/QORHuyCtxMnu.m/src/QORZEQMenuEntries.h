/*
 * Holds the names by which menu entries are added, found again and removed. QORZEQMenuToolbox::Add
 * makes a starter from such a name and MakeAvailableIf looks up the command header with the same
 * one, so a changed string must match the header's name exactly.
 */
#pragma once

// The entries that several menus hold.
namespace QORZEQMenuEntry {

inline constexpr const char* AssociatedGeometry = "AssociatedGeometry";
inline constexpr const char* AssociatedGeometryTitle = "ZEQAssociatedGeometry";
inline constexpr const char* Reconnect = "ZEQConnectionMgtCmd";
inline constexpr const char* SelectViews = "QORZEQSelectViews";
inline constexpr const char* Transfer = "ZEQTransferToView";
inline constexpr const char* ManageCaptures = "QORZEQCapMgt";
inline constexpr const char* EditDefault = "QORZEQDefAnnotHdr";
inline constexpr const char* EditParameters = "ZEQEditMfParameters";
inline constexpr const char* AddLeader = "ZEQAddLeader";
inline constexpr const char* ReplaceFrame = "ZEQReplaceDRF";
inline constexpr const char* QueryLinks = "ZEQTextQryLink";
inline constexpr const char* IsolateLinks = "ZEQTextIsolAttrLink";
inline constexpr const char* CreatePositionLink = "ZEQPosLinkCreate";
inline constexpr const char* DeletePositionLink = "ZEQPosLinkDelete";
inline constexpr const char* CreateOrientationLink = "ZEQOriLinkCreate";
inline constexpr const char* DeleteOrientationLink = "ZEQOriLinkDelete";
inline constexpr const char* Diagnostic = "ZEQDiagnostic";
// Names a separator and not a command: it goes to QORCmdSeparator directly, and having a name lets
// Build remove it again.
inline constexpr const char* SetAsDefaultSeparator = "DrwSetAsDefaultSeparator";
inline constexpr const char* SetAsDefault = "DrwSetAsDefault";
inline constexpr const char* SwitchSet = "QORZEQSetVisuHdr";

}  // namespace QORZEQMenuEntry
