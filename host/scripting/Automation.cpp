#include "scripting/Automation.h"

#include "scripting/Dispatch.h"

// An object whose interface a script has not named is known by the first of these that it answers.

#define QOR_BASE_OPERATIONS get_Application, get_Parent, get_Name, put_Name, GetItem

// clang-format off
QOR_SCRIPT(QORIAPart, QOR_BASE_OPERATIONS)
QOR_SCRIPT(QORIAProduct, QOR_BASE_OPERATIONS)
QOR_SCRIPT(QORIAAnnotationSet, QOR_BASE_OPERATIONS)
QOR_SCRIPT(QORIACapture, QOR_BASE_OPERATIONS)
QOR_SCRIPT(QORIAZEQView, QOR_BASE_OPERATIONS)
QOR_SCRIPT(QORIAReference, QOR_BASE_OPERATIONS)
QOR_SCRIPT(QORIAAnnotation, QOR_BASE_OPERATIONS, get_Text, get_DatumSimple)
QOR_SCRIPT(QORIAUserSurface, QOR_BASE_OPERATIONS, AddReference, AddReferenceInProduct, AddElement)
QOR_SCRIPT(QORIAText, get_Text, put_Text)
QOR_SCRIPT(QORIADatumSimple, get_Label, put_Label)
QOR_SCRIPT(QORIAAnnotationSets, get_Count, Add, Item)
QOR_SCRIPT(QORIAUserSurfaces, get_Application, get_Parent, GetItem, get_Name, get_Count, Generate, GenerateInProduct,
           GenerateFromTwo, Item, GenerateFromList)
QOR_SCRIPT(QORIAAnnotationFactory, QOR_BASE_OPERATIONS, CreateText, CreateTextOnAnnotation, CreateEvoluateText,
           CreateDatum, CreateEvoluateDatum, CreateRoughness, CreateFlagNote, CreateDatumTarget,
           CreateNonSemanticDimension, CreateNonSemanticDimension2, CreateToleranceWithoutReferenceFrame,
           CreateAnnotationOnSet, CreateToleranceWithReferenceFrame, CreateNoaFromAnnotation, CreateNoa)
QOR_SCRIPT(QORIACaptureFactory, QOR_BASE_OPERATIONS, CreateCapture)
QOR_SCRIPT(QORIAZEQViewFactory, QOR_BASE_OPERATIONS, CreateView)
QOR_SCRIPT(QORIABase, QOR_BASE_OPERATIONS)
// clang-format on
