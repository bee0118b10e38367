#pragma once

#include <QVariantMap>

class QWidget;

// The parent and the page of a web view that is taken from the pool.
struct KCefCacheWebviewParams
{
    QWidget* parent = nullptr;
    QString url;
};

// The functions of the add-on "kcefwidgetpool".
extern "C" {
Q_DECL_EXPORT void GainWidget(const KCefCacheWebviewParams& parameters, const QVariantMap& more,
                              QVariantMap* widget);
Q_DECL_EXPORT void GiveBackWidget(const QVariantMap& widget);
Q_DECL_EXPORT void GiveUpWidget(const QVariantMap& widget);
}
