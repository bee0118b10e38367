#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QIcon>
#include <QList>
#include <QObject>

#include <memory>

class INuvoSkin;

// Icons that are named by the paths of their files or given as SVG data, and copies of them in the colours of
// a theme class. The copies follow the skin. Owned by the skin.
class CORVANE_EXPORT KFullPathIconMgr : public QObject
{
    Q_OBJECT

public:
    KFullPathIconMgr(QObject* parent, const INuvoSkin* skin);
    ~KFullPathIconMgr() override;

    // The paths are those of KFullPathIconEngine.
    QIcon getIcon(const QString& paths);
    QIcon getIcon(const QByteArray& svg);
    // One icon of several drawings, as for different sizes.
    QIcon getIcon(const QList<QByteArray>& svgs);
    // Null for an icon that isn't from here.
    QIcon bindIconColor(const QIcon& icon, const QString& themeClass);

    // The skin calls these when it changes: before the old theme goes and after the new one has come.
    void resetIconLoader();
    void setupIconLoader();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
