#pragma once

#include "support/HostTest.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/PageTurns.h"
#include "web/containers/KxWebViewContainer.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace support {

const QString OwnPage = "mavapp://page";
const QString ForeignPage = "https://site.example/page";

// A page without a browser engine, which records the calls of its functions.
class StandInPage : public KxWebViewContainer
{
public:
    explicit StandInPage(const QString& address = OwnPage)
        : KxWebViewContainer(nullptr, KxWebViewImplementationType(3), "test", KxWebViewJsApi_None, "")
        , address(address)
    {}
    void executeJavaScript(const QString& script) override
    {
        const int bracket = script.indexOf('(');
        const QString list = '[' + script.mid(bracket + 1, script.lastIndexOf(')') - bracket - 1) + ']';
        calls << std::pair(script.left(bracket), QJsonDocument::fromJson(list.toUtf8())[0].toString());
    }
    QUrl getMainFrameLoadedUrl() override { return address; }

    void send(const QString& method, const QJsonObject& parameters = {}, const QString& callback = "got")
    {
        const QJsonObject request{{"method", method}, {"params", parameters}, {"callback", callback}};
        object->jsAsynCall(QString::fromUtf8(QJsonDocument(request).toJson()));
        QCoreApplication::sendPostedEvents();
        // On a slow machine, the calls of other sites' pages can have to pause.
        while (corvane::PageTurns::instance()->isPausing())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
    // Returns the call's result if it is available immediately. Constant, so that reading a missing key
    // returns null.
    const QJsonObject ask(const QString& method, const QJsonObject& parameters = {})
    {
        calls.clear();
        send(method, parameters);
        return answer();
    }
    // Parses a result. Results that arrive after the call are in Base64.
    static QJsonObject parsed(const QString& text)
    {
        const QByteArray bytes = text.toUtf8();
        return QJsonDocument::fromJson(text.startsWith('{') ? bytes : QByteArray::fromBase64(bytes)).object();
    }
    // Returns the arguments of the function's last call.
    const QJsonObject answer(const QString& function = "got") const
    {
        for (auto call = calls.rbegin(); call != calls.rend(); ++call) {
            if (call->first == function)
                return parsed(call->second);
        }
        return {};
    }
    QStringList texts(const QString& function) const
    {
        QStringList all;
        for (const auto& [name, text] : calls) {
            if (name == function)
                all << text;
        }
        return all;
    }

    QUrl address;
    QList<std::pair<QString, QString>> calls;
    KxWebViewAsynJSObject* const object = new KxWebViewAsynJSObject(this, this);
};

class PageTest : public HostTest
{
protected:
    StandInPage own;
    StandInPage foreign{ForeignPage};
};

} // namespace support
