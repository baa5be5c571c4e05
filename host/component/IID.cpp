/*
 * Prints the two halves as 8-4-4-4-12 upper-case hex digits, a form that Parse reads back.
 */
#include "component/IID.h"

#include <cinttypes>
#include <cstdio>

std::string IID::Text() const {
  char text[37];
  std::snprintf(text, sizeof text, "%08" PRIX64 "-%04" PRIX64 "-%04" PRIX64 "-%04" PRIX64 "-%012" PRIX64, high >> 32,
                high >> 16 & 0xFFFF, high & 0xFFFF, low >> 48, low & 0xFFFFFFFFFFFF);
  return text;
}
