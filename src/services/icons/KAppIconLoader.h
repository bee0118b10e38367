#pragma once

#include "platform/Export.h"

#include <QIcon>
#include <QObject>
#include <QPair>
#include <QVector>

#include <memory>

class KSkin;

// Hands out the icons of applications, commands, panes and the like, whose pictures may come from the net.
// A name always gives the same icon. The application object owns it (KCoreApplication::getOnlineIconLoader).
// GUI thread only.
class CORVANE_EXPORT KAppIconLoader : public QObject
{
    Q_OBJECT

public:
    explicit KAppIconLoader(QObject* parent);
    ~KAppIconLoader() override;

    // The addresses count for an icon that nobody has asked for yet. A list replaces those that were there.
    void addIconUrl(const QString& iconName, const QString& url);
    void addIconUrl(const QString& iconName, const QStringList& urls);
    // An online icon shows one that stands for its kind as long as there is nothing else. That counts for the
    // first request of a name.
    QIcon getIcon(const QString& iconName, bool isOnline);

    // A copy in the skin's colours of that name; null for an icon from elsewhere.
    QIcon bindIconColor(const QIcon& icon, const QString& colorName);
    void adjustIconColor(qint64 cacheKey, const QHash<QString, QColor>& colors);

    // The pictures from the net that the icon has used so far, and the folder where they are kept.
    QStringList getIconLocalPath(const QString& iconName) const;
    QString getIconLocalSaveDir() const;

    // Where icons that ship with the suite are looked for. The skin says so: it needs no call.
    void setup(const QVector<QPair<QString, QString>>& searchDirs);
    void reset();

Q_SIGNALS:
    // The icon has its first picture from the net.
    void loadIconFinished(const QString& iconName);

private Q_SLOTS:
    void onOnlineIconLoadFinished(const QString& iconName, const QString& localPath);
    void onSkinChanged();

private:
    KSkin* getSkin();

    struct Private;
    const std::unique_ptr<Private> d;
};
