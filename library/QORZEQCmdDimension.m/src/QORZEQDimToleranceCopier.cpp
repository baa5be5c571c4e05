/*
 * Reads the tolerance attributes of one dimension and writes them to another. Plain attributes go
 * over by name, parameters by their value, and a single limit as its distance from the size.
 * General tolerance and thread pitch come last, because the set must prepare the target for them.
 */
#include "QORZEQDimToleranceCopier.h"

#include "QORZEQAttributes.h"
#include "QORZEQDimensionToolbox.h"
#include "annotation/Dimensions.h"
#include "annotation/Set.h"

void QORZEQDimToleranceCopier::ReadFrom(QORIZEQ* dimension) {
  const QORZEQAttributes attributes(dimension);
  for (const char* name : {"ValueType", "SimpleLimitType"}) integers_[name] = attributes.GetInteger(name);
  for (const char* name : {"SymetricLowerLimit", "EnvelopCondition", "ControlRadius"})
    flags_[name] = attributes.GetBoolean(name);
  for (const char* name : {"UpperLimit", "LowerLimit", "TabulatedValue"})
    values_[name] = Ask(attributes.GetObject(name), &QORIVbeParm::GetValueInstance);
  double limit = 0;
  if (const QORIVbeParm_var single = attributes.GetObject("SimpleLimitValue");
      integers_["ValueType"] == QORZEQSingleLimit && single && SUCCEEDED(single->GetReal(&limit)))
    excess_ = limit - QORZEQDimensionToolbox::SizeOf(dimension);
  if (const QORIZEQGeneralTolerance_var general = dimension) general->GetClass(&generalClass_);
  showsPitch_ = attributes.GetBoolean("Pitch");
}

void QORZEQDimToleranceCopier::ApplyTo(QORIZEQ* dimension) const {
  const QORZEQAttributes attributes(dimension);
  for (const auto& [name, value] : integers_) attributes.SetInteger(name, value);
  for (const auto& [name, flag] : flags_) attributes.SetBoolean(name, flag);
  for (const auto& [name, value] : values_)
    if (const QORIVbeParm_var parameter = attributes.GetObject(name); parameter && value) parameter->SetValue(value);
  // A limit of 10.2 on a size of 10 is an excess of 0.2, and becomes 25.2 on a size of 25.
  if (const QORIVbeParm_var single = attributes.GetObject("SimpleLimitValue"); single && excess_)
    single->SetReal(QORZEQDimensionToolbox::SizeOf(dimension) + *excess_);

  const QORIZEQSetServices_var set = Ask(dimension, &QORIZEQ::GetSet);
  // An empty class means that the source had none to give; the target is then not prepared for
  // one.
  if (!generalClass_.IsEmpty() && SUCCEEDED(set->PrepareGeneralTolerance(dimension)))
    QORIZEQGeneralTolerance_var(dimension)->SetClass(generalClass_);
  if (showsPitch_ && SUCCEEDED(set->PrepareThreadParameters(dimension))) attributes.SetBoolean("Pitch", true);
}
