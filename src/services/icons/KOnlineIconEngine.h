#pragma once

#include "ui/icons/KIconEngine.h"

#include <QPointer>
#include <QSet>
#include <QWidget>

class IOnlineIconCacheHelper;

// Paints an online icon from those of its files that have been downloaded. The icon's name consists of the
// files' names without suffix, separated by ";". Owned by its QIcon.
class KOnlineIconEngine : public KIconEngine
{
public:
    using KIconEngine::KIconEngine;
    ~KOnlineIconEngine() override;

    void setCacheHelper(IOnlineIconCacheHelper* helper);
    // Allows the engine to use this file. Other files are ignored.
    void setNameAvailable(const QString& name);
    bool hasFile(const QString& name) const;
    using KIconEngine::setIconName;
    // Creates the icon again immediately, from the files in `name`.
    void reloadWithName(const QString& name);

    void paint(QPainter* painter, const QRect& rect, QIcon::Mode mode, QIcon::State state) override;
    void ensureLoaded() override;

protected:
    void loadIcon() override;

private:
    IconFiles findOnlineFiles(const QString& names);
    void updatePaintedWidgets();

    QSet<QString> m_availableNames;
    QList<QPointer<QWidget>> m_paintedWidgets;
    QPointer<IOnlineIconCacheHelper> m_cacheHelper;
};
