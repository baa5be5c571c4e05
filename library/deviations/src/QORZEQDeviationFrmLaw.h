#pragma once

#include <vector>

#include "dialog/Controls.h"
#include "parameters/StatisticalLaws.h"

class QORZEQDeviationFrmMultiListLaw;

// The parameters of one kind of law. The statistics follow each keystroke, but an edited law only hears of them when
// the dialog is applied.
class QORZEQDeviationFrmLaw : public QORDlgFrame {
public:
  ~QORZEQDeviationFrmLaw() override;

  void Build() override;
  // Gives it a new law, or one to edit, and shows the values.
  HRESULT CreateLaw(QORIStatLawFactory* factory);
  HRESULT SetLaw(QORIStatLawParam* law);
  HRESULT GetLaw(QORIStatLawParam** law) { return Give(law, law_); }

  HRESULT SaveValues(bool intoWorkingLaw);
  void SetChosen(bool chosen);

protected:
  enum Sort { Length, Real, Integer };
  struct Parameter {
    const char* name;
    const char* field;
    Sort sort;
    double preset;  // as the law holds it
  };

  QORZEQDeviationFrmLaw(QORZEQDeviationFrmMultiListLaw* chooser, const char* name, const char* lawName,
                        QORStatLawType type, std::vector<Parameter> parameters);

private:
  static double Shown(const Parameter& parameter, double value);
  void LoadValues();
  void ValueChanged();
  // A new law is nobody's yet, and serves as its own working law.
  QORIStatLawParam* WorkingLaw() const { return isEdition_ ? workingLaw_ : law_; }

  QORZEQDeviationFrmMultiListLaw* const chooser_;
  const char* const lawName_;
  const QORStatLawType type_;
  const std::vector<Parameter> parameters_;
  std::vector<QORDlgEditor*> editors_;
  QORIStatLawParam_var law_;
  QORIStatLawParam_var workingLaw_;
  bool isEdition_ = false;
};
