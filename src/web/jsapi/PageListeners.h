#pragma once

#include <QElapsedTimer>
#include <QMultiMap>
#include <QUrl>

class KxWebViewAsynJSObject;

namespace corvane {

// A page's functions that listen to events, keyed by event name. The function that was added last is called
// first. When the view shows another site's page, the functions of the previous site are removed.
class PageListeners
{
public:
    explicit PageListeners(KxWebViewAsynJSObject* page);

    // Adds a listener. If a page of another site already has hundreds of them, removes the oldest one, which
    // can belong to an earlier page.
    void add(const QString& event, const QString& callback, bool isBase64);
    // Removes the listeners of an event with that callback, or all of the event's listeners if `callback` is
    // empty. Returns the number of removed listeners.
    int remove(const QString& event, const QString& callback = QString());
    void clear();

    bool contains(const QString& event);
    QStringList events() const;

    // Calls all listeners of the event with `data`. A listener can change the list or close the page. If a
    // page adds its listeners again after a reload, the earlier ones aren't called.
    void call(const QString& event, const QString& data);

private:
    struct Listener
    {
        QString callback;
        bool isBase64;
        QUrl page;
        quint64 id; // increases with each listener
        QElapsedTimer sinceAdded;
    };
    void forgetOtherSites();

    KxWebViewAsynJSObject* const m_page;
    QMultiMap<QString, Listener> m_listeners;
    quint64 m_lastId = 0;
    QString m_site; // of the page that was shown last
};

} // namespace corvane
