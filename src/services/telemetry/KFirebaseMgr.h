#pragma once

#include "platform/Export.h"

#include <QJsonDocument>
#include <QObject>

#include <memory>

// Values that the servers for usage reports provide to programs, by name. Exists until the process ends. GUI
// thread only.
class CORVANE_EXPORT KFirebaseMgr : public QObject
{
    Q_OBJECT
public:
    static KFirebaseMgr* instance();

    // Gets the add-on from KDcInfoC and fetches the values for the first time. Returns false if that isn't
    // possible or has already been done.
    bool init();
    void unInit();
    bool hasConfigured() const;

    // Fetches the values again. `flag` is passed to the add-on unchanged.
    void fetchRemoteConfig(bool flag);
    void onFirebaseConfigFetechedCallback(bool isFetched);

    // Returns the value, or an empty string if there is none.
    QString getStringValue(const QString& key) const;
    QJsonDocument getJsonValue(const QString& key) const;

Q_SIGNALS:
    // Emitted on the add-on's thread.
    void firebaseConfigFeteched(bool isFetched);

private Q_SLOTS:
    void onFetchRemoteConfig();

private:
    KFirebaseMgr();
    ~KFirebaseMgr() override;

    struct Private;
    std::unique_ptr<Private> d;
};
