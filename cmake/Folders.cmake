# One library a folder, made of all sources in it and below it but for the folders named after EXCLUDE.
# Libraries include each other's headers by their path from the top, so that every #include shows which
# folder it reaches into. A library with WIDGETS is made of the toolkit's, and may declare signals.
#
#   ruvi_library(platform_os SHARED LINK ...)
function(ruvi_library name kind)
  cmake_parse_arguments(ARG "WIDGETS" "" "LINK;EXCLUDE" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp ${CMAKE_CURRENT_SOURCE_DIR}/*.h)
  foreach(folder ${ARG_EXCLUDE})
    cmake_path(ABSOLUTE_PATH folder NORMALIZE)
    list(FILTER sources EXCLUDE REGEX "^${folder}/")
  endforeach()
  add_library(${name} ${kind} ${sources})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
  target_link_libraries(${name} PUBLIC ${ARG_LINK})
  if(ARG_WIDGETS)
    set_target_properties(${name} PROPERTIES AUTOMOC ON)
    ruvi_precompiled(${name} widgets)
  else()
    ruvi_precompiled(${name} standard)
  endif()
endfunction()

# A module that the host loads, as bin/NAME.so.
#
#   ruvi_module(RuviXrx plugin/EntryPoint.cpp LINK design_app)
function(ruvi_module name source)
  cmake_parse_arguments(ARG "" "" "LINK" ${ARGN})
  add_library(${name} MODULE ${source})
  set_target_properties(${name} PROPERTIES PREFIX "")
  target_link_libraries(${name} PRIVATE ${ARG_LINK})
endfunction()
