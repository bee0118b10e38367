/*
 * Registers resource packages and installs translators, once per run of the application. The
 * static functions go through one object, made on first use, that the application object owns and
 * carries as a dynamic property. Without an application, or once quitting has begun, they do
 * nothing. Resources and translations have separate flags, so either can be requested alone. When
 * the application is about to quit, the packages are unregistered and the instance is no longer
 * handed out.
 */
#include "ui/theme/VuviZiRes.h"

#include "platform/krt/dirs.h"
#include "platform/krt/i18n.h"

#include <QCoreApplication>
#include <QDir>
#include <QResource>
#include <QTranslator>
#include <QVariant>

bool VuviZiRes::s_bTerm = false;

VuviZiRes::VuviZiRes(QObject* parent)
    : QObject(parent)
{}

// Returns the instance of the process. The application object stores it, so that all modules find it.
VuviZiRes* VuviZiRes::getInstance()
{
    constexpr char property[] = "-__VuviZiRes__";
    QCoreApplication* application = QCoreApplication::instance();
    if (s_bTerm || !application)
        return nullptr;
    if (auto* object = application->property(property).value<QObject*>())
        return qobject_cast<VuviZiRes*>(object);

    auto* instance = new VuviZiRes(application);
    application->setProperty(property, QVariant::fromValue<QObject*>(instance));
    connect(application, &QCoreApplication::aboutToQuit, instance, &VuviZiRes::term);
    return instance;
}

void VuviZiRes::ensureRes()
{
    ensureRcc();
    ensureTranslator();
}

void VuviZiRes::ensureRcc()
{
    if (VuviZiRes* instance = getInstance())
        instance->loadRcc();
}

void VuviZiRes::ensureTranslator()
{
    if (VuviZiRes* instance = getInstance())
        instance->installTranslator();
}

void VuviZiRes::loadRcc()
{
    if (m_rccLoaded)
        return;
    // Set before the loop, so a language whose folder is missing now is not looked for again by
    // later calls.
    m_rccLoaded = true;
    for (const QString& language : krt::i18n::languages(1, true)) {
        const QString folder = krt::dirs::language(language);
        if (folder.isEmpty() || !QDir(folder).exists())
            continue;
        const QString package = folder + "/vuvizi.rcc";
        // For the language "de" the root is "/mui/de", and an entry "a.png" of the package is then
        // reached as ":/mui/de/a.png".
        const QString root = "/mui/" + language;
        QResource::registerResource(package, root);
        // Unregistering needs the same file and root as registering, so both are kept.
        m_packages.insert(package, root);
    }
}

void VuviZiRes::unLoadRcc()
{
    if (!m_rccLoaded)
        return;
    m_rccLoaded = false;
    for (auto package = m_packages.cbegin(); package != m_packages.cend(); ++package)
        QResource::unregisterResource(package.key(), package.value());
}

void VuviZiRes::installTranslator()
{
    if (m_translatorInstalled)
        return;
    m_translatorInstalled = true;
    QStringList files;
    // A translation can be incomplete, and the texts in the code can be keys.
    for (const QString& language : {krt::i18n::uiLanguage(true), krt::i18n::defautLanguage()})
        files << krt::i18n::getFilePaths(QString(), "vuvizi.qm", language);
    // If both languages are the same, their files are listed twice. The first occurrence is kept,
    // which preserves the priority.
    files.removeDuplicates();
    // Translators that were installed later precede earlier ones, and the first file has priority.
    for (auto file = files.crbegin(); file != files.crend(); ++file) {
        auto* translator = new QTranslator(this);
        if (translator->load(*file))
            QCoreApplication::installTranslator(translator);
        else
            delete translator;
    }
}

void VuviZiRes::term()
{
    // From now on getInstance() returns null, so a late call cannot register the packages again.
    s_bTerm = true;
    m_translatorInstalled = false;
    unLoadRcc();
}

#include "moc_VuviZiRes.cpp"
