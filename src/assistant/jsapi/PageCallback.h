#pragma once

#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"

#include <QUrl>

namespace corvane {

// A page's function for results that arrive later. It is called only while the same site's page is open.
struct PageCallback
{
    static PageCallback of(const KxWebViewJSContext& context)
    {
        return {context.page(), context.getValue("callback", QString()).toString()};
    }

    bool isEmpty() const { return name.isEmpty(); }
    // Calls the function. `object` can be null, if the page has been closed.
    void call(KxWebViewAsynJSObject* object, const QJsonObject& answer) const
    {
        if (object && !name.isEmpty())
            object->answerPage(page, name, JsonHelper::convertQJsonToString(answer));
    }

    QUrl page;
    QString name;
};

} // namespace corvane
