file(STRINGS ${CMAKE_CURRENT_LIST_DIR}/../tools/llvm.sh llvm REGEX "^llvm=")
string(REPLACE "llvm=" "" llvm ${llvm})
set(CMAKE_C_COMPILER clang-${llvm})
set(CMAKE_CXX_COMPILER clang++-${llvm})
