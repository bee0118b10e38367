#pragma once

#include "PageObjects.h"

#include "web/engine/host/IJSApiCefClient.h"

#include <QJsonArray>
#include <QObject>
#include <QTimer>

#include <deque>
#include <map>

// Handles what the scripts of a browser's pages send: queries, which the browser's handler can answer later,
// and calls to native objects, for whose result the script waits.
class PageCalls : public QObject
{
public:
    PageCalls(Core& core, Browser& browser, IJSApiCefMessageRouterBrowserSideHandler* queries,
              bool hasObjects);
    ~PageCalls() override;

    // Adds the scripts that pages need for their calls. Call before a page is loaded.
    void install(bool hasRegions);
    // Notifies the client of loaded resources, from the next page on.
    void watchResources();
    QString answer(const QString& function, const QString& argument);
    // Opens a connection to the page if `message` is a request for one. Pages without a connection send these
    // requests as console messages. Returns false for all other messages.
    bool openDoor(const QString& message);
    // Returns whether the page is waiting for the connection.
    bool isDoorComing() const { return m_isDoorComing; }
    // Returns the page's native objects, or null if pages have none.
    PageObjects* objects() const { return m_objects.get(); }
    // Returns the values as the arguments of a call in a script, separated by commas. Use this instead of
    // spreading an array: the script may run in the next page, which could then read the values.
    static QString argumentList(const QJsonArray& values);
    // Returns one of the scripts for pages, with the names that it needs.
    static QString load(const char* name);
    // Returns the name of the page's function through which native code calls the functions of the page's
    // scripts.
    static const QString& functionsName();

private:
    struct Query
    {
        int number = 0; // the number that the page has given the query
        bool isPersistent = false;
        QString site; // the site of the page that has sent the query
    };

    QString begin(double documentId);
    void meet(double documentId);
    void ask(double documentId, const QJsonArray& queries);
    QString site() const;
    // Returns whether the page isn't one of those that the program trusts.
    bool isStranger() const;
    void handleQueries();
    void handleQuery(qint64 id, const QString& request);
    void cancel(int number);
    void cancelAll();
    void tellCanceled(qint64 queryId);
    void tell(qint64 queryId, int code, const QString& text);
    void sendAnswers();
    void tellRegions(const QJsonArray& regions);

    Browser& m_browser;
    const kbase::xo_comptr<IJSApiCefMessageRouterBrowserSideHandler> m_handler;
    const std::unique_ptr<PageObjects> m_objects;
    bool m_watchesResources = false;
    bool m_isDoorComing = false;
    double m_documentId = 0;
    std::map<qint64, Query> m_queries;
    qint64 m_lastQueryId = 0;
    std::deque<std::pair<qint64, QString>> m_waiting; // the IDs and texts of queries for the handler
    QTimer m_pause;                                   // while it runs, further queries wait
    // The answers that are sent to the page together.
    QJsonArray m_answers;
};
