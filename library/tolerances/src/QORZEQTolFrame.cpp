/*
 * Edits one value of an annotation as a choice between two rows, each a radio button with a
 * parameter editor, and can show a picture of the annotation beside them. BuildChoices makes the
 * rows, enables the numerical one and then applies the stored type. A choice or an edited value
 * sends generateVisu_ to the father; the picture itself is renewed only by RefreshPreview. That
 * method also saves the picture's size in the settings, from which the next viewer takes its own.
 */
#include "QORZEQTolFrame.h"

#include "QORZEQAnnotationHelpers.h"
#include "QORZEQAttributes.h"
#include "QORZEQBoundSize.h"
#include "QORZEQEditorUIServices.h"
#include "annotation/Tolerance.h"
#include "component/Registration.h"
#include "component/Settings.h"
#include "model/FeatureInterfaces.h"
#include "services/Picture.h"
#include "visual/PreviewViewer.h"

namespace {

constexpr const char* FrameCatalogue = "QORZEQTolFrame";
constexpr const char* Repository = "QORZEQEditor";
constexpr const char* WidthSetting = "ZEQ_TOLX_FRAME2DVISU_SETTING";
constexpr const char* HeightSetting = "ZEQ_TOLY_FRAME2DVISU_SETTING";
constexpr int DefaultWidth = 90, DefaultHeight = 42;
// Pixels of the frame that are not the picture's.
constexpr int SpareWidth = 15, SpareHeight = 7;
// A share of the picture's own extent, added on each side: a picture 100 wide is framed at 105.
constexpr double PictureMargin = 0.025;

constexpr int ValueFrameStyle = 0x80000, ViewerStyle = 0x40000;
constexpr int CharactersBesidePicture = 6;
constexpr double DefaultStep = 0.01;

// A picture without a size could never be seen again, so such a size is neither read nor written.
int ReadSize(const char* setting, int fallback) {
  // Stays 0 without a repository, and the fallback then applies.
  int size = 0;
  if (const QORSettingRepository* settings = QORSettingRepository::GetRepository(Repository))
    settings->ReadSetting(setting, &size);
  return size > 0 ? size : fallback;
}

void WriteSize(const char* setting, int size) {
  if (QORSettingRepository* settings = QORSettingRepository::GetRepository(Repository); settings && size > 0)
    settings->WriteSetting(setting, &size);
}

}  // namespace

// The picture beside the value, as large as it was last time.
class QORZEQTolFrame2DViewer : public QORNavigation2DViewer {
public:
  explicit QORZEQTolFrame2DViewer(QORDialog* parent)
      : QORNavigation2DViewer(parent, "ZEQViewer", ViewerStyle, ReadSize(WidthSetting, DefaultWidth),
                              ReadSize(HeightSetting, DefaultHeight)) {}
};

QORZEQTolFrame::QORZEQTolFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation, double value,
                               int cylindricalZone, int style)
    : QORDlgFrame(parent, name, style), annotation_(annotation), valueTypeAttribute_("TolValueType") {
  if (!annotation_) return;
  // Written before BuildChoice listens to the parameter, so this change doesn't reach
  // OnValueChanged.
  if (const QORIVbeParm_var numerical = GetParameter("TolNumValue"); numerical && value == 0) numerical->SetReal(0);
  valueFrame_ = new QORDlgFrame(this, "ZEQFrameValue", ValueFrameStyle);
  BuildChoices(*valueFrame_, "TolNumValue", "TolTabValue");
  // Has to follow BuildChoices, which fills choices_. A row without a parameter has no editor to
  // narrow.
  for (const Choice& choice : choices_)
    if (choice.editor) choice.editor->SetVisibleTextWidth(CharactersBesidePicture);
  viewer_ = new QORZEQTolFrame2DViewer(this);
  SetHorizontalAttachment(0, 0, {valueFrame_, viewer_});
  // Has to precede RefreshPreview, or the first picture would be built with the former zone kind.
  // The kind is left alone when the annotation has PerpendicularDirectionValuated set.
  if (cylindricalZone && !QORZEQAttributes(annotation_).GetBoolean("PerpendicularDirectionValuated"))
    SetZoneKind(QORZEQCylindricalZone);
  RefreshPreview();
}

QORZEQTolFrame::QORZEQTolFrame(QORDialog* parent, const QORString& name, QORIZEQ* annotation,
                               const QORUnicodeString& numerical, const QORUnicodeString& tabulated,
                               const QORUnicodeString& valueType, int style)
    : QORDlgFrame(parent, name, style), annotation_(annotation), valueTypeAttribute_(valueType) {
  // Neither valueFrame_ nor viewer_ is made here, so RefreshPreview fails before it could measure
  // them.
  if (annotation_) BuildChoices(*this, numerical, tabulated);
}

// The two kinds of value

void QORZEQTolFrame::BuildChoices(QORDialog& frame, const QORUnicodeString& numerical,
                                  const QORUnicodeString& tabulated) {
  BuildChoice(frame, Numerical, "ZEQNumValue", numerical);
  BuildChoice(frame, Tabulated, "ZEQTabValue", tabulated);
  // Only the offset of a shifted profile may be negative.
  QORZEQBoundSize(choices_[Numerical].parameter, DefaultStep, numerical == "ProfNumValue" ? -QORMathInfinite : 0);
  // This state remains when InitValueType finds no usable type in the annotation.
  EnableOnly(Numerical);
  InitValueType();
}

