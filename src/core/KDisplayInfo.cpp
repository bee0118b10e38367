#include "core/KDisplayInfo.h"

#include "platform/desktop/Screens.h"

#include <QGuiApplication>
#include <QScreen>

namespace {

enum Mode { NoScreen = 0, Duplicated = 2, Extended = 4, Single = 8 };

Mode currentMode()
{
    const QList<QScreen*> screens = QGuiApplication::screens();
    if (screens.size() < 2)
        return screens.isEmpty() ? NoScreen : Single;
    for (int i = 1; i < screens.size(); ++i) {
        for (int earlier = 0; earlier < i; ++earlier) {
            if (platform::showSamePlace(screens[i], screens[earlier]))
                return Duplicated;
        }
    }
    return Extended;
}

Mode& keptMode()
{
    static Mode mode = currentMode();
    return mode;
}

} // namespace

KDisplayInfo::KDisplayInfo(QObject* parent)
    : QObject(parent)
{}

int KDisplayInfo::getMode() const
{
    return keptMode();
}

void KDisplayInfo::updateMode()
{
    keptMode() = currentMode();
}

#include "moc_KDisplayInfo.cpp"
