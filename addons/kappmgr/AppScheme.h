/*
 * Provides a scheme that consists of nothing but a key, fixed at construction.
 */
#pragma once

#include "plugins/apps/KAppScheme.h"

class AppScheme : public KAppScheme
{
    Q_OBJECT

public:
    explicit AppScheme(const QString& key)
        : m_key(key)
    {}

    QString schemeKey() const override { return m_key; }

private:
    const QString m_key;
};
