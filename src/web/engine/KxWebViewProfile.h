#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

// When a web view's browser was created and its first page was there. Owned by the web view. The first page
// that loads successfully ends the recording.
class CORVANE_EXPORT KxWebViewProfile : public QObject
{
    Q_OBJECT

public:
    // Hears of browser and page from the parent's signals browserCreated() and loadFinished(bool).
    explicit KxWebViewProfile(QObject* parent = nullptr);

    void onCreateBrowser();
    void onLoadUrl();
    // Milliseconds since 1970 that the host knows: of the user's action, and of the end of a plug-in's
    // download.
    void setActionStamp(qint64 time);
    void setPluginDownloadFinishStamp(qint64 time);

    // "c_cb_ts", "c_cbf_ts", "c_l_ts", "c_lf_ts", "c_action_ts", "c_pdf_ts": moments, 0 until they come;
    // "c_cb" and "c_l": how long browser and page took.
    QVariantMap getProfileInfo() const;

private:
    Q_SLOT void onCreateBrowserFinished();
    Q_SLOT void onLoadUrlFinished(bool ok);

    bool m_isFrozen = false;
    qint64 m_createStart = 0;
    qint64 m_createFinished = 0;
    qint64 m_loadStart = 0;
    qint64 m_loadFinished = 0;
    qint64 m_action = 0;
    qint64 m_pluginDownloadFinished = 0;
};