void QORZEQTolFrame::BuildChoice(QORDialog& frame, ValueType type, const char* button,
                                 const QORUnicodeString& attribute) {
  // The reference is to an element of the member array, so the value callback below can hold it as
  // long as the frame exists. A reference to a local copy would dangle.
  Choice& choice = choices_[type] = {attribute.Utf8(), GetParameter(attribute), new QORDlgRadioButton(&frame, button)};
  AddAnalyseNotificationCB(choice.button, choice.button->GetRadBModifyNotification(),
                           [=, this](auto...) { OnChosen(type); });
  if (choice.parameter) {
    choice.editor = new QORVbeParamFrame(&frame, choice.attribute, choice.parameter);
    QORZEQEditorUIServices::SetParmEditorHelp(choice.attribute, FrameCatalogue, choice.parameter, choice.editor);
    AddCallback(choice.parameter, QORIParmEvents::ValueChange, [&](auto...) { OnValueChanged(choice); });
  }
  frame.SetHorizontalAttachment(type, 0, {choice.button, choice.editor});
}

QORIVbeParm_var QORZEQTolFrame::GetParameter(const QORUnicodeString& attribute) const {
  return QORZEQAttributes(annotation_).GetObject(attribute);
}

void QORZEQTolFrame::InitValueType() {
  const QORISpecAttrAccess_var access = annotation_;
  QORISpecAttrKey* key = access ? access->GetAttributeKey(valueTypeAttribute_) : nullptr;
  // With one editor missing there is nothing to choose between, so the stored type isn't applied.
  if (!key || !choices_[Numerical].editor || !choices_[Tabulated].editor) return;
  const int type = access->GetInteger(key);
  // The stored integer becomes an index into choices_, so a value other than the two types must
  // stop here.
  if (type != Numerical && type != Tabulated) return;
  choices_[type].button->SetState(QORDlgCheck);
  EnableOnly(static_cast<ValueType>(type));
}

void QORZEQTolFrame::SetValueType(ValueType type) {
  QORZEQAttributes(annotation_).SetInteger(valueTypeAttribute_, type);
}

void QORZEQTolFrame::EnableOnly(ValueType type) {
  // The row is recognised by its address, so the loop must go over choices_ by reference; a copy
  // would never match.
  for (const Choice& choice : choices_)
    if (choice.editor) choice.editor->SetSensitivity(QORDlgEnabledIf(&choice == &choices_[type]));
}

void QORZEQTolFrame::OnChosen(ValueType type) {
  // The type is written only for a ticked button, so a notification from one that was unticked
  // can't overwrite the choice. The father is told in either case.
  if (choices_[type].button->IsChecked() && choices_[Numerical].editor && choices_[Tabulated].editor) {
    SetValueType(type);
    EnableOnly(type);
  }
  SendNotification(GetFather(), &generateVisu_);
}

// The help shows the value.
void QORZEQTolFrame::OnValueChanged(const Choice& choice) {
  SendNotification(GetFather(), &generateVisu_);
  QORZEQEditorUIServices::SetParmEditorHelp(choice.attribute, FrameCatalogue, choice.parameter, choice.editor);
}

void QORZEQTolFrame::SetZoneKind(int kind) {
  if (const QORIZEQToleranceZone_var zone = annotation_) zone->SetZoneKind(kind);
  QORZEQRedraw(annotation_);
}

// The picture

HRESULT QORZEQTolFrame::RefreshPreview() {
  const auto pictures = QORService<QORIZEQPicture>();
  if (!viewer_ || !pictures) return E_FAIL;
  // Given a picture each time, the first call, made by the constructor, finds Fresh and leaves
  // Shown. The second finds Shown, measures the frame before the new picture is set, passes
  // through Measured and ends at Fresh. The third starts over.
  if (preview_ == Preview::Shown) SavePreviewSize();

  const QOR2DRep_var picture = pictures->BuildRepresentation(annotation_);
  viewer_->SetRep(picture);
  // Having no picture isn't a failure; preview_ keeps its state and there is nothing to reframe
  // on.
  if (!picture) return S_OK;
  double xmin = 0, xmax = 0, ymin = 0, ymax = 0;
  picture->GetBoundingElement(xmin, xmax, ymin, ymax);
  const double across = PictureMargin * (xmax - xmin), up = PictureMargin * (ymax - ymin);
  viewer_->ReframeOn({xmin - across, xmax + across, ymin - up, ymax + up});
  preview_ = preview_ == Preview::Measured ? Preview::Fresh : Preview::Shown;
  return S_OK;
}

void QORZEQTolFrame::SavePreviewSize() {
  preview_ = Preview::Measured;
  int x = 0, y = 0, ownWidth = 0, ownHeight = 0, valuesWidth = 0, valuesHeight = 0;
  GetRectDimensions(x, y, ownWidth, ownHeight);
  valueFrame_->GetRectDimensions(x, y, valuesWidth, valuesHeight);
  // The width is what the value frame and the spare pixels leave over: 300 - 195 - 15 gives 90.
  // The height comes from the value frame alone: 49 - 7 gives 42. WriteSize drops a result of 0 or
  // less.
  WriteSize(WidthSetting, ownWidth - valuesWidth - SpareWidth);
  WriteSize(HeightSetting, valuesHeight - SpareHeight);
}

QOR_CLASS(QORZEQTolFrame, QORDlgFrame)
