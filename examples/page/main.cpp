#include "core/KCoreApplication.h"
#include "runtime/KxLoggerLite.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/SuiteSkin.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/containers/KxWebViewContainer.h"

#include <QTime>
#include <QTimer>
#include <QVBoxLayout>

#include <json/json.h>

// Pages can call each slot of this class, here as "words.count".
class Words : public KxWebViewJSApiHandler
{
    Q_OBJECT
public:
    using KxWebViewJSApiHandler::KxWebViewJSApiHandler;

    Q_SLOT void count(KxWebViewJSContext& context)
    {
        const QString text = parseContextArgs(context, false)["text"].toString();
        const int words = text.split(' ', Qt::SkipEmptyParts).size();
        KxLoggerLite::writeInfo("page", QString::number(words) + " words");
        context.m_result["result"] = words;
        if (words == 0) {
            context.m_result["callstatus"] = "error";
            context.m_result["errormsg"] = "There is no text.";
        }
    }
};
// Registers the class as "words". The rule {"count"} allows all pages to call that function.
const corvane::PageNamespace words("words", corvane::createHandler<Words>, {{"count"}});

const char Page[] = R"html(<!doctype html>
<style>
    body, button, input { font: 14px sans-serif; background: var(--background); color: var(--text) }
    button, input { padding: 6px 12px; border: 1px solid #818a99; border-radius: 6px }
</style>
<input id="text" value="How many words are these?">
<button onclick="count()">Count</button> <span id="answer"></span> <p id="time"></p>
<script>
    // The request names the function to call. The program then calls the page's function "counted".
    const count = () => cefQuery({request: 'jsAsynCall("' + JSON.stringify(
        {method: 'words.count', params: {text: text.value}, callback: 'counted'}) + '")'})
    function counted(reply) {
        const {callstatus, errormsg, result} = JSON.parse(reply)
        answer.textContent = callstatus == 'ok' ? result : errormsg
    }
    function ticked(now) { time.textContent = now } // called by the program every second
    addEventListener('load', count)
</script>)html";

int main(int argc, char** argv)
{
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    KCoreApplication application(argc, argv, "page", "Divive", QString());
    KSkin* const skin = corvane::startSkin();

    QWidget window;
    window.setWindowTitle("Words");
    KxWebViewContainer view(&window, KxWebView_Cef, "page", KxWebViewJsApi_None, "");
    KxWebViewAsynJSObject calls(&view, &view);
    view.setJavaScriptObject(&calls);
    const auto showColors = [&view] {
        const QColor background = KDrawHelper::getColorFromTheme("CommonThemePalette", "canvas", Qt::white);
        const QColor text = KDrawHelper::getColorFromTheme("CommonThemePalette", "text", Qt::black);
        view.setWindowBackgroundColor(background.red(), background.green(), background.blue());
        // The first script waits until the page has loaded.
        view.executeJavaScript(QString("document.body.style = '--background: %1; --text: %2'")
                                   .arg(background.name(), text.name()));
    };
    showColors();
    QObject::connect(skin, &KSkin::skinChanged, &view, showColors);
    view.createBrowser(QString());
    view.loadString(Page, "https://page.example/");
    (new QVBoxLayout(&window))->addWidget(view.getWebView());

    QTimer clock;
    QObject::connect(&clock, &QTimer::timeout, &calls,
                     [&] { calls.callbackToJS("ticked", QTime::currentTime().toString(), false); });
    clock.start(1000);
    window.resize(500, 200);
    window.show();
    return application.exec();
}

#include "main.moc"
