#pragma once

#include "platform/Export.h"

#include <QByteArray>
#include <QIcon>
#include <QList>
#include <QObject>

#include <memory>

class INuvoSkin;

// Icons from file paths or SVG data, and copies of them in the colours of a theme class. The copies follow
// the skin. Owned by the skin.
class CORVANE_EXPORT KFullPathIconMgr : public QObject
{
    Q_OBJECT

public:
    KFullPathIconMgr(QObject* parent, const INuvoSkin* skin);
    ~KFullPathIconMgr() override;

    // Returns the icon. See KFullPathIconEngine for `paths`.
    QIcon getIcon(const QString& paths);
    QIcon getIcon(const QByteArray& svg);
    // Returns an icon of several drawings, such as for different sizes.
    QIcon getIcon(const QList<QByteArray>& svgs);
    // Returns a copy in the colours of a theme class, or a null icon if this class didn't create the icon.
    QIcon bindIconColor(const QIcon& icon, const QString& themeClass);

    // Called by the skin before it removes the old theme.
    void resetIconLoader();
    // Called by the skin after it has loaded the new theme.
    void setupIconLoader();

private:
    class Private;
    const std::unique_ptr<Private> d;
};
