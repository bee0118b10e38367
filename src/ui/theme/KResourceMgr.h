#pragma once

#include "platform/Export.h"

#include "ui/icons/IconTypes.h"

#include <QPointer>
#include <QStringList>

class KResourceLoader;
class QIcon;

// The resource packs and named icons of a host, beside those of the skin. The host owns it; its packs go with
// it.
class CORVANE_EXPORT KResourceMgr : public QObject
{
    Q_OBJECT

public:
    explicit KResourceMgr(QObject* parent = nullptr);
    ~KResourceMgr() override;

    // Packs that were registered before stay, and are no longer withdrawn by this object.
    void registerResource(const QStringList& packFiles);
    void unRegisterResource();

    void addIconSearchDir(const QStringList& folders, IconType type);
    void removeIconSearchDir(IconType type, const QString& folder);
    QIcon getIcon(const QString& name) const;

private:
    // A child, which anyone may delete.
    QPointer<KResourceLoader> m_icons;
    QStringList m_packFiles;
};
