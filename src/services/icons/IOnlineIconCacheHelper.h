#pragma once

#include <QObject>

class QIcon;

// The services that an online icon's engine needs from its owner: the skin's colours, and the icon that was
// loaded earlier for the same skin.
class IOnlineIconCacheHelper : public QObject
{
    Q_OBJECT

public:
    // Stores an icon whose files are all available.
    virtual void storeCachedIcon(const QIcon& icon) = 0;
    virtual bool tryGetCachedIcon(QIcon& icon) = 0;
    virtual void applyIconColors() = 0;
};
