#pragma once

#include <optional>

#include "annotation/Annotation.h"
#include "component/Services.h"
#include "drafting/Drawing.h"

QOR_HANDLE(QORIDrwDimDimension)
class QORIZEQNoa;
class QOR3DRep;

// Leaders and what hangs on a drawing.
QOR_HANDLE(QORIZEQLeaderServices)
class QORIZEQLeaderServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQLeaderServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 27};

  // A new last leader, also on a drawing that no annotation owns yet. Symbol -1 is the style's own.
  virtual HRESULT CreateLeader(QORBaseUnknown* drawing, const QORMathPoint2D& end, int symbol) = 0;
  // A further end that leaves the leader at its point `index`; 0 is the tail.
  virtual HRESULT AddLeaderEnd(QORIDrwLeader* leader, int index, const QORMathPoint2D& end,
                               QORIDrwLeader** created) = 0;
  // With nothing to break they succeed.
  virtual HRESULT BreakPositionLink(QORIZEQDrawable* annotation) = 0;
  virtual HRESULT BreakOrientationLink(QORIZEQDrawable* annotation) = 0;
  virtual HRESULT BreakLeaderPositionLink(QORIDrwLeader* leader) = 0;
  virtual HRESULT BreakLeaderOrientationLink(QORIDrwLeader* leader) = 0;
  // After a drawing was moved: its leader ends go along, the linked ones as far as their targets let them.
  virtual HRESULT MoveRepresentation(QORBaseUnknown* drawing, double dx, double dy) = 0;
  // After a drag: links are placed again and the display is refreshed.
  virtual HRESULT Update(QORIZEQDrawable* annotation) = 0;
  // S_OK when what the dimension measures can be read in its view, with the depth at which it lies best there. S_FALSE
  // when it can't, and a failure when there is nothing to measure.
  virtual HRESULT CheckPlane(QORIDrwDimDimension* dimension, double* depth) = 0;
  // How wide the projected zone of a tolerance is drawn.
  virtual HRESULT GetZoneWidth(QORIZEQ* tolerance, double& width) = 0;
  // The surfaces of a profile tolerance where its offset takes them.
  virtual HRESULT BuildShiftedProfile(QORIZEQ* tolerance, QOR3DRep** representation) = 0;
  // A dimension that shows the size of one of the owner's supports, in the owner's view. With a leader of the owner it
  // stands at that one's end, and the leader points at it. Fails when the support has no size that can be read there,
  // or when the owner shows it already.
  virtual HRESULT CreateDimensionDisplay(QORIZEQ* owner, QORITTRS* support, QORIDftLeader* leader,
                                         QORIZEQ** display) = 0;
  // After leaders went: so do the displays that stood at them.
  virtual HRESULT UpdateDimensionDisplays(QORIZEQ* owner) = 0;
  // Makes the target an instance of the source: type, text or ditto, comments, hyperlinks, and whether those may be
  // changed.
  virtual HRESULT CopyNoa(QORIZEQNoa* source, QORIZEQNoa* target) = 0;
  // A ditto of the same detail, scale and angle in the set of the note.
  virtual HRESULT CopyDitto(QORBaseUnknown* note, QORBaseUnknown* ditto, QORBaseUnknown** copy) = 0;
  // What the viewer shows while handles are out: the two axes of the plane in which they move.
  virtual HRESULT BuildRepresentation(QORIZEQ* annotation, QOR3DRep** representation) = 0;
};

// Ties annotations and their leaders to what they are about.
QOR_HANDLE(QORIZEQLinkServices)
class QORIZEQLinkServices : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQLinkServices, QORBaseUnknown)
  static constexpr QORServiceNumber Service{QORServiceNumber::Annotation, 28};
  enum Sort { Position, Orientation };

  struct Link {
    int anchor = QORAnchorOwnPoint;
    // Another annotation or geometry; without either, the annotation's own first TTRS.
    QORIDrwMarkupable* master = nullptr;
    QORIZEQTTRSTarget* surface = nullptr;
    Sort sort = Position;
    bool update = true;  // the annotation is brought up to date at once
  };
  struct LeaderLink {
    QORIDftLeader* leader = nullptr;      // without one, that made last
    const QORMathPoint2D* end = nullptr;  // without one, where it ends now
    int anchor = QORAnchorInPlane;
    QORIDrwMarkupable* master = nullptr;
    QORIZEQTTRSTarget* surface = nullptr;
    Sort sort = Position;
    bool update = true;
  };

  // Of annotations that go to other geometry together: the one that the user has chosen, and where he has clicked for
  // it.
  struct Arrival {
    QORIZEQ* leader = nullptr;
    std::optional<QORMathPoint> clicked = {};
  };

  // Never moves the annotation: it keeps its present offset or angle. Fails when the target depends on it.
  virtual HRESULT LinkElement(QORIZEQ* annotation, const Link& link) = 0;
  HRESULT LinkElement(QORIZEQ* annotation) { return LinkElement(annotation, {}); }
  // Puts the leader's end on the target, as near to the wanted end as that lets it.
  virtual HRESULT LinkLeader(QORIZEQ* annotation, const LeaderLink& link) = 0;
  HRESULT LinkLeader(QORIZEQ* annotation) { return LinkLeader(annotation, {}); }
  // The second follows the first.
  virtual HRESULT LinkAnnotations(QORIZEQ* reference, QORIZEQ* follower) = 0;
  // The text goes to stand behind the value, at the depth and angle of the dimension, and follows it from there.
  virtual HRESULT LinkDimensionText(QORIZEQ* dimension, QORIZEQ* text) = 0;
  // Not what is about a surface on a size, nor on what hangs on one: there it would mean the axis.
  virtual bool MayHangOn(QORIZEQ* reference, QORIZEQ* annotation) = 0;
  // The datum goes to hang on the reference as a new one does, and its last leader points at that. On a dimension, so
  // does any other annotation; without a leader it stands below the value.
  virtual HRESULT HangOn(QORIZEQ* reference, QORIZEQ* annotation) = 0;
  // After the supports of the annotation were changed: its links go onto the first one, and on other geometry it stands
  // like a new one. `former` was its first support. Fails without a support.
  virtual HRESULT ReevaluateLinks(QORIZEQ* annotation, QORITTRS* former, const Arrival& arrival) = 0;
  // A copy, which stays valid while leaders are removed.
  virtual HRESULT ListLeaders(QORIDrwEltWithLeader* element, QORListValQORBaseUnknown_var& leaders) = 0;
};
