# All of these are Debian packages, which ./setup installs.
find_package(CURL REQUIRED)
find_package(fmt REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(PkgConfig REQUIRED)
find_package(pugixml REQUIRED)
find_package(Snappy REQUIRED)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image)
set_property(TARGET PkgConfig::SDL PROPERTY INTERFACE_COMPILE_OPTIONS "")  # with other options a target can't use the precompiled headers
pkg_check_modules(TYPE REQUIRED IMPORTED_TARGET fontconfig freetype2 fribidi harfbuzz)
pkg_check_modules(ZIP REQUIRED IMPORTED_TARGET libzip)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(SNDFILE REQUIRED IMPORTED_TARGET sndfile)
pkg_check_modules(SQLITE REQUIRED IMPORTED_TARGET sqlite3)

add_library(libraries INTERFACE)
target_link_libraries(libraries INTERFACE CURL::libcurl fmt::fmt OpenSSL::Crypto pugixml::pugixml Snappy::snappy
                                          PkgConfig::ZIP backtrace)
add_library(screen-libraries INTERFACE)  # window, sound and text
target_link_libraries(screen-libraries INTERFACE PkgConfig::SDL PkgConfig::TYPE ${SNDFILE_LINK_LIBRARIES})

# libbacktrace is part of Debian's GCC. Its header is in a folder of GCC headers, which must not hide clang's.
find_path(BACKTRACE_HEADERS backtrace.h HINTS ${CMAKE_CXX_IMPLICIT_LINK_DIRECTORIES} PATH_SUFFIXES include REQUIRED)
set_source_files_properties(src/foundation/StackTrace.cpp PROPERTIES COMPILE_OPTIONS -idirafter${BACKTRACE_HEADERS})

option(TESTS "Build the tests" ON)
option(BENCHMARKS "Build the benchmarks" ON)
if(TESTS)
  enable_testing()
  find_package(GTest REQUIRED)
endif()
if(BENCHMARKS)
  find_package(benchmark REQUIRED)
  find_package(simdjson REQUIRED)
  find_package(nlohmann_json REQUIRED)
endif()
