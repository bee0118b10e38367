/*
 * Looks up skeleton entries by name, loading them from XML on demand, and times how long widgets
 * show them. Each query goes through find(), which has _setupXml() read the registered file if the
 * name is missing. getWaitingWidgetPath() also notes the time and installs this object as the
 * widget's event filter; eventFilter() ends the wait when the widget is hidden and may report it.
 * The list of files read and the map of waiting widgets are shared by these steps.
 */
#include "ui/composite/waiting/KLumioWaitingPaths.h"

#include "core/UsageEvents.h"
#include "platform/XmlText.h"
#include "runtime/KxLoggerLite.h"
#include "ui/composite/waiting/KLumioWaitingPathDirector.h"

#include <QDateTime>
#include <QEvent>
#include <QFile>
#include <QSharedPointer>
#include <QWidget>

#include <pugixml.hpp>

using Entry = QSharedPointer<KLumioWaitingPathDirector>;

namespace {

// Returns whether the object is in a window that shows a plug-in's page.
bool isInPluginWindow(const QObject* widget)
{
    // The comparison is with the exact class name of the widget and its ancestors, so a subclass
    // with its own Q_OBJECT macro needs its own place in the list.
    static const QByteArrayList windows = {"KLumioCommonIndependWidget", "KPopupLumioWidget",
                                           "KCefQuickHelpShadowButton"};
    for (const QObject* object = widget; object; object = object->parent()) {
        if (windows.contains(object->metaObject()->className()))
            return true;
    }
    return false;
}

// Spaces are removed everywhere, so "a, b,a" gives a and b. A name repeated within one attribute
// must go, or _setupXml() would log it as a conflict.
QStringList namesOf(const pugi::xml_node& entry)
{
    const QString names = platform::xml::attribute(entry, "skeletonName").remove(' ');
    QStringList list = names.isEmpty() ? QStringList() : names.split(',');
    list.removeDuplicates();
    return list;
}

} // namespace

class KLumioWaitingPaths::Private
{
public:
    struct Waiting
    {
        qint64 since;
        QString name;
    };
    struct Kind
    {
        QString path;
        // Shared pointers, because an entry with several names is stored under each of them.
        QHash<QString, Entry> entries;
    };

    // Indexed by CFGType.
    Kind kinds[2];
    // Each key is the type's number followed by the path.
    QStringList readFiles;
    QHash<QObject*, Waiting> waiting;
};

KLumioWaitingPaths::KLumioWaitingPaths(QObject* parent)
    : KLumioWaitingPathsItf(parent)
    , d(std::make_unique<Private>())
{}

KLumioWaitingPaths::~KLumioWaitingPaths() = default;

void KLumioWaitingPaths::registerSkeletonCfg(const QString& path)
{
    d->kinds[Skeleton].path = path;
}

void KLumioWaitingPaths::registerAdaptiveSizeCfg(const QString& path)
{
    d->kinds[AdaptiveSize].path = path;
}

// Prefers the given type and reads its file if necessary. The fallback searches only those entries
// of the other type that are already loaded; it doesn't read the other file.
Entry KLumioWaitingPaths::find(const QString& name, CFGType type)
{
    const Private::Kind& own = d->kinds[type];
    if (!own.entries.contains(name) && !own.path.isEmpty() && QFile::exists(own.path))
        _setupXml(own.path, type);
    const Entry entry = own.entries.value(name);
    return entry ? entry : d->kinds[type == Skeleton ? AdaptiveSize : Skeleton].entries.value(name);
}

bool KLumioWaitingPaths::containWaitingPath(const QString& name, CFGType type)
{
    return find(name, type) != nullptr;
}

