#pragma once

#include "runtime/JsonHelper.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"

#include <QUrl>

namespace corvane {

// A function that a page has named for answers that come later. Another site's page doesn't get them.
struct PageCallback
{
    static PageCallback of(const KxWebViewJSContext& context)
    {
        return {context.page(), context.getValue("callback", QString()).toString()};
    }

    bool isEmpty() const { return name.isEmpty(); }
    // The object that the page talks to may be gone.
    void call(KxWebViewAsynJSObject* object, const QJsonObject& answer) const
    {
        if (object && !name.isEmpty())
            object->answerPage(page, name, JsonHelper::convertQJsonToString(answer));
    }

    QUrl page;
    QString name;
};

} // namespace corvane
