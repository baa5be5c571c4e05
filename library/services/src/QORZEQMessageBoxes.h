#pragma once

// Blocking boxes whose title and message stand in a catalogue.

#include <string>

// The style is one of QORDlgNotifyStyle. Gives the user's answer.
int QORZEQShowBox(const char* box, int style, const char* catalogue, const std::string& titleKey,
                  const std::string& messageKey);
void QORZEQWarn(const char* box, const char* catalogue, const std::string& titleKey, const std::string& messageKey);
// The two keys are the stem followed by "Title" and by "Message".
void QORZEQWarn(const char* box, const char* catalogue, const std::string& stem);
void QORZEQInform(const char* box, const char* catalogue, const std::string& stem);
