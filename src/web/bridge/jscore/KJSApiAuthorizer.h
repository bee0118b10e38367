#pragma once

#include "platform/Export.h"
#include "web/engine/host/IKJSApiAuthorizer.h"

#include <QVector>

#include <map>
#include <tuple>

// Decides whether pages may call a function, by asking the user once for each site and right. Subclasses
// can decide by other rules. Owned by the JavaScript core, which calls it on the GUI thread.
class CORVANE_EXPORT KJSApiAuthorizer : public IKJSApiAuthorizer
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    HRESULT InitAuthList() override { return S_OK; }
    bool OnQueryApiAuthorization(const QueryAuthInfo& question) override { return checkAuth(question); }
    HRESULT OnCollectInfo(const QueryAuthInfo& question, const KJSVariantList& arguments,
                          const KJSVariant& result) override;

protected:
    // Returns the key under which the user's answers are stored. It consists of the browser and the site of
    // its page. Calls with the same key share their answers; a call with an empty key is refused.
    virtual QString GetAuthListKey(const QueryAuthInfo& question);
    virtual bool checkAuth(const QueryAuthInfo& question);
    // Returns whether the page gets the right. Called once for each right that a call needs; the answer is
    // stored.
    virtual bool DoAuth(const QueryAuthInfo& question, EVEKJSApiAuthScope scope);
    virtual bool ShowAuthMessageBox(const QueryAuthInfo& question, const QString& message);
    virtual void DoCollectInfo(const QueryAuthInfo&, const KJSVariantList&, const KJSVariant&) {}

    // Returns the rights in the mask, lowest first. Ignores unknown bits.
    static QVector<EVEKJSApiAuthScope> ParseAuthScope(quint32 scopes);

private:
    using Right = std::tuple<QString, QString, EVEKJSApiAuthScope>; // key, name of the call, scope

    std::map<Right, bool> m_answers;
    std::map<std::pair<QString, QString>, bool> m_userAnswers; // keyed by key and name of the right
    bool m_isPostponed = false; // whether DoAuth() has refused because the page has asked the user too often
};
