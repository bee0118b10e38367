# Precompiles headers for a target. Two checkouts never make the same bytes of them, so the compiler cache is told what
# they are made of instead; else nothing that one checkout has compiled would serve another.
function(corvane_precompile target)
    target_precompile_headers(${target} PRIVATE ${ARGN})
    set(made_of "${ARGN} ${Qt5_VERSION} ${CMAKE_CXX_COMPILER_VERSION}")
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

# Runs moc for the target's sources. moc remembers the list of its last run and would miss a source that joined it, so
# every new configuration starts it again.
function(corvane_automoc target)
    set_target_properties(${target} PROPERTIES AUTOMOC ON)
    file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${target}_autogen/timestamp)
endfunction()

# Each module folder lists its own sources:
#   corvane_module(KThing.cpp KOther.cpp)
# Headers are found by their .cpp; a header that has Q_OBJECT and no .cpp of its name is listed too.
function(corvane_module)
    if(NOT ARGN)
        return()
    endif()
    list(TRANSFORM ARGN PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/)
    target_sources(corvane PRIVATE ${ARGN})
endfunction()

# A library that corvane loads by its name, from the folder addons/<name> beside the libraries, or with BESIDE_LIBRARIES
# from among them. FOLDER names the folder where several libraries share one; with NOT_INSTALLED only the build tree has it.
#   corvane_addon(kcefwidgetpool Pool.cpp)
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
    # In the build tree all libraries lie in one folder, in an installation those loaded by name lie in "corvane" below it.
    file(RELATIVE_PATH up /lib${folder} /lib)
    set_target_properties(${target} PROPERTIES
        LIBRARY_OUTPUT_DIRECTORY ${CMAKE_LIBRARY_OUTPUT_DIRECTORY}${folder}
        INSTALL_RPATH "$ORIGIN/${up};$ORIGIN/${up}/..")
    if(NOT addon_NOT_INSTALLED)
        install(TARGETS ${target} LIBRARY DESTINATION ${CMAKE_INSTALL_LIBDIR}/corvane${folder})
    endif()
endfunction()

# One test program a module; CTest runs each case in a process of its own. A suite that takes longer than about 5 s ends
# its name in "Slow" and gets the label "slow": ctest -LE slow leaves it out.
#   corvane_tests(runtime KThreadPoolTest.cpp KThreadTimingTest.cpp)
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
