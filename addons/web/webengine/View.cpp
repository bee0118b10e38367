#include "View.h"

#include "KeyCodes.h"
#include "Page.h"

#include <QChildEvent>
#include <QColorDialog>
#include <QCoreApplication>
#include <QDragEnterEvent>
#include <QKeyEvent>
#include <QMenu>
#include <QMimeData>
#include <QScreen>
#include <QVBoxLayout>
#include <QWebEngineView>

#include <algorithm>
#include <chrono>
#include <utility>

namespace webengine {

namespace {

View::Key describe(const QKeyEvent& event)
{
    return {event.type() == QEvent::KeyRelease ? 2 : 0, keyModifiers(event.modifiers()), keyCode(event)};
}

// Returns whether the event is an Escape key with text. The engine takes it for typed text, and doesn't
// return it if the page ignores it.
bool isTypedEscape(const QKeyEvent& event)
{
    return event.key() == Qt::Key_Escape && !event.text().isEmpty();
}

// The menu commands that this program doesn't support: saving files and showing sources.
constexpr QWebEnginePage::WebAction UnansweredActions[] = {
    QWebEnginePage::SavePage, QWebEnginePage::ViewSource, QWebEnginePage::DownloadLinkToDisk,
    QWebEnginePage::DownloadImageToDisk, QWebEnginePage::DownloadMediaToDisk};

void sendWithoutText(QObject* receiver, const QKeyEvent& event)
{
    QKeyEvent plain(event.type(), event.key(), event.modifiers(), event.nativeScanCode(),
                    event.nativeVirtualKey(), event.nativeModifiers(), QString(), event.isAutoRepeat());
    QCoreApplication::sendEvent(receiver, &plain);
}

} // namespace

View::View(Page* page, QWidget* parent)
    : QWidget(parent)
    , m_page(page)
    , m_view(new QWebEngineView(this))
{
    auto layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_view);
    m_view->installEventFilter(this);
    m_view->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(m_view, &QWidget::customContextMenuRequested, this, &View::showMenu);
    m_view->setPage(page);
    for (QObject* child : m_view->children())
        watch(child);
}

View::~View()
{
    m_page->leave();
}

void View::load(const QUrl& url)
{
    // For the first page, the engine also creates its drawing widget. If the view is hidden, it does so only
    // after the loading has begun.
    const bool isFirst = m_page->url().isEmpty() && m_view->isVisible();
    if (isFirst)
        m_view->hide();
    m_page->loadForProgram(url);
    if (isFirst)
        m_view->show();
}

// Called for each widget that the engine adds. Follows those in which it draws.
void View::watch(QObject* child)
{
    if (child->inherits("QQuickWidget")) {
        child->installEventFilter(this);
        // The page's lists are windows, which a long entry could make so large that they need gigabytes.
        if (auto* const drawing = static_cast<QWidget*>(child); drawing->isWindow())
            drawing->setMaximumSize(screen()->size());
    }
    if (child->inherits("QColorDialog") && !mayShowColors(child))
        QMetaObject::invokeMethod(child, "reject", Qt::QueuedConnection);
    updateFocusProxy();
}

// Returns whether the page may open the color dialog. After one click, a page can request any number of them.
bool View::mayShowColors(const QObject* dialog)
{
    constexpr int MostDialogs = 3; // since the user's last input
    const QVariant input = property("userTime");
    if (std::exchange(m_colorInput, input) != input)
        m_colorDialogs = 0;
    const QList<QColorDialog*> dialogs = m_view->findChildren<QColorDialog*>();
    const bool isAnotherOpen = std::any_of(dialogs.begin(), dialogs.end(), [dialog](QColorDialog* other) {
        return other != dialog && other->isVisible();
    });
    // Screen readers open a dialog without input.
    return !isAnotherOpen && (++m_colorDialogs <= MostDialogs || m_page->owner().isAllTrusted());
}

