include(CMakeFindDependencyMacro)
find_dependency(Qt5 5.15 COMPONENTS Core Gui Widgets Network)
find_dependency(jsoncpp)
include(${CMAKE_CURRENT_LIST_DIR}/corvaneTargets.cmake)
# Functions that pages can call return their result in a Json::Value.
target_link_libraries(corvane::corvane INTERFACE jsoncpp_lib)
