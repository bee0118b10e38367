#pragma once

#include <QObject>
#include <QTimer>
#include <QUrl>

namespace webengine {
class Page;
}

// Loads the icons of a page that isn't trusted and emits the page's signals for them. The engine does this
// only for trusted pages: it decodes icons in "data:" addresses in the GUI thread, and one of a few kilobytes
// can need gigabytes and minutes.
class PageIcon : public QObject
{
public:
    explicit PageIcon(webengine::Page& page);

    // Called when the page reports the address of its icon, or an empty one if it has none.
    void change(const QUrl& address);

private:
    void watch();
    void loadNext();
    void show(const QUrl& address);

    webengine::Page& m_page;
    QUrl m_next;
    QUrl m_shown;
    // The pause between two icons, because a page can change its icon without end.
    QTimer m_pause;
};
