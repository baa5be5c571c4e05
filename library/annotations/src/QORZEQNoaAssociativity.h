#pragma once

#include "annotation/Note.h"

// Stands a note with attributes on its geometry, and takes it off again. A note that it has put there gets back all
// that it had: leaders, place and look.
class QORZEQNoaAssociativity {
public:
  explicit QORZEQNoaAssociativity(QORIZEQNoa* note);
  QORZEQNoaAssociativity(const QORZEQNoaAssociativity&) = delete;
  ~QORZEQNoaAssociativity();

  bool WasOnAtFirst() const { return wasOn_; }
  void SwitchOn();
  void SwitchOff();

  static bool IsOn(const QORIZEQNoaDitto_var& note);
  // The note stands where it is, and follows its own geometry from there.
  static HRESULT LinkToGeometry(QORIZEQ* note);

private:
  const QORIZEQ_var note_;
  const bool wasOn_;
  QORIDftAnnotation_var spare_;  // a copy of the drawing as it was before `SwitchOn`
};
