#include "command/Engine.h"

#include "command/StateCommand.h"
#include "command/User.h"
#include "dialog/Controls.h"
#include "dialog/DialogUser.h"
#include "support/Things.h"

using namespace host;
using namespace things;

namespace {

using Trace = std::vector<std::string>;
Trace trace;

Trace Taken() { return std::exchange(trace, {}); }

struct TracedDialog : QORDlgDialog {
  TracedDialog() : QORDlgDialog(QORMainWindow(), "Panel", QORDlgWndOKCancel) { SetVisibility(QORDlgShow); }
  ~TracedDialog() override { trace.push_back("~dialog"); }
};

// Notes its hooks; its graph is what the test gives it.
struct Traced : QORStateCommand {
  using Builder = std::function<void(Traced&)>;
  explicit Traced(const char* name, Builder builder = nullptr, QORCommandMode mode = QORCommandModeExclusive)
      : QORStateCommand(name, 64, mode), build(std::move(builder)) {}
  ~Traced() override { Note("destroyed"); }

  HRESULT BuildGraph() override {
    Note("BuildGraph");
    if (build) build(*this);
    return S_OK;
  }
  int Activate(QORCommand*, QORNotification*) override { return Note("Activate"); }
  int Desactivate(QORCommand*, QORNotification*) override { return Note("Desactivate"); }
  int Cancel(QORCommand*, QORNotification* end) override {
    return Note(Concat("Cancel ", int(QORStateCancelNotification::TypeOf(end))));
  }
  int Note(const std::string& text) {
    trace.push_back(Concat(GetName(), " ", text));
    return 0;
  }

  Builder build;
};

// One state, which a pick leaves for the end.
void UntilPick(Traced& command) {
  auto* pick = new QORPathElementAgent("Pick");
  command.GetInitialState("Wait")->AddDialogAgent(pick);
  command.AddTransition(command.GetInitialState("Wait"), nullptr, command.IsOutputSetCondition(pick));
}

class Mark : public Traced {
public:
  explicit Mark(Feature& feature) : Traced("Mark"), f_(feature) { f_.Set(N, 1); }
  ~Mark() override { f_.Set(N, 6); }

  HRESULT BuildGraph() override {
    auto* pick = new QORPathElementAgent("Pick", "Thing");
    QORDialogState *first = GetInitialState("First"), *second = AddDialogState("Second");
    first->AddDialogAgent(pick);
    AddCSOClient(pick);
    second->AddDialogAgent(next_ = new QORDialogAgent("Next"));
    second->AddDialogAgent(panel_ = new QORDialogAgent("AgentPanel"));
    AddTransition(first, second, IsOutputSetCondition(pick), Action(&Mark::ActPicked));
    AddTransition(second, second, IsOutputSetCondition(next_), Action(&Mark::ActNext));
    AddTransition(second, nullptr, IsOutputSetCondition(panel_));
    return Traced::BuildGraph();
  }

  int Cancel(QORCommand* from, QORNotification* end) override {
    EXPECT_TRUE(dialog_.Get());
    f_.Set(N, 5);
    return Traced::Cancel(from, end);
  }

private:
  bool ActPicked(void*) {
    f_.Set(N, 2);
    dialog_ = new TracedDialog;
    dialog_->SetFather(this);
    for (QORNotification* each : dialog_->GetClosingNotifications())
      AddAnalyseNotificationCB(dialog_, each, &Mark::OnClosed);
    next_->Accept();
    return Note("ActPicked");
  }

  bool ActNext(void*) {
    f_.Set(N, 3);
    next_->InitializeAcquisition();
    return !Note(Concat("ActNext in ", GetCurrentState()->GetName()));
  }

  void OnClosed(QORCommand*, QORNotification* notification, void*) {
    if (!notification->IsA("QORDlgDiaOKNotification")) ExecuteUndoAtEnd();
    panel_->Accept();
    f_.Set(N, 4);
    Note(Concat("OnClosed in ", GetCurrentState()->GetName()));
  }

