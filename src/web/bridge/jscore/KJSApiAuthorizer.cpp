#include "web/bridge/jscore/KJSApiAuthorizer.h"

#include "platform/kbase/KComObject.h"
#include "platform/krt/i18n.h"
#include "ui/theme/VuviZiRes.h"
#include "web/bridge/dispatch/PageConditions.h"
#include "web/bridge/dispatch/PageTrust.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IKJSLocalHandler.h"
#include "web/engine/host/IMAVJSCore.h"

namespace {

constexpr quint32 KnownScopes[] = {0x1,  0x2,  0x4,   0x8,   0x10,    0x20,
                                   0x40, 0x80, 0x100, 0x200, 0x80000, 0x40000000};

} // namespace

HRESULT KJSApiAuthorizer::QueryInterface(const GUID& identifier, void** object)
{
    return kbase::queryInterface<IKJSApiAuthorizer>(this, identifier, object);
}

HRESULT KJSApiAuthorizer::OnCollectInfo(const QueryAuthInfo& question, const KJSVariantList& arguments,
                                        const KJSVariant& result)
{
    DoCollectInfo(question, arguments, result);
    return S_OK;
}

QString KJSApiAuthorizer::GetAuthListKey(const QueryAuthInfo& question)
{
    IJSBrowserInfo* browser = corvane::browserInfo(question.browserId);
    if (!browser)
        return {};
    return QString::number(question.browserId) + ' ' + corvane::siteOf(corvane::pageOf(browser));
}

bool KJSApiAuthorizer::checkAuth(const QueryAuthInfo& question)
{
    const QString key = GetAuthListKey(question);
    if (key.isEmpty())
        return false;
    for (const EVEKJSApiAuthScope scope : ParseAuthScope(question.scopes)) {
        const Right right{key, question.apiName, scope};
        const auto known = m_answers.find(right);
        m_isPostponed = false;
        // DoAuth() can wait for the user, and other calls can change m_answers in that time.
        const bool isGranted = known != m_answers.end() ? known->second : DoAuth(question, scope);
        if (!m_isPostponed)
            m_answers[right] = isGranted;
        if (!isGranted)
            return false;
    }
    return true;
}

bool KJSApiAuthorizer::DoAuth(const QueryAuthInfo& question, EVEKJSApiAuthScope scope)
{
    // The suite's own pages have all rights.
    IJSBrowserInfo* const browser = corvane::browserInfo(question.browserId);
    if (scope == JSScope_Void || corvane::isTrustedPage(corvane::pageOf(browser)))
        return true;
    VuviZiRes::ensureTranslator();
    IMAVJSCore* core = corvane::GetMAVJSCore();
    QString text = core ? core->GetScopeText(scope) : QString();
    // A right without a name is described by the function that needs it.
    if (text.isEmpty())
        text = question.apiName;
    // Many functions need the same right. Nobody wants to read the same question for each of them.
    const std::pair<QString, QString> right{GetAuthListKey(question), text};
    const auto known = m_userAnswers.find(right);
    if (known != m_userAnswers.end())
        return known->second;
    m_isPostponed = browser && !corvane::mayAskUser(corvane::GetBrowserHandle(browser->GetBrowser()));
    if (m_isPostponed)
        return false;
    const bool isGranted = ShowAuthMessageBox(
        question, krt::kCachedTr("KJSApiAuthorizer", "应用想要获取%1的权限，是否接受？").arg(text));
    m_userAnswers[right] = isGranted;
    return isGranted;
}

bool KJSApiAuthorizer::ShowAuthMessageBox(const QueryAuthInfo& question, const QString& message)
{
    IJSBrowserInfo* browser = corvane::browserInfo(question.browserId);
    IKJSLocalHandler* handler = browser ? browser->GetLocalHandler() : nullptr;
    return handler && handler->ShowMessageBox(question, message, KJCMessageBox_Question, false);
}

QVector<EVEKJSApiAuthScope> KJSApiAuthorizer::ParseAuthScope(quint32 scopes)
{
    if (scopes == JSScope_Void)
        return {JSScope_Void};
    QVector<EVEKJSApiAuthScope> found;
    for (const quint32 scope : KnownScopes) {
        if (scopes & scope)
            found << EVEKJSApiAuthScope(scope);
    }
    return found;
}
