#pragma once

#include "services/icons/IOnlineIconLoader.h"
#include "ui/icons/KIconEngine.h"

#include <QObject>

class IOnlineIconResLoader;
class KOnlineIconObj;

// Makes one icon for each request and has all follow the skin that is current when it is made. The online
// icon manager owns it.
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
    QHash<QStringList, KOnlineIconObj*> m_objects; // by what was asked for; children of this object
};
