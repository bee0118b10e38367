/*
 * Keeps the dialog's rectangles in the settings as text and fits them to the present screens when
 * they are read. Loading parses each rectangle, uses a centred one if the text doesn't have four
 * parts, enlarges it to the minimum size and moves it onto a screen. Saving leaves out a size that
 * the user didn't change.
 */
#include "filedialog/DialogGeometry.h"

#include "filedialog/controls/DialogPlacement.h"
#include "platform/krt/settings.h"
#include "ui/draw/DesignPixels.h"

#include <QGuiApplication>
#include <QScreen>

namespace {

// The smallest size, in design pixels.
constexpr int Width = 930;
constexpr int Height = 630;

QString toText(const QRect& rect)
{
    return QString("%1:%2:%3:%4").arg(rect.left()).arg(rect.top()).arg(rect.width()).arg(rect.height());
}

QRect toRect(const QString& text, const QRect& fallback)
{
    const QStringList parts = text.split(':', Qt::SkipEmptyParts);
    // An absent setting has no parts and so gives the fallback. A part that isn't a number becomes
    // 0; fitted() then raises such a width or height to the minimum.
    if (parts.size() != 4)
        return fallback;
    return {parts[0].toInt(), parts[1].toInt(), parts[2].toInt(), parts[3].toInt()};
}

QRect screenOf(const QRect& window)
{
    const QScreen* screen = QGuiApplication::screenAt(window.center());
    if (!screen)
        screen = QGuiApplication::primaryScreen();
    return screen->availableGeometry();
}

// Returns the rectangle with at least the minimum size, moved onto its screen.
QRect fitted(QRect window)
{
    // The screen is chosen before the enlargement, which keeps the top left corner and so moves
    // the centre, perhaps onto a neighbouring screen.
    const QRect screen = screenOf(window);
    window.setSize(window.size().expandedTo(DialogGeometry::minimumSize()));
    return fittedInto(window, screen);
}

} // namespace

QSize DialogGeometry::minimumSize()
{
    return QSize(scaledForText(Width), scaledForText(Height));
}

DialogGeometry DialogGeometry::load()
{
    const QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    QRect first(QPoint(), minimumSize().boundedTo(screen.size()));
    first.moveCenter(screen.center());

    krt::KCommonSettings settings;
    settings.beginGroup("FileDialog");
    DialogGeometry geometry;
    geometry.isMaximized = settings.value("Maximum", "0").toString().toInt() != 0;
    geometry.window = fitted(toRect(settings.value("FileDialogGeometry").toString(), first));
    geometry.restore = fitted(toRect(settings.value("FileDialogRestore").toString(), first));
    return geometry;
}

void DialogGeometry::save(const QSize& opened) const
{
    krt::KCommonSettings settings;
    settings.beginGroup("FileDialog");
    const QRect last =
        toRect(settings.value("FileDialogRestore").toString(), QRect(0, 0, scaled(Width), scaled(Height)));
    QRect kept = restore;
    // For example, if 930 is stored but larger text made the dialog open at 1100, closing it at
    // 1100 stores 930 again, while a width of 1200 is stored as it is.
    if (kept.width() == opened.width())
        kept.setWidth(last.width());
    if (kept.height() == opened.height())
        kept.setHeight(last.height());
    settings.setValue("FileDialogGeometry", toText(isMaximized ? window : kept));
    settings.setValue("FileDialogRestore", toText(kept));
    settings.setValue("Maximum", QString::number(isMaximized));
}
