#include "PageFunctions.h"

#include "Browser.h"
#include "PageCalls.h"

#include "platform/kbase/KComObject.h"
#include "web/engine/host/IJSExtentionObject.h"
#include "webengine/Page.h"

#include <QJsonArray>
#include <QPointer>

namespace {

quint64 newIdentifier()
{
    static quint64 last = 0;
    return ++last;
}

kbase::xo_comptr<IJSObjectWarp> reference(const KJSVariant& value)
{
    const bool isObject = value.type == VT_UNKNOWN || value.type == VT_DISPATCH;
    return kbase::xo_comptr<IUnknown>(isObject ? value.object : nullptr).query<IJSObjectWarp>();
}

} // namespace

class PageFunctions::Function : public IJSObjectWarp
{
public:
    Function(PageFunctions& page, int number, const QString& name)
        : name(name)
        , m_page(&page)
        , m_identifier(page.m_identifier)
        , m_number(number)
    {}
    ~Function() override
    {
        if (!m_page)
            return;
        m_page->m_functions.erase(m_number);
        m_page->tell(m_number, timesSent);
    }

    HRESULT QueryInterface(const GUID& identifier, void** object) override
    {
        return kbase::queryInterface<IJSObjectWarp>(this, identifier, object);
    }
    qint64 GetValue() override { return m_number; }
    quint32 GetKind() override { return PageFunction; }
    quint64 GetIdentifier() override { return m_identifier; }

    const QString name;
    // The page can send the function again at the moment when it is told that the function has been released.
    // By this count, it knows that it must keep the function.
    int timesSent = 0;

private:
    const QPointer<PageFunctions> m_page;
    const quint64 m_identifier;
    const int m_number;
};

PageFunctions::PageFunctions(Browser& browser, double documentId)
    : m_browser(browser)
    , m_documentId(documentId)
    , m_identifier(newIdentifier())
{}

PageFunctions::~PageFunctions() = default;

KJSVariant PageFunctions::get(int number, const QString& name)
{
    kbase::xo_comptr<Function> function;
    if (const auto known = m_functions.find(number); known != m_functions.end()) {
        function = known->second;
    } else {
        function = kbase::create<Function>(*this, number, name);
        m_functions[number] = function.get();
    }
    ++function->timesSent;
    KJSVariant value;
    value.type = VT_UNKNOWN;
    value.object = function.detach();
    return value;
}

const QString* PageFunctions::origin(const KJSVariant& value) const
{
    const auto function = reference(value);
    if (!function || function->GetKind() != IJSObjectWarp::PageFunction ||
        function->GetIdentifier() != m_identifier)
        return nullptr;
    const auto known = m_functions.find(int(function->GetValue()));
    return known == m_functions.end() ? nullptr : &known->second->name;
}

void PageFunctions::call(const KJSVariant& function, const QString& arguments)
{
    tell(int(reference(function)->GetValue()), arguments);
}

void PageFunctions::tell(int number, const QJsonValue& news)
{
    if (webengine::Page* const page = m_browser.page())
        page->runJavaScript("window." + PageCalls::functionsName() + '(' +
                            PageCalls::argumentList({m_documentId, number, news}) + ')');
}
