/*
 * Fills a template of 36 characters with random upper-case hex digits, y taking 8 to B.
 */
#include "component/Uuid.h"

#include <random>

std::string QORNewUuid() {
  std::random_device random;
  std::string uuid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
  for (char& digit : uuid)
    if (digit == 'x' || digit == 'y') digit = "0123456789ABCDEF"[digit == 'x' ? random() % 16 : 8 + random() % 4];
  return uuid;
}
