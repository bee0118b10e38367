/*
 * Computes where dialogs go, in global coordinates. recordWindowOffset() stores a dialog's place
 * relative to its owner in s_last, and computeDialogRect() applies it to the next owner. The
 * rectangle is then fitted to the owner's screen.
 */
#include "filedialog/controls/DialogPlacement.h"

#include <QGuiApplication>
#include <QScreen>

#include <optional>

namespace {

// The last dialog's rectangle, relative to its owner.
std::optional<QRect> s_last;

QRect monitorRectAt(const QPoint& position)
{
    const QScreen* const screen = QGuiApplication::screenAt(position);
    return screen ? screen->geometry() : QGuiApplication::primaryScreen()->geometry();
}

} // namespace

QRect fittedInto(QRect rect, const QRect& screen)
{
    rect.setSize(rect.size().boundedTo(screen.size()));
    // The size is limited first, or the upper bound could be below the lower. QRect::right() is
    // left + width - 1, hence the + 1: on a screen from 0 to 1919, a width of 400 allows left up
    // to 1519 + 1 = 1520.
    rect.moveLeft(qBound(screen.left(), rect.left(), screen.right() - rect.width() + 1));
    rect.moveTop(qBound(screen.top(), rect.top(), screen.bottom() - rect.height() + 1));
    return rect;
}

QRect withRoomForShadow(const QRect& window, const QMargins& shadow)
{
    const QScreen* const shown = QGuiApplication::screenAt(window.center());
    const QRect screen = (shown ? shown : QGuiApplication::primaryScreen())->availableGeometry();
    const QSize whole = window.marginsAdded(shadow).size();
    return whole.boundedTo(screen.size()) == whole ? window
                                                   : fittedInto(window, screen.marginsRemoved(shadow));
}

QRect computeDialogRect(const QSize& minimum, const QRect& owner)
{
    const QRect ownersScreen = monitorRectAt(owner.center());
    if (!s_last) {
        QRect middle({}, minimum);
        middle.moveCenter(owner.center());
        // The centred place is recorded before fitting, so a shift forced by this screen isn't
        // carried over to later dialogs.
        recordWindowOffset(middle, owner);
        return fittedInto(middle, ownersScreen);
    }
    QRect rect(owner.topLeft() + s_last->topLeft(), s_last->size().expandedTo(minimum));
    const QRect screen = monitorRectAt(rect.center());
    rect = fittedInto(rect, screen);
    // Keeps the place within the screen when the remembered offset leads to a monitor other than
    // the owner's. On the same monitor this moves nothing.
    rect.translate(ownersScreen.topLeft() - screen.topLeft());
    rect = fittedInto(rect, ownersScreen);
    // A part of the dialog stays above its owner.
    const int overlap = qMin(owner.width(), owner.height()) / 10;
    // For an owner of 1000 by 600, overlap is 60.
    rect.moveLeft(qBound(owner.left() + overlap - rect.width(), rect.left(), owner.right() - overlap));
    rect.moveTop(qBound(owner.top() + overlap - rect.height(), rect.top(), owner.bottom() - overlap));
    return rect;
}

void recordWindowOffset(const QRect& dialog, const QRect& owner)
{
    s_last = dialog.translated(-owner.topLeft());
}
