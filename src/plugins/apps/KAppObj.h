#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QVariant>

class KAppContext;

namespace AppMgr {

// The names of an app's icons, one for each place that shows the app. Pass them to KAppMgr::getIcon().
struct AppInfo
{
    QString appCenterIcon;
    QString appStarIcon;
    QString quickAccessIcon;
    QString defaultIcon;
    QString appMarketIcon;
};

} // namespace AppMgr

// One app of the catalogue. Implemented and owned by the app manager's add-on.
class CORVANE_EXPORT KAppObj : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    // Downloads the app if necessary and prepares it. With `force`, downloads it even if a server asks to
    // postpone downloads; with localOnly, never downloads it. Emits loadSuccess(), loadFailed() or
    // loadCanceled(), possibly before the call returns.
    virtual void load(bool force, bool localOnly) = 0;
    // Cancels the load. Returns false if the app wasn't being loaded.
    virtual bool cancelLoad() = 0;
    virtual bool isLoaded() = 0;
    virtual bool isLoading() = 0;
    // Returns whether the app's files are on this machine, like isExist().
    virtual bool isDownloaded() = 0;
    // Returns whether the app's files are on this machine, like isDownloaded().
    virtual bool isExist() = 0;
    // Returns whether the app is still in the catalogue and can be used.
    virtual bool isValid() = 0;
    virtual QString appId() const = 0;
    // Returns one of the app's properties in the catalogue, such as "name", "description", "version",
    // "entryDll" or "entryPoint".
    virtual QVariant getProp(const char* name, const QVariant& defaultValue) const = 0;
    // Returns the path of one of the app's files, which are all in one folder, or an empty string if the app
    // isn't on this machine.
    virtual QString appFilePath() const = 0;
    virtual const AppMgr::AppInfo& appInfo() const = 0;
    // Opens the app in a window and loads it if necessary. Returns false if the app can't be opened.
    virtual bool run(const KAppContext& context) = 0;

Q_SIGNALS:
    void loadSuccess();
    void loadFailed();
    void loadCanceled();
    // Emitted while the app is being loaded. `part` is from 0 to 1.
    void loadProgress(double part);
    // Emitted when the app's files have been downloaded. The app still has to be prepared.
    void downloaded();
};
