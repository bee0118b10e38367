#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

// Records when a web view's browser was created and when its first page had loaded. Recording ends when a
// page has loaded successfully. Owned by the web view.
class CORVANE_EXPORT KxWebViewProfile : public QObject
{
    Q_OBJECT

public:
    // Creates a recorder for `parent`, which must have the signals browserCreated() and loadFinished(bool).
    explicit KxWebViewProfile(QObject* parent = nullptr);

    void onCreateBrowser();
    void onLoadUrl();
    // Sets the time of the user's action that has opened the page, in milliseconds since 1970.
    void setActionStamp(qint64 time);
    // Sets the time when the plug-in's download had finished, in milliseconds since 1970.
    void setPluginDownloadFinishStamp(qint64 time);

    // Returns the recorded values. "c_cb_ts", "c_cbf_ts", "c_l_ts", "c_lf_ts", "c_action_ts" and "c_pdf_ts"
    // are times, or 0 if they aren't known yet. "c_cb" and "c_l" are how long the browser and the page took.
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
