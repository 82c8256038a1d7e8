# The headers that nearly every source includes are compiled once for the whole build, in three sets: the
# standard library's alone, with the toolkit's widgets, and with the test framework. Sources still include
# what they use.
#
#   ruvi_precompiled(host_cad widgets)
set(standard_headers
  <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory> <numbers> <optional> <ranges> <set> <span>
  <string> <string_view> <unordered_map> <unordered_set> <utility> <variant> <vector>)

function(ruvi_header_set name)
  cmake_parse_arguments(ARG "" "" "HEADERS;LINK" ${ARGN})
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/precompiled_${name}.cpp CONTENT "")
  add_library(precompiled_${name} OBJECT ${CMAKE_BINARY_DIR}/precompiled_${name}.cpp)
  target_link_libraries(precompiled_${name} PRIVATE ${ARG_LINK})
  target_precompile_headers(precompiled_${name} PRIVATE ${standard_headers} ${ARG_HEADERS})
endfunction()

ruvi_header_set(standard)
ruvi_header_set(widgets LINK Qt6::Widgets
  HEADERS <QApplication> <QBoxLayout> <QCheckBox> <QComboBox> <QDialog> <QLabel> <QLineEdit> <QMenu> <QPushButton>
          <QTreeWidget>)
if(RUVI_TESTS)
  ruvi_header_set(tests LINK GTest::gtest HEADERS <gtest/gtest.h>)
endif()

function(ruvi_precompiled target set)
  target_precompile_headers(${target} REUSE_FROM precompiled_${set})
endfunction()
