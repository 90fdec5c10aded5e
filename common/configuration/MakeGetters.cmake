# Makes a getter for each setting of data/settings.tsv that names one: value modules (FFlag...) keep what they read at the start.
set(table ${CMAKE_SOURCE_DIR}/data/settings.tsv)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${table})
file(STRINGS ${table} lines ENCODING UTF-8 REGEX "^[A-Za-z0-9_.]+\t(bool|int)\t[^\t]*\t[a-z]+\t[A-Za-z]")
set(getters "")
foreach(line IN LISTS lines)
  string(REGEX MATCH "^([^\t]+)\t([^\t]+)\t[^\t]*\t[^\t]+\t([^\t]+)" matched "${line}")
  set(name ${CMAKE_MATCH_1})
  set(kind ${CMAKE_MATCH_2})
  set(getter ${CMAKE_MATCH_3})
  if(getter MATCHES "^FFlag")
    string(APPEND getters "inline bool ${getter}() { return settings::flagAtStart(\"${name}\"); }\n")
  elseif(kind STREQUAL int)
    string(APPEND getters "inline long ${getter}() { return settings::integer(\"${name}\"); }\n")
  else()
    string(APPEND getters "inline bool ${getter}() { return settings::flag(\"${name}\"); }\n")
  endif()
endforeach()
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/made/common/configuration/Flags.h CONTENT
"#pragma once

// Made from data/settings.tsv: one getter for each plain setting.
#include \"common/configuration/Settings.h\"

namespace flags {

${getters}
}  // namespace flags
" @ONLY)
