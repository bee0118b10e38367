#pragma once

#include "platform/Export.h"

#include "ui/icons/IconTypes.h"

#include <QPointer>
#include <QStringList>

class KResourceLoader;
class QIcon;

// The resource packs and named icons of a host, in addition to the skin's. Owned by the host. Unregisters its
// packs when deleted.
class CORVANE_EXPORT KResourceMgr : public QObject
{
    Q_OBJECT

public:
    explicit KResourceMgr(QObject* parent = nullptr);
    ~KResourceMgr() override;

    // Registers the packs. If packs were registered before, they remain registered, but this object no longer
    // unregisters them.
    void registerResource(const QStringList& packFiles);
    void unRegisterResource();

    void addIconSearchDir(const QStringList& folders, IconType type);
    void removeIconSearchDir(IconType type, const QString& folder);
    QIcon getIcon(const QString& name) const;

private:
    QPointer<KResourceLoader> m_icons; // a child, which other code may delete
    QStringList m_packFiles;
};
