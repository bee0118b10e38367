#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QHash>

// The resources that a view's host provides to the view's pages in place of servers. Ignores the query and
// fragment of addresses.
class LocalResources
{
public:
    // Adds resources and replaces those with the same addresses. Skips invalid entries and then returns
    // false.
    bool add(const QList<QPair<QString, KxWebViewResourceProvider>>& providers);
    bool add(const QList<QPair<QString, QString>>& paths, KxWebViewResourceProviderType type);
    bool remove(const QList<QPair<QString, QString>>& paths);
    void clear() { m_answers.clear(); }

    // Returns the handler for the request, or null if a server must reply.
    kbase::xo_comptr<IJSApiResourceHandler> find(IJSApiCefRequest& request) const;

private:
    struct Answer
    {
        QString file;
        KxWebViewResourceProvider provider;
    };
    bool add(const QString& address, const Answer& answer);

    QHash<QUrl, Answer> m_answers;
};
