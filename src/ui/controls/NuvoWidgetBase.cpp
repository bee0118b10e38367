/*
 * Gives the widget base its destructor and its meta-object code.
 */
#include "ui/controls/NuvoWidgetBase.h"

NuvoWidgetBase::~NuvoWidgetBase() = default;

#include "moc_NuvoWidgetBase.cpp"
