#pragma once

#include "platform/kbase/xo_comptr.h"
#include "web/engine/WebViewTypes.h"
#include "web/engine/host/IJSApiResourceHandler.h"

#include <QHash>

// What a view's host has for its pages under the addresses of servers. What follows the path of an address
// makes no difference.
class LocalResources
{
public:
    // False when an entry can't be used; the others are there all the same. A new one takes an old one's
    // place.
    bool add(const QList<QPair<QString, KxWebViewResourceProvider>>& providers);
    bool add(const QList<QPair<QString, QString>>& paths, KxWebViewResourceProviderType type);
    bool remove(const QList<QPair<QString, QString>>& paths);
    void clear() { m_answers.clear(); }

    // Null when the request is for a server.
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
