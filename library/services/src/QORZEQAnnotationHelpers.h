#pragma once

// What every module asks of annotations and their supports. Null, or an object of another kind, gives nothing.

#include <vector>

#include "ttrs/TTRS.h"

class QORPathElement;

// Writes the object's drawing anew, and those of all that show its label.
void QORZEQRedraw(QORBaseUnknown* object);
// Shows the object as it is now, and leaves its contents alone.
void QORZEQRefresh(QORBaseUnknown* object);
// The same for a view that has become, or ceased to be, the active one.
void QORZEQRedisplay(QORBaseUnknown* view);
// Moving a link leaves the validity of its annotation open, and it counts as broken until this is called.
void QORZEQUpdateLeaderStatus(QORBaseUnknown* annotation);

// The objects replace what is highlighted; a TTRS is seen as its geometry.
void QORZEQHighlightOnly(const std::vector<QORBaseUnknown_var>& objects);

// Whether the standard of its set is ASME or ANSI.
bool QORZEQFollowsAsme(QORBaseUnknown* annotation);

int QORZEQLeaderCountOf(QORBaseUnknown* annotation);
// The first of the annotation's supports: the one that it is about.
QORITTRS_var QORZEQSupportOf(QORBaseUnknown* annotation);
// Whether an annotation of a set has it among its supports. The first of thousands tells it.
bool QORZEQCarriesAnnotations(QORITTRS* ttrs);
// The TTRS go that nothing else stands on.
void QORZEQReleaseSupports(const std::vector<QORBaseUnknown_var>& supports);
// The RGE of a TTRS or an element, broken ones too.
std::vector<QORBaseUnknown_var> QORZEQRGEsOf(QORBaseUnknown* object);
// The object's geometry as the user sees it: faces, axis systems, and in a product their connectors.
std::vector<QORBaseUnknown_var> QORZEQGeometryOf(QORBaseUnknown* object);
QORBaseUnknown_var QORZEQFirstGeometryOf(QORBaseUnknown* object);
// Leaf first, without the root: "top/Block".
QORUnicodeString QORZEQPathName(const QORPathElement& path);

QORUnicodeString QORZEQStandardOf(QORBaseUnknown* set);
