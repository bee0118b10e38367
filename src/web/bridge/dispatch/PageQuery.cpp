#include "web/bridge/dispatch/PageQuery.h"

#include "runtime/KxLoggerLite.h"

#include <QMetaMethod>

#include <mutex>

namespace corvane {

bool callPageObject(QObject* object, const char* slot, const QString& text)
{
    if (!object)
        return false;
    const QMetaObject* const type = object->metaObject();
    const int index = type->indexOfSlot(QByteArray(slot) + "(QString)");
    return index >= 0 && type->method(index).invoke(object, Qt::DirectConnection, Q_ARG(QString, text));
}

bool answerPageQuery(QObject* object, const QString& request,
                     const IJSApiCefMessageRouterBrowserSideHandler::Callback& callback)
{
    const QLatin1String begin("jsAsynCall(\"");
    const QLatin1String end("\")");
    const int length = request.size() - begin.size() - end.size();
    const bool isCall = length >= 0 && request.startsWith(begin) && request.endsWith(end);
    // Logged only once, because pages can call any number of times.
    if (static std::once_flag isTold; isCall && !object)
        std::call_once(isTold, [] {
            KxLoggerLite::writeWarning(
                "webview", "a page has called the program, but its view has no JavaScript object");
        });
    if (!isCall || !callPageObject(object, "jsAsynCall", request.mid(begin.size(), length)))
        return false;
    callback.success({});
    return true;
}

} // namespace corvane
