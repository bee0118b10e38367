/*
 * Resets the loader before it reads the new file, so a setup() that fails doesn't bring the
 * earlier theme back.
 */
#include "ui/theme/KSubThemeLoader.h"

#include "platform/krt/PerfSpan.h"

KSubThemeLoader::KSubThemeLoader(QObject* parent)
    : KThemeLoader(parent)
{}

KSubThemeLoader::~KSubThemeLoader() = default;

bool KSubThemeLoader::setup(const QString& file, const QString& relatedName)
{
    const krt::PerfMethodSpan span("KSubThemeLoader::setup");
    resetXml(false);
    return setupThemeRelatedXml(file, relatedName);
}

#include "moc_KSubThemeLoader.cpp"
