# Settings of the compiler, the linker and the compiler cache for all targets.

add_compile_options(-Wall -Wextra -Wnon-virtual-dtor -Woverloaded-virtual)
# Clang builds only the fuzz programs. It has other warnings.
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU" AND NOT DEFINED CMAKE_COMPILE_WARNING_AS_ERROR)
    set(CMAKE_COMPILE_WARNING_AS_ERROR ON)
endif()
add_compile_definitions(QT_NO_CAST_TO_ASCII QT_NO_KEYWORDS QT_DEPRECATED_WARNINGS)

# With paths relative to the checkout, the compiler cache also works for a clone in another folder.
add_compile_options(-ffile-prefix-map=${PROJECT_SOURCE_DIR}/=)

find_program(CCACHE_PROGRAM ccache)
if(CCACHE_PROGRAM)
    set(CORVANE_COMPILER_LAUNCHER
        env # ten times as fast as cmake -E env, which is called for each file
        CCACHE_BASEDIR=${PROJECT_SOURCE_DIR}
        CCACHE_INODECACHE=1 # hashes the large precompiled headers once and not for each file
        CCACHE_NOHASHDIR=1
        CCACHE_PCH_EXTSUM=1 # see corvane_precompile
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        ${CCACHE_PROGRAM})
    set(CMAKE_C_COMPILER_LAUNCHER ${CORVANE_COMPILER_LAUNCHER})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CORVANE_COMPILER_LAUNCHER})
endif()

# The library identifies its build by this number, which not every compiler adds automatically.
add_link_options(-Wl,--build-id)

find_program(MOLD_PROGRAM mold)
if(MOLD_PROGRAM)
    add_link_options(-fuse-ld=mold)
endif()

set(CORVANE_SANITIZE "" CACHE STRING "Sanitisers to build with, as -fsanitize takes them")
if(CORVANE_SANITIZE)
    # With sanitisers, GCC wrongly reports uninitialised values in the standard library.
    add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-maybe-uninitialized>)
    if(CORVANE_SANITIZE STREQUAL thread)
        # The headers of the cipher libraries use fences, which the thread sanitiser doesn't support.
        add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-tsan>)
    endif()
    add_compile_options(-fsanitize=${CORVANE_SANITIZE} -fno-omit-frame-pointer -fno-sanitize-recover=all)
    # Qt copies an empty QGradient with an enumerator that it hasn't initialised.
    add_compile_options(-fno-sanitize=enum)
    # Qt doesn't export the type information of its private classes.
    add_compile_options(-fno-sanitize=vptr)
    add_link_options(-fsanitize=${CORVANE_SANITIZE})
else()
    # Reports unresolved symbols when a library is linked, not when a program loads it.
    add_link_options(-Wl,-z,defs)
endif()
