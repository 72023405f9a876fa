# Puts everything that the client loads into `res` beside the executables: the folders of res/ as links, so that
# an edit shows at the next start, the fonts of the system, the drawings of art/ as pictures under the same path,
# the figures, made from their parts, and the data of the world map, made from its templates.

set(RES ${CMAKE_BINARY_DIR}/res)
file(MAKE_DIRECTORY ${RES}/gameres/fonts)

# Folders in which the build adds files of its own are linked file by file, all others as a whole.
set(shared_folders config battle)
foreach(folder ${shared_folders})
  if(IS_SYMLINK ${RES}/${folder})
    file(REMOVE ${RES}/${folder})
  endif()
  file(GLOB_RECURSE names CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/res ${PROJECT_SOURCE_DIR}/res/${folder}/*)
  foreach(name ${names})
    cmake_path(GET name PARENT_PATH parent)
    file(MAKE_DIRECTORY ${RES}/${parent})
    file(CREATE_LINK ${PROJECT_SOURCE_DIR}/res/${name} ${RES}/${name} SYMBOLIC)
  endforeach()
endforeach()

file(GLOB folders CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/res ${PROJECT_SOURCE_DIR}/res/*)
list(REMOVE_ITEM folders ${shared_folders})
foreach(folder ${folders})
  file(CREATE_LINK ${PROJECT_SOURCE_DIR}/res/${folder} ${RES}/${folder} SYMBOLIC)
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
list(FILTER drawings EXCLUDE REGEX "^(figures|effects|moving|things|places)/")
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

# A skeleton for every model, a portrait for every face that these tables name, and the effects.
set(FIGURE_TABLES BaseAttendantConfig AttendantSkinConfig MonsterConfig EffMgrConfig)
list(TRANSFORM FIGURE_TABLES PREPEND ${PROJECT_SOURCE_DIR}/res/config/)
list(TRANSFORM FIGURE_TABLES APPEND .csv)
file(GLOB_RECURSE skeleton_parts CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/art/figures/* ${PROJECT_SOURCE_DIR}/art/effects/*
  ${PROJECT_SOURCE_DIR}/art/moving/*)
# The program's sources stand for it: it is linked anew more often than it changes.
file(GLOB skeleton_program CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tools/skeletons/*)
set(skeletons ${CMAKE_BINARY_DIR}/skeletons.done)
# One model isn't installed: clients fetch it from the local server, as phones fetch most of them.
set(left_out ${CMAKE_BINARY_DIR}/downloads/model/2103)
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/downloads/model)
add_custom_command(OUTPUT ${skeletons}
  COMMAND SkeletonGenerator ${PROJECT_SOURCE_DIR}/art ${RES} ${FIGURE_TABLES}
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${left_out}
  COMMAND ${CMAKE_COMMAND} -E rename ${RES}/battle/model/2103 ${left_out}
  COMMAND ${CMAKE_COMMAND} -E touch ${skeletons}
  DEPENDS ${skeleton_program} ${skeleton_parts} ${FIGURE_TABLES}
  COMMENT "Drawing figures and effects")

# Everything else that the tables and the album name, from what their looks say.
file(GLOB tables CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/res/config/*.csv)
file(GLOB_RECURSE picture_parts CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/art/album* ${PROJECT_SOURCE_DIR}/art/things/*
  ${PROJECT_SOURCE_DIR}/art/places/*)
set(album ${CMAKE_BINARY_DIR}/pictures.txt)
add_custom_command(OUTPUT ${album}
  COMMAND PictureGenerator ${PROJECT_SOURCE_DIR}/art ${RES} ${PROJECT_SOURCE_DIR}/res/config ${album}
  DEPENDS PictureGenerator ${skeletons} ${picture_parts} ${tables}
  COMMENT "Drawing pictures")

set(scores ${PROJECT_SOURCE_DIR}/art/sounds.json ${PROJECT_SOURCE_DIR}/art/calls.json)
set(sounds ${CMAKE_BINARY_DIR}/sounds.done)
add_custom_command(OUTPUT ${sounds}
  COMMAND SoundGenerator ${RES} ${scores}
  COMMAND ${CMAKE_COMMAND} -E touch ${sounds}
  DEPENDS SoundGenerator ${scores}
  COMMENT "Playing sounds")

set(world_map ${RES}/config/data_world_map.lua)
set(map_sources SlgMapTemplte.lua SlgMapConfig.csv SlgMapElementConfig.csv SlgFuncBuildingConfig.csv WorldAreaConfig.csv)
list(TRANSFORM map_sources PREPEND ${PROJECT_SOURCE_DIR}/res/config/)
add_custom_command(OUTPUT ${world_map}
  COMMAND WorldMapGenerator ${RES} ${world_map}
  DEPENDS WorldMapGenerator ${map_sources}
  COMMENT "Making the world map")

add_custom_target(resources ALL DEPENDS ${pictures} ${skeletons} ${album} ${sounds} ${world_map})
