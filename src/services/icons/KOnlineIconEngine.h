#pragma once

#include "ui/icons/KIconEngine.h"

#include <QPointer>
#include <QSet>
#include <QWidget>

class IOnlineIconCacheHelper;

// Paints an online icon from the files that have arrived. Its name is that of the files without their suffix,
// as KIconEngine has them between ";". Owned by its QIcon.
class KOnlineIconEngine : public KIconEngine
{
public:
    using KIconEngine::KIconEngine;
    ~KOnlineIconEngine() override;

    void setCacheHelper(IOnlineIconCacheHelper* helper);
    // Only these files are used.
    void setNameAvailable(const QString& name);
    bool hasFile(const QString& name) const;
    using KIconEngine::setIconName;
    // Builds the icon anew at once.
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
