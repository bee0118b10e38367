/*
 * Records when a browser's creation and first load start and end. The starts come from direct
 * calls and the ends from the parent's signals. A load counts only once the browser's creation has
 * finished, and the first successful load freezes all values, so later calls change nothing.
 */
#include "web/engine/KxWebViewProfile.h"

#include <QDateTime>

namespace {

// Returns how long it took. If the start isn't known, returns end; if the clock was set back, returns 0.
qint64 duration(qint64 start, qint64 end)
{
    // For example, 1000 and 1250 give 250, 0 and 1250 give 1250, and 1250 and 1000 give 0. While
    // end is still 0, the result is 0 too.
    return qBound<qint64>(0, end - start, end);
}

} // namespace

KxWebViewProfile::KxWebViewProfile(QObject* parent)
    : QObject(parent)
{
    if (parent) {
        // A direct connection runs the slot during the signal, so the time isn't delayed by
        // waiting events.
        connect(parent, SIGNAL(browserCreated()), this, SLOT(onCreateBrowserFinished()),
                Qt::DirectConnection);
        connect(parent, SIGNAL(loadFinished(bool)), this, SLOT(onLoadUrlFinished(bool)),
                Qt::DirectConnection);
    }
}

void KxWebViewProfile::onCreateBrowser()
{
    if (!m_isFrozen)
        m_createStart = QDateTime::currentMSecsSinceEpoch();
}

void KxWebViewProfile::onCreateBrowserFinished()
{
    if (!m_isFrozen && m_createStart)
        m_createFinished = QDateTime::currentMSecsSinceEpoch();
}

void KxWebViewProfile::onLoadUrl()
{
    if (!m_isFrozen && m_createFinished)
        m_loadStart = QDateTime::currentMSecsSinceEpoch();
}

void KxWebViewProfile::onLoadUrlFinished(bool ok)
{
    // A failed load keeps its start and freezes nothing, so a new attempt can still be recorded.
    if (m_isFrozen || !ok || !m_loadStart)
        return;
    m_loadFinished = QDateTime::currentMSecsSinceEpoch();
    m_isFrozen = true;
}

void KxWebViewProfile::setActionStamp(qint64 time)
{
    if (!m_isFrozen)
        m_action = time;
}

void KxWebViewProfile::setPluginDownloadFinishStamp(qint64 time)
{
    if (!m_isFrozen)
        m_pluginDownloadFinished = time;
}

QVariantMap KxWebViewProfile::getProfileInfo() const
{
    return {
        {"c_cb_ts", m_createStart},
        {"c_cbf_ts", m_createFinished},
        {"c_l_ts", m_loadStart},
        {"c_lf_ts", m_loadFinished},
        {"c_cb", duration(m_createStart, m_createFinished)},
        {"c_l", duration(m_loadStart, m_loadFinished)},
        {"c_action_ts", m_action},
        {"c_pdf_ts", m_pluginDownloadFinished},
    };
}

#include "moc_KxWebViewProfile.cpp"
