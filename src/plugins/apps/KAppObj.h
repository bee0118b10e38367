#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

class KAppContext;

namespace AppMgr {

// The names of an app's icons, one for each place where it is shown; for KAppMgr::getIcon().
struct AppInfo
{
    QString appCenterIcon;
    QString appStarIcon;
    QString quickAccessIcon;
    QString defaultIcon;
    QString appMarketIcon;
};

} // namespace AppMgr

// One app of the catalogue. The app manager's add-on implements and keeps it.
class CORVANE_EXPORT KAppObj : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    // Fetches the app if need be and makes it ready. With force, it is fetched although a server asks to wait
    // with downloads; with localOnly it isn't fetched at all. The outcome comes by signal, also from within
    // this call.
    virtual void load(bool force, bool localOnly) = 0;
    // False when nothing was loading.
    virtual bool cancelLoad() = 0;
    virtual bool isLoaded() = 0;
    virtual bool isLoading() = 0;
    // Whether its files are on this machine, which isExist() tells too.
    virtual bool isDownloaded() = 0;
    virtual bool isExist() = 0;
    // Whether the catalogue still has it and it can be had.
    virtual bool isValid() = 0;
    virtual QString appId() const = 0;
    // What the catalogue says of it: "name", "description", "version", "entryDll", "entryPoint" and others.
    virtual QVariant getProp(const char* name, const QVariant& defaultValue) const = 0;
    // Any file of the app, in the folder that has all of them; empty until it is there.
    virtual QString appFilePath() const = 0;
    virtual const AppMgr::AppInfo& appInfo() const = 0;
    virtual bool run(const KAppContext& context) = 0;

Q_SIGNALS:
    void loadSuccess();
    void loadFailed();
    void loadCanceled();
    // From 0 to 1.
    void loadProgress(double part);
    // Its files are here and are being made ready.
    void downloaded();
};
