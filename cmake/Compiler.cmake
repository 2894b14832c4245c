if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
  message(FATAL_ERROR "Use clang 19 or later: g++ 12 copies temporaries in co_await bit by bit and frees them twice.")
endif()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
include_directories(src .)

# Debian's std::stable_sort calls a function that the same library deprecates.
add_compile_options(-Wall -Wextra -Werror -Wno-missing-field-initializers -Wno-deprecated-declarations -pthread)
# Some processors multiply and add in one step, which rounds differently: there 80 became 79.99999.
add_compile_options(-ffp-contract=off)
add_link_options(-fuse-ld=lld)
if(SANITIZE)
  add_compile_options(-fsanitize=${SANITIZE} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${SANITIZE})
endif()

# Parsing the standard library is half the work of compiling a file, so it is precompiled. ccache needs the result
# without a timestamp.
add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
file(CONFIGURE OUTPUT Empty.cpp CONTENT "")
function(add_precompiled_headers name)
  add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/Empty.cpp)
  target_precompile_headers(${name} PRIVATE <algorithm> <chrono> <coroutine> <filesystem> <functional> <map> <memory>
                            <optional> <ranges> <set> <span> <string> <unordered_map> <variant> <vector>
                            <fmt/format.h> ${ARGN})
endfunction()
