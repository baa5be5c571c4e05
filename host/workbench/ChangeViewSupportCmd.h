#pragma once

#include "command/StateCommand.h"
#include "workbench/ChangeViewSupport.h"

class QORV7KViewSupportPanel;

// Gives the selected view another support, orientation, type and name. The view shows each change at once; unless the
// dialog is closed with OK, the command is broken off and takes them all back.
class QORV7KViewChangeViewSupportCmd : public QORStateCommand {
public:
  // After a creation it runs in a state of the creating command.
  enum Use { Alone = 0, AfterCreation = 9 };

  explicit QORV7KViewChangeViewSupportCmd(Use use = Alone);
  ~QORV7KViewChangeViewSupportCmd() override;
  HRESULT BuildGraph() override;
  int Cancel(QORCommand* from, QORNotification* notification) override;

  // A new agent, whose value ends in the support of a pick.
  virtual QORPathElementAgent* CreateSupportAgent() = 0;
  // Highlights the support, or no longer.
  virtual HRESULT MarkSupport(const QORBaseUnknown_var& element, bool marked) = 0;
  // Replaces the view by one of that type, in the same plane.
  virtual HRESULT CreateViewOnSupport(QORBaseUnknown_var& view, const QORBaseUnknown_var& support, bool withTTRS,
                                      QORV7KViewType type) = 0;
  // From the picked support to the product shown. One that has no place there can't be picked.
  virtual HRESULT GetSupportTransformation(const QORPathElement* path, QORMathTransformation& transformation) = 0;

private:
  bool IsChangeable(QORPathElementAgent* agent);
  bool IsSupport(QORPathElementAgent* agent);
  void OpenPanel();
  void ClosePanel(bool confirmed);

  void ShowView();
  void ShowSupport(const QORBaseUnknown_var& support);
  template <class Steps>
  QORMathPlane PlaneAfter(Steps steps);
  QORMathPlane PlaneOn(const QORBaseUnknown_var& support);
  void TakePickedSupport();
  void Link(bool linked);
  void Invert(bool inverted);
  void Turn(double degrees);
  void Rename(const QORUnicodeString& name);
  void ChangeType(QORV7KViewType type);

  std::optional<double> TurnFromSupport() const;
  bool IsLinked() const { return view_->IsAssociative() == S_OK; }
  bool IsInSetInWork() const;

  QOROwned<QORPathElementAgent> viewAgent_;
  QOROwned<QORPathElementAgent> supportAgent_;
  QOROwned<QORDialogAgent> okAgent_;
  QOROwned<QORV7KViewSupportPanel> panel_;
  QORIV7KChangeViewSupport_var view_;
  QORBaseUnknown_var support_;  // kept while the view is unlinked, so that it can be linked again
  bool inverted_ = false;
  double degrees_ = 0;  // the turn that comes before the inversion
};
