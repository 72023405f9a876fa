# A typed class for each data table, made from the first two lines of its file. A table with a class of its own in
# src/config/NAME.h, for accessors that are written by hand, gets its generated part as NAMEBase.

file(MAKE_DIRECTORY ${GENERATED}/config)
file(GLOB tables CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/res/config/*.csv)
# Second forms of ItemConfig and TravelQuestionConfig, kept beside them: nothing may load them in their place.
list(FILTER tables EXCLUDE REGEX "/(tidConfig|idConfig)\\.csv$")
file(GLOB extended CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/config/*.h)
foreach(table ${tables})
  cmake_path(GET table STEM name)
  set(output ${GENERATED}/config/${name})
  if(${PROJECT_SOURCE_DIR}/src/config/${name}.h IN_LIST extended)
    file(REMOVE ${output}.h ${output}.cpp)  # older ones: whoever included them is compiled anew
    string(APPEND output Base)
  endif()
  add_custom_command(OUTPUT ${output}.h ${output}.cpp
    COMMAND TableGenerator ${table} ${output}
    DEPENDS ${table} TableGenerator
    COMMENT "Table ${name}")
  list(APPEND TABLE_SOURCES ${output}.h ${output}.cpp)
  # Compiled a few at a time: most of the work is the same for each.
  string(SUBSTRING ${name} 0 1 initial)
  set_source_files_properties(${output}.cpp PROPERTIES UNITY_GROUP tables_${initial})
endforeach()
