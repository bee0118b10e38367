include(CMakeFindDependencyMacro)
find_dependency(Qt5 5.15 COMPONENTS Core Gui Widgets Network)
include(${CMAKE_CURRENT_LIST_DIR}/corvaneTargets.cmake)
