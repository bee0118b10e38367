/*
 * Passes calls from QML to the drawing helpers and turns colours into strings that QML can use. It
 * keeps no values itself, and forwards the skin's change signal to the page.
 */
#include "ui/skin/KSkinQmlProxy.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/Scaling.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/NuvoSkin.h"

#include <QWidget>

KSkinQmlProxy::KSkinQmlProxy(QWidget* parent)
    : QObject(parent)
{
    // The connection is made only here, to the skin that is current at this moment.
    if (const NuvoSkin* const skin = KDrawHelper::currentSkin())
        connect(skin, &NuvoSkin::inner_skinChanged, this, &KSkinQmlProxy::signalsSkinChanged);
}

QString KSkinQmlProxy::getColorFromTheme(const QString& themeClass, const QString& property,
                                         const QString& defaultColor)
{
    QColor fallback;
    if (!defaultColor.isEmpty()) // Qt would log a warning
        fallback.setNamedColor(defaultColor);
    return KDrawHelper::getColorFromTheme(themeClass, property, fallback, true).name(QColor::HexArgb);
}

QIcon KSkinQmlProxy::loadIcon(const QString& name)
{
    return KDrawHelper::loadIcon(name);
}

int KSkinQmlProxy::dpiScaled(const int& value)
{
    // A fraction is cut off and not rounded: 6.75 becomes 6.
    return int(Scaling::dpiScaled(value));
}

#include "moc_KSkinQmlProxy.cpp"
