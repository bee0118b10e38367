# Precompiles headers for a target. The result differs in each checkout, so the compiler cache gets a checksum
# of the headers instead. Otherwise, checkouts couldn't use each other's compiled files.
function(corvane_precompile target)
    target_precompile_headers(${target} PRIVATE ${ARGN})
    string(REPLACE ${PROJECT_SOURCE_DIR}/src/ "" names "${ARGN}")
    set(made_of "${names} ${Qt5_VERSION} ${CMAKE_CXX_COMPILER_VERSION}")
    foreach(header IN LISTS ARGN)
        if(NOT header MATCHES "^<")
            file(READ ${header} text)
            string(APPEND made_of "${text}")
            set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${header})
        endif()
    endforeach()
    string(SHA256 sum "${made_of}")
    file(WRITE ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum ${sum})
endfunction()

# Runs moc for the target's sources. moc remembers the sources of its last run and ignores new ones, so each
# configuration runs it again.
function(corvane_automoc target)
    set_target_properties(${target} PROPERTIES AUTOMOC ON)
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${target}_autogen/timestamp)
endfunction()

# Creates one of the shared libraries that the sources are built into.
function(corvane_library target)
    add_library(${target} SHARED)
    target_compile_definitions(${target} PRIVATE CORVANE_LIBRARY)
    corvane_precompile(${target} ${PROJECT_SOURCE_DIR}/src/Precompiled.h)
    corvane_automoc(${target})
    set_target_properties(${target} PROPERTIES VERSION ${PROJECT_VERSION} SOVERSION 6)
    # What every program pays at its start: the library finds its own names without a search and looks for others where
    # most of them are. Unused parts of static libraries are left out, and the code of static objects and of errors is
    # apart from the rest, so that a start touches fewer pages.
    target_link_options(${target} PRIVATE -Wl,-Bsymbolic -Wl,-z,keep-text-section-prefix -Wl,--gc-sections
        $<TARGET_FILE:Qt5::Widgets> $<TARGET_FILE:Qt5::Gui> $<TARGET_FILE:Qt5::Core>)
    install(TARGETS ${target} EXPORT corvane LIBRARY DESTINATION ${CMAKE_INSTALL_LIBDIR})
endfunction()

# Lets corvane link a library if a program needs it, so that programs name only corvane and load only what they use.
# That library itself links corvane.
function(corvane_part target)
    # All parts are in one folder, whatever its name is.
    set_target_properties(${target} PROPERTIES CORVANE_PART ON INSTALL_RPATH $ORIGIN)
    # A part can be loaded because an add-on needs it, and has objects that exist longer than the add-on.
    target_link_options(${target} PRIVATE -Wl,-z,nodelete)
    # TARGET_NAME: programs outside this tree know it as corvane::<target>.
    target_link_libraries(corvane INTERFACE
        $<$<NOT:$<BOOL:$<TARGET_PROPERTY:CORVANE_PART>>>:$<TARGET_NAME:${target}>>)
endfunction()

# Adds the sources of a module's folder to the library that LIBRARY names:
#   corvane_module(KThing.cpp KOther.cpp)
# moc finds a header by its .cpp. Also list a header that contains Q_OBJECT and has no .cpp of its name.
function(corvane_module)
    if(NOT ARGN)
        return()
    endif()
    list(TRANSFORM ARGN PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/)
    target_sources(${LIBRARY} PRIVATE ${ARGN})
endfunction()

# Builds an add-on, a library that corvane loads by its name:
#   corvane_addon(kcefwidgetpool Pool.cpp)
# It is in the folder addons/<name> beside the libraries, in addons/<FOLDER>, or, with BESIDE_LIBRARIES, beside the
# libraries themselves. With NOT_INSTALLED, it is only in the build tree.
function(corvane_addon target)
    cmake_parse_arguments(PARSE_ARGV 1 addon "BESIDE_LIBRARIES;NOT_INSTALLED" "FOLDER" "")
    add_library(${target} MODULE ${addon_UNPARSED_ARGUMENTS})
    target_link_libraries(${target} PRIVATE corvane)
    if(addon_BESIDE_LIBRARIES)
        set(folder "")
    elseif(addon_FOLDER)
        set(folder /addons/${addon_FOLDER})
    else()
        set(folder /addons/${target})
    endif()
    # In the build tree, all libraries are in one folder. In an installation, the add-ons are in "corvane"
    # below it.
    file(RELATIVE_PATH up /lib${folder} /lib)
    set_target_properties(${target} PROPERTIES
        LIBRARY_OUTPUT_DIRECTORY ${CMAKE_LIBRARY_OUTPUT_DIRECTORY}${folder}
        INSTALL_RPATH "$ORIGIN/${up};$ORIGIN/${up}/..")
    if(NOT addon_NOT_INSTALLED)
        install(TARGETS ${target} LIBRARY DESTINATION ${CMAKE_INSTALL_LIBDIR}/corvane${folder})
    endif()
endfunction()

# Builds the test program of a module:
#   corvane_tests(runtime KThreadPoolTest.cpp KThreadTimingTest.cpp)
# CTest runs each test in a process of its own. Test suites that take longer than about 5 s have names that end with
# "Slow" and get the label "slow". To leave them out, run ctest -LE slow.
function(corvane_tests module)
    add_executable(${module}-tests ${ARGN})
    target_link_libraries(${module}-tests PRIVATE corvane-test-support)
    target_precompile_headers(${module}-tests REUSE_FROM corvane-test-support)
    corvane_automoc(${module}-tests)
    set(discovery TEST_PREFIX "${module}." DISCOVERY_MODE PRE_TEST)
    gtest_discover_tests(${module}-tests ${discovery}
        TEST_FILTER "-*Slow.*"
        PROPERTIES TIMEOUT 600)
    gtest_discover_tests(${module}-tests ${discovery}
        TEST_FILTER "*Slow.*"
        TEST_LIST ${module}-slow-tests
        PROPERTIES TIMEOUT 600 LABELS slow)
endfunction()