// Passes the keyboard focus to the engine's current drawing widget. The engine creates another one for each
// new process. The first one of a window that the page opens is also in this view for a moment.
void View::updateFocusProxy()
{
    QWidget* const drawing = m_view->focusProxy();
    if (!drawing || drawing == focusProxy())
        return;
    // Tab goes through widgets in the order of their creation, but the page belongs where its view is. Qt
    // only orders widgets with a focus policy, and a proxy would also get that of the view.
    setFocusProxy(nullptr);
    const Qt::FocusPolicy policy = focusPolicy();
    setFocusPolicy(Qt::TabFocus);
    setTabOrder(this, drawing);
    setFocusPolicy(policy);
    setFocusProxy(drawing);
}

void View::showMenu(const QPoint& position)
{
    bool isTaken = false;
    Q_EMIT menuWanted(position, isTaken);
    QMenu* menu = isTaken ? nullptr : m_page->createStandardContextMenu();
    if (!menu)
        return;
    for (const QWebEnginePage::WebAction action : UnansweredActions)
        menu->removeAction(m_page->action(action));
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->popup(m_view->mapToGlobal(position));
}

// Stores the time of the user's last input and the page that got it. PageConditions.cpp reads them, and
// counts the page's calls since then.
void View::noteUser()
{
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    setProperty("userTime", qint64(std::chrono::duration_cast<std::chrono::milliseconds>(now).count()));
    setProperty("userPage", m_page->address());
    setProperty("callsSinceUser", 0);
    m_page->noteUser();
}

// Returns whether a list of the page is open, such as the calendar of a date field.
bool View::hasOpenList() const
{
    const QObjectList& children = m_view->children();
    return std::any_of(children.begin(), children.end(), [](const QObject* child) {
        const auto* const list =
            child->inherits("QQuickWidget") ? static_cast<const QWidget*>(child) : nullptr;
        return list && list->isWindow() && list->isVisible();
    });
}

// Called when the page hasn't used the key.
void View::passOn(QKeyEvent& event)
{
    const bool hasClosedList = m_hadOpenList && event.key() == Qt::Key_Escape;
    if (!hasClosedList)
        Q_EMIT keyLeft(describe(event));
    event.setAccepted(hasClosedList);
}

void View::keyPressEvent(QKeyEvent* event)
{
    passOn(*event);
}

void View::keyReleaseEvent(QKeyEvent* event)
{
    passOn(*event);
}

bool View::eventFilter(QObject* object, QEvent* event)
{
    bool isTaken = false;
    switch (event->type()) {
    case QEvent::ChildPolished:
        if (object == m_view)
            watch(static_cast<QChildEvent*>(event)->child());
        break;
    case QEvent::ChildRemoved:
        static_cast<QChildEvent*>(event)->child()->removeEventFilter(this);
        break;
    case QEvent::LayoutRequest:
    case QEvent::Show: // a hidden view gets no layout request
        if (object == m_view)
            updateFocusProxy();
        break;
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin:
        noteUser();
        break;
    case QEvent::KeyPress:
        m_hadOpenList = hasOpenList();
        if (object != m_view && isTypedEscape(*static_cast<QKeyEvent*>(event))) {
            sendWithoutText(object, *static_cast<QKeyEvent*>(event));
            return true;
        }
        // Escape ends things, such as full screen, so it mustn't allow the page to begin them again.
        if (static_cast<QKeyEvent*>(event)->key() != Qt::Key_Escape)
            noteUser();
        [[fallthrough]];
    case QEvent::KeyRelease:
        if (object != m_view)
            Q_EMIT keyComes(describe(*static_cast<QKeyEvent*>(event)), isTaken);
        break;
    case QEvent::DragEnter: {
        if (object != m_view)
            break;
        auto drag = static_cast<QDragEnterEvent*>(event);
        QStringList files;
        for (const QUrl& url : drag->mimeData()->urls()) {
            if (url.isLocalFile())
                files << url.toLocalFile();
        }
        // Without files, the page may also move its own elements where the owner refuses what comes from
        // outside.
        const auto* const source = qobject_cast<QWidget*>(drag->source());
        if (files.isEmpty() && source && (source == m_view || m_view->isAncestorOf(source)))
            break;
        Q_EMIT filesDraggedIn(files, isTaken);
        if (isTaken)
            drag->ignore();
        break;
    }
    default:
        break;
    }
    return isTaken || QWidget::eventFilter(object, event);
}

} // namespace webengine
