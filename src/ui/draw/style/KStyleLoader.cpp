#include "ui/draw/style/KStyleLoader.h"

#include "runtime/KxLoggerLite.h"
#include "ui/draw/style/KStyleFactory.h"
#include "ui/draw/style/NuvoStyle.h"
#include "ui/theme/NuvoSkin.h"

#include <QApplication>

namespace {

[[maybe_unused]] const bool isRegistered = [] {
    NuvoSkin::setStyleSwitch([](const QString& styleName) { return KStyleLoader().switchStyle(styleName); });
    return true;
}();

} // namespace

KStyleLoader::KStyleLoader(QObject* parent)
    : QObject(parent)
{}

bool KStyleLoader::switchStyle(const QString& styleName)
{
    QStyle* style = KStyleFactory::createStyle(styleName);
    if (!style) {
        if (!styleName.isEmpty())
            KxLoggerLite::writeWarning("vuvizi", "Unknown application style: " + styleName);
        return true;
    }

    // The new style takes ownership of the platform's style, which would otherwise be deleted with the old
    // proxy.
    QStyle* platformStyle = QApplication::style();
    if (const auto* proxy = qobject_cast<QProxyStyle*>(platformStyle))
        platformStyle = proxy->baseStyle();
    if (auto* proxy = qobject_cast<QProxyStyle*>(style))
        proxy->setBaseStyle(platformStyle);

    if (auto* nuvoStyle = qobject_cast<NuvoStyle*>(style))
        nuvoStyle->setStyleToApp();
    else
        QApplication::setStyle(style);
    return true;
}
