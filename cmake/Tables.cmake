# A typed header for each data table, made from the first two lines of its file. A table with a class of its own in
# src/config/NAME.h, for accessors that are written by hand, gets its generated part as NAMEBase.h.

set(GENERATED ${CMAKE_BINARY_DIR}/generated)
file(MAKE_DIRECTORY ${GENERATED}/config)
file(GLOB tables CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/res/config/*.csv)
set(includes "")
foreach(table ${tables})
  cmake_path(GET table STEM name)
  set(header ${GENERATED}/config/${name}.h)
  set(form plain)
  if(EXISTS ${PROJECT_SOURCE_DIR}/src/config/${name}.h)
    set(header ${GENERATED}/config/${name}Base.h)
    set(form extended)
  endif()
  # Rows change more often than columns: the header is only touched when it is another one.
  add_custom_command(OUTPUT ${header}
    COMMAND TableGenerator ${table} ${header}.new ${form}
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${header}.new ${header}
    DEPENDS ${table} TableGenerator
    COMMENT "Table ${name}")
  list(APPEND table_headers ${header})
  string(APPEND includes "#include \"config/${name}.h\"\n")
endforeach()
# Makes sure that every table exists, also those that only the loader names.
file(CONFIGURE OUTPUT ${GENERATED}/AllTables.cpp CONTENT "${includes}" @ONLY)
add_custom_target(table_headers DEPENDS ${table_headers})
