// Loads the library into a process that holds the host already, and prints how many seconds that took.

#include <dlfcn.h>

#include <chrono>
#include <iostream>

int main() {
  const auto begin = std::chrono::steady_clock::now();
  if (!dlopen(QOR_LIBRARY_FILE, RTLD_NOW | RTLD_GLOBAL)) {
    std::cerr << dlerror() << '\n';
    return 1;
  }
  std::cout << std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() << '\n';
}
