#pragma once

namespace host {

class Feature;

// For the TTRS of one chamfer face: that of the face and its two neighbours, first the one on which its length lies.
// Null for any other.
Feature* ChamferAround(Feature& ttrs);

}  // namespace host
