/*
 * Gives each kind of law a class of its own that differs from the others in its constructor alone.
 * The shared constructor signature lets the chooser create them through one template.
 */
#pragma once

// One frame for each kind of law that a user can choose.

#include "QORZEQDeviationFrmLaw.h"

// The base constructor is protected, so a frame is made through a class like this, which fixes the
// law's name, type and parameters.
class QORZEQDeviationFrmNormalLaw : public QORZEQDeviationFrmLaw {
public:
  QORZEQDeviationFrmNormalLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name);
};

class QORZEQDeviationFrmUniformLaw : public QORZEQDeviationFrmLaw {
public:
  QORZEQDeviationFrmUniformLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name);
};

class QORZEQDeviationFrmConstantLaw : public QORZEQDeviationFrmLaw {
public:
  QORZEQDeviationFrmConstantLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name);
};

class QORZEQDeviationFrmPearsonLaw : public QORZEQDeviationFrmLaw {
public:
  QORZEQDeviationFrmPearsonLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name);
};

class QORZEQDeviationFrmPoissonLaw : public QORZEQDeviationFrmLaw {
public:
  QORZEQDeviationFrmPoissonLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name);
};

class QORZEQDeviationFrmSnedecorLaw : public QORZEQDeviationFrmLaw {
public:
  QORZEQDeviationFrmSnedecorLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name);
};
