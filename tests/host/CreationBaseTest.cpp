#include "services/CreationSequence.h"

#include "annotation/Set.h"
#include "command/Engine.h"
#include "command/Undo.h"
#include "component/Text.h"
#include "dialog/Windows.h"
#include "drafting/Text.h"
#include "services/LeaderServices.h"
#include "support/HostTest.h"

namespace {

// Makes a text, and notes at each hook how far the creation has come. It can be told to fail at one of them.
class Witness : public QORZEQCmdCreationSequence {
public:
  Witness(std::vector<std::string>& trace, std::string failing = "")
      : QORZEQCmdCreationSequence(QORZEQModeCreation), trace_(trace), failing_(std::move(failing)) {}

protected:
  QORIZEQ* CreateZEQ(QORIZEQFactory* factory) override {
    return Note("CreateZEQ") ? Ask(factory, &QORIZEQFactory::CreateText).Detach() : nullptr;
  }
  QORIDftAnnotation* CreateDftAnnot(QORIDrwAnnotationFactory* factory, QORMathPoint2D& anchor,
                                    QORMathPoint2D& placement) override {
    if (!Note("CreateDftAnnot")) return nullptr;
    QORIDrwText_var text;
    factory->CreateText(placement, "A", text.Out());
    LeaderService->CreateLeader(text, anchor, -1);
    anchor.x += 1;
    return QORIDftAnnotation_var(text).Detach();
  }
  HRESULT OverloadToolbar() override {
    if (const QORIDrwTextProperties_var properties = Annotation) properties->SetFontSize(9);
    return OkIf(Note("OverloadToolbar"));
  }
  HRESULT CreatePanel() override {
    if (!Note("CreatePanel") || !Is<QORIDrwText>(Annotation)) return E_FAIL;
    Panel = new QORDlgDialog(nullptr, "Panel", QORDlgWndOK | QORDlgWndCancel);
    Panel->SetVisibility(QORDlgShow);
    return S_OK;
  }
  QORBaseUnknown_var GetFeatureToUpdate() override { return Note("GetFeatureToUpdate") ? Annotation : nullptr; }

private:
  bool Note(const std::string& hook) {
    trace_.push_back(host::Concat(hook, SetCreated ? ": set" : "",
                                  FirstOf(Ask(Annotation, &QORIZEQ::GetTTRSList)) ? ", support" : "",
                                  Ask(Annotation, &QORIDrwAnnotation::GetPositionLink) ? ", drawn and linked" : ""));
    return hook != failing_;
  }

  std::vector<std::string>& trace_;
  const std::string failing_;
};

class CreationBaseTest : public HostTest {
protected:
  CreationBaseTest() { Play("open Plate"); }

  void Create(const std::string& failing = "") {
    host::TheEngine().Act([&] { new Witness(trace, failing); });
    Play("pick Block/top at 10 20 20");
  }

  std::vector<std::string> trace;
};

TEST_F(CreationBaseTest, CallsItsHooksInOrderAndHonoursWhatTheyChange) {
  Play("toolbar size is 5");
  Create();
  Play("press OK\n expect Text.1 leader 1 end is 11 20\n expect Text.1 size is 9\n expect undo steps is 1");
  EXPECT_EQ(trace,
            (std::vector<std::string>{
                "CreateZEQ: set", "CreateDftAnnot: set, support", "OverloadToolbar: set, support, drawn and linked",
                "CreatePanel: set, support, drawn and linked", "GetFeatureToUpdate: set, support, drawn and linked"}));
}

TEST_F(CreationBaseTest, ACreationThatFailsEndsAndLeavesNothing) {
  const std::vector<std::string> before = Dump();
  for (const char* hook : {"CreateZEQ", "CreateDftAnnot", "CreatePanel"}) {
    Create(hook);
    EXPECT_TRUE(host::TheEngine().IsSelecting()) << hook;
    EXPECT_EQ(Dump(), before) << hook;
  }
  Play("component Workbench23 is missing");
  Create();
  Play("expect box QORZEQDisplayError\n expect command is Select");
  EXPECT_EQ(Dump(), before);
}

TEST_F(CreationBaseTest, ACommandWithATransactionOfItsOwnIsNotUndoneByCancel) {
  Create("OverloadToolbar");
  QORDiaNoEngine::Instance().NewTransaction();
  Play("press Cancel\n expect Text.1 text is A");
}

}  // namespace
