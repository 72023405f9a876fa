/// Tests make and free so much that the address sanitizer's own settings take a quarter of their time. Freed
/// memory is watched for long enough with less, five calls tell who has asked for it, and locals stay on the
/// stack. What the graphics driver keeps for a thread comes and goes with the driver, and the leak check
/// would look for it where nothing is any more.
extern "C" const char* __asan_default_options();   // NOLINT: the sanitizer asks for this name
extern "C" const char* __asan_default_options() {  // NOLINT
  return "quarantine_size_mb=2:thread_local_quarantine_size_kb=64:malloc_context_size=5:"
         "detect_stack_use_after_return=0:intercept_tls_get_addr=0";
}
