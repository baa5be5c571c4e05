#pragma once

#include "drafting/Drawing.h"

// The property of an annotation that was wanted without a leader. Any other gets one when it comes to stand on
// geometry.
inline constexpr const char* QORWithoutLeader = "ZEQWithoutLeader";

// One leader. Point 1 is its end, on what it points at; the last point is nearest the text.
QOR_HANDLE(QORIDrwLeader)
class QORIDrwLeader : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwLeader, QORBaseUnknown)
  virtual HRESULT GetPointCount(int* count) = 0;
  // Both also take 0, the tail at the text. A linked end is put onto its target.
  virtual HRESULT GetPoint(int index, QORMathPoint2D* point) = 0;
  virtual HRESULT SetPoint(int index, const QORMathPoint2D& point) = 0;
  // Inserts after the index, which becomes that of the new point. The only point can't be removed.
  virtual HRESULT AddPoint(int* index, double x, double y) = 0;
  virtual HRESULT RemovePoint(int index) = 0;
  // One of QORLeaderSymbols; -1 is the style's own.
  virtual HRESULT GetSymbol(int* symbol) = 0;
  virtual HRESULT SetSymbol(int symbol) = 0;
  virtual HRESULT SetSetting(int value) = 0;
  // Where it starts at the box: one of 16 locations, clockwise from the upper left corner. In mode 0 it is the one
  // nearest to the last point; choosing a location ends that mode.
  virtual HRESULT GetAnchor(QORMathPoint2D* position, int* mode) = 0;
  virtual HRESULT SetAnchorMode(int mode) = 0;
  virtual HRESULT GetAnchorLocation(int* location) = 0;
  virtual HRESULT SetAnchorLocation(int location) = 0;
  // At most one of the two exists; `GetLink` gives whichever does.
  virtual HRESULT GetPositionLink(QORIDrwAssociativePosition** link) = 0;
  virtual HRESULT GetOrientationLink(QORIDrwAssociativeOrientation** link) = 0;
  virtual HRESULT GetLink(QORIDrwAssociativeLink** link) = 0;
  // The drawing, or the leader whose further end this is.
  virtual HRESULT GetFather(QORBaseUnknown** father) = 0;
  virtual HRESULT AddInterruption(const QORMathPoint2D& from, const QORMathPoint2D& to) = 0;
  virtual HRESULT HasInterruption(int* has) = 0;
  virtual HRESULT RemoveInterruptions() = 0;
  virtual HRESULT Update() = 0;
};

// The type in which leaders go to the link service and to commands.
QOR_HANDLE(QORIDftLeader)
class QORIDftLeader : public QORIDrwLeader {
  QOR_INTERFACE(QORIDftLeader, QORIDrwLeader)
};

// Answered by drawings with leaders, from 1, and by a leader for its further ends.
QOR_HANDLE(QORIDrwEltWithLeader)
class QORIDrwEltWithLeader : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwEltWithLeader, QORBaseUnknown)
  virtual HRESULT GetLeaderCount(int* count) = 0;
  virtual HRESULT GetLeader(int index, QORIDrwLeader** leader) = 0;
  virtual HRESULT GetLeaders(QORListValQORBaseUnknown_var* leaders) = 0;
  // An index above the count removes the last leader, 0 removes all.
  virtual HRESULT RemoveLeader(int index) = 0;
  virtual HRESULT RemoveLeader(QORIDrwLeader* leader) = 0;
};

// Answered by drawings with leaders.
QOR_HANDLE(QORIDftElementWithLeader)
class QORIDftElementWithLeader : public QORIDrwEltWithLeader {
  QOR_INTERFACE(QORIDftElementWithLeader, QORIDrwEltWithLeader)
  static constexpr int ExtensionLength = 5;

  // With 1 the leaders take their ends from their links again.
  virtual HRESULT SwitchLeaders(int on) = 0;
  // The one parameter is `ExtensionLength`, that of leader 1.
  virtual HRESULT GetParameter(int parameter, double* value) = 0;
  virtual HRESULT SetExtensionLength(QORIDrwLeader* leader, double length) = 0;
  // Moves the text along its extension lines; the tails stay.
  virtual HRESULT MoveDoubleArrow(double dx, double dy) = 0;
  virtual HRESULT GetStandardBehavior(int* on) = 0;
  virtual HRESULT SetStandardBehavior(int on) = 0;
};
