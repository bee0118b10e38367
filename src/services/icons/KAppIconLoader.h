#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>
#include <QPair>
#include <QVector>

#include <memory>

class KSkin;

// Provides the icons of apps, commands, panes and similar items, whose images can be online. A name always
// returns the same icon. Owned by the application object, see KCoreApplication::getOnlineIconLoader(). GUI
// thread only.
class CORVANE_EXPORT KAppIconLoader : public QObject
{
    Q_OBJECT

public:
    explicit KAppIconLoader(QObject* parent);
    ~KAppIconLoader() override;

    // Adds the address of an image. It is used only if the icon hasn't been requested yet.
    void addIconUrl(const QString& iconName, const QString& url);
    // Replaces the addresses of the images. They are used only if the icon hasn't been requested yet.
    void addIconUrl(const QString& iconName, const QStringList& urls);
    // Returns an icon. If isOnline is true, the icon shows a general image for its kind until its own is
    // available. Only the first call for a name determines this.
    QIcon getIcon(const QString& iconName, bool isOnline);

    // Returns a copy in the colours that the skin has under colorName, or a null icon if `icon` isn't from
    // this loader.
    QIcon bindIconColor(const QIcon& icon, const QString& colorName);
    void adjustIconColor(qint64 cacheKey, const QHash<QString, QColor>& colors);

    // Returns the paths of the downloaded images that the icon has used so far.
    QStringList getIconLocalPath(const QString& iconName) const;
    // Returns the folder with all downloaded images.
    QString getIconLocalSaveDir() const;

    // Sets the folders with the icons that ship with the suite. The skin does this automatically.
    void setup(const QVector<QPair<QString, QString>>& searchDirs);
    void reset();

Q_SIGNALS:
    // Emitted when the first downloaded image of the icon is available.
    void loadIconFinished(const QString& iconName);

private Q_SLOTS:
    void onOnlineIconLoadFinished(const QString& iconName, const QString& localPath);
    void onSkinChanged();

private:
    KSkin* getSkin();

    struct Private;
    const std::unique_ptr<Private> d;
};
