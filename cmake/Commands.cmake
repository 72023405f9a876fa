# The names of commands for the code. The protocol's other files are only looked through for what stands there twice.
set(protocol_files ${PROJECT_SOURCE_DIR}/res/protocol)
set(definition ${protocol_files}/requests.json ${protocol_files}/gc_protocol_mapping.json ${protocol_files}/slg_protocol.json)
file(MAKE_DIRECTORY ${GENERATED}/lib/protocol)
add_custom_command(OUTPUT ${GENERATED}/lib/protocol/Commands.h
  COMMAND CommandGenerator ${protocol_files}/commands.json ${GENERATED}/lib/protocol/Commands.h ${definition}
  DEPENDS ${protocol_files}/commands.json ${definition} CommandGenerator
  COMMENT "Names of commands")
target_sources(protocol PRIVATE ${GENERATED}/lib/protocol/Commands.h)
target_include_directories(protocol PUBLIC ${GENERATED})
