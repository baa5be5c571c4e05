#include "dialog/ListControls.h"
#include "dialog/Windows.h"
#include "support/Things.h"

namespace {

class Dialogs : public things::ThingTest {
protected:
  Dialogs() {
    dialog->SetVisibility(QORDlgShow);
    dialog->AddAnalyseNotificationCB(
        nullptr, "QORNotification", [this](QORCommand* from, auto...) { heard += host::Concat(from->GetName(), " "); });
  }

  QORDlgDialog* dialog = new QORDlgDialog(QORMainWindow(), "Panel", QORDlgWndOK);
  std::string heard;
};

TEST_F(Dialogs, TheRadioButtonThatGoesOnHasTheLastWord) {
  auto* first = new QORDlgRadioButton(dialog, "First");
  new QORDlgRadioButton(dialog, "Second");
  first->SetState(QORDlgCheck);
  Play("press First \n press Second \n expect control First is off");
  EXPECT_EQ(heard, "First Second ");
}

TEST_F(Dialogs, TheSelectionStaysOnItsLine) {
  auto* combo = new QORDlgCombo(dialog, "Combo");
  combo->SetSelect(0, 1);
  EXPECT_EQ(std::pair(combo->GetSelect(), heard), std::pair(-1, std::string("Combo ")));
  for (const char* line : {"a", "b", "c"}) combo->SetLine(line);
  Play("choose c in Combo");
  combo->ClearLine(0);
  EXPECT_EQ(combo->GetSelect(), 1);
  combo->ClearLine(1);
  EXPECT_EQ(combo->GetSelect(), -1);
}

TEST_F(Dialogs, TheUserIsToldWhyAnActIsRefused) {
  auto* frame = new QORDlgFrame(dialog, "Frame");
  new QORDlgPushButton(frame, "Greyed");
  frame->SetSensitivity(QORDlgDisable);
  (new QORDlgEditor(dialog, "Hidden"))->SetVisibility(QORDlgHide);
  auto* length = new QORDlgSpinner(dialog, "Length");
  length->SetUnit(44);
  length->SetRange(0, 0.1, 0.001);
  const std::pair<const char*, const char*> cases[] = {
      {"press Greyed", "the button Greyed is insensitive; try OK, Window"},
      {"type x into Hidden", "the field Hidden is hidden; try Length"},
      {"type 200 into Length", "\"200\" can't be typed into Length: it takes a number from 0 to 100"},
      {"type 1 into Lenght", "there is no field \"Lenght\"; try Length"},
      {"press OK in Other", "there is no open dialog \"Other\"; try Panel"},
  };
  for (const auto& [line, refusal] : cases) EXPECT_EQ(RefusalOf(line), host::Concat("test:1: ", refusal));
  EXPECT_EQ(heard, "");
  Play("type 25 into Length");
  EXPECT_DOUBLE_EQ(length->GetValue(), 0.025);
}

}  // namespace
