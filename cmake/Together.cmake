# Client, server and tests are compiled several files at a time, which takes half as long: those of a folder together, so
# that names within a file need only differ from those of its neighbours. File by file, with -DTOGETHER=OFF, the compiler
# finds includes that are missing.
option(TOGETHER "Compile client, server and tests several files at a time" ON)

function(compile_together target)
  if(TOGETHER)
    target_compile_options(${target} PRIVATE -Wno-shadow)  # by what a neighbouring file has for itself
  endif()
  set_target_properties(${target} PROPERTIES UNITY_BUILD ${TOGETHER} UNITY_BUILD_MODE GROUP)
  get_target_property(sources ${target} SOURCES)
  get_target_property(home ${target} SOURCE_DIR)
  foreach(source ${sources})
    cmake_path(ABSOLUTE_PATH source BASE_DIRECTORY ${home} OUTPUT_VARIABLE path)
    cmake_path(RELATIVE_PATH path BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
    cmake_path(GET path PARENT_PATH folder)
    string(MAKE_C_IDENTIFIER "${folder}" group)
    math(EXPR count_${group} "0${count_${group}} + 1")
    math(EXPR part "(${count_${group}} - 1) / 8")
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group}_${part})
  endforeach()
endfunction()
