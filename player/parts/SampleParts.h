#pragma once

// Sample parts and products are plain text, one feature a line; scenarios/parts/README.md lists the lines. What is
// wrong with one raises host::Refusal, with its file and line in front, and leaves no document behind.

#include <string>

class QORDocument;

namespace player {

// Reads NAME.part from the folder of the scenario or from scenarios/parts, unless it is open already, and shows it.
QORDocument& OpenSample(const std::string& name);
// The same from these lines. They may hold several parts and products; the last one is shown.
QORDocument& OpenSampleText(const std::string& lines);

}  // namespace player
