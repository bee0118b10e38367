#include "filedialog/NameCompleter.h"

#include "filedialog/controls/AccessibleListView.h"

#include <QAbstractScrollArea>
#include <QApplication>
#include <QDir>
#include <QFileSystemModel>
#include <QMouseEvent>
#include <QWindow>

NameCompleter::NameCompleter(QFileSystemModel* files, std::function<QString()> folder,
                             std::function<bool(const QString& folder)> isHidden, QObject* parent)
    : QCompleter(files, parent)
    , m_files(files)
    , m_folder(std::move(folder))
    , m_isHidden(std::move(isHidden))
{
    setCaseSensitivity(Qt::CaseInsensitive);
    auto* const names = new AccessibleListView;
    names->setEditTriggers(QAbstractItemView::NoEditTriggers);
    names->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    names->setSelectionBehavior(QAbstractItemView::SelectRows);
    names->setSelectionMode(QAbstractItemView::SingleSelection);
    // Without this, the list measures every file of the folder at each key.
    names->setUniformItemSizes(true);
    // eventFilter() does what Qt does only on some desktops.
    names->setAttribute(Qt::WA_NoMouseReplay);
    setPopup(names);
}

// Sends a click that has closed the list on to what is under the mouse. On a list, a finger may only begin to
// scroll.
bool NameCompleter::eventFilter(QObject* watched, QEvent* event)
{
    const bool isHandled = QCompleter::eventFilter(watched, event);
    if (event->type() != QEvent::MouseButtonPress || watched != popup() || popup()->isVisible())
        return isHandled;
    const auto* const press = static_cast<QMouseEvent*>(event);
    const QWidget* const target = QApplication::widgetAt(press->globalPos());
    const bool isOnList = target && qobject_cast<QAbstractScrollArea*>(target->parentWidget());
    if (press->source() != Qt::MouseEventNotSynthesized && isOnList)
        return isHandled;
    if (QWindow* const window = target ? target->window()->windowHandle() : nullptr)
        QCoreApplication::postEvent(window,
                                    new QMouseEvent(press->type(), window->mapFromGlobal(press->globalPos()),
                                                    press->globalPos(), press->button(), press->buttons(),
                                                    press->modifiers()));
    return isHandled;
}

QString NameCompleter::pathFromIndex(const QModelIndex& index) const
{
    const QString path = m_files->filePath(index);
    const QString folder = m_folder();
    const QString prefix = folder.endsWith('/') ? folder : folder + '/';
    // A path that was typed from the root or from home stays a full path.
    if (completionPrefix().startsWith('/') || folder.isEmpty() || !path.startsWith(prefix))
        return path;
    return path.mid(prefix.size());
}

QStringList NameCompleter::splitPath(const QString& path) const
{
    if (path.isEmpty())
        return {QString()};
    const QStringList nothing{"//"}; // no file has this name
    QString whole = path;
    if (path == "~" || path.startsWith("~/")) {
        whole = QDir::homePath() + path.mid(1);
    } else if (!path.startsWith('/')) {
        // Places such as "Recent" have no folder in which the name could begin.
        if (m_folder().isEmpty())
            return nothing;
        whole = m_folder() + '/' + path;
    }
    const int name = whole.lastIndexOf('/') + 1;
    // The model doesn't know "..".
    const QString folder = QDir::cleanPath(whole.left(name));
    if (m_isHidden(folder))
        return nothing;
    // The model's first item is the root folder.
    return QStringList("/") + folder.split('/', Qt::SkipEmptyParts) + QStringList(whole.mid(name));
}
