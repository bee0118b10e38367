#include "PageWindow.h"

#include "ui/draw/Scaling.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/containers/KxWebViewContainer.h"

#include <QApplication>
#include <QJsonDocument>
#include <QJsonObject>
#include <QVBoxLayout>

namespace {

// Lets pages call this program. Pages begin when they can do so.
class AskedProgram : public KxWebViewAsynJSObject
{
    Q_OBJECT

public:
    using KxWebViewAsynJSObject::KxWebViewAsynJSObject;

    Q_SLOT void cefInitialize(const QString&)
    {
        webViewContainer()->executeJavaScript("window.begin && begin()");
    }
};

} // namespace

QString browserPage(const QStringList& arguments)
{
    const QString page = "plugin://pageBrowser?";
    for (const QString& argument : arguments) {
        if (!argument.startsWith(page, Qt::CaseInsensitive))
            continue;
        const QByteArray rest = argument.mid(page.size()).toUtf8();
        constexpr char FullUrl[] = "fullUrl=";
        if (rest.startsWith(FullUrl))
            return QString::fromUtf8(QByteArray::fromHex(rest.mid(int(qstrlen(FullUrl)))));
        // The text can contain the address alone or with other values.
        const QByteArray text = QByteArray::fromBase64(rest);
        const QJsonDocument description = QJsonDocument::fromJson(text);
        return description.isObject() ? description["url"].toString() : QString::fromUtf8(text);
    }
    return {};
}

int showBrowserPage(const QString& url)
{
    QWidget window;
    window.resize(Scaling::dpiScaledSize(800, 640));
    auto* const view =
        new KxWebViewContainer(&window, KxWebView_Cef, "suite", KxWebViewJsApi_None, "quillimg");
    view->setJavaScriptObject(new AskedProgram(view, view));
    auto* const layout = new QVBoxLayout(&window);
    layout->setContentsMargins(0, 0, 0, 0);
    if (QWidget* const page = view->getWebView())
        layout->addWidget(page);
    QObject::connect(view, &KxWebViewContainer::titleChanged, &window, &QWidget::setWindowTitle);
    view->createBrowser(url);
    window.show();
    return QApplication::exec();
}

#include "PageWindow.moc"
