/*
 * Declares the menu of a leader point, which is filled during construction; the private editing
 * methods run afterwards, from the callbacks of its items. Those callbacks use this object, so it
 * has to live for as long as the items can be picked.
 */
#pragma once

#include "QORZEQEditorUIServices.h"
#include "annotation/Annotation.h"
#include "drafting/HandleMenus.h"
#include "services/LeaderServices.h"

// The menu on the handle of a leader point: it offers what fits the annotation and that point, and carries it out.
class QORZEQAnnotMenuHandle : public QORExtAnnotMenuHandle {
public:
  QORZEQAnnotMenuHandle(QORCommand* father, const char* name, QORDialog& menu, QORIDrwAnnotationComponent* annotation,
                        QORIDrwLeader* leader, int pointIndex, bool shared);

private:
  void AddAttributeLinkItems(QORDialog& menu);
  void AddLeaderItems(QORDialog& menu);
  void AddAssociativityItems(QORDialog& menu);
  void AddSymbolItems(QORDialog& menu);
  // Points count from 1, starting at the end away from the annotation.
  bool IsOnLeaderEnd() const { return PointIndex == 1; }
  bool CanHaveSeveralLeaders() const;
  bool HasAnchorSymbol() const;
  bool AcceptsSymbol(std::string_view key) const;
  bool CanShowDimension() const;
  int PointCount() const;

  void AddPoint();
  void RemovePoint();
  void RemoveLeader();
  void RemoveInterruption();
  void EditLeaderSymbolShape(int symbol);
  void ModifyLeaderAssociativity(QORIZEQLinkServices::Sort sort);
  QORMathPoint2D GetNewPointPosition() const;
  void RefreshOrientedLeaders();
  void TieToSurface();
  void UpdateFeature();
  void UpdateAnnotation();

  const QORZEQEditorUIServices::Reference editorServices_;
  // Stays null unless HasAnchorSymbol holds during construction.
  QOROwned<QORDbcAnchorSymbolSubMenu> anchorSymbolMenu_;
};
