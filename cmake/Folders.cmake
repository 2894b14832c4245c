# The names of a folder's files decide what is built from them. Beside Thing.cpp there may be
#
#     Thing.test.cpp     its tests, in bin/test-FOLDER
#     Thing.fixture.cpp  code for tests that play the whole game, such as that of GameTest.h
#     Thing.bench.cpp    a benchmark, bin/bench-thing
#     Thing.fuzz.cpp     a fuzz target, bin/fuzz-thing, with its collected inputs in the folder Thing.corpus
#     Thing.main.cpp     a program, which needs a line with add_program

# Headers that nearly every file of a feature includes, and that seldom change.
set(ENGINE_HEADERS
    <foundation/containers/Blackboard.h> <foundation/fields/Convert.h> <foundation/text/StringTools.h>
    <platform/scene/Template.h> <platform/scene/Tweens.h> <platform/widgets/Controls.h> <platform/widgets/Layout.h>
    <app/BingoLocalization.h> <app/assets/ResourceFacade.h> <app/assets/SceneObjectPool.h>
    <app/settings/ServiceConfig.h> <online/records/BnMatch.h> <online/records/BnStaticRows.h> <online/records/ItemTx.h>
    <online/request/RequestFactory.h>)
set(LOWEST "^(foundation|platform|app|online|server)$")  # folders without them

add_precompiled_headers(headers)
add_precompiled_headers(game-headers ${ENGINE_HEADERS})
if(TESTS)
  add_precompiled_headers(test-headers <gmock/gmock.h>)
  add_precompiled_headers(game-test-headers <gmock/gmock.h> ${ENGINE_HEADERS})
  target_link_libraries(test-headers PRIVATE GTest::gmock)
  target_link_libraries(game-test-headers PRIVATE GTest::gmock)
endif()

# add_program(NAME FILES… LINKS libraries… NEEDS what must be built before it can run…)
function(add_program name)
  cmake_parse_arguments(PARSE_ARGV 1 its "" "HEADERS" "LINKS;NEEDS")
  add_executable(${name} ${its_UNPARSED_ARGUMENTS})
  target_link_libraries(${name} ${its_LINKS})
  if(NOT its_HEADERS)
    set(its_HEADERS headers)
  endif()
  target_precompile_headers(${name} REUSE_FROM ${its_HEADERS})
  if(its_NEEDS)
    add_dependencies(${name} ${its_NEEDS})
  endif()
endfunction()

# Adds the code of a folder as a library that is always linked completely: a static one would lose the components
# that only templates refer to.
function(add_code name folder)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/[^.]*.cpp)
  list(FILTER sources EXCLUDE REGEX "\\.(test|fixture|bench|fuzz|main)\\.cpp$")
  add_library(${name}-code OBJECT ${sources} ${CMAKE_BINARY_DIR}/Empty.cpp)
  target_link_libraries(${name}-code PRIVATE libraries ${ARGN})
  if(name MATCHES ${LOWEST})
    target_precompile_headers(${name}-code REUSE_FROM headers)
  else()
    target_precompile_headers(${name}-code REUSE_FROM game-headers)
  endif()
  add_library(${name} INTERFACE)
  target_link_libraries(${name} INTERFACE $<TARGET_OBJECTS:${name}-code> libraries ${ARGN})
  add_dependencies(${name} ${name}-code)
endfunction()

