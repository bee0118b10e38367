/*
 * Defines the destructor out of line and compiles in the class's meta-object code.
 */
#include "ui/draw/NuvoWidgetBase.h"

NuvoWidgetBase::~NuvoWidgetBase() = default;

#include "moc_NuvoWidgetBase.cpp"
