# Compiler, linker and cache settings that hold for every target.

add_compile_options(-Wall -Wextra -Wnon-virtual-dtor -Woverloaded-virtual)
# Clang, which builds the fuzz programs only, warns of other things.
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    add_compile_options(-Werror)
endif()
add_compile_definitions(QT_NO_CAST_TO_ASCII QT_NO_KEYWORDS QT_DEPRECATED_WARNINGS)

# Paths relative to the checkout, so that the compiler cache also hits from a clone in another folder.
add_compile_options(-ffile-prefix-map=${PROJECT_SOURCE_DIR}/=)

find_program(CCACHE_PROGRAM ccache)
if(CCACHE_PROGRAM)
    set(CORVANE_COMPILER_LAUNCHER
        env # costs a tenth of what cmake -E env costs, for every file
        CCACHE_BASEDIR=${PROJECT_SOURCE_DIR}
        CCACHE_INODECACHE=1 # the precompiled headers are large: hashed once, not for every file
        CCACHE_NOHASHDIR=1
        CCACHE_PCH_EXTSUM=1 # see corvane_precompile
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        ${CCACHE_PROGRAM})
    set(CMAKE_C_COMPILER_LAUNCHER ${CORVANE_COMPILER_LAUNCHER})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CORVANE_COMPILER_LAUNCHER})
endif()

# The library tells its builds apart by this number, wherever the compiler doesn't ask for it by itself.
add_link_options(-Wl,--build-id)

find_program(MOLD_PROGRAM mold)
if(MOLD_PROGRAM)
    add_link_options(-fuse-ld=mold)
endif()

set(CORVANE_SANITIZE "" CACHE STRING "Sanitisers to build with, as -fsanitize takes them")
if(CORVANE_SANITIZE)
    # GCC sees uninitialised values in the standard library where the sanitisers have added code.
    add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-maybe-uninitialized>)
    if(CORVANE_SANITIZE STREQUAL thread)
        # Headers of the cipher libraries use fences, which the thread sanitiser doesn't follow.
        add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-tsan>)
    endif()
    add_compile_options(-fsanitize=${CORVANE_SANITIZE} -fno-omit-frame-pointer -fno-sanitize-recover=all)
    # An empty QGradient is copied with an enumerator that Qt never sets.
    add_compile_options(-fno-sanitize=enum)
    # Qt doesn't export the type information of its private classes.
    add_compile_options(-fno-sanitize=vptr)
    add_link_options(-fsanitize=${CORVANE_SANITIZE})
else()
    # A library with an unresolved symbol is found here and not by the first program that loads it.
    add_link_options(-Wl,-z,defs)
endif()
