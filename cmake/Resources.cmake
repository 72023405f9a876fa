# Puts everything that the client loads into `res` beside the executables: the folders of res/ as links, so that
# an edit shows at the next start, the fonts of the system, the drawings of art/ as pictures under the same path,
# and the data of the world map, made from its templates.

set(RES ${CMAKE_BINARY_DIR}/res)
file(MAKE_DIRECTORY ${RES}/gameres/fonts)

# The data tables are linked one by one: the world map's data lies among them.
if(IS_SYMLINK ${RES}/config)
  file(REMOVE ${RES}/config)
endif()
file(MAKE_DIRECTORY ${RES}/config)
file(GLOB tables CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/res/config/*)
foreach(table ${tables})
  cmake_path(GET table FILENAME name)
  file(CREATE_LINK ${table} ${RES}/config/${name} SYMBOLIC)
endforeach()

file(GLOB folders CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/res/*)
list(REMOVE_ITEM folders ${PROJECT_SOURCE_DIR}/res/config)
foreach(folder ${folders})
  cmake_path(GET folder FILENAME name)
  file(CREATE_LINK ${folder} ${RES}/${name} SYMBOLIC)
endforeach()

file(CREATE_LINK ${PROJECT_SOURCE_DIR}/settings.json ${RES}/settings.json SYMBOLIC)

function(add_font name file)
  find_file(FONT_${name} ${file} REQUIRED
    PATHS /usr/share/fonts/truetype/lxgw-wenkai /usr/share/fonts/opentype/noto)
  cmake_path(GET file EXTENSION extension)
  file(CREATE_LINK ${FONT_${name}} ${RES}/gameres/fonts/${name}${extension} SYMBOLIC)
endfunction()
add_font(gamefont LXGWWenKai-Regular.ttf)
add_font(gamefontbold LXGWWenKai-Bold.ttf)
add_font(titlefont NotoSerifCJK-Bold.ttc)

# Drawings are in design units; the pictures have twice as many pixels, for screens that are finer.
find_program(RSVG_CONVERT rsvg-convert REQUIRED)
file(GLOB_RECURSE drawings CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/art ${PROJECT_SOURCE_DIR}/art/*.svg)
foreach(drawing ${drawings})
  cmake_path(REPLACE_EXTENSION drawing "" OUTPUT_VARIABLE name)
  set(picture ${RES}/${name}@2x.png)
  cmake_path(GET picture PARENT_PATH folder)
  file(MAKE_DIRECTORY ${folder})
  add_custom_command(OUTPUT ${picture}
    COMMAND ${RSVG_CONVERT} --zoom 2 ${PROJECT_SOURCE_DIR}/art/${drawing} -o ${picture}
    DEPENDS ${PROJECT_SOURCE_DIR}/art/${drawing}
    COMMENT "Drawing ${name}")
  list(APPEND pictures ${picture})
endforeach()

set(world_map ${RES}/config/data_world_map.lua)
set(map_sources SlgMapTemplte.lua SlgMapConfig.csv SlgMapElementConfig.csv SlgFuncBuildingConfig.csv WorldAreaConfig.csv)
list(TRANSFORM map_sources PREPEND ${PROJECT_SOURCE_DIR}/res/config/)
add_custom_command(OUTPUT ${world_map}
  COMMAND WorldMapGenerator ${RES} ${world_map}
  DEPENDS WorldMapGenerator ${map_sources}
  COMMENT "Making the world map")

add_custom_target(resources ALL DEPENDS ${pictures} ${world_map})
