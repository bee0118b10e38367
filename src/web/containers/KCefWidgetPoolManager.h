#pragma once

#include "platform/Export.h"
#include "services/telemetry/ReliabilityMonitor.h"
#include "web/containers/KCefCacheWebviewParams.h"

#include <QObject>
#include <QSharedPointer>
#include <QVariantMap>

class QLibrary;

// Web views that are kept ready, since making one takes a while. They come from an add-on, which is loaded by
// the first question and fetched when it isn't here. What the maps say is the add-on's: "widget" is the view.
// GUI thread.
class CORVANE_EXPORT KCefWidgetPoolManager : public QObject
{
    Q_OBJECT

public:
    using SreRecord = corvane::SreRecord;

    // Null once the program quits.
    static KCefWidgetPoolManager* getInstance();
    ~KCefWidgetPoolManager() override;

    // Empty as long as the add-on isn't here.
    QVariantMap gainWidget(const KCefCacheWebviewParams& parameters, const QVariantMap& more = {});
    // Whoever gives a view back for others has taken their connections away.
    void giveBackWidget(const QVariantMap& widget);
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

    using GainWidget = void (*)(const KCefCacheWebviewParams&, const QVariantMap&, QVariantMap*);
    using GiveWidget = void (*)(const QVariantMap&);
    GainWidget m_gainWidget = nullptr;
    GiveWidget m_giveBackWidget = nullptr;
    GiveWidget m_giveUpWidget = nullptr;
    QSharedPointer<QLibrary> m_library;
};
