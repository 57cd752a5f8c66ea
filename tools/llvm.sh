# The compiler's version. Its packages, the build and all tools go by what stands here.
llvm=19
