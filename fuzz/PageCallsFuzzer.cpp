/*
 * Sends each input as a call from a page to two bridge objects, and then parses it directly as a
 * call context. The application, page and objects are created in the first run and serve all later
 * ones. Scripts that the bridge runs in answer arrive at Page, which aborts if they are malformed.
 */
#include "core/KCoreApplication.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/KxWebViewJSObject.h"
#include "web/containers/KxWebViewContainer.h"

#include <QJsonDocument>

#include <cstdlib>

namespace {

// A page that checks the script that it would run: a function's name with one argument.
class Page : public KxWebViewContainer
{
public:
    Page()
        : KxWebViewContainer(nullptr, KxWebViewImplementationType(3), "fuzz", KxWebViewJsApi_None, "")
    {}
    void executeJavaScript(const QString& script) override
    {
        const int begin = script.indexOf('(');
        // Leaves out the parenthesis at each end: for "f(12)", begin is 1 and the two characters
        // from 2 are taken.
        const QByteArray argument = script.mid(begin + 1, script.size() - begin - 2).toUtf8();
        QJsonParseError error;
        // The brackets make an array, so that a plain number or string is a valid document too. An
        // empty argument also passes.
        QJsonDocument::fromJson('[' + argument + ']', &error);
        // A begin of -1 means no parenthesis, and 0 means no function name.
        if (begin <= 0 || !script.endsWith(')') || error.error != QJsonParseError::NoError)
            std::abort();
    }
};

} // namespace

// Makes calls as a page does: plain, in base64, and to an object that returns its result immediately.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    static int argumentCount = 1;
    static char name[] = "fuzz";
    static char* arguments[] = {name, nullptr};
    // The variable must be set before the application is constructed, because Qt then chooses its
    // platform.
    static auto* const application =
        (qputenv("QT_QPA_PLATFORM", "offscreen"),
         new KCoreApplication(argumentCount, arguments, "fuzz", "Divive", "6.0.0"));
    static auto* const page = new Page;
    static auto* const object = new KxWebViewAsynJSObject(page, page);
    static auto* const bound = new KxWebViewJSObject(page, page);

    const QByteArray input(reinterpret_cast<const char*>(data), int(size));
    const QString text = QString::fromUtf8(input);
    object->jsAsynCall(text);
    object->fromJSAsynCallBase64(text);
    // Delivers events posted to the object now, so that they run with the input that caused them.
    application->sendPostedEvents(object);
    bound->fromJSAsynCall(text);

    KxWebViewJSContext context;
    if (context.parse(text)) {
        context.convertToMap();
        context.getArray("params");
        context.getJsonValue("params");
    }
    return 0;
}