# add_checks(NAME FOLDER LINKS … NEEDS …) adds the tests, benchmarks and fuzz targets of a folder.
function(add_checks name folder)
  cmake_parse_arguments(PARSE_ARGV 2 its "" "" "LINKS;NEEDS")
  set(places SOURCE_DIR="${CMAKE_SOURCE_DIR}" BINARY_DIR="${CMAKE_BINARY_DIR}")
  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${folder}/[^.]*.test.cpp)
  file(GLOB_RECURSE others CONFIGURE_DEPENDS ${folder}/[^.]*.bench.cpp ${folder}/[^.]*.fuzz.cpp)

  if(TESTS AND tests)
    set(headers test-headers)
    if(game IN_LIST its_LINKS)
      set(fixtures fixtures)
      set(headers game-test-headers)
    endif()
    add_program(test-${name} ${tests} HEADERS ${headers} NEEDS ${its_NEEDS}
                LINKS ${its_LINKS} ${fixtures} PkgConfig::HTTPLIB GTest::gmock GTest::gtest_main)
    target_compile_definitions(test-${name} PRIVATE ${places})
    foreach(share RANGE 5)  # so that a slow folder can use several cores
      add_test(NAME ${name}-${share} COMMAND test-${name} --gtest_brief=1)
      set_tests_properties(${name}-${share} PROPERTIES ENVIRONMENT "GTEST_TOTAL_SHARDS=6;GTEST_SHARD_INDEX=${share}")
    endforeach()
  endif()

  foreach(file ${others})
    get_filename_component(thing ${file} NAME_WE)
    string(TOLOWER ${thing} thing)
    if(TESTS AND file MATCHES "(.*)\\.fuzz\\.cpp$")
      add_program(fuzz-${thing} ${file} LINKS ${its_LINKS} -fsanitize=fuzzer)
      add_test(NAME fuzz-${thing} COMMAND fuzz-${thing} -runs=0 ${CMAKE_MATCH_1}.corpus)
    elseif(BENCHMARKS AND file MATCHES "\\.bench\\.cpp$")
      add_program(bench-${thing} ${file} NEEDS ${its_NEEDS} LINKS ${its_LINKS} PkgConfig::HTTPLIB benchmark::benchmark
                  simdjson::simdjson nlohmann_json::nlohmann_json)
      target_compile_definitions(bench-${thing} PRIVATE ${places})
    endif()
  endforeach()
endfunction()

# Adds the library "game" from all folders. Tests of the lowest folders link only the folders up to their own; the
# others link the whole game and its server. So the order is checked by a test, not by the linker.
function(add_game)
  add_library(game INTERFACE)
  if(TESTS)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS src/[^.]*.fixture.cpp)
    add_library(fixtures STATIC ${sources})
    target_link_libraries(fixtures PRIVATE libraries screen-libraries GTest::gmock)
    target_precompile_headers(fixtures REUSE_FROM game-test-headers)
  endif()

  set(lower)
  foreach(folder ${ARGN})
    if(folder STREQUAL foundation)
      add_code(${folder} src/${folder})
    else()
      add_code(${folder} src/${folder} screen-libraries)
    endif()
    target_link_libraries(game INTERFACE ${folder})
    list(APPEND lower ${folder})
    if(folder MATCHES ${LOWEST})
      add_checks(${folder} src/${folder} LINKS ${lower} NEEDS content)
    elseif(folder STREQUAL main)  # its tests check all templates, even the gallery's
      add_checks(${folder} src/${folder} LINKS game server gallery NEEDS bingo-server content trees)
    else()
      add_checks(${folder} src/${folder} LINKS game server NEEDS bingo-server content trees)
    endif()
  endforeach()

  list(JOIN ARGN "," order)
  add_test(NAME includes COMMAND ${CMAKE_COMMAND} -DORDER=${order} -DTOP=${CMAKE_SOURCE_DIR} -P
                                 ${CMAKE_SOURCE_DIR}/cmake/CheckIncludes.cmake)
  add_test(NAME includes-upwards COMMAND ${CMAKE_COMMAND} -DORDER=platform,foundation -DTOP=${CMAKE_SOURCE_DIR} -P
                                         ${CMAKE_SOURCE_DIR}/cmake/CheckIncludes.cmake)
  set_tests_properties(includes-upwards PROPERTIES PASS_REGULAR_EXPRESSION "Scene.h includes foundation/Clock.h")
endfunction()
