#include "ui/draw/NuvoStyle.h"

#include <QApplication>

NuvoStyle::NuvoStyle(QStyle* baseStyle)
    : QProxyStyle(baseStyle)
{}

NuvoStyle::~NuvoStyle() = default;

void NuvoStyle::setStyleToApp()
{
    QApplication::setStyle(this);
}

#include "moc_NuvoStyle.cpp"
