#pragma once

#include "plugins/apps/KAppObj.h"

#include <QPointer>
#include <QVariantMap>

// An entry of the catalogue that opens an app, such as a tile. Finds its app when it is first needed, and
// reports the progress of its load. Shared with the callers that got it from the app manager.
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
    // Replaces all properties. They can name another app.
    void updateProperty(const QVariantMap& properties);

    // Returns the entry's app, or null if it isn't in the catalogue.
    KAppObj* getAppObj();
    // Returns whether the app exists and can be started by this entry.
    bool isValid();

    // Loads the app. Does nothing until getAppObj(), isValid() or updateProperty() has found the app.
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
