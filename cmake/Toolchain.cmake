# The presets name this file too: otherwise Qt Creator would choose g++.
find_program(CMAKE_CXX_COMPILER NAMES clang++-19 clang++)  # Debian 12's clang++ is too old
