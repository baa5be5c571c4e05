#pragma once

#include <span>

#include "QORZEQDimensionUIServices.h"
#include "drafting/QuickDimSelectionEngine.h"

// Takes picks as TTRS, and knows the support of the dimension that they give.
class QORZEQQuickDimSelectionEngine : public QORQuickDimSelectionEngineExt {
public:
  explicit QORZEQQuickDimSelectionEngine(QORQuickDimCmdExt& command,
                                         const std::optional<QORMathPoint>& selectingPoint = std::nullopt);

  // Gives up the TTRS that no dimension has come to stand on.
  int Cancel(QORCommand* from, QORNotification* notification) override;

  // Of the one element of the dimension, or of its first and its last.
  virtual QORITTRS_var GetTTRS();
  // Where the last element was picked, in the coordinates of the set.
  const std::optional<QORMathPoint>& GetSelectingPoint() const { return SelectingPoint; }
  static QORMathPlane GetViewPlane(QORIView* view);
  // The plane is one of the set.
  void IndicateIn(const QORMathPlane& plane) { SetIndicationPlane(placement_ * plane); }

  // A surface that the user has redefined is measured as what it counts as.
  void SetCheckPQNGeometry(bool check) { DimensionServices.SetCheckPQNGeometry(check); }

protected:
  QORPathElementAgent* CreateElementAgent() override;
  QORIView_var FindSelectionView(const QORPathElement& picked) override;
  QORAnnInfo ReadAnnInfoOption() override;
  QORAnn3D2DSelection_var ProcessSelectedElement(QORBaseUnknown* element, const QORMathPoint2D& point,
                                                 QORAnnInfo info) override;
  void BeforeUndoCleanSelection() override { selected_.pop_back(); }

  // The elements of the dimension that is being made, in the order of picking.
  std::span<const QORITTRS_var> SelectedElements() const;
  // What the record of the last of them is made on.
  virtual QORITTRS_var ResolveSelectedObject() { return selected_.back(); }
  QORITTRS_var BuildTTRS(std::span<const QORITTRS_var> elements);
  void ReleaseAtEnd(QORITTRS* ttrs) { met_.emplace_back(ttrs); }

  QORZEQDimensionUIServices DimensionServices;
  int SelectionMode = QORZEQDimensionUIServices::OnGeometry;
  std::optional<QORMathPoint> SelectingPoint;

private:
  std::vector<QORITTRS_var> selected_;
  std::vector<QORITTRS_var> met_;
  QORMathTransformation placement_;
};
