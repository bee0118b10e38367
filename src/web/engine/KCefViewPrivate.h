#pragma once

#include "web/engine/KCefView.h"
#include "web/engine/KCefViewBrowserClient.h"
#include "web/engine/PageDragging.h"
#include "web/engine/PageFileDialog.h"
#include "web/engine/SignInCookies.h"

// The state of a web view, owned by it, which its browser's client notifies.
class KCefViewPrivate : public QObject
{
    Q_OBJECT

public:
    explicit KCefViewPrivate(KCefView* view);
    ~KCefViewPrivate() override;

    KCefView* widget() const { return q; }
    bool isCreatedByTempWind() const { return m_isCreatedByTempWind; }
    const QString& browserGroupName() const { return m_browserGroupName; }
    const QString& cacheName() const { return m_cacheName; }

    void onBrowserCreated(int browserId);
    void onBrowserClosed();
    void onLoadFinished(bool isMainFrame, qint64 frameId, const QString& url, int httpStatus);
    void onLoadError(bool isMainFrame, qint64 frameId, const QString& url, const QString& text, int code);
    void onPageStays();
    void onRenderProcessTerminated();
    void OnBrowserException(int code);
    void onTitleChange(const QString& title);
    void onFaviconChange(const QIcon& icon);
    void OnPreKeyBoardEvent(int modifiers, int keyCode, int type);
    void OnKeyBoardEvent(int modifiers, int keyCode, int type);
    void onDragEnter(const QStringList& files);
    void onRequestMediaAccessPermission(bool isMainFrame, qint64 frameId, const QString& origin,
                                        uint permissions, int requestId);
    void onBrowserMouseEvent(const PageMouse::Event& event);

    // Opens a file dialog and passes the chosen paths to `callback`. The low byte of `mode` is a
    // PageFileDialogMode. Called by name.
    Q_INVOKABLE void OnFileDialog(int mode, const QString& title, const QString& defaultPath,
                                  const QStringList& acceptFilters, CefViewFileDialogCallBackRefPtr callback,
                                  bool flag);

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    friend class KCefView;

    KCefView* const q;
    const kbase::xo_comptr<KCefViewBrowserClient> m_client;
    SignInCookies m_signInCookies;
    PageDragging m_dragging;
    QString m_browserGroupName;
    QString m_cacheName;
    QString m_url;
    QString m_title;
    QList<QIcon> m_favicons;
    bool m_isCreatedByTempWind = false;
    bool m_hasNoBrowser = false; // since the last browserException()
};
