/*
 * Points the host at the project's resources before googletest runs the tests.
 */
#include <gtest/gtest.h>

#include "component/Catalogues.h"

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  host::SetResourceFolder(QOR_PROJECT_FOLDER "/resources");
  return RUN_ALL_TESTS();
}
