/*
 * Keeps the latest status values, emits a signal only when they differ, and answers requests for
 * one or all of them.
 */
#include "StatusManager.h"

void StatusManager::setStatus(const QVariantMap& status)
{
    if (status == m_status)
        return;
    m_status = status;
    Q_EMIT statusChanged(status);
}

bool StatusManager::request(const QString& name, const QPointer<QObject>& receiver,
                            const QString& member) const
{
    // An unknown name is refused, so the receiver isn't called.
    if (!receiver || (!name.isEmpty() && !m_status.contains(name)))
        return false;
    const QVariantMap status = name.isEmpty() ? m_status : QVariantMap{{name, m_status[name]}};
    // Queued, so true means that the call was accepted, not that it has run.
    return QMetaObject::invokeMethod(receiver, member.toUtf8(), Qt::QueuedConnection, Q_ARG(bool, true),
                                     Q_ARG(QString, name), Q_ARG(QVariantMap, status));
}

#include "moc_StatusManager.cpp"
