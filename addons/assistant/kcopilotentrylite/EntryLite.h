#pragma once

#include "platform/SettingsWatcher.h"

#include <QPointer>
#include <QVariantMap>

class QWidget;

// The assistant's entries, and what the user may do with them, from the add-on settings under
// "kcopilotentrylite": "enabled", "access", "betaTest"; "entries/<ID>", which shows or hides an entry;
// "functions/<key>", the plug-in that implements a function; "brand/…", the assistant's name and look.
// Changed settings take effect immediately. Callers use the functions by name.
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

    // Returns whether the user may use the assistant. Also calls the receiver's slot with the result later.
    Q_INVOKABLE bool checkAIAccess(const QVariantMap& parameters, QObject* receiver, const QString& slot);
    // Returns the same as checkAIAccess(), and also calls the receiver's slot later.
    Q_INVOKABLE bool handleUserAitrigger(const QVariantMap& parameters, QObject* receiver,
                                         const QString& slot);

    Q_INVOKABLE QVariantMap getAIBrandCfgMap() const;
    Q_INVOKABLE bool getBetaTestStatus() const;
    Q_INVOKABLE bool getEntryVisible(const QString& entryId);
    Q_INVOKABLE QString getPrivilegeAdCode(const QString& source, const QString& privilegeType) const;

    // Returns a request ID. Calls the receiver's slot later with whether the user has accepted the protocol.
    Q_INVOKABLE QString queryIsAcceptedProtocol(const QString& protocol, QObject* receiver,
                                                const QString& slot);
    // Returns a request ID. Calls the receiver's slot later with whether the user is verified.
    Q_INVOKABLE QString queryUserCertification(QObject* receiver, const QString& slot);
    // Asks the user to accept the protocol and returns a request ID. Calls the receiver's slot with the
    // answer.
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
    QMap<QString, bool> m_entries; // the last reported visibility, keyed by entry ID
    bool m_isBetaTest;
    QVariantMap m_brand;
    QPointer<QWidget> m_protocolWidget;
    QList<std::pair<QPointer<QObject>, QByteArray>> m_protocolReceivers; // receivers and their slots
};
