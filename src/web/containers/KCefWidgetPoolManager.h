#pragma once

#include "platform/Export.h"
#include "services/telemetry/ReliabilityMonitor.h"
#include "web/containers/KCefCacheWebviewParams.h"

#include <QObject>
#include <QSharedPointer>
#include <QVariantMap>

class QLibrary;

// Lends web views that an add-on has created in advance, because creating one takes time. The first call
// loads the add-on and, if necessary, downloads it. The add-on defines the maps, in which "widget" is the
// view. GUI thread only.
class CORVANE_EXPORT KCefWidgetPoolManager : public QObject
{
    Q_OBJECT

public:
    using SreRecord = corvane::SreRecord;

    // Returns the manager, or null if the program is quitting.
    static KCefWidgetPoolManager* getInstance();
    ~KCefWidgetPoolManager() override;

    // Returns a view for the page, or an empty map if the add-on isn't available.
    QVariantMap gainWidget(const KCefCacheWebviewParams& parameters, const QVariantMap& more = {});
    // Returns a view to the pool for later use. The caller must disconnect its signals first.
    void giveBackWidget(const QVariantMap& widget);
    // Deletes a view that can't be used again.
    void giveUpWidget(const QVariantMap& widget);

    static void postSreMonitor(const SreRecord& record);

public Q_SLOTS:
    void onPluginLoadFailed();
    void onPluginLoadSuccessed();
    void onAppAboutToQuit();

protected:
    bool tryInit();
    bool loadLib(const QString& folder, QString& errorDescription, QString& errorCode);

private:
    KCefWidgetPoolManager();
    void report(const QString& event, const char* function, const QString& code, const QString& description,
                const QString& message);

    decltype(&GainWidget) m_gainWidget = nullptr;
    decltype(&GiveBackWidget) m_giveBackWidget = nullptr;
    decltype(&GiveUpWidget) m_giveUpWidget = nullptr;
    QSharedPointer<QLibrary> m_library;
};
