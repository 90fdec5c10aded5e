# Makes a getter for each setting of data/settings.tsv, called like the setting unless the column `getter` says otherwise.
# One that is never read has none.
set(table ${PROJECT_SOURCE_DIR}/data/settings.tsv)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${table})
file(STRINGS ${table} lines ENCODING UTF-8 REGEX "^[A-Za-z0-9_]+\t(bool|int|number|text)\t")
set(getters "")
set(reader_bool "bool flag")
set(reader_int "long integer")
set(reader_number "double number")
set(reader_text "std::string text")
foreach(line IN LISTS lines)
  string(REGEX MATCH "^([^\t]+)\t([a-z]+)\t[^\t]*\t([a-z]*)\t([^\t]*)" matched "${line}")
  set(name ${CMAKE_MATCH_1})
  if(CMAKE_MATCH_3 STREQUAL never)
    continue()
  endif()
  string(REPLACE " " ";" reader ${reader_${CMAKE_MATCH_2}})
  list(GET reader 0 type)
  list(GET reader 1 function)
  if(CMAKE_MATCH_3 STREQUAL start)
    string(APPEND function AtStart)
  endif()
  set(getter "${CMAKE_MATCH_4}")
  if(NOT getter)
    set(getter ${name})
  endif()
  string(APPEND getters "inline ${type} ${getter}() { return settings::${function}(\"${name}\"); }\n")
endforeach()
file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/made/common/configuration/Flags.h CONTENT
"#pragma once

// Made from data/settings.tsv: what common/configuration/Features.h gives of single settings.
#include \"common/configuration/Settings.h\"

namespace flags {

${getters}
}  // namespace flags
" @ONLY)
