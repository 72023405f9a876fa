#include "support/OffscreenScreen.h"

#include <dlfcn.h>
#include <link.h>

#include <string_view>

#include "engine/system/SdlScreen.h"

namespace {

/// Mesa's driver forgets some memory when it is unloaded. It stays loaded here, so that the leak check still
/// knows its name and can be told to ignore it.
int keepDriverLoaded(dl_phdr_info* library, std::size_t, void*) {
  if (std::string_view(library->dlpi_name).ends_with("_dri.so")) {
    dlopen(library->dlpi_name, RTLD_NOW | RTLD_NOLOAD | RTLD_NODELETE);
  }
  return 0;
}

}  // namespace

extern "C" const char* __lsan_default_suppressions();  // NOLINT: the sanitizer asks for this name
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so\n"; }  // NOLINT

std::unique_ptr<engine::Screen> makeOffscreenScreen(engine::Size pixels) {
  auto screen = std::make_unique<engine::SdlScreen>("test", pixels, false);
  dl_iterate_phdr(keepDriverLoaded, nullptr);
  return screen;
}
