#pragma once

#include "ui/theme/KThemeLoader.h"

// The theme of a package that complements the skin's. It is added to the skin's theme with addSubTheme.
class CORVANE_EXPORT KSubThemeLoader : public KThemeLoader
{
    Q_OBJECT

public:
    explicit KSubThemeLoader(QObject* parent = nullptr);
    ~KSubThemeLoader() override;

    // Replaces the theme by the part of the file that is meant for the related theme (a skin's name).
    bool setup(const QString& file, const QString& relatedName);
};