void KLumioWaitingPaths::_setupXml(const QString& path, CFGType type)
{
    // A file may contain both types of entries and is read once for each.
    const QString key = QString::number(type) + path;
    QFile file(path);
    // Once a file has been read, unknown names don't cause it to be parsed again. A failure to
    // open or parse it leaves no key, so the next request tries again.
    if (d->readFiles.contains(key) || !file.open(QFile::ReadOnly))
        return;
    pugi::xml_document document;
    if (!platform::xml::read(file.readAll(), document))
        return;
    const char* const tag = type == Skeleton ? "Skeleton" : "AdaptiveSize";
    QHash<QString, Entry>& entries = d->kinds[type].entries;
    for (const pugi::xml_node element : document.document_element().children(tag)) {
        const QStringList names = namesOf(element);
        const auto entry = Entry::create();
        if (names.isEmpty() || !entry->parseDirector(element))
            continue;
        for (const QString& name : names) {
            // The first entry with a name wins, including one from a file that was registered
            // earlier.
            if (!name.isEmpty() && !entries.contains(name)) {
                entries.insert(name, entry);
                continue;
            }
            const QString line = QStringLiteral("%1 , %2 contains the same id %3")
                                     .arg("KLumioWaitingPaths::_setupXml", path, name);
            KxLoggerLite::writeInfo("corvane", line);
        }
    }
    d->readFiles.append(key);
}

QPainterPath KLumioWaitingPaths::getWaitingWidgetPath(const QString& name, const QRect& rect, QWidget* widget)
{
    if (name.isEmpty() || rect.isEmpty() || !widget)
        return {};
    const Entry entry = find(name, Skeleton);
    if (!entry)
        return {};
    // Done once per wait, since a widget can request its path repeatedly, for example at each
    // change of size. A second connection would otherwise be added each time.
    if (!d->waiting.contains(widget)) {
        widget->installEventFilter(this);
        // A widget destroyed without being hidden must leave the map, or its address would remain
        // as a key and could match a new object.
        connect(widget, &QObject::destroyed, this, [this](QObject* object) { d->waiting.remove(object); });
    }
    // Replaces an earlier record, so the time counts from the latest request.
    d->waiting.insert(widget, {QDateTime::currentMSecsSinceEpoch(), name});
    return entry->buildPath(rect);
}

KLumioLoadingWidgetParam KLumioWaitingPaths::getLumioLoadingWidgetParam(const QString& name)
{
    const Entry entry = find(name, Skeleton);
    return entry ? entry->getLumioLoadingWidgetParam() : KLumioLoadingWidgetParam();
}

KLumioPluginLoadTitleInfo KLumioWaitingPaths::getLumioPluginLoadTitleInfo(const QString& name)
{
    const Entry entry = find(name, Skeleton);
    return entry ? entry->titleInfo() : KLumioPluginLoadTitleInfo();
}

// Skeleton entries that are already loaded can answer too, as they may also contain sizes.
QSize KLumioWaitingPaths::getLumioWidgetAdaptiveSize(const QString& name, const QSize& screen)
{
    const Entry entry = find(name, AdaptiveSize);
    return entry ? entry->getLumioWidgetAdaptiveSize(screen) : QSize();
}

bool KLumioWaitingPaths::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::Hide && d->waiting.contains(watched)) {
        // The record, filter and connection all go, so that a later request by the same widget
        // starts afresh. With a start at 1000 and hiding at 3500, the reported time is "2500"
        // milliseconds.
        const Private::Waiting waiting = d->waiting.take(watched);
        watched->removeEventFilter(this);
        disconnect(watched, &QObject::destroyed, this, nullptr);
        if (isInPluginWindow(watched))
            sendPluginLoadInfo(QString::number(QDateTime::currentMSecsSinceEpoch() - waiting.since),
                               waiting.name, true);
    }
    // The event is only observed; the base class decides whether it goes on to the widget.
    return KLumioWaitingPathsItf::eventFilter(watched, event);
}

void KLumioWaitingPaths::sendPluginLoadInfo(const QString& time, const QString& name, bool success)
{
    corvane::postUsageEvent("lumio_common_plugin_load", {{"plugin_name", name},
                                                         {"time", time},
                                                         {"result", success ? "success" : "fail"},
                                                         {"version", "2.0"}});
}

#include "moc_KLumioWaitingPaths.cpp"
