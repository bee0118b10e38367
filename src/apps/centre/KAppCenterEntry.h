#pragma once

#include "plugins/apps/KAppObj.h"

#include <QPointer>
#include <QVariantMap>

// One way into an app that the catalogue shows, such as a tile. It finds its app when it is first asked about
// it, and tells how the app's load goes. Whoever got it from the app manager shares it.
class CORVANE_EXPORT KAppCenterEntry : public QObject
{
    Q_OBJECT

public:
    explicit KAppCenterEntry(QObject* parent = nullptr);

    QString action() const;
    QString appId() const;
    QString entryId() const;
    qint64 schemeId() const;
    QVariant getProp(const char* name) const;
    // Replaces all properties. When they name another app, that one counts from now on.
    void updateProperty(const QVariantMap& properties);

    // Null when the catalogue has no such app.
    KAppObj* getAppObj();
    // Whether the app is there and can be started this way.
    bool isValid();

    // These do nothing before one of the three functions above has found the app.
    void load();
    bool cancelLoad();
    bool isLoaded();
    bool isLoading();

Q_SIGNALS:
    void loadSuccess();
    void loadFailed();
    void loadCanceled();
    void loadProgress(double part);

protected Q_SLOTS:
    void onLoadSuccess();
    void onLoadFailed();
    void onLoadCanceled();
    void onLoadProgress(double part);

private:
    void bind();

    QVariantMap m_props;
    QPointer<KAppObj> m_app;
};
