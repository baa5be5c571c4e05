#pragma once

// What the commands Cut, Copy, Paste and Delete ask of an object, and the host's own answers.

#include <set>
#include <string>
#include <unordered_map>

#include "component/Lists.h"

class QORDocument;

// The objects that go together in one copy or deletion: in the order of their entry, each once.
class QORBoundary {
public:
  void Append(QORBaseUnknown* object);
  // The object stays behind, and isn't asked again.
  void Keep(QORBaseUnknown* object);
  bool Contains(QORBaseUnknown* object) const { return object && places_.contains(object->GetImpl()); }
  std::vector<QORBaseUnknown_var> Objects() const;

  // Lets the object add itself and what goes with it. When it refuses, it is kept, and what the question added and
  // wrote is taken back. True for an object that has nothing to say.
  bool AskForRemoval(QORBaseUnknown* object);
  // True once for each question, so that the user isn't asked for every object.
  bool IsFirstToAsk(const char* question) { return asked_.emplace(question).second; }

private:
  void Erase(QORBaseUnknown* object);

  std::vector<QORBaseUnknown_var> objects_;  // empty where one has left
  std::unordered_map<QORBaseUnknown*, std::size_t> places_;
  std::set<QORBaseUnknown*> kept_;
  std::set<std::string> asked_;
};

// Which object is the copy of which, in one copy or paste. What an object owns is paired too.
class QORBaseUnknown_Associations {
public:
  explicit QORBaseUnknown_Associations(QORDocument& target) : target_(target) {}
  QORDocument& GetTarget() const { return target_; }

  void Associate(QORBaseUnknown* source, QORBaseUnknown* copy);
  // The copy of a source; the source of a copy. Null without one.
  QORBaseUnknown* IsAssociatedTo(QORBaseUnknown* source) const { return Find(copies_, source); }
  QORBaseUnknown* WasAssociatedTo(QORBaseUnknown* copy) const { return Find(sources_, copy); }

private:
  using Pairs = std::unordered_map<QORBaseUnknown*, QORBaseUnknown*>;
  static QORBaseUnknown* Find(const Pairs& pairs, QORBaseUnknown* object);

  QORDocument& target_;
  Pairs copies_, sources_;
};

// While it lives, it tells the objects which action asks them.
class QORCCP_Actor {
public:
  enum Type { Nothing = 0, Copy = 1, Delete = 2, Cut = Copy | Delete };

  explicit QORCCP_Actor(Type type);
  QORCCP_Actor(const QORCCP_Actor&) = delete;
  ~QORCCP_Actor();
  static Type GetCCPType();

private:
  Type former_;
};

// What the copies of a clipboard action are to do when they are updated. Their container says it:
//
//   action                call             mode             an annotation
//   Copy, Cut             Update           OntoClipboard    keeps the drawing of its source
//   Paste                 Update           OnDestinations   is tied to what is selected, drawn, and put into the set
//   Paste with geometry   Update           StaysRaw         waits until all copied geometry is there
//                         AdvancedUpdate   WithGeometry     is tied to that, drawn, and put into the set
//
// `AdvancedUpdate` is also called in a plain paste, for what needs no destination.
QOR_HANDLE(QORIIdentifyContext)
class QORIIdentifyContext : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIIdentifyContext, QORBaseUnknown)
  enum Mode { OntoClipboard, OnDestinations, StaysRaw, WithGeometry };
  virtual Mode GetMode() = 0;
};

QOR_HANDLE(QORICutAndPastable)
class QORICutAndPastable : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICutAndPastable, QORBaseUnknown)
  // The paths that are selected at a paste; null when there are none, and for a copy onto the clipboard.
  using Destinations = const QORListValQORBaseUnknown_var*;

  // Without any, the object can't be copied.
  virtual QORListOfQORString ListExtractFormats() = 0;
  // Adds what must travel along.
  virtual int BoundaryExtract(QORBoundary& boundary) = 0;
  // Makes a raw copy in the map's target and enters it there. It and `Update` refuse by raising a QORError; their
  // numbers are no verdict.
  virtual int Create(QORBaseUnknown_Associations& map) = 0;
  // Asked of each copy once all exist: does what the mode says.
  virtual int Update(QORBaseUnknown_Associations& map, Destinations destinations) = 0;
  // Adds the object and what goes with it; 0 refuses.
  virtual int BoundaryRemove(QORBoundary& boundary) = 0;
};

// The second pass of a paste.
QOR_HANDLE(QORICutAndPastableAdvanced)
class QORICutAndPastableAdvanced : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICutAndPastableAdvanced, QORBaseUnknown)
  virtual int AdvancedUpdate(QORBaseUnknown_Associations& map, QORICutAndPastable::Destinations destinations) = 0;
};

QOR_HANDLE(QORICCPable)
class QORICCPable : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORICCPable, QORBaseUnknown)
  // 0 refuses, and the user is shown the message.
  virtual HRESULT IsCopyable(int& allowed, QORUnicodeString& message) = 0;
};

// The base of every extension that answers for a feature.
class ObjectCCP_EARLYSPEC : public QORICutAndPastable {
public:
  QORListOfQORString ListExtractFormats() override { return {"QORPrtCont"}; }
  // Adds the items that exist only for the feature, such as the targets of a datum.
  int BoundaryExtract(QORBoundary& boundary) override;
  int Create(QORBaseUnknown_Associations& map) override;
  // Turns every link whose target was copied too to that copy.
  int Update(QORBaseUnknown_Associations& map, Destinations destinations) override;
  int BoundaryRemove(QORBoundary& boundary) override;
};
