#pragma once

#include "platform/Export.h"
#include "services/telemetry/KDcProbability.h"

#include <QHash>
#include <QMap>
#include <QObject>
#include <QPointer>
#include <QVariant>

#include <memory>

class KCoreApplication;
class QLibrary;

// Sends the process's usage events, which include its start and end. The first event that is to be sent loads
// the add-on that stores and sends them; without it, all functions do nothing. Until the user has agreed to
// the privacy protocol, events identify neither the user nor the machine. Owned by the application object.
// Events can be posted from any thread.
class CORVANE_EXPORT KDcInfoC : public QObject
{
    Q_OBJECT
public:
    using Values = QHash<QString, QString>;
    using InfocCallback = void (*)(const char16_t* first, const char16_t* second, const char16_t* third,
                                   char16_t** answer, unsigned long size);

    // Returns the application object's instance. Returns null before it is created and after it is deleted.
    static KDcInfoC* instance();

    // Loads and starts the add-on if that hasn't been done. Waits if another thread is doing it.
    void ensurePolished();
    bool isPolished() const;
    bool checkLoadLibState() const;
    // Returns the add-on, for callers that need functions which this class doesn't have.
    QPointer<QLibrary> lib() const;

    // Returns the product's distribution channel.
    static QString getMC();
    // Always returns an empty string. Use KDcInfoCDetail instead.
    static QString getHdid();
    // Always returns an empty string. Use KDcInfoCDetail instead.
    static QString getUuid();
    // Always returns an empty string. Use KDcInfoCDetail instead.
    static QString getGuid();
    // Always returns an empty string. Use KDcInfoCDetail instead.
    static QString getPreChannelID();
    static QString getPreinstallUuid();

    // Posts an event. `a` and `b` are passed to the add-on unchanged. If checkDisable is true, nothing is
    // posted while the user has disabled usage reports.
    void postGeneralEvent(const QString& name, const Values& values, uint a = 0, uint b = 0,
                          KDcProbability probability = KDcEveryUser, bool checkDisable = true);
    // Posts an event, unless the user has disabled usage reports or an automated test controls the program.
    void postGeneralEvent(const QString& name, const QMap<QString, QString>& values, uint a = 0, uint b = 0,
                          KDcProbability probability = KDcEveryUser);
    // Posts an event and returns the add-on's result, or 0 if nothing was posted.
    int postGeneralEventByAppToken(const QString& name, const Values& values, const QString& token,
                                   uint a = 0, uint b = 0, KDcProbability probability = KDcEveryUser,
                                   bool checkDisable = true);
    void postGeneralEventIgnoreWhiteList(const QString& name, const Values& values, uint a = 0, uint b = 0,
                                         KDcProbability probability = KDcEveryUser, bool checkDisable = true);
    void postCountEvent(const QString& name, uint a, uint b, uint c);
    void postAppStartEvent(int a, int b, const Values& values);
    // Reports for how long the program has run.
    void postAppEndEvent(uint a, int b);
    // Does nothing. Exists for older programs.
    void postCountEventEx(const QString& name, const QMap<QString, QString>& values, uint a, uint b, uint c);
    // Does nothing. Exists for older programs.
    void postPreinstallInfo();

    bool checkABTestTagExist(const QString& tag);
    // Sets the callback. Only the first call has an effect.
    bool setInfocCallback(InfocCallback callback);
    static bool canSendByCurUser(KDcProbability probability, bool checkDisable);

Q_SIGNALS:
    // Emitted on the thread that loads the add-on.
    void addOnLoaded(const QString& name);

private Q_SLOTS:
    void onUpdateUserID();
    void onUpdateKdcDomains();
    void onTryUpdateDllPathInfoToReg();
    void onDcQuit();
    void onInitKdcConnection();
    void postEventMethod(const QString& name, const QMap<QString, QVariant>& values);
    void postGeneralEventMethod(const QString& name, const QMap<QString, QVariant>& values, uint a = 0,
                                uint b = 0, int probability = 1);

private:
    friend class KCoreApplication;
    explicit KDcInfoC(QObject* parent);
    ~KDcInfoC() override;

    // Makes the add-on store its pending events, and posts no more. Thread-safe.
    void stop();
    void loadLibrary();
    void polish();
    void startCollecting();
    void onSwitched();
    void onPrivacyChanged(bool isAccepted);
    void updateKdcDomains();
    void updateCustomHeaders();

    struct Private;
    std::unique_ptr<Private> d;
};
