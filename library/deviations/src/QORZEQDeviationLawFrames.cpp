/*
 * Describes each kind of law to the common frame, which does all the work: the name and type for
 * the factory, then the parameters. In a parameter the first string is its name in the law and the
 * second that of its field in the dialog, and they may differ, as "Mean" and "Mu" do.
 */
#include "QORZEQDeviationLawFrames.h"

#include "component/Registration.h"

QORZEQDeviationFrmNormalLaw::QORZEQDeviationFrmNormalLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name)
    : QORZEQDeviationFrmLaw(chooser, name, "SDNormal", QORStatLawNormal,
                            {{"Mean", "Mu", Length, 1}, {"StandardDeviation", "Sigma", Length, 0.1}}) {}
QOR_CLASS(QORZEQDeviationFrmNormalLaw, QORZEQDeviationFrmLaw)

QORZEQDeviationFrmUniformLaw::QORZEQDeviationFrmUniformLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name)
    : QORZEQDeviationFrmLaw(chooser, name, "Uniform", QORStatLawUniform,
                            {{"MinLimit", "MinLimit", Length, -1}, {"MaxLimit", "MaxLimit", Length, 1}}) {}
QOR_CLASS(QORZEQDeviationFrmUniformLaw, QORZEQDeviationFrmLaw)

QORZEQDeviationFrmConstantLaw::QORZEQDeviationFrmConstantLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name)
    : QORZEQDeviationFrmLaw(chooser, name, "SDConstant", QORStatLawConstant, {{"Constant", "Constant", Length, 1}}) {}
QOR_CLASS(QORZEQDeviationFrmConstantLaw, QORZEQDeviationFrmLaw)

QORZEQDeviationFrmPearsonLaw::QORZEQDeviationFrmPearsonLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name)
    : QORZEQDeviationFrmLaw(chooser, name, "Pearson", QORStatLawPearson, {{"Nu", "Nu", Real, 1}}) {}
QOR_CLASS(QORZEQDeviationFrmPearsonLaw, QORZEQDeviationFrmLaw)

QORZEQDeviationFrmPoissonLaw::QORZEQDeviationFrmPoissonLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name)
    : QORZEQDeviationFrmLaw(chooser, name, "Poisson", QORStatLawPoisson, {{"Lambda", "Lambda", Length, 1}}) {}
QOR_CLASS(QORZEQDeviationFrmPoissonLaw, QORZEQDeviationFrmLaw)

QORZEQDeviationFrmSnedecorLaw::QORZEQDeviationFrmSnedecorLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name)
    : QORZEQDeviationFrmLaw(chooser, name, "Snedecor", QORStatLawSnedecor,
                            {{"DOF_m", "DOF_m", Integer, 1}, {"DOF_n", "DOF_n", Integer, 5}}) {}
QOR_CLASS(QORZEQDeviationFrmSnedecorLaw, QORZEQDeviationFrmLaw)
