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

// Types that web views and their hosts pass to each other.

enum KxWebViewImplementationType { KxWebView_Cef = 0, KxWebView_CefPlugin = 2, KxWebView_Compatible = 4 };
enum KxWebViewCefCoreType { KxWebViewCore_None = 0, KxWebViewCore_Cef = 1 };
// Whether pages get the JavaScript core's namespaces.
enum KxWebViewCefJsApiFlag {
    KxWebViewJsApi_None = 0,
    KxWebViewJsApi_Core = 1,
    KxWebViewJsApi_CoreInGroup = 2
};
// Sets what happens if the user clicks a link in the main frame: the host is notified, or the page follows
// the link.
enum KxWebViewLinkClickPolicy { KxWebViewLinkClick_Intercept = 0, KxWebViewLinkClick_Follow = 1 };
// Whether the host may add headers to requests.
enum KxWebViewCustomHeaderPolicy { KxWebViewCustomHeader_Off = 0, KxWebViewCustomHeader_On = 1 };
enum KxWebViewFocusPolicy { KxWebViewFocus_Take = 0, KxWebViewFocus_Leave = 1 };
// The result if a page opens a window: the host is notified, the window opens, or nothing happens.
enum KxWebViewPopupPolicy { KxWebViewPopup_Report = 0, KxWebViewPopup_Open = 1, KxWebViewPopup_Refuse = 2 };
enum KxWebViewStartTrace { KxWebViewTrace_Action = 0, KxWebViewTrace_PluginDownload = 1 };
enum KxWebViewPerfReportRate {
    KxWebViewReport_None = 0,
    KxWebViewReport_Sampled = 1,
    KxWebViewReport_All = 2
};
enum KxWebViewResourceProviderType { KxWebViewProvider_File = 0, KxWebViewProvider_Resource = 1 };
enum WebContainerApiIntegrity { WebContainerApi_Basic = 0, WebContainerApi_Full = 1 };
// The engine's status of a page's process that has ended, or -1 while it runs.
using KxWebViewRenderProcessAbnormalTermination = int;

// A link that the user has clicked, or a window that a page wants to open.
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

// A link that the user opens in a new tab.
struct KxWebViewOpenURLContext
{
    QString url;
    int disposition = 0;
    bool isUserGesture = false;
};

// A window that a page wants to open. The host can prevent it before the popup policy applies.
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

// Lets the host answer a download that is about to start. Without an answer nothing is downloaded.
class KxWebViewBeforeDownloadCallback
{
public:
    virtual ~KxWebViewBeforeDownloadCallback() = default;
    // Saves the download to `path` and replaces an existing file. If `path` is empty, it gets a free name in
    // the download folder.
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

// The settings for printing a page to a PDF. The browser engine can't print a header or footer, another scale
// or only the selection, so it ignores these members. There are no margins unless they are set.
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

// The place in a page that a context menu was requested for.
struct KxWebViewContextParams
{
    QPoint position;
    QString linkUrl;
    QString sourceUrl;
    QString pageUrl;
    QString selectionText;
    bool isEditable = false;
};

// The context menu that is about to be shown. Entries without text are separators.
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

// Called by a host that shows the menu itself, with the chosen command, or with -1 if none was chosen.
using KxWebViewContextCallback = std::function<void(int command)>;

struct KxWebViewNotify
{
    int kind = 0;
    QVariantMap values;
};

// Serves the requests for one custom scheme. The functions get the whole URL and are tried in this order:
// getDataFromPath(), toQrcPath(), getResourcePath().
class KxWebViewSchemeHandler
{
public:
    virtual ~KxWebViewSchemeHandler() = default;
    virtual QString getMIMEFromPath(const QString& url) = 0;
    // Sets `data` to a buffer that was allocated with the global operator new, which the engine deletes, or
    // to null if there is no data.
    virtual void getDataFromPath(const QString& url, char** data, qint64* size) = 0;
    // Returns the qrc: URL of a resource of the program, or an empty URL if it isn't one.
    virtual QUrl toQrcPath(const QString& url) = 0;
    // Returns the headers of the reply. The engine passes on only the content type.
    virtual QMap<QString, QString> getHeaderMap(const QString& /*url*/, const QString& /*mimeType*/)
    {
        return {};
    }
    // Returns the path of a file, or an empty string if there is none.
    virtual QString getResourcePath(const QString& /*url*/) { return {}; }
};

struct KxWebViewScheme
{
    QString name;
    std::shared_ptr<KxWebViewSchemeHandler> handler;
};

// Receives the content for a URL. A provider calls finish() before it returns.
class IWebViewResourceProviderCallback
{
public:
    virtual ~IWebViewResourceProviderCallback() = default;
    virtual void finish(const QByteArray& content, const QString& mimeType) = 0;
};
// Provides the content for a URL. Returns false if it has none; then the server is asked.
using KxWebViewResourceProvider = std::function<bool(std::shared_ptr<IWebViewResourceProviderCallback>)>;

Q_DECLARE_METATYPE(KxWebViewClickedContext)
Q_DECLARE_METATYPE(KxWebViewJavaScriptException)
Q_DECLARE_METATYPE(KxWebViewDownloadItem)
