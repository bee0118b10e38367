#pragma once

#include "ui/theme/KThemeLoader.h"

// The theme of a package, which complements the skin's. Add it with IKThememLoader::addSubTheme().
class CORVANE_EXPORT KSubThemeLoader : public KThemeLoader
{
    Q_OBJECT

public:
    explicit KSubThemeLoader(QObject* parent = nullptr);
    ~KSubThemeLoader() override;

    // Replaces the theme with the part of the file that is meant for the skin relatedName.
    bool setup(const QString& file, const QString& relatedName);
};
