#pragma once

#include "drafting/Drawing.h"

// One leader. Point 1 is its end, on what it points at; the last point is nearest the text.
QOR_HANDLE(QORIDrwLeader)
class QORIDrwLeader : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIDrwLeader, QORBaseUnknown)
  virtual HRESULT GetPointCount(int* count) = 0;
  virtual HRESULT GetPoint(int index, QORMathPoint2D* point) = 0;
  // Also takes 0, the tail at the text.
  virtual HRESULT SetPoint(int index, const QORMathPoint2D& point) = 0;
  // At most one of the two exists; `GetLink` gives whichever does.
  virtual HRESULT GetPositionLink(QORIDrwAssociativePosition** link) = 0;
  virtual HRESULT GetOrientationLink(QORIDrwAssociativeOrientation** link) = 0;
  virtual HRESULT GetLink(QORIDrwAssociativeLink** link) = 0;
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