  Feature& f_;
  QORDialogAgent* next_ = nullptr;
  QORDialogAgent* panel_ = nullptr;
  QOROwned<QORDlgDialog> dialog_;
};

class Commands : public ThingTest {
protected:
  Commands() {
    journal.Forget();
    trace.clear();
    listener.AddCallback(QORCommandSelector::GetSelector(), QORCommandSelector::NO_ACTIVATED_COMMAND,
                         [](auto...) { trace.push_back("free"); });
  }

  void StartMark() {
    PickA();
    engine.Act([&] {
      new Mark(root);
      EXPECT_STREQ(engine.Activated().GetName(), "Select");
      EXPECT_EQ(Taken(), Trace());
    });
    EXPECT_EQ(Taken(), (Trace{"Mark BuildGraph", "Mark Activate", "Mark ActPicked", "Mark ActNext in Second"}));
    EXPECT_EQ(root.Get(N), 3);
  }
  void Start(const char* name, Traced::Builder build, QORCommandMode mode = QORCommandModeExclusive) {
    engine.Act([&] { new Traced(name, build, mode); });
  }
  void PickA() { user::Pick(*QORPathOf(&a)); }

  Engine& engine = TheEngine();
  Feature& a = Make();
  QOREventSubscriber listener;
};

TEST_F(Commands, OKEndsInOneUndoStep) {
  StartMark();
  QORDlgUser().Click("OK");
  EXPECT_EQ(Taken(), (Trace{"Mark OnClosed in Second", "Mark Cancel 0", "Mark destroyed", "~dialog", "free"}));
  EXPECT_STREQ(engine.Activated().GetName(), "Select");
  EXPECT_EQ(QORFrmEditor::GetCurrentEditor()->GetCSO()->GetSize(), 1);
  EXPECT_EQ(journal.StepCount(), 1u);
  engine.Undo();
  EXPECT_EQ(root.Get(N), 0);
  engine.Redo();
  EXPECT_EQ(root.Get(N), 6);
}

TEST_F(Commands, CancelTakesEvenTheDestructorBack) {
  StartMark();
  QORDlgUser().Click("Cancel");
  EXPECT_EQ(Taken().at(1), "Mark Cancel 0");
  EXPECT_EQ(root.Get(N), 0);
  EXPECT_EQ(journal.StepCount(), 0u);
}

TEST_F(Commands, TheCommandBeforeEndsInItsOwnWorld) {
  StartMark();
  engine.Act([&] {
    new Traced("Other", [&](Traced& other) {
      EXPECT_EQ(root.Get(N), 6);
      EXPECT_EQ(a.Get(N), 9);
      UntilPick(other);
    });
    a.Set(N, 9);
  });
  EXPECT_EQ(Taken(), (Trace{"Mark Cancel 1", "Mark destroyed", "~dialog", "Other BuildGraph", "Other Activate"}));
  EXPECT_EQ(journal.StepCount(), 1u);
  PickA();
  engine.Undo();
  EXPECT_EQ(std::pair(root.Get(N), a.Get(N)), std::pair(6, 0));
}

TEST_F(Commands, ASharedCommandSuspendsAndTakesBackOnlyItsOwn) {
  Start("Outer", [&](Traced& outer) { UntilPick(outer), root.Set(N, 1); });
  Start(
      "Inner", [&](Traced& inner) { UntilPick(inner), a.Set(N, 2), inner.ExecuteUndoAtEnd(); }, QORCommandModeShared);
  PickA();
  EXPECT_EQ(Taken(), (Trace{"Outer BuildGraph", "Outer Activate", "Outer Desactivate", "Inner BuildGraph",
                            "Inner Activate", "Inner Cancel 0", "Inner destroyed", "Outer Activate"}));
  EXPECT_EQ(std::pair(root.Get(N), a.Get(N)), std::pair(1, 0));
}

TEST_F(Commands, AMakerWithoutGraphEndsAfterItsChild) {
  Start("Maker", [](Traced&) { new Traced("Child", UntilPick); });
  Taken();
  PickA();
  EXPECT_EQ(Taken(), (Trace{"Child Cancel 0", "Child destroyed", "Maker Activate", "Maker Cancel 0", "Maker destroyed",
                            "free"}));
  Start("Empty", nullptr);
  EXPECT_EQ(Taken().at(2), "Empty Cancel 1");
}

TEST_F(Commands, ASubCommandValuesItselfAndEscapeClimbs) {
  const auto withSub = [](bool catchesEscape) {
    return [=](Traced& parent) {
      auto* sub = new Traced("Sub", UntilPick);
      QORDialogState* state = parent.GetInitialState("Outer");
      state->AddDialogAgent(sub);
      parent.AddTransition(state, state, parent.IsOutputSetCondition(sub),
                           parent.Action([=] { sub->InitializeAcquisition(); }));
      if (catchesEscape) parent.AddTransition(state, nullptr, parent.IsOutputNotSetCondition(sub));
    };
  };
  for (const bool catchesEscape : {false, true}) {
    Start("Parent", withSub(catchesEscape));
    Taken();
    PickA();
    engine.Escape();
    EXPECT_EQ(Taken(), (Trace{"Sub Cancel 0", "Sub Activate", "Sub Cancel 1",
                              catchesEscape ? "Parent Cancel 0" : "Parent Cancel 1", "Parent destroyed",
                              "Sub destroyed", "free"}));
  }
}

TEST_F(Commands, ATransitionFiresOncePerPickAndCanBeUndone) {
  Start("Count", [&](Traced& command) {
    auto* pick = new QORPathElementAgent("Pick");
    QORDialogState* state = command.GetInitialState("Wait");
    state->AddDialogAgent(pick);
    command.AddTransition(state, state, command.IsOutputSetCondition(pick),
                          command.Action([&] { root.Set(N, root.Get(N) + 1); }, [] {}));
  });
  PickA();
  PickA();
  EXPECT_EQ(root.Get(N), 2);
  EXPECT_TRUE(engine.Undo());
  EXPECT_EQ(root.Get(N), 1);
  EXPECT_FALSE(engine.Redo());
}

TEST_F(Commands, AnUncaughtErrorAbortsAndTakesBack) {
  Start("Faulty", [&](Traced& command) {
    UntilPick(command);
    root.Set(N, 1);
    QORBaseUnknown_var()->AddRef();
  });
  EXPECT_EQ(Taken().at(1), "Faulty Cancel 1");
  EXPECT_EQ(root.Get(N), 0);
  EXPECT_TRUE(Log::Expect("empty handle"));
}

TEST_F(Commands, ATransactionBecomesAStepOfItsOwn) {
  Start("Steps", [&](Traced& command) {
    QORDiaNoEngine& transactions = *command.GetEditor()->GetNoEngine();
    root.Set(N, 1);
    const int kept = transactions.NewTransaction();
    root.Set(N, 2);
    QORUndoCommand(&command).AddTransaction(kept);
    const int tried = transactions.NewTransaction();
    root.Set(N, 3);
    transactions.CommitTransaction(tried, tried);
    transactions.HandleNo(1, 0);
  });
  EXPECT_EQ(std::pair(root.Get(N), journal.StepCount()), std::pair(2, std::size_t{2}));
  engine.Undo();
  EXPECT_EQ(root.Get(N), 1);
}

TEST_F(Commands, ADialogCanRefuseItsOwnOK) {
  Start("Asks", [&](Traced& command) {
    auto* dialog = new TracedDialog;
    auto* agreed = new QORDlgCheckButton(new QORDlgFrame(dialog, "Frame"), "Agreed");
    dialog->SetFather(&command);
    dialog->AddAnalyseNotificationCB(dialog, dialog->GetDiaOKNotification(),
                                     [=](QORCommand*, QORNotification* ok, void*) {
                                       if (agreed->IsChecked()) dialog->SendNotification(dialog->GetFather(), ok);
                                     });
    auto* panel = new QORDialogAgent("AgentPanel");
    panel->AcceptOnNotify(dialog, dialog->GetDiaOKNotification());
    command.GetInitialState("Wait")->AddDialogAgent(panel);
    command.AddTransition(command.GetInitialState("Wait"), nullptr, command.IsOutputSetCondition(panel));
  });
  Play("press OK \n expect state is Wait \n press Frame/Agreed \n press OK \n expect command is Select");
}

TEST_F(Commands, ASuccessorStartsWhenItsMakerIsOver) {
  Start("First", [](Traced& first) {
    auto* pick = new QORPathElementAgent("Pick");
    QORDialogState* state = first.GetInitialState("Wait");
    state->AddDialogAgent(pick);
    first.AddTransition(state, nullptr, first.IsOutputSetCondition(pick),
                        first.Action([] { new Traced("Second", UntilPick); }));
  });
  Taken();
  PickA();
  EXPECT_EQ(Taken(), (Trace{"First Cancel 0", "First destroyed", "Second BuildGraph", "Second Activate"}));
}

TEST_F(Commands, APickValuesAllThatAcceptIt) {
  Start("Offers", [](Traced& command) {
    QORDialogState* state = command.GetInitialState("Wait");
    const auto add = [&](const char* name, const char* type, bool accepts = true) {
      auto* pick = new QORPathElementAgent(name, type);
      pick->SetFilter(command.Filter([=](QORDialogAgent*) { return accepts; }));
      state->AddDialogAgent(pick);
      command.AddTransition(state, state, command.IsOutputSetCondition(pick),
                            command.Action([=] { trace.push_back(name); }));
    };
    add("first", "Thing");
    add("second", "Thing");
    add("refusing", "Thing", false);
    add("of another kind", "QORIXOVSet");
  });
  Taken();
  PickA();
  EXPECT_EQ(Taken(), (Trace{"first", "second"}));
}

TEST_F(Commands, APickThatNobodyAcceptsIsAnswered) {
  QORPathElementAgent* pick = nullptr;
  Start("Choosy", [&](Traced& command) {
    pick = new QORPathElementAgent("Pick", "Thing");
    pick->SetFilter(command.Filter([](QORDialogAgent*) { return false; }));
    command.GetInitialState("Wait")->AddDialogAgent(pick);
    command.AddTransition(command.GetInitialState("Wait"), nullptr, command.IsOutputSetCondition(pick));
  });
  Taken();
  engine.narrator = [](const std::string& text) { trace.push_back(text); };
  PickA();
  pick->SetExplanation([](const QORPathElement&) -> std::optional<QORUnicodeString> { return "It lies elsewhere."; });
  PickA();
  engine.narrator = nullptr;
  EXPECT_EQ(Taken(), (Trace{"This doesn't suit. ", "It lies elsewhere."}));
}

TEST_F(Commands, TheSelectionIsOfferedOnceAndOnlyWhenItAnswersTheQuestion) {
  const auto countingPicks = [](Traced& command) {
    auto* pick = new QORPathElementAgent("Pick", "Thing");
    QORDialogState* state = command.GetInitialState("Wait");
    state->AddDialogAgent(pick);
    command.AddCSOClient(pick);
    command.AddTransition(state, state, command.IsOutputSetCondition(pick),
                          command.Action([=] { trace.push_back("taken"), pick->InitializeAcquisition(); }));
  };
  QORCSO& selection = *QORFrmEditor::GetCurrentEditor()->GetCSO();
  PickA();
  Start("One", countingPicks);
  EXPECT_EQ(Taken(), (Trace{"One BuildGraph", "One Activate", "taken"}));
  engine.Escape();
  selection.AddElement(QORPathOf(&Make()));
  Taken();
  Start("Two", countingPicks);
  EXPECT_EQ(Taken(), (Trace{"Two BuildGraph", "Two Activate"}));
}

TEST_F(Commands, LeavingAStateBreaksItsSubCommandOff) {
  Start("Parent", [](Traced& parent) {
    auto* leave = new QORPathElementAgent("Leave");
    auto* sub = new Traced("Sub", [](Traced& command) {
      auto* never = new QORDialogAgent("Never");
      command.GetInitialState("Inner")->AddDialogAgent(never);
      command.AddTransition(command.GetInitialState("Inner"), nullptr, command.IsOutputSetCondition(never));
    });
    QORDialogState *first = parent.GetInitialState("First"), *second = parent.AddDialogState("Second");
    first->AddDialogAgent(leave);
    first->AddDialogAgent(sub);
    second->AddDialogAgent(new QORDialogAgent("Rest"));
    parent.AddTransition(first, second, parent.IsOutputSetCondition(leave));
  });
  Taken();
  PickA();
  EXPECT_EQ(Taken(), (Trace{"Sub Cancel 1"}));
  EXPECT_STREQ(engine.Activated().GetName(), "Parent");
}

}  // namespace
