#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QSharedPointer>
#include <QVariantMap>

class QLibrary;

// Opens the backup centre: the app of that name, or else its earlier add-on, or else the folder with the
// backups. Components that change how backups are made emit its signals. One instance for each process. GUI
// thread only.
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

    // Returns the only instance, or null if there is no application object.
    static KBackupCenterMgr* instance();

    explicit KBackupCenterMgr(QObject* parent);
    ~KBackupCenterMgr() override;

    // Returns whether the app or the add-on is available.
    bool isValid();
    // Returns whether the app is available.
    bool checkBackupCenterV3() const;
    // Opens the backup centre. "entry" in `parameters` says where the user opened it, for reports.
    bool openBackupCenter(PageType page, const QVariantMap& parameters);
    // Opens the app. Returns false if it isn't available.
    bool tryOpenBackupCenterV3(const QVariantMap& parameters);
    // Opens the folder with the backups.
    bool openBackupDir();

    // Returns the page's name, or an empty string if `page` is invalid.
    static QString convertPageType(PageType page);
    // Returns the page with that name, or the first page if `name` is invalid.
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
