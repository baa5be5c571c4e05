/*
 * Stacks labels in one inner frame and shows one of them at a time. The derived frames only supply
 * names and pictures to the shared constructor, and their Show methods in the header choose a
 * picture by its index. The constructor sets no visibility, so a Show method has to be called
 * before the frame presents a single picture.
 */
#include "QORZEQCGImageFrames.h"

#include "component/Registration.h"

namespace {

constexpr int ImageFrameStyle = 0x80000;

}  // namespace

QORZEQCGImageFrame::QORZEQCGImageFrame(QORDialog* parent, const char* name, const char* innerName,
                                       std::initializer_list<Image> images)
    : QORDlgFrame(parent, name, ImageFrameStyle) {
  auto* inner = new QORDlgFrame(this, innerName, ImageFrameStyle);
  Attach4Sides(inner);
  for (const Image& image : images) {
    // The position in images_ is the index that ShowImage takes, so the order of the list given by
    // a derived class matters.
    QORDlgLabel* label = images_.emplace_back(new QORDlgLabel(inner, image.label));
    if (image.icon) label->SetIconName(image.icon);
    // Each label is attached to all four sides, so the pictures lie on top of each other.
    inner->Attach4Sides(label);
  }
}

void QORZEQCGImageFrame::ShowImage(std::size_t image) {
  // Hides the others in the same pass. The index must be below the number of images given to the
  // constructor.
  for (QORDlgLabel* each : images_) each->SetVisibility(QORDlgShownIf(each == images_[image]));
}

// The order is sphere, cone, torus, intersection, circle, as the indices 0 to 4 in the Show
// methods expect. A new picture belongs at the end, or those indices have to move with it.
QORZEQCGFramePoint::QORZEQCGFramePoint(QORDialog* parent)
    : QORZEQCGImageFrame(parent, "CGPointFrame", "QORZEQGlobalFrmPointCG",
                         {{"QORZEQSphereImgPointCG", "F_SpherePointCG"},
                          {"QORZEQConeImgPointCG", "F_ConePointCG"},
                          {"QORZEQTorusImgPointCG", "F_TorusPointCG"},
                          {"QORZEQIntersectImgPointCG", "F_PlaneLineIntersectPointCG"},
                          {"QORZEQCircleImgPointCG", "F_CirclePointCG"}}) {}

// Here the cone comes first and the intersection last, so the indices differ from those of the
// points.
QORZEQCGFrameLine::QORZEQCGFrameLine(QORDialog* parent)
    : QORZEQCGImageFrame(parent, "CGLineFrame", "QORZEQGlobalFrmLineCG",
                         {{"QORZEQConeImgLineCG", "F_ConeLineCG"},
                          {"QORZEQTorusImgLineCG", "F_TorusLineCG"},
                          {"QORZEQRevoluteImgLineCG", "F_RevoluteLineCG"},
                          {"QORZEQCylinderImgLineCG", "F_CylinderLineCG"},
                          {"QORZEQIntersectImgLineCG", "F_PlanePlaneIntersectLineCG"}}) {}

QORZEQCGFrameCircle::QORZEQCGFrameCircle(QORDialog* parent)
    : QORZEQCGImageFrame(parent, "CGCircleFrame", "QORZEQGlobalFrmCircleCG",
                         {{"QORZEQConePlaneImgCircleCG", "F_ConePlaneIntersectCircleCG"},
                          {"QORZEQConeCylinderImgCircleCG", "F_ConeCylinderIntersectCircleCG"},
                          {"QORZEQConeConeImgCircleCG", "F_ConeConeIntersectCircleCG"}}) {}

QORZEQCGFrameCylinder::QORZEQCGFrameCylinder(QORDialog* parent)
    : QORZEQCGImageFrame(parent, "CGCylinderFrame", "QORZEQGlobalFrmCylinderCG",
                         {{"QORZEQElementsImgCylinderCG", "F_ElementsCylinderCG"}}) {}

// Bears the same frame name as the frame of the other cylinder; the inner frame and the label tell
// them apart.
QORZEQCGFrameRefCylinder::QORZEQCGFrameRefCylinder(QORDialog* parent)
    : QORZEQCGImageFrame(parent, "CGCylinderFrame", "QORZEQGlobalFrmRefCylinderCG",
                         {{"QORZEQElementsImgRefCylinderCG", "F_CylinderRefCG"}}) {}

QORZEQCGFrameThread::QORZEQCGFrameThread(QORDialog* parent)
    : QORZEQCGImageFrame(parent, "CGThreadFrame", "QORZEQGlobalFrmThreadCG",
                         {{"QORZEQElementsImgThreadCG", "F_ThreadedHoleLineCG"}}) {}

// Has no icon, so the label keeps its text.
QORZEQCGFrameNone::QORZEQCGFrameNone(QORDialog* parent)
    : QORZEQCGImageFrame(parent, "CGNoneFrame", "QORZEQGlobalFrmNoneCG", {{"QORZEQTextLblNoneCG", nullptr}}) {}

QOR_CLASS(QORZEQCGImageFrame, QORDlgFrame)
QOR_CLASS(QORZEQCGFramePoint, QORZEQCGImageFrame)
QOR_CLASS(QORZEQCGFrameLine, QORZEQCGImageFrame)
QOR_CLASS(QORZEQCGFrameCircle, QORZEQCGImageFrame)
QOR_CLASS(QORZEQCGFrameCylinder, QORZEQCGImageFrame)
QOR_CLASS(QORZEQCGFrameRefCylinder, QORZEQCGImageFrame)
QOR_CLASS(QORZEQCGFrameThread, QORZEQCGImageFrame)
QOR_CLASS(QORZEQCGFrameNone, QORZEQCGImageFrame)
