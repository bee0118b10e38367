#include "platform/krt/KAppTranslators.h"

#include "platform/krt/i18n.h"

#include <QCoreApplication>
#include <QLibraryInfo>
#include <QLocale>
#include <QTranslator>

#include <vector>

namespace krt {

struct KAppTranslators::Private
{
    bool install(const QString& file)
    {
        auto translator = std::make_unique<QTranslator>();
        if (!translator->load(file) || !QCoreApplication::installTranslator(translator.get()))
            return false;
        translators.push_back(std::move(translator));
        return true;
    }

    std::vector<std::unique_ptr<QTranslator>> translators;
};

KAppTranslators::KAppTranslators(QObject* parent)
    : QObject(parent)
    , d(std::make_unique<Private>())
{}

KAppTranslators::~KAppTranslators() = default;

bool KAppTranslators::setup(const QStringList& names, bool replace)
{
    if (replace)
        d->translators.clear();
    const QString language = i18n::uiLanguage(true);
    d->install(QLibraryInfo::location(QLibraryInfo::TranslationsPath) + "/qtbase_" +
               language.section('_', 0, 0) + ".qm");

    bool isAnyInstalled = false;
    // Qt asks the latest installed first.
    for (auto name = names.crbegin(); name != names.crend(); ++name) {
        const QStringList files = i18n::getFilePaths(QString(), *name + ".qm", language);
        for (auto file = files.crbegin(); file != files.crend(); ++file)
            isAnyInstalled |= d->install(*file);
    }
    return isAnyInstalled;
}

} // namespace krt

#include "moc_KAppTranslators.cpp"
