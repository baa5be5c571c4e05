#include "QORZEQCmdTextCreation.h"
#include "command/Behaviours.h"
#include "component/Catalogues.h"
#include "component/Registration.h"

// A double click on a text opens its editor, unless a feature that owns the text forbids that.
class QOREEditText : public QORExtIEdit {
public:
  QORCommand* Activate(QORPathElement*) override {
    if (const std::optional<QORUnicodeString> objection = ObjectionOfOwners()) {
      QORDlgNotify::Show("AnnotationNonEditable", WarningStyle, *objection,
                         QORMsgCatalog::BuildMessage("QORZEQCommand", "QORZEQ.AnnotationNonEditable"));
      return nullptr;
    }
    const QORIZEQText_var text = this;
    return text ? new QORZEQCmdTextCreation(text.Get()) : nullptr;
  }

private:
  static constexpr int WarningStyle = QORDlgNfyWarning | 0x200;

  // The message of the first owner that refuses; it may be empty.
  std::optional<QORUnicodeString> ObjectionOfOwners() {
    const QORISpecAttrAccess_var access = this;
    const std::unique_ptr<QORListValQORBaseUnknown_var> owners(
        access ? access->ListPointingObjects(QORIZEQAnnotationOwner::InterfaceId) : nullptr);
    if (!owners) return std::nullopt;
    QORUnicodeString message;
    for (const QORIZEQAnnotationOwner_var owner : *owners)
      if (owner && !owner->IsEditionAllowed(this, &message)) return message;
    return std::nullopt;
  }
};

QOR_EXTENSION(QOREEditText, "QORZEQText", QORIEdit)
