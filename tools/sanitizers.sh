# How programs of the developer build run without anybody, for scripts that begin in the project's folder.
export LSAN_OPTIONS="suppressions=\"$PWD/tools/leaks.txt\":print_suppressions=0"  # its path may have spaces
export UBSAN_OPTIONS="print_stacktrace=1:halt_on_error=1"
source tools/llvm.sh
export ASAN_SYMBOLIZER_PATH=/usr/bin/llvm-symbolizer-$llvm
export SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy
