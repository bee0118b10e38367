#pragma once

#include "services/icons/IOnlineIconCacheHelper.h"
#include "services/icons/IOnlineIconResLoader.h"
#include "ui/icons/KIconEngine.h"

#include <QPointer>
#include <QSet>
#include <QWidget>

class KOnlineIconEngine;

// One online icon: has its files fetched, shows those that fit the skin and paints the widgets again that
// have it. On a dark skin that is the drawing for dark grounds, if the server has one; a drawing that takes
// the skin's colours needs none. The icon loader owns it.
class KOnlineIconObj : public IOnlineIconCacheHelper
{
    Q_OBJECT

public:
    // With the name of a skin, the icon doesn't follow any other.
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
    // False when there was nothing to load.
    bool loadNames(const QStringList& names);
    // Asks for what is missing.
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
    QHash<QString, QString> m_localNames; // of the files, by the name that was asked for
    QSet<QString> m_downloaded;
    bool m_hasDarkDrawing = true; // as far as is known
    QHash<QString, QIcon> m_skinIcons;
    QList<QPointer<QWidget>> m_widgets;
};
