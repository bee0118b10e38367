include(CMakeFindDependencyMacro)
find_dependency(Qt5 5.15 COMPONENTS Core Gui Widgets Network)
# A project can find corvane more than once, for example in its main folder and in a subfolder.
if(NOT TARGET corvane::corvane)
    include(${CMAKE_CURRENT_LIST_DIR}/corvaneTargets.cmake)
    # Functions that pages can call return their result in a Json::Value. Debian's package of jsoncpp can be found only
    # once in a project, which may need it itself.
    find_path(CORVANE_JSONCPP_FOLDER json/json.h PATH_SUFFIXES jsoncpp REQUIRED)
    target_include_directories(corvane::corvane SYSTEM INTERFACE ${CORVANE_JSONCPP_FOLDER})
    target_link_libraries(corvane::corvane INTERFACE jsoncpp)
endif()
