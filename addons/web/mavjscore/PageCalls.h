#pragma once

#include "PageObjects.h"

#include "web/engine/host/IJSApiCefClient.h"

#include <QJsonArray>
#include <QObject>

#include <map>

// What the scripts of a browser's pages ask: questions for the browser's handler, which may take their time,
// and calls to native objects, for whose answer the script waits.
class PageCalls : public QObject
{
public:
    PageCalls(Core& core, Browser& browser, IJSApiCefMessageRouterBrowserSideHandler* queries,
              bool hasObjects);
    ~PageCalls() override;

    // Makes the page able to ask; before anything is loaded.
    void install(bool hasRegions);
    // From the next page on, the client hears of the parts of pages.
    void watchResources();
    QString answer(const QString& function, const QString& argument);
    // Whether that was no message for people, but a page that has a question before its way to the program is
    // there.
    bool openDoor(const QString& message);
    // Whether the page still waits for it.
    bool isDoorComing() const { return m_isDoorComing; }
    // Null when pages have none.
    PageObjects* objects() const { return m_objects.get(); }
    // The page's function that hears of functions which native objects have.
    static const QString& functionsName();

private:
    struct Query
    {
        int number = 0; // as the page knows it
        bool isPersistent = false;
    };

    QString begin(double documentId);
    void meet(double documentId);
    void ask(double documentId, const QJsonArray& queries);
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
    // Travel to the page together.
    QJsonArray m_answers;
};
