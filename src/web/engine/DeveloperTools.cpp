#include "web/engine/DeveloperTools.h"

#include "platform/krt/kcc.h"
#include "platform/krt/kcmc.h"
#include "services/domains/ServiceDomains.h"
#include "web/engine/JavaScriptText.h"
#include "web/engine/host/IJSApiCefBrowser.h"

// Returns the script that loads the developers' console, or an empty string if the configuration doesn't
// enable it.
static const QString& developerScript()
{
    static const QString script = [] {
        const bool isOn = krt::kcc::value(krt::kcc::pluginPerfix() + "cef/enableDevMode").toBool();
        const QString server =
            isOn ? corvane::domainUrl(krt::kcmc::value("WebViews", "DeveloperToolsService")) : QString();
        if (server.isEmpty())
            return QString();
        return "const script = document.createElement('script');script.setAttribute('src', " +
               corvane::javaScriptLiteral(server + "/dev-tools/vconsole-cookies.min.js") +
               ");script.setAttribute('crossorigin', 'anonymous');document.body.appendChild(script);";
    }();
    return script;
}

void addDeveloperTools(IJSApiCefFrame& frame)
{
    if (!developerScript().isEmpty())
        frame.ExecuteJavaScript(developerScript(), frame.GetURL(), 0);
}
