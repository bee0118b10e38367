#pragma once

#include "platform/Export.h"

#include <QJsonDocument>
#include <QObject>

#include <memory>

// Values that the data collection's servers hold for the programs, by name. For the GUI thread; lives as long
// as the process.
class CORVANE_EXPORT KFirebaseMgr : public QObject
{
    Q_OBJECT
public:
    static KFirebaseMgr* instance();

    // Takes the add-on from the data collection and fetches the values for the first time. False when that
    // can't be, or is done already.
    bool init();
    void unInit();
    bool hasConfigured() const;

    // The flag goes to the add-on as it is.
    void fetchRemoteConfig(bool flag);
    void onFirebaseConfigFetechedCallback(bool isFetched);

    // Empty when there is no such value.
    QString getStringValue(const QString& key) const;
    QJsonDocument getJsonValue(const QString& key) const;

Q_SIGNALS:
    // From the add-on's thread.
    void firebaseConfigFeteched(bool isFetched);

private Q_SLOTS:
    void onFetchRemoteConfig();

private:
    KFirebaseMgr();
    ~KFirebaseMgr() override;

    struct Private;
    std::unique_ptr<Private> d;
};
