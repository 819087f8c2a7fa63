# room(NAME SOURCES folder [ROOMS other rooms] [LIBRARIES outside libraries])
#
# Makes the library NAME from every .cpp below the folder. Its headers are included as "NAME/file.h", and only by
# rooms that name it: each room has an include folder of its own that holds nothing but a link to it.
function(room name)
  cmake_parse_arguments(ROOM "" "SOURCES" "ROOMS;LIBRARIES" ${ARGN})
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${ROOM_SOURCES}/*.cpp)
  set(include_folder ${CMAKE_BINARY_DIR}/rooms/${name})
  file(MAKE_DIRECTORY ${include_folder})
  file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${ROOM_SOURCES} ${include_folder}/${name} SYMBOLIC)
  add_library(${name} STATIC ${files})
  target_include_directories(${name} PUBLIC ${include_folder})
  target_link_libraries(${name} PUBLIC ${ROOM_ROOMS} nlohmann_json::nlohmann_json PRIVATE ${ROOM_LIBRARIES})
  common_headers(${name})
  join_sources(${name} ${files})
endfunction()

# Every target precompiles the same few standard headers. Project headers stay out, so that editing one is cheap.
function(common_headers target)
  target_precompile_headers(${target} PRIVATE
    <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory> <optional> <set> <string> <string_view>
    <unordered_map> <utility> <variant> <vector> <nlohmann/json.hpp>)
  # The compiler cache takes this line for the 100 MB of precompiled headers, which it would read for every source.
  file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum
    CONTENT "common headers, ${CMAKE_CXX_COMPILER_VERSION}, json ${nlohmann_json_VERSION}\n")
endfunction()
