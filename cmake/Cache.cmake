# Builds in all folders share the compiler's cache. It is set up here, not in the presets, so that it works however
# a build is started.
set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
    CCACHE_SLOPPINESS=pch_defines,time_macros ccache)
add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
# In CMake's own words the folder's name would count, and no other folder find what this one has compiled.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -include-pch <PCH_FILE>)

# A precompiled header has other bytes each time it is made. To the cache, the file beside it stands for them.
function(precompile target)
  target_precompile_headers(${target} PRIVATE ${ARGN})
  file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.pch.sum
       "${ARGN} ${CMAKE_CXX_COMPILER_VERSION} ${LIBRARIES_fmt_VERSION} ${GTest_VERSION}")
endfunction()
