/*
 * Hands the base style to QProxyStyle and overrides nothing.
 */
#include "ui/draw/style/NuvoDefaultStyle.h"

NuvoDefaultStyle::NuvoDefaultStyle(QStyle* baseStyle)
    : QProxyStyle(baseStyle)
{}

#include "moc_NuvoDefaultStyle.cpp"
