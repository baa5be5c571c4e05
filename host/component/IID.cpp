#include "component/IID.h"

#include <cinttypes>
#include <cstdio>
#include <random>

std::string IID::Text() const {
  char text[37];
  std::snprintf(text, sizeof text, "%08" PRIX64 "-%04" PRIX64 "-%04" PRIX64 "-%04" PRIX64 "-%012" PRIX64, high >> 32,
                high >> 16 & 0xFFFF, high & 0xFFFF, low >> 48, low & 0xFFFFFFFFFFFF);
  return text;
}

void QORUuid::UUID_to_chaine(char* text) const { text[Text().copy(text, 36)] = '\0'; }

void getuuid(QORUuid* identifier) {
  static std::mt19937_64 random{std::random_device{}()};
  identifier->high = random();
  identifier->low = random();
}
