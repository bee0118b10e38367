/*
 * Makes a row of buttons act as one Tab stop with arrow keys moving inside it. The object filters
 * the events of the buttons: a change of their enabled state moves the Tab stop, and an arrow key
 * moves the focus to the next enabled button, wrapping at the ends.
 */
#include "filedialog/controls/FileDialogHooks.h"

#include <QKeyEvent>
#include <QWidget>

namespace {

bool isVertical(int key)
{
    return key == Qt::Key_Up || key == Qt::Key_Down;
}

// In a mirrored layout Left moves onwards and Right moves back. Returns 0 for keys that aren't
// arrows.
int stepOf(int key, bool isMirrored)
{
    const int onwards = isMirrored ? Qt::Key_Left : Qt::Key_Right;
    if (key == onwards || key == Qt::Key_Down)
        return 1;
    return key == Qt::Key_Left || key == Qt::Key_Right || key == Qt::Key_Up ? -1 : 0;
}

} // namespace

FileDialogHooks::FileDialogHooks(const QVector<QWidget*>& tools, QObject* parent)
    : QObject(parent)
    , m_tools(tools)
{
    for (QWidget* const tool : tools)
        tool->installEventFilter(this);
    updateStop();
}

void FileDialogHooks::updateStop()
{
    bool isFirst = true;
    for (QWidget* const tool : m_tools) {
        const bool isStop = isFirst && tool->isEnabled();
        // The others can still get the focus through setFocus(), which ignores the policy.
        tool->setFocusPolicy(isStop ? Qt::TabFocus : Qt::NoFocus);
        isFirst = isFirst && !isStop;
    }
}

bool FileDialogHooks::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::EnabledChange)
        updateStop();
    // Other events also arrive while the buttons are being deleted, one after the other.
    if (event->type() != QEvent::KeyPress)
        return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    const int step = stepOf(key, static_cast<QWidget*>(watched)->isRightToLeft());
    if (step == 0)
        return false;
    if (isVertical(key) && watched == m_tools.last())
        return true;
    int next = m_tools.indexOf(static_cast<QWidget*>(watched));
    do {
        // Adding the size keeps the sum from being negative: with 4 buttons, a step back from 0
        // gives (0 - 1 + 4) % 4 = 3. If the watched button is the only enabled one, the loop ends
        // there.
        next = (next + step + m_tools.size()) % m_tools.size();
    } while (!m_tools[next]->isEnabled());
    m_tools[next]->setFocus(Qt::TabFocusReason);
    return true;
}
