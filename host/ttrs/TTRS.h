#pragma once

#include <vector>

#include "component/Lists.h"

class QORMathGeometry;
class QORSO;

// Which moves leave the geometry as it is.
enum QORMmrTTRSClass {
  QORClassSpherical = 0,
  QORClassCylindrical = 1,
  QORClassPlanar = 2,
  QORClassPrismatic = 3,
  QORClassRevolute = 4,
  QORClassComplex = 5,
  QORClassUnknown = 6,
};

enum QORTTRSCanonicity {
  QORCanonicityUnknown = 0,
  QORCanonicityUndefined = 1,  // vertex, straight edge
  QORCanonicitySphere = 2,
  QORCanonicityCircle = 3,
  QORCanonicityTorus = 4,
  QORCanonicityCone = 5,
  QORCanonicityRevolute = 6,
  QORCanonicityPlane = 7,
  QORCanonicityCylindricalPinHole = 8,
  QORCanonicityOtherPinHole = 9,
  QORCanonicityTabSlot = 10,  // two facing parallel planes
  QORCanonicityAngularTabSlot = 11,
  QORCanonicityThread = 12,
  QORCanonicityOther = 13,
  QORCanonicityCylindricalTabSlot = 14,  // two facing half cylinders
  QORCanonicityElongatedPinHole = 15,
  QORCanonicityRectangularPinHole = 16,
  QORCanonicityRoundedRectangularPinHole = 17,
  QORCanonicityFillet = 18,
  QORCanonicityPoint = 19,
  QORCanonicityAxis = 20,
  QORCanonicityInterruptedPlane = 222,
};

constexpr bool HasTwoWidths(int canonicity) {
  return canonicity >= QORCanonicityElongatedPinHole && canonicity <= QORCanonicityRoundedRectangularPinHole;
}

// Chooses the tolerance types and dimension kinds.
enum QORTTRSRole {
  QORRoleProfile = 4,  // any group that is none of the others
  QORRolePattern = 8,  // equal single surfaces
  QORRolePatternOfRelated = 64,
  QORRolePatternOfOtherPinHoles = 256,
  QORRoleRelated = 8192,   // two members with a size between them
  QORRoleSupport = 16384,  // one surface, edge or point
};

enum QORFeatureOfSizeStatus { QORSizeUndecided = 0, QORFeatureOfSize = 1, QORNoFeatureOfSize = 2 };
enum QORTTRSKind { QORKindUserSurface = 0, QORKindDerived = 1, QORKindConstructed = 2 };

// The piece of geometry that an annotation or a view stands on. All its geometry is in the coordinates of its set.
QOR_HANDLE(QORITTRS)
class QORITTRS : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRS, QORBaseUnknown)
  virtual HRESULT GetClass(QORMmrTTRSClass* code) = 0;
  virtual HRESULT GetKind(int* kind) = 0;
  // 1 when it is made of TTRS, 0 when of RGE.
  virtual int IsComposite() = 0;
  // A new list, deleted by the caller.
  virtual HRESULT GetComponents(QORListValQORBaseUnknown_var** components) = 0;
  // The point, line or plane of its class; fails for the unknown class.
  virtual HRESULT GetGeometry(QORMathGeometry* geometry) = 0;
  // Yes when the TTRS has components, all their geometry is found, and its class is known.
  virtual int IsValid() = 0;

  // The one link to another TTRS. Reading fails without one, null clears it, and two TTRS can't link to each other.
  virtual HRESULT GetLinkedTTRS(QORITTRS** ttrs) = 0;
  virtual HRESULT SetLinkedTTRS(QORITTRS* ttrs) = 0;
  // -1 none, 0 it stands in for the linked one, 1 it is tied to constructed geometry.
  virtual HRESULT GetLinkState(int& state) = 0;
  virtual HRESULT SetLinkState(int state) = 0;
};

// Every TTRS. The values are those of the enumerations above.
QOR_HANDLE(QORITTRSAdvanced)
class QORITTRSAdvanced : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSAdvanced, QORBaseUnknown)
  virtual HRESULT GetCanonicity(int& code) = 0;
  virtual HRESULT GetRole(int& code) = 0;
  virtual HRESULT GetFeatureOfSizeStatus(int& status) = 0;
};

// The same as values. What is no TTRS has the unknown class and canonicity, role 0 and no components.
QORMmrTTRSClass ClassOf(QORBaseUnknown* ttrs);
int CanonicityOf(QORBaseUnknown* ttrs);
int RoleOf(QORBaseUnknown* ttrs);
bool IsFeatureOfSize(QORBaseUnknown* ttrs);
std::vector<QORBaseUnknown_var> ComponentsOf(QORBaseUnknown* ttrs);

// An ordered list of TTRS. It also carries RGE where a caller asks for elements.
QOR_HANDLE(QORITTRSList)
class QORITTRSList : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSList, QORBaseUnknown)
  virtual const std::vector<QORBaseUnknown_var>& Items() const = 0;
};

QORITTRSList_var QORCreateQORITTRSList(std::vector<QORBaseUnknown_var> items = {});
// A copy for range loops; a null list has no items.
std::vector<QORBaseUnknown_var> ItemsOf(QORITTRSList* list);
// The main support; empty for a null or empty list.
QORITTRS_var FirstOf(QORITTRSList* list);

// Answered by a document's container.
QOR_HANDLE(QORITTRSFactory)
class QORITTRSFactory : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORITTRSFactory, QORBaseUnknown)
  // The existing TTRS of the selected geometry, else a new one. Type 1 joins what lies on one surface and composes the
  // rest; type 0 puts all elements into one. With `wholeFeatures` a feature stands for the faces that it made.
  virtual HRESULT CreateFromSelection(const QORSO& selection, int type, bool wholeFeatures, QORITTRS** ttrs) = 0;
  // From RGE, TTRS or elements of the geometry; the existing TTRS of the same components. Fails for an empty list.
  virtual HRESULT CreateTTRS(const QORListValQORBaseUnknown_var& components, QORITTRS** ttrs) = 0;
  // Makes the TTRS answer QORITTRSCanonicityRespec, with parameters filled from its geometry: at first, or `anew`.
  virtual HRESULT PrepareRespecification(QORITTRS* ttrs, bool anew) = 0;
  // The TTRS counts as what its geometry is again.
  virtual HRESULT ResetRespecification(QORITTRS* ttrs) = 0;
};

// The form in which a support is handed to the link service.
QOR_HANDLE(QORIZEQTTRSTarget)
class QORIZEQTTRSTarget : public virtual QORBaseUnknown {
  QOR_INTERFACE(QORIZEQTTRSTarget, QORBaseUnknown, "B48C4045-B2BC-11D3-B835-0008C70FC9DF")
};
