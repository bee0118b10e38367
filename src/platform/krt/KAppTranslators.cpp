#include "platform/krt/KAppTranslators.h"

#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"

#include <QCoreApplication>
#include <QDir>
#include <QLibraryInfo>
#include <QTranslator>

#include <vector>

namespace krt {

namespace {

QStringList translationFiles(const QString& language)
{
    QStringList files;
    const QString folder = dirs::language(language);
    if (!folder.isEmpty()) {
        for (const QString& name : QDir(folder).entryList({"*.qm"}, QDir::Files))
            files << folder + '/' + name;
    }
    return files;
}

} // namespace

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

bool KAppTranslators::setup(const QStringList& languages, bool replace)
{
    if (replace)
        d->translators.clear();
    const QStringList wanted = languages.isEmpty() ? QStringList(i18n::uiLanguage(true)) : languages;
    bool isComplete = true;
    // Qt asks the translator first that was installed last.
    for (auto language = wanted.crbegin(); language != wanted.crend(); ++language) {
        const QString tongue = language->section(locale::nameSeparator(), 0, 0);
        d->install(QLibraryInfo::location(QLibraryInfo::TranslationsPath) + "/qtbase_" + *language);
        bool hasTranslation = tongue == "en";
        for (const QString& file : translationFiles(*language))
            hasTranslation |= d->install(file);
        isComplete &= hasTranslation;
    }
    return isComplete;
}

} // namespace krt

#include "moc_KAppTranslators.cpp"
