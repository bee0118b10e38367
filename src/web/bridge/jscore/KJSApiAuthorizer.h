#pragma once

#include "platform/Export.h"
#include "web/engine/host/IKJSApiAuthorizer.h"

#include <QVector>

#include <map>
#include <tuple>

// Decides what pages may call by asking the user, once for each site and call. Whoever knows the rules of
// certain pages derives from it and decides instead. The core owns it and asks on the GUI thread.
class CORVANE_EXPORT KJSApiAuthorizer : public IKJSApiAuthorizer
{
public:
    HRESULT QueryInterface(const GUID& identifier, void** object) override;

    HRESULT InitAuthList() override { return S_OK; }
    bool OnQueryApiAuthorization(const QueryAuthInfo& question) override { return checkAuth(question); }
    HRESULT OnCollectInfo(const QueryAuthInfo& question, const KJSVariantList& arguments,
                          const KJSVariant& result) override;

protected:
    // Calls with one key share their answers; an empty key refuses. Here it is the browser together with the
    // site that its page is from.
    virtual QString GetAuthListKey(const QueryAuthInfo& question);
    virtual bool checkAuth(const QueryAuthInfo& question);
    // Asked once for each right that a call needs; the answer is remembered.
    virtual bool DoAuth(const QueryAuthInfo& question, EVEKJSApiAuthScope scope);
    virtual bool ShowAuthMessageBox(const QueryAuthInfo& question, const QString& message);
    virtual void DoCollectInfo(const QueryAuthInfo&, const KJSVariantList&, const KJSVariant&) {}

    // The rights in a mask, the lowest first. Bits that mean none are left out.
    static QVector<EVEKJSApiAuthScope> ParseAuthScope(quint32 scopes);

private:
    using Right = std::tuple<QString, QString, EVEKJSApiAuthScope>; // key, name of the call, scope

    std::map<Right, bool> m_answers;
};
