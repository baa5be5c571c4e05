/*
 * Supplies the creation sequence of the base class with a text that counts a pattern's members.
 * The overrides name the style, hand over the given annotation or a new one, and draw it with the
 * count read from Support. Nothing is left to edit, so the panel step closes at once as confirmed.
 */
#include "QORZEQCmdSpecialTextCreation.h"

#include "QORZEQTextDrawer.h"
#include "annotation/Set.h"
#include "command/Editor.h"
#include "component/Registration.h"
#include "services/Recognition.h"
#include "services/TTRSServices.h"

QORZEQCmdSpecialTextCreation::QORZEQCmdSpecialTextCreation(QORBaseUnknown* pattern, QORIZEQ* specialText,
                                                           QORCommandMode commandMode)
    : QORZEQCmdCreationBaseForPropagationSel(QORZEQModeAdvisor, commandMode), specialText_(specialText) {
  SetResourceIdentifier("QORZEQCmdSpecialTextCreation");
  Support = pattern;
}

HRESULT QORZEQCmdSpecialTextCreation::GetStyleType(QORListValQORUnicodeString& names) {
  names.Append(QORZEQTextDrawer::Style);
  return S_OK;
}

QORIZEQ* QORZEQCmdSpecialTextCreation::CreateZEQ(QORIZEQFactory* factory) {
  // Detach gives the caller a reference of its own; a given text is copied into a temporary
  // pointer first, so specialText_ keeps its hold.
  return (specialText_ ? QORIZEQ_var(specialText_) : QORIZEQ_var(Ask(factory, &QORIZEQSet::CreateSpecialText)))
      .Detach();
}

QORIDftAnnotation* QORZEQCmdSpecialTextCreation::CreateDftAnnot(QORIDrwAnnotationFactory* factory,
                                                                QORMathPoint2D& anchor, QORMathPoint2D& placement) {
  if (!TTRSServices) return nullptr;
  // A text attached to another element is drawn without an anchor.
  return QORZEQTextDrawer::Draw(factory, LeaderService, CountText(), placement, AttachmentElement ? nullptr : &anchor)
      .Detach();
}

QORUnicodeString QORZEQCmdSpecialTextCreation::CountText() const {
  const auto recognition = QORService<QORIXOVRecognition>();
  const int count = recognition ? recognition->CountMembersOfPattern(Support) : 0;
  // Four members give "4x"; a count of 0 or an absent recognition service gives an empty text.
  return count ? std::to_string(count) + "x" : "";
}

HRESULT QORZEQCmdSpecialTextCreation::CreatePanel() {
  Panel.Close(true);
  return S_OK;
}

int QORZEQCmdSpecialTextCreation::Cancel(QORCommand* from, QORNotification* notification) {
  const int result = QORZEQCmdCreationBaseForPropagationSel::Cancel(from, notification);
  if (GetEditor()) GetEditor()->GetCSO()->Empty();
  return result;
}

QOR_CLASS(QORZEQCmdSpecialTextCreation, QORZEQCmdCreationBaseForPropagationSel)
