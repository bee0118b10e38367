#pragma once

#include "platform/Export.h"

#include <QObject>
#include <QStringList>

// The resource packs of a host, beside those of the skin. The host owns it; its packs go with it.
class CORVANE_EXPORT KResourceMgr : public QObject
{
    Q_OBJECT

public:
    explicit KResourceMgr(QObject* parent = nullptr);
    ~KResourceMgr() override;

    // Packs that were registered before stay, and are no longer withdrawn by this object.
    void registerResource(const QStringList& packFiles);
    void unRegisterResource();

private:
    QStringList m_packFiles;
};
