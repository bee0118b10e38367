#include "PageCalls.h"

#include "Browser.h"

#include "web/bridge/dispatch/PageLimits.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "webengine/Page.h"

#include <QFile>
#include <QJsonDocument>
#include <QPointer>
#include <QUuid>

using webengine::Page;

namespace {

constexpr int MostQueriesAtOnce = 100;

// The error code if no handler has answered.
constexpr int NotAnswered = -1;

QString secretName(const char* purpose)
{
    return purpose + QUuid::createUuid().toString(QUuid::Id128);
}

// Returns the name of the page's function that gets the answers.
const QString& answersName()
{
    static const QString name = secretName("answers");
    return name;
}

// Returns the name by which calls.js and door.js find each other in the page.
const QString& doorName()
{
    static const QString name = secretName("door");
    return name;
}

const QString& door()
{
    static const QString script = PageCalls::load("door.js");
    return script;
}

} // namespace

PageCalls::PageCalls(Core& core, Browser& browser, IJSApiCefMessageRouterBrowserSideHandler* queries,
                     bool hasObjects)
    : m_browser(browser)
    , m_handler(queries)
    , m_objects(hasObjects ? std::make_unique<PageObjects>(core, browser) : nullptr)
{
    m_pause.setSingleShot(true);
    m_pause.callOnTimeout(this, &PageCalls::handleQueries);
}

PageCalls::~PageCalls() = default;

QString PageCalls::load(const char* name)
{
    QFile file(QStringLiteral(":/mavjscore/%1").arg(name));
    file.open(QFile::ReadOnly);
    return QString::fromUtf8(file.readAll())
        .replace("$KEY$", Page::callKey())
        .replace("$ANSWERS$", answersName())
        .replace("$DOOR$", doorName())
        .replace("$FUNCTIONS$", functionsName());
}

const QString& PageCalls::functionsName()
{
    static const QString name = secretName("functions");
    return name;
}

QString PageCalls::argumentList(const QJsonArray& values)
{
    const QByteArray list = QJsonDocument(values).toJson(QJsonDocument::Compact);
    return QString::fromUtf8(list.mid(1, list.size() - 2));
}

void PageCalls::install(bool hasRegions)
{
    // Each script delays the page, so only the needed ones are added.
    if (m_handler || m_objects) {
        static const QString calls = load("calls.js");
        m_browser.page()->addStartScript("door", door(), QWebEngineScript::ApplicationWorld,
                                         m_objects ? QWebEngineScript::DocumentCreation
                                                   : QWebEngineScript::DocumentReady);
        m_browser.page()->addStartScript(
            "calls", QString(calls).replace("$HAS_OBJECTS$", m_objects ? "true" : "false"));
    }
    if (hasRegions) {
        static const QString regions = load("regions.js");
        m_browser.page()->addStartScript("regions", regions, QWebEngineScript::ApplicationWorld);
    }
}

void PageCalls::watchResources()
{
    static const QString resources = load("resources.js");
    if (!std::exchange(m_watchesResources, true))
        m_browser.page()->addStartScript("resources", resources, QWebEngineScript::ApplicationWorld);
}

bool PageCalls::openDoor(const QString& message)
{
    if (message != doorName())
        return false;
    m_isDoorComing = true;
    m_browser.page()->runJavaScript(door(), QWebEngineScript::ApplicationWorld);
    return true;
}

QString PageCalls::answer(const QString& function, const QString& argument)
{
    // argument can be a single value, but a JSON document must be a list or an object.
    const QByteArray text = '[' + argument.toUtf8() + ']';
    const QJsonArray list = QJsonDocument::fromJson(text).array();
    const QJsonArray values = list[0].toArray();
    if (function == "begin")
        return begin(list[0].toDouble());
    if (function == "queries")
        ask(values[0].toDouble(), values[1].toArray());
    else if (function == "cancel")
        cancel(list[0].toInt());
    else if (function == "regions")
        tellRegions(values);
    else if (function == "resources")
        for (const QJsonValue& value : values)
            m_browser.tellResource(value[0].toString(), value[1].toBool());
    else if (m_objects && function == "call")
        return m_objects->invoke(values);
    else if (m_objects && function == "get")
        return m_objects->get(values);
    else if (m_objects && function == "set")
        return m_objects->set(values);
    else if (m_objects && function == "release")
        m_objects->release(values);
    return {};
}

QString PageCalls::begin(double documentId)
{
    m_isDoorComing = false;
    meet(documentId);
    return m_objects ? m_objects->begin(documentId) : QString();
}

