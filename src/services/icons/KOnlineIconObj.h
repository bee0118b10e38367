#pragma once

#include "services/icons/IOnlineIconCacheHelper.h"
#include "services/icons/IOnlineIconResLoader.h"
#include "ui/icons/KIconEngine.h"

#include <QPointer>
#include <QSet>
#include <QWidget>

class KOnlineIconEngine;

// One online icon. Requests its files, shows those that match the skin, and repaints the widgets that use the
// icon. On a dark skin, uses the image for dark backgrounds if the server has one; an image that uses the
// skin's colours doesn't need one. Owned by the icon loader.
class KOnlineIconObj : public IOnlineIconCacheHelper
{
    Q_OBJECT

public:
    // If skinName isn't empty, the icon always uses that skin.
    KOnlineIconObj(const QString& names, const QString& skinName, const QString& colorKey,
                   IOnlineIconResLoader& resources, const QVector<KIconEngine::IconDir>& searchDirs);

    QIcon icon() const { return m_icon; }
    void addWidget(QWidget* widget);
    void onSkinChanged();
    void onServiceMoved();

    void storeCachedIcon(const QIcon& icon) override;
    bool tryGetCachedIcon(QIcon& icon) override;
    void applyIconColors() override;

private:
    // Loads the icons with the given names. Returns false if there was nothing to load.
    bool loadNames(const QStringList& names);
    // Requests the missing files.
    void loadCurrentSkinIcons();
    void onIconResult(const QString& name, const IOnlineIconResult& result);
    void reload();

    bool isColorScheme() const;
    bool isAlwaysLight() const;
    bool hasDarkVariants() const;
    QString nameForSkin(const QString& name) const;
    QString buildLocalNames() const;
    QString skinOfIcon() const;

    KOnlineIconEngine* const m_engine;
    const QIcon m_icon; // owns the engine
    const QStringList m_names;
    const QString m_skinName;
    const QString m_colorKey;
    IOnlineIconResLoader& m_resources;
    QHash<QString, QString> m_localNames; // names of local files, keyed by the requested name
    QSet<QString> m_downloaded;
    bool m_hasDarkDrawing = true; // false if the server has no image for dark backgrounds
    QHash<QString, QIcon> m_skinIcons;
    QList<QPointer<QWidget>> m_widgets;
};
