#pragma once

#include "platform/SettingsWatcher.h"

#include <QPointer>
#include <QVariantMap>

class QWidget;

// What people see of the assistant's entries and may do, as the settings of add-ons have it under
// "kcopilotentrylite": enabled, access, betaTest; entries/<id>: whether that one is shown; functions/<key>:
// the plug-in that does it; brand/...: how the assistant calls itself. Callers find all this by name; who
// changes a setting changes it at once.
class EntryLite : public QObject
{
    Q_OBJECT
    Q_PROPERTY(bool isEntryEnabled READ isEntryEnabled)

public:
    EntryLite();
    ~EntryLite() override;

    bool isEntryEnabled() const;

    Q_INVOKABLE QVariantMap queryFunctionInfo(const QString& functionKey) const;
    Q_INVOKABLE void triggerCopilot(QWidget* mainWindow, const QString& entryId,
                                    const QVariantMap& runParameters);

    // The receiver's slot is told later, too.
    Q_INVOKABLE bool checkAIAccess(const QVariantMap& parameters, QObject* receiver, const QString& slot);
    Q_INVOKABLE bool handleUserAitrigger(const QVariantMap& parameters, QObject* receiver,
                                         const QString& slot);

    Q_INVOKABLE QVariantMap getAIBrandCfgMap() const;
    Q_INVOKABLE bool getBetaTestStatus() const;
    Q_INVOKABLE bool getEntryVisible(const QString& entryId);
    Q_INVOKABLE QString getPrivilegeAdCode(const QString& source, const QString& privilegeType) const;

    // They answer a request's id at once, and the receiver's slot later.
    Q_INVOKABLE QString queryIsAcceptedProtocol(const QString& protocol, QObject* receiver,
                                                const QString& slot);
    Q_INVOKABLE QString queryUserCertification(QObject* receiver, const QString& slot);
    Q_INVOKABLE QString showProtocolWidget(QWidget* parent, const QString& source, QObject* receiver,
                                           const QString& slot, bool allowSetParent);

Q_SIGNALS:
    void sigEntryVisibleChanged(const QString& entryId, bool isVisible);
    void sigBetaTestStatusChanged(bool isBetaTest);
    void sigAiBrandCfgMapChanged(const QVariantMap& configuration);

private:
    bool isVisible(const QString& entryId) const;
    bool mayUseAssistant() const;
    QString answerQuery(const QString& protocol, QObject* receiver, const QString& slot);
    void announceChanges();

    platform::SettingsWatcher m_watcher;
    QMap<QString, bool> m_entries; // those that were asked for, as their askers know them
    bool m_isBetaTest;
    QVariantMap m_brand;
    QPointer<QWidget> m_protocolWidget;
    QList<std::pair<QPointer<QObject>, QByteArray>> m_protocolReceivers; // with the slots that get its answer
};
