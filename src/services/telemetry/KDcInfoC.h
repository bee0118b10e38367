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

// The process's way to the data collection: usage events, the application's start and end. The add-on that
// keeps and sends them is loaded by the first event that anybody wants; without it every call does nothing.
// Until the user has agreed to the privacy protocol, nothing tells one user or machine from another. Made and
// owned by the application object; events may be posted from any thread.
class CORVANE_EXPORT KDcInfoC : public QObject
{
    Q_OBJECT
public:
    using Values = QHash<QString, QString>;
    using InfocCallback = void (*)(const char16_t* first, const char16_t* second, const char16_t* third,
                                   char16_t** answer, unsigned long size);

    // Null before the application object has made it and after its end.
    static KDcInfoC* instance();

    // Loads and starts the add-on, once a process; later callers wait until that is done.
    void ensurePolished();
    bool isPolished() const;
    bool checkLoadLibState() const;
    // The add-on, for those who know more of its functions.
    QPointer<QLibrary> lib() const;

    // The way in which the product was given out.
    static QString getMC();
    // Always empty: KDcInfoCDetail has the identifiers.
    static QString getHdid();
    static QString getUuid();
    static QString getGuid();
    static QString getPreChannelID();
    static QString getPreinstallUuid();

    // The numbers a, b and c go to the add-on as they are. With checkDisable nothing is posted while the user
    // has switched the collection off.
    void postGeneralEvent(const QString& name, const Values& values, uint a = 0, uint b = 0,
                          KDcProbability probability = KDcEveryUser, bool checkDisable = true);
    // Posts neither while the collection is off nor from programs that automated tests drive.
    void postGeneralEvent(const QString& name, const QMap<QString, QString>& values, uint a = 0, uint b = 0,
                          KDcProbability probability = KDcEveryUser);
    // Answers what the add-on answers; 0 when nothing was posted.
    int postGeneralEventByAppToken(const QString& name, const Values& values, const QString& token,
                                   uint a = 0, uint b = 0, KDcProbability probability = KDcEveryUser,
                                   bool checkDisable = true);
    void postGeneralEventIgnoreWhiteList(const QString& name, const Values& values, uint a = 0, uint b = 0,
                                         KDcProbability probability = KDcEveryUser, bool checkDisable = true);
    void postCountEvent(const QString& name, uint a, uint b, uint c);
    void postAppStartEvent(int a, int b, const Values& values);
    // Tells how long the program has run.
    void postAppEndEvent(uint a, int b);
    // Both are there for older programs and do nothing.
    void postCountEventEx(const QString& name, const QMap<QString, QString>& values, uint a, uint b, uint c);
    void postPreinstallInfo();

    bool checkABTestTagExist(const QString& tag);
    // The first call counts, whatever later ones pass.
    bool setInfocCallback(InfocCallback callback);
    static bool canSendByCurUser(KDcProbability probability, bool checkDisable);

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

    // Has the add-on write down what it holds, and posts nothing more. Thread-safe.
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
