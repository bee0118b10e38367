#pragma once

#include "desktop/KOnlineFileInfoStruct.h"
#include "platform/Export.h"

#include <QObject>
#include <QSharedPointer>

class QLibrary;

// The types of files that are opened online, by suffix: their icons, the programs that open them, and their
// menu items. An add-on provides the list. Without it, and for unknown suffixes, functions return empty
// values or false, except that IsNeedShowFileSuffix() returns true. Owned by the application object. GUI
// thread only.
class CORVANE_EXPORT KOnlineFileConfigMgr : public QObject
{
    Q_OBJECT

public:
    explicit KOnlineFileConfigMgr(QObject* parent);
    ~KOnlineFileConfigMgr() override;

    // Returns whether the add-on is available. Tries to load it with each call until it is.
    bool LoadDll();
    void InitResource();

    virtual QMap<QString, KOnlineFileInfoStruct> getOnlineFileInfo();
    virtual QIcon GetFileIconFromMap(const QString& suffix);
    virtual QIcon GetFileSvgIconFromMap(const QString& suffix);
    virtual QIcon GetFileSvg24IconFromMap(const QString& suffix);
    virtual QString GetIcoPathFromMap(const QString& suffix);
    virtual QString GetSvgIconNameFromMap(const QString& suffix);
    virtual QString GetSvgIconPathFromMap(const QString& suffix);
    virtual QString GetSvgThumbIconNameFromMap(const QString& suffix);
    virtual QString GetFileAppTypeFromMap(const QString& suffix);
    virtual bool IsOnlineFileType(const QString& suffix);
    virtual bool IsSupportConfig(const QString& suffix);
    virtual bool IsSupportOpenFile(const QString& suffix);
    virtual bool IsFullUrl(const QString& suffix);
    virtual bool IsSupportHistoryVersionPreview(const QString& suffix);
    virtual bool IsSupportHistoryVersionSaveas(const QString& suffix);
    virtual QString GetFileOpenUrlFromMap(const QString& suffix);
    virtual QString GetFileOpenCmdFromMap(const QString& suffix);
    virtual QString GetFileOpenWidgetType(const QString& suffix);
    virtual bool IsNeedShowFileSuffix(const QString& suffix);
    virtual bool IsAllowShare(const QString& suffix);
    virtual bool IsAllowCopy(const QString& suffix);
    virtual bool IsAllowCut(const QString& suffix);
    virtual bool IsAllowCooperateEdit(const QString& suffix);
    virtual bool IsShowDuplicateMenu(const QString& suffix);
    virtual bool IsShowTransferMenu(const QString& suffix);
    virtual bool IsShowSendShareFolderMenu(const QString& suffix);
    virtual bool IsShowHistoryVersionMenu(const QString& suffix);
    virtual bool hasSuffixType(const QString& suffix);

private:
    // Returns the information about a file type. Returns null if the add-on isn't available or the suffix is
    // unknown.
    KOnlineFileInfoStruct* find(const QString& suffix);
    template<typename Value>
    Value valueOf(const QString& suffix, Value KOnlineFileInfoStruct::*member, Value fallback = {});

    QMap<QString, KOnlineFileInfoStruct> m_table;
    QString m_folder;
    QSharedPointer<QLibrary> m_library;
};
