#pragma once

class QORBaseUnknown;

// 1 when the object allows it; 0 for null and for what has no permissions.
extern "C" int QORZEQModificationAllowed(QORBaseUnknown* object);
extern "C" int QORZEQEditionAllowed(QORBaseUnknown* object);
