#include "QORZEQNoaWnd.h"

#include "QORZEQAttributes.h"
#include "QORZEQNoaCommentsFrame.h"
#include "QORZEQNoaDefinitionFrame.h"
#include "QORZEQNoaHyperLinksFrame.h"
#include "QORZEQNoaRepresentationFrame.h"
#include "command/Application.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "services/Options.h"

namespace {

constexpr int DialogStyle = 0x2440000;
constexpr int GlobalFrameStyle = 0x80001;

bool IsReference(QORIZEQNoa* note) { return QORZEQAttributes(note).GetBoolean("NoaReference"); }

QORZEQNoaForm FormOf(QORIZEQNoa* note) {
  using enum QORZEQNoaForm;
  if (IsReference(note)) return QORZEQNoaWnd::IsAuthoringAllowed() ? Reference : ReadOnlyReference;
  const bool isLocked =
      QORZEQCheckProject("ZEQVJX11", 11) && !QORZEQAttributes(note).GetBoolean("NoaInstCommentsEditable");
  return isLocked ? ReadOnlyInstance : Instance;
}

}  // namespace

QORZEQNoaWnd::QORZEQNoaWnd() : QORDlgDialog(QORMainWindow(), "QORZEQNoaWnd", DialogStyle) {}

bool QORZEQNoaWnd::IsAuthoringAllowed() { return QOROption(&QORIZEQEditorUIXOVSettingAtt::GetNoaAuthoring, 0); }

bool QORZEQNoaWnd::MayDefine(QORBaseUnknown* note) { return FormOf(QORIZEQNoa_var(note)) == QORZEQNoaForm::Reference; }

void QORZEQNoaWnd::Build(QORBaseUnknown* object) {
  const QORIZEQNoa_var note = object;
  if (!note) return;
  const QORZEQNoaForm form = FormOf(note);
  auto* frames = new QORDlgFrame(this, "GlobalFrame", GlobalFrameStyle);
  frames->SetVerticalAttachment(0, 1,
                                {new QORZEQNoaDefinitionFrame(note, frames, "DefFrame", form),
                                 new QORZEQNoaRepresentationFrame(note, frames, *this, "RepFrame", form),
                                 new QORZEQNoaCommentsFrame(note, frames, "ComFrame", form),
                                 new QORZEQNoaHyperLinksFrame(note, frames, "HypFrame", form)});
  Attach4Sides(frames);
  if (const auto title = FindResource(IsReference(note) ? "NoaFrameReference" : "NoaFrameInstance")) SetTitle(*title);
}

QOR_CLASS(QORZEQNoaWnd, QORDlgDialog)
