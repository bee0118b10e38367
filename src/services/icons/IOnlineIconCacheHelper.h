#pragma once

#include <QObject>

class QIcon;

// What the engine of an online icon asks its owner: the colours of the skin, and the icon as it was loaded
// for that skin before.
class IOnlineIconCacheHelper : public QObject
{
    Q_OBJECT

public:
    // An icon that has all its files.
    virtual void storeCachedIcon(const QIcon& icon) = 0;
    virtual bool tryGetCachedIcon(QIcon& icon) = 0;
    virtual void applyIconColors() = 0;
};
