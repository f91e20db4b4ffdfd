# Headers that are read once for each library instead of once for each file, which halves the time of a
# build. A library gets those of the libraries below it, never its own: what is listed here should
# hardly change, as everything above is built again with it.
#
# Only Clang gains by it. Builds with GCC go without, and so find includes that a file has forgotten.

set(PRECOMPILED_standard
    <algorithm> <array> <chrono> <filesystem> <functional> <map> <memory> <optional> <string>
    <string_view> <unordered_map> <utility> <variant> <vector>)
set(PRECOMPILED_foundation
    <foundation/logging/logger.h> <foundation/math/fixed_math.h> <foundation/math/fvector.h>
    <foundation/routines/routine.h> <foundation/signals/fast_signal.h> <foundation/signals/signal.h>
    <foundation/time/date_time.h> <foundation/utils/lists.h>)
set(PRECOMPILED_protostore <protostore/records/tessel_database.h>)
set(PRECOMPILED_config <config/root/game_config_cache.h>)
set(PRECOMPILED_simulation <simulation/core/world.h> <simulation/entities/entity.h>)
set(PRECOMPILED_engine
    <engine/frame/engine.h> <engine/objects/component.h> <engine/objects/fields.h>
    <engine/objects/scene_object.h> <engine/ui/graphics/label.h> <engine/ui/graphics/ui_image.h>
    <engine/container/container.h> <engine/ui/controls/selectable.h>)
set(PRECOMPILED_app <app/assets/game_asset_loader.h> <app/config/game_config_handle.h>)
set(PRECOMPILED_analytics <analytics/analytic_event_signal.h>)
set(PRECOMPILED_uikit <uikit/sequences/shared_ui_anim_sequence.h> <uikit/controls/button_symbol.h>)

# precompile(TARGET folders of the libraries that it sees... [HEADERS more headers...])
function(precompile target)
  cmake_parse_arguments(SEEN "" "" "HEADERS" ${ARGN})
  if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    return()
  endif()
  set(headers ${PRECOMPILED_standard})
  foreach(library IN LISTS SEEN_UNPARSED_ARGUMENTS)
    list(APPEND headers ${PRECOMPILED_${library}})
  endforeach()
  list(APPEND headers ${SEEN_HEADERS})
  # Libraries that see the same ones share them.
  string(SHA256 same "${headers}")
  get_property(other GLOBAL PROPERTY PRECOMPILED_${same})
  if(other)
    target_precompile_headers(${target} REUSE_FROM ${other})
  else()
    target_precompile_headers(${target} PRIVATE ${headers})
    set_property(GLOBAL PROPERTY PRECOMPILED_${same} ${target})
  endif()
  # Precompiled headers without times are the same in every clone, and so is what ccache keeps.
  target_compile_options(${target} PRIVATE "SHELL:-Xclang -fno-pch-timestamp")
endfunction()

# join_folders(LIST) puts files in place of the sources in LIST that include up to four of one
# folder each, which halves the time again: what these use is read and instantiated once. So names in
# unnamed namespaces must be unlike within a folder, and a changed file takes its neighbours along.
function(join_folders list)
  if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    return()
  endif()
  set(joined)
  foreach(source IN LISTS ${list})
    file(RELATIVE_PATH source ${CMAKE_SOURCE_DIR} ${source})
    get_filename_component(folder ${source} DIRECTORY)
    list(LENGTH sources_${folder} place)
    list(APPEND sources_${folder} ${source})
    math(EXPR number "${place} / 4")
    set(unit ${CMAKE_BINARY_DIR}/joined/${folder}/${number}.cpp)
    list(APPEND joined ${unit})
    string(APPEND text_${unit} "#include \"${source}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES joined)
  foreach(unit IN LISTS joined)
    file(CONFIGURE OUTPUT ${unit} CONTENT "${text_${unit}}" @ONLY)
  endforeach()
  # They find their sources from here, and errors name those as src/...
  set_source_files_properties(${joined} PROPERTIES INCLUDE_DIRECTORIES ${CMAKE_SOURCE_DIR})
  set(${list} ${joined} PARENT_SCOPE)
endfunction()
