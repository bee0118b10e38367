#pragma once

#include <QMap>
#include <QMarginsF>
#include <QPoint>
#include <QString>
#include <QStringList>
#include <QUrl>
#include <QVariant>
#include <QVector>

#include <functional>
#include <memory>

// What web views and their hosts tell each other.

enum KxWebViewImplementationType { KxWebView_Cef = 0, KxWebView_CefPlugin = 2, KxWebView_Compatible = 4 };
enum KxWebViewCefCoreType { KxWebViewCore_None = 0, KxWebViewCore_Cef = 1 };
// Whether a page gets the JavaScript core's namespaces.
enum KxWebViewCefJsApiFlag {
    KxWebViewJsApi_None = 0,
    KxWebViewJsApi_Core = 1,
    KxWebViewJsApi_CoreInGroup = 2
};
// What happens to a click on a link of the main frame: the host hears of it, or the page follows it.
enum KxWebViewLinkClickPolicy { KxWebViewLinkClick_Intercept = 0, KxWebViewLinkClick_Follow = 1 };
// Whether the host may add headers to requests.
enum KxWebViewCustomHeaderPolicy { KxWebViewCustomHeader_Off = 0, KxWebViewCustomHeader_On = 1 };
enum KxWebViewFocusPolicy { KxWebViewFocus_Take = 0, KxWebViewFocus_Leave = 1 };
// A new window that a page asks for: the host hears of it, or it opens, or nothing happens.
enum KxWebViewPopupPolicy { KxWebViewPopup_Report = 0, KxWebViewPopup_Open = 1, KxWebViewPopup_Refuse = 2 };
enum KxWebViewStartTrace { KxWebViewTrace_Action = 0, KxWebViewTrace_PluginDownload = 1 };
enum KxWebViewPerfReportRate {
    KxWebViewReport_None = 0,
    KxWebViewReport_Sampled = 1,
    KxWebViewReport_All = 2
};
enum KxWebViewResourceProviderType { KxWebViewProvider_File = 0, KxWebViewProvider_Resource = 1 };
enum WebContainerApiIntegrity { WebContainerApi_Basic = 0, WebContainerApi_Full = 1 };
// How the process that draws a page ended; -1 while it runs.
using KxWebViewRenderProcessAbnormalTermination = int;

// A link that was clicked, or a window that a page asked for.
struct KxWebViewClickedContext
{
    QString url;
    qint64 id = 0; // of the frame
    int disposition = 0;
};

struct KxWebViewFrame
{
    qint64 id = 0;
    QString name;
    QString url;
    bool isMain = false;
};

struct KxWebViewJavaScriptException
{
    QString message;
    QString source;
    int line = 0;
    int column = 0;
};

struct KxWebViewOpenURLContext
{
    QString url;
    int disposition = 0;
    bool isUserGesture = false;
};

struct KxWebViewInterceptBrowserData
{
    QString url;
    QString frameName;
    int disposition = 0;
    bool isUserGesture = false;
};

struct KxWebViewDownloadItem
{
    int id = 0;
    QString url;
    QString originalUrl;
    QString suggestedFileName;
    QString fullPath;
    QString mimeType;
    qint64 totalBytes = 0;
    qint64 receivedBytes = 0;
    bool isInProgress = false;
    bool isComplete = false;
    bool isCanceled = false;
};

// The host's answer to a download that is about to begin. Without an answer nothing is downloaded.
class KxWebViewBeforeDownloadCallback
{
public:
    virtual ~KxWebViewBeforeDownloadCallback() = default;
    // An empty path means the suggested name in the download folder.
    virtual void continueDownload(const QString& path, bool showDialog) = 0;
};

class KxWebViewDownloadItemCallback
{
public:
    virtual ~KxWebViewDownloadItemCallback() = default;
    virtual void cancel() = 0;
    virtual void pause() = 0;
    virtual void resume() = 0;
};

struct KxWebViewDownloadTaskInfo
{
    int id = 0;
    QString url;
    QString path;
    qint64 totalBytes = 0;
    qint64 receivedBytes = 0;
    int state = 0; // 0 running, 1 finished, 2 failed, 3 cancelled
};

struct KxWebViewPrintToPDFSettings
{
    QString headerFooterTitle;
    QString headerFooterUrl;
    int pageWidth = 0; // in micrometres; 0 means A4
    int pageHeight = 0;
    int scaleFactor = 100;
    QMarginsF margins; // in points
    bool isLandscape = false;
    bool printsBackgrounds = true;
    bool printsSelectionOnly = false;
};

// Where in a page a context menu was asked for.
struct KxWebViewContextParams
{
    QPoint position;
    QString linkUrl;
    QString sourceUrl;
    QString pageUrl;
    QString selectionText;
    bool isEditable = false;
};

// The menu that a page is about to show. Entries without text are separators.
struct KxWebViewContextModel
{
    struct Entry
    {
        int command = 0;
        QString text;
        bool isEnabled = true;
    };
    QVector<Entry> entries;

    void clear() { entries.clear(); }
};

// Answers a menu that the host shows itself: the chosen command, or -1.
using KxWebViewContextCallback = std::function<void(int command)>;

struct KxWebViewNotify
{
    int kind = 0;
    QVariantMap values;
};

// Answers the requests of one custom scheme, each by its whole address: with data, or else with a resource of
// the program, or else with a file.
class KxWebViewSchemeHandler
{
public:
    virtual ~KxWebViewSchemeHandler() = default;
    virtual QString getMIMEFromPath(const QString& url) = 0;
    // The buffer comes from the global operator new, and the engine deletes it. Null when there is no data.
    virtual void getDataFromPath(const QString& url, char** data, qint64* size) = 0;
    // The resource, as a qrc: address; empty when there is none.
    virtual QUrl toQrcPath(const QString& url) = 0;
    // Qt 5's engine passes on none but the type.
    virtual QMap<QString, QString> getHeaderMap(const QString& /*url*/, const QString& /*mimeType*/)
    {
        return {};
    }
    // The file.
    virtual QString getResourcePath(const QString& /*url*/) { return {}; }
};

struct KxWebViewScheme
{
    QString name;
    std::shared_ptr<KxWebViewSchemeHandler> handler;
};

// Receives what a provider has for an address, before the provider returns.
class IWebViewResourceProviderCallback
{
public:
    virtual ~IWebViewResourceProviderCallback() = default;
    virtual void finish(const QByteArray& content, const QString& mimeType) = 0;
};
// Makes what a page gets for an address. False when it has nothing; then the server is asked.
using KxWebViewResourceProvider = std::function<bool(std::shared_ptr<IWebViewResourceProviderCallback>)>;

Q_DECLARE_METATYPE(KxWebViewClickedContext)
Q_DECLARE_METATYPE(KxWebViewJavaScriptException)
Q_DECLARE_METATYPE(KxWebViewDownloadItem)
