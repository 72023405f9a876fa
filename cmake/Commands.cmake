# The commands' names, made from the messages that they bring.
set(mapping ${PROJECT_SOURCE_DIR}/res/protocol/gc_protocol_mapping.json)
file(MAKE_DIRECTORY ${GENERATED}/lib/protocol)
add_custom_command(OUTPUT ${GENERATED}/lib/protocol/Commands.h
  COMMAND CommandGenerator ${mapping} ${GENERATED}/lib/protocol/Commands.h
  DEPENDS ${mapping} CommandGenerator
  COMMENT "Names of commands")
target_sources(protocol PRIVATE ${GENERATED}/lib/protocol/Commands.h)
target_include_directories(protocol PUBLIC ${GENERATED})