// Cancels the queries of the previous page when a new page begins.
void PageCalls::meet(double documentId)
{
    if (std::exchange(m_documentId, documentId) != documentId)
        cancelAll();
}

void PageCalls::cancelAll()
{
    m_answers = {};
    for (const auto& query : std::exchange(m_queries, {}))
        tellCanceled(query.first);
}

// Notifies the handler, if there is one, that the page has cancelled a query.
void PageCalls::tellCanceled(qint64 queryId)
{
    if (m_handler)
        m_handler->OnQueryCanceled(&m_browser, m_browser.GetMainFrame(), queryId);
}

void PageCalls::cancel(int number)
{
    for (auto query = m_queries.begin(); query != m_queries.end(); ++query) {
        if (query->second.number != number)
            continue;
        const qint64 id = query->first;
        m_queries.erase(query);
        tellCanceled(id);
        return;
    }
}

void PageCalls::ask(double documentId, const QJsonArray& queries)
{
    meet(documentId);
    if (m_queries.size() > corvane::limits::MostQueries && isStranger())
        return;
    const QString site = this->site();
    for (const QJsonValue& value : queries) {
        m_queries[++m_lastQueryId] = {value[0].toInt(), value[2].toBool(), site};
        m_waiting.push_back({m_lastQueryId, value[1].toString()});
    }
    // Handled later, so that the page doesn't wait for the handler.
    if (!m_pause.isActive())
        QMetaObject::invokeMethod(this, &PageCalls::handleQueries, Qt::QueuedConnection);
}

bool PageCalls::isStranger() const
{
    return m_browser.page() && !corvane::isTrustedPage(m_browser.page()->address());
}

QString PageCalls::site() const
{
    return m_browser.page() ? corvane::siteOf(m_browser.page()->address()) : QString();
}

// Handles some of the waiting queries. The others follow after a turn of the event loop: a page can send any
// number, and the user must still be able to close it.
void PageCalls::handleQueries()
{
    const QPointer<PageCalls> self = this;
    for (int count = 0; self && count < MostQueriesAtOnce && !m_waiting.empty(); ++count) {
        const auto [id, request] = std::move(m_waiting.front());
        m_waiting.pop_front();
        // The handler can show a dialog, during which the others are handled, too.
        if (!m_waiting.empty())
            m_pause.start();
        handleQuery(id, request);
    }
}

void PageCalls::handleQuery(qint64 id, const QString& request)
{
    const auto query = m_queries.find(id);
    // The handler takes each query for the shown page's. That can already be another site's, which hasn't
    // begun its own calls.
    if (query == m_queries.end() || query->second.site != site())
        return;
    const kbase::xo_comptr<Browser> browser(&m_browser);
    const auto answer = [self = QPointer<PageCalls>(this), id = id](int code, const QString& text) {
        if (self)
            self->tell(id, code, text);
    };
    const IJSApiCefMessageRouterBrowserSideHandler::Callback callback = {
        [answer](const QString& text) { answer(0, text); }, answer};
    if (!m_handler || !m_handler->OnQuery(browser.get(), browser->GetMainFrame(), id, request,
                                          query->second.isPersistent, callback))
        answer(NotAnswered, "Nobody answers this query");
}

void PageCalls::tell(qint64 queryId, int code, const QString& text)
{
    const auto query = m_queries.find(queryId);
    if (query == m_queries.end())
        return;
    m_answers.append(QJsonArray{query->second.number, code, text});
    if (!query->second.isPersistent || code != 0)
        m_queries.erase(query);
    if (m_answers.size() == 1)
        QMetaObject::invokeMethod(this, &PageCalls::sendAnswers, Qt::QueuedConnection);
}

void PageCalls::sendAnswers()
{
    const QJsonArray answers = std::exchange(m_answers, {});
    if (answers.isEmpty() || !m_browser.page())
        return;
    // The view can show another page by then, which may lack this function.
    m_browser.page()->runJavaScript("window." + answersName() + "?.(" +
                                    argumentList({m_documentId, answers}) + ')');
}

void PageCalls::tellRegions(const QJsonArray& regions)
{
    const auto rectangles = [&](int kind) {
        const double zoom = m_browser.page()->zoomFactor();
        QList<QRect> found;
        for (const QJsonValue& value : regions[kind].toArray()) {
            found << QRectF(value[0].toDouble() * zoom, value[1].toDouble() * zoom,
                            value[2].toDouble() * zoom, value[3].toDouble() * zoom)
                         .toAlignedRect();
        }
        return found;
    };
    m_browser.setDragRegions(rectangles(0), rectangles(1));
}
