#pragma once

#include "services/icons/IOnlineIconLoader.h"
#include "ui/icons/KIconEngine.h"

#include <QObject>

class IOnlineIconResLoader;
class KOnlineIconObj;

// Creates online icons and updates them when the skin changes. Owned by the online icon manager.
class KOnlineIconLoader : public QObject, public IOnlineIconLoader
{
    Q_OBJECT

public:
    KOnlineIconLoader(IOnlineIconResLoader& resources, const QVector<KIconEngine::IconDir>& searchDirs);

    QIcon getIcon(const QString& name, QWidget* widget) override;
    QIcon getIconWithParam(const QString& name, const QString& skinName, const QString& colorKey,
                           QWidget* widget) override;

private Q_SLOTS:
    void onSkinChanged();
    void onServiceMoved();

private:
    IOnlineIconResLoader& m_resources;
    const QVector<KIconEngine::IconDir> m_searchDirs;
    // Keyed by the parameters of the request; children of this object.
    QHash<QStringList, KOnlineIconObj*> m_objects;
};
