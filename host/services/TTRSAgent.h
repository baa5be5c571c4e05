#pragma once

#include "command/Agents.h"
#include "geometry/Product.h"
#include "ttrs/TTRS.h"

// The pick agent whose value holds a TTRS in the place of the picked object. The TTRS is found or made at once, inside
// the changes of the running command. What is loaded for viewing only gets its geometry first, and is picked again.
class QORZEQTTRSAgent : public QORPathElementAgent {
public:
  // All modes work alike but this one, in which a whole feature stands for the faces that it made.
  static constexpr int FeatureMode = 8;

  // Without a product, the one in work counts.
  explicit QORZEQTTRSAgent(int mode, QORIProduct* product = nullptr);
  static HRESULT CreateTTRSAgent(int mode, QORZEQTTRSAgent** agent, QORIProduct* product);
  // Appends the types that can carry a TTRS, best first.
  static void ObtainOrderedTypeList(QORListOfQORString& types);

  // Replaces the types that can be picked.
  void AddElementTypeList(const QORListOfQORString& types) override { SetOrderedTypeList(types); }
  // For the next picks and calls: type 0 or 1, or the feature mode.
  void SetCreationMode(int mode);

  // Also without a running command. Fails for a selection without geometry.
  HRESULT GetTTRS(const QORSO* selection, QORITTRS** ttrs, int type = 1);
  // The path as it was picked; the geometry of the last TTRS. Null when there is none.
  QORPathElement* GetTheOldPath() const { return picked_.PathAt(0); }
  QORSO* GetSelection() { return picked_.GetSize() ? &picked_ : nullptr; }

protected:
  // Several paths that come at once become one TTRS.
  void Take(const std::vector<QORPathElement_var>& paths) override;
  // In the place of what was picked first.
  void TakeTTRS(const QORSO& picked, QORITTRS* ttrs);

private:
  QORIProduct_var product_;
  QORSO picked_;
  int type_ = 1;
  bool wholeFeatures_;
};

// Accepts products that are loaded for viewing only.
class QORZEQPrsModeFilter : public QORAcquisitionFilter {
public:
  int IsElementValid(QORPathElement* candidate) override;
};

// "DModeAgent", for states that pick without a TTRS agent: a click on such a product loads its geometry. It stands
// behind the agent that picks, so that the same click doesn't do both. No transition uses it.
class QORZEQDesignModeAgent : public QORSelectPathAgent {
public:
  QORZEQDesignModeAgent();

protected:
  void Take(const std::vector<QORPathElement_var>& paths) override;
};
