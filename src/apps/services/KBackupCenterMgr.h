#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QSharedPointer>
#include <QVariantMap>

class QLibrary;

// Opens the backup centre: the app of that name, else its earlier add-on, else the folder with the copies.
// One a process, in the GUI thread. Whoever changes how copies are made emits its signals.
class CORVANE_EXPORT KBackupCenterMgr : public QObject
{
    Q_OBJECT

public:
    enum PageType {
        Backup_Home = 0,
        Backup_Cloud = 1,
        Backup_Repair = 2,
        Backup_CrashRecover = 3,
        Backup_Management = 4,
        Backup_Setup = 5,
        Backup_OnTopHint = 10
    };
    Q_ENUM(PageType)

    // Null without an application object.
    static KBackupCenterMgr* instance();

    explicit KBackupCenterMgr(QObject* parent);
    ~KBackupCenterMgr() override;

    // Whether there is more than the folder.
    bool isValid();
    bool checkBackupCenterV3() const;
    // The parameters may say in "entry" where the user was.
    bool openBackupCenter(PageType page, const QVariantMap& parameters);
    bool tryOpenBackupCenterV3(const QVariantMap& parameters);
    bool openBackupDir();

    // Pages by the names above. What is no page is empty, or the first one.
    static QString convertPageType(PageType page);
    static PageType convertPageType(const QString& name);

Q_SIGNALS:
    void backupModeChange(int earlierMode, int mode);
    void backupDirChange(const QString& folder);
    void backupSwitchStateChanged(bool isOn);
    void notifyChangeBackupSettings(const QVariantMap& settings);
    void recoverCrashedFiles(const QStringList& files);

private:
    QString getDllPath();
    void loadLibrary();

    using Open = bool (*)(int page, QVariantMap parameters);

    QString m_dllPath;
    QSharedPointer<QLibrary> m_library;
    Open m_open = nullptr;
};
