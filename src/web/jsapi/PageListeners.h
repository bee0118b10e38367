#pragma once

#include <QMultiMap>
#include <QUrl>

class KxWebViewAsynJSObject;

namespace corvane {

// The functions of a page that wait for events, by the events' names. The last one added is called first.
// Each belongs to the site that named it and is forgotten once another site's page is shown, which would hear
// what isn't its business.
class PageListeners
{
public:
    explicit PageListeners(KxWebViewAsynJSObject* page);

    void add(const QString& event, const QString& callback, bool isBase64);
    // How many there were. Without a callback all of the event's go.
    int remove(const QString& event, const QString& callback = QString());
    void clear();

    bool contains(const QString& event);
    QStringList events() const;

    // Calls each with the data. Any of them may change the list or close the page.
    void call(const QString& event, const QString& data);

private:
    struct Listener
    {
        QString callback;
        bool isBase64;
        QUrl page;
    };
    void forgetOtherSites();

    KxWebViewAsynJSObject* const m_page;
    QMultiMap<QString, Listener> m_listeners;
};

} // namespace corvane
