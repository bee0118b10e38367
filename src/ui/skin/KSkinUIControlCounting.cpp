/*
 * Counts the controls in each part of the user interface, called a surface, and groups the
 * surfaces by service. startCounting() creates the detector and the namer if the settings ask for
 * it; without them, surfaces and theme supports aren't accepted. registerSurface() adds a record
 * to the shared services and has the detector watch the widget, and the detector reports controls
 * back through collectControl(). When the application quits, the reports are made from the same
 * records.
 */
#include "ui/skin/KSkinUIControlMgrPrivate.h"

#include "platform/Modules.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/VuviZiProperties.h"
#include "ui/skin/KSkinUIControlSurfaceDetector.h"
#include "ui/skin/NuvoThemeSupports.h"
#include "ui/skin/VuviziSkinUtil.h"
#include "ui/theme/NuvoSkin.h"

#include <QCoreApplication>
#include <QEvent>
#include <QFileInfo>
#include <QWidget>

// Statistics about the use of themed controls.

namespace {

// Marks generated names, so that registerSurface() can tell them from names that were given on
// purpose.
const QString AutomaticNameEnd = QStringLiteral("_autospy");

// Sets the names of themed controls when they are first shown.
class ControlNamer : public QObject
{
public:
    explicit ControlNamer(KSkinUIControlMgr* controls)
        : QObject(controls)
        , m_controls(controls)
    {}

    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() == QEvent::ShowToParent && watched->isWidgetType()) {
            // The spy name comes first, because surfaceIdentifier() prefers it, and so the
            // instance identifier can be taken from it.
            m_controls->assignSpyName(static_cast<QWidget*>(watched));
            m_controls->assignInstanceId(static_cast<QWidget*>(watched));
        }
        // Only observes; the widget still gets the event.
        return false;
    }

private:
    KSkinUIControlMgr* const m_controls;
};

bool hasName(const QWidget* widget)
{
    return !widget->property(VuviZi::Prop_QtSpyName).isNull();
}

} // namespace

void KSkinUIControlMgr::startCounting()
{
    // A setting that is missing counts as off.
    const auto isOn = [](const char* name) {
        return VuviziSkinUtil::getInstance().getCommonSettingsValue(name, false).toBool();
    };
    if (!isOn("ui_statistics"))
        return;
    // Both objects are children of this one and are deleted with it. From here on,
    // isStatisticsEnabled() returns true, because it just tests this pointer.
    d->detector = new KSkinUIControlSurfaceDetector(this);
    d->controlNamer = new ControlNamer(this);
    d->isCoverageSent = isOn("ui_statistics_coll");
    d->areReportsSaved = isOn("ui_statistics_save");
    if (QCoreApplication::instance())
        connect(QCoreApplication::instance(), &QCoreApplication::aboutToQuit, this,
                &KSkinUIControlMgr::onRelatedAppAboutToQuit);
}

bool KSkinUIControlMgr::isStatisticsEnabled() const
{
    return d->detector;
}

void KSkinUIControlMgr::onRelatedAppAboutToQuit()
{
    if (d->isCoverageSent)
        reportUICoverage(d->services);
    if (d->areReportsSaved)
        saveUIStatistics(d->services);
}

// Reads the first pointer in the object, which in the usual C++ ABIs leads to the virtual
// functions of its actual class. The object must be fully constructed: during a base constructor,
// this is still the base's table.
QString KSkinUIControlMgr::moduleServiceName(const QObject* object)
{
    // The module that contains the class's virtual functions.
    return object ? platform::moduleNameOf(*reinterpret_cast<const void* const*>(object)) : QString();
}

// A spy name wins over the accessible name, and both win over visible texts. A dialog that has
// just the title "Find" and a tool tip is called "Find".
QString KSkinUIControlMgr::surfaceIdentifier(const QWidget* widget) const
{
    if (!widget)
        return QString();
    const auto text = [widget](const char* name) { return widget->property(name).toString(); };
    const QStringList texts = {text(VuviZi::Prop_QtSpyName),
                               widget->accessibleName(),
                               text(VuviZi::Prop_TabFocusText),
                               text(VuviZi::Prop_Text),
                               text(VuviZi::Prop_PlaceHolderText),
                               widget->windowTitle(),
                               widget->toolTip()};
    const auto found = std::find_if(texts.begin(), texts.end(),
                                    [](const QString& candidate) { return !candidate.isEmpty(); });
    return found == texts.end() ? QString() : *found;
}

bool KSkinUIControlMgr::registerSurface(QWidget* widget, const QString& service, bool pendWithoutSurface)
{
    if (!widget || !d->detector)
        return false;
    const QString program = QFileInfo(QCoreApplication::applicationFilePath()).baseName();
    // In lower case, so that "Docs" and "docs" share one record. baseName() ends at the first dot:
    // "suite.exe" gives "suite".
    const QString name = (service.isEmpty() ? program : service).toLower();
    // Set even if no surface name is found below, so that collectThemeSupports() can already pass
    // the service on to controls inside.
    widget->setProperty(VuviZi::Prop_UIService, name);

    QString surface = KDrawHelper::getObjectThemeClassName(widget);
    bool isNamedByText = false;
    // Classes with these prefixes are too general to tell surfaces apart, so a name or text of the
    // widget is used instead.
    if (surface.startsWith("Nuvo", Qt::CaseInsensitive) || surface.startsWith('Q', Qt::CaseInsensitive)) {
        surface = surfaceIdentifier(widget);
        // True for a name that comes from a text, directly or through assignSpyName(). With the
        // title "Find" and no spy name it is true, with the given spy name "findDialog" it is
        // false.
        isNamedByText = !hasName(widget) || surface.endsWith(AutomaticNameEnd);
    }
    if (surface.isEmpty()) {
        if (pendWithoutSurface && !name.isEmpty())
            d->detector->watchPending(widget, name);
        return false;
    }

    NuvoSkin::writeLog(QString("UI Surface service:%1, identifier:%2").arg(service, surface));
    // The detector's search for the surface of a control stops at this property.
    widget->setProperty(VuviZi::Prop_UISurface, surface);
    // Creates the service and the surface if they are new. Widgets with the same surface name,
    // such as two windows of one class, share a record, and each is listed once.
    UISurfaceRecord& record = d->services[name].surfaces[surface];
    // Once one widget was named by its text, the record stays marked.
    record.isNamedByText |= isNamedByText;
    if (!record.instances.contains(widget))
        record.instances.append(widget);
    if (!name.isEmpty())
        d->detector->watch(widget, name);
    return true;
}

// If the surface has no text, it gets the name of its service.
bool KSkinUIControlMgr::registerPendingSurface(QWidget* widget, const QString& service)
{
    if (!hasName(widget))
        widget->setProperty(VuviZi::Prop_QtSpyName, service);
    // Passes false because the detector already has the widget among its pending ones.
    if (!registerSurface(widget, service, false))
        return false;
    Q_EMIT serviceSurfaceDetected(widget, service);
    return true;
}

// Adds to the service even if the surface isn't found, so a result of false can still mean that
// the service's counts went up. One themed and one other control give a total of 2 and a target
// count of 1.
bool KSkinUIControlMgr::collectControl(const QString& service, QWidget* surface, QWidget*, bool isTarget)
{
    const auto record = d->services.find(service);
    if (record == d->services.end())
        return false;
    const auto count = [isTarget](auto& counts) {
        ++counts.totalCount;
        counts.targetCount += isTarget ? 1 : 0;
    };
    count(*record);
    bool isOnSurface = false;
    // Doesn't stop at the first match: a widget that was registered under two names is counted for
    // both.
    for (UISurfaceRecord& candidate : record->surfaces) {
        if (!surface || !candidate.instances.contains(surface))
            continue;
        count(candidate);
        isOnSurface = true;
    }
    return isOnSurface;
}

bool KSkinUIControlMgr::collectThemeSupports(const NuvoThemeSupports* support)
{
    QWidget* const widget = support ? support->target() : nullptr;
    if (!widget || !d->detector)
        return false;
    const auto serviceOf = [](const QWidget* candidate) {
        return candidate->property(VuviZi::Prop_UIService).toString();
    };
    // A control without a service takes that of the nearest parent that has one. As the property
    // is then set, a second call doesn't count it as joined again.
    if (serviceOf(widget).isEmpty()) {
        const QWidget* around = widget->parentWidget();
        while (around && serviceOf(around).isEmpty())
            around = around->parentWidget();
        if (around) {
            widget->setProperty(VuviZi::Prop_UIService, serviceOf(around));
            const auto record = d->services.find(serviceOf(around));
            if (record != d->services.end())
                ++record->joinedCount;
        }
    }
    // Qt keeps a filter just once for each object, so repeated calls don't lead to repeated
    // events.
    widget->installEventFilter(d->controlNamer);
    return true;
}

// Sets a name for user interface tests. It is the same in each run if the widget's text is.
void KSkinUIControlMgr::assignSpyName(QWidget* widget)
{
    const auto* const support = widget->findChild<NuvoThemeSupports*>();
    // Names that were set by hand, as spy name or object name, are left alone.
    if (hasName(widget) || !widget->objectName().isEmpty() || !support)
        return;
    QString prefix = support->themeClassName().toLower();
    if (prefix.startsWith('k'))
        prefix.remove(0, 1);
    const QString identifier = surfaceIdentifier(widget);
    qDebug("qtspyName is not stable:%s(%s)", qUtf8Printable(prefix), qUtf8Printable(identifier));
    // Otherwise, all such widgets would share the name "__autospy".
    if (prefix.isEmpty() && identifier.isEmpty())
        return;
    constexpr int longestCode = 20;
    // Base64 turns text in any language into ASCII. 20 characters hold 15 bytes, so texts that
    // differ only after these get the same code. A class "KButton" with the text "OK" gives
    // "button_T0s=_autospy".
    const QString code = QString::fromLatin1(identifier.toUtf8().toBase64().left(longestCode));
    widget->setProperty(VuviZi::Prop_QtSpyName, prefix + '_' + code + AutomaticNameEnd);
}

void KSkinUIControlMgr::assignInstanceId(QWidget* widget)
{
    constexpr char idProperty[] = "ui_instanceId";
    const auto record = d->services.find(widget->property(VuviZi::Prop_UIService).toString());
    const QString identifier = surfaceIdentifier(widget);
    // The property also marks the widget as done: if its text changes, showing it again doesn't
    // add a second identifier.
    if (record == d->services.end() || identifier.isEmpty() || !widget->property(idProperty).isNull())
        return;
    widget->setProperty(idProperty, identifier);
    record->instanceIds.insert(identifier);
}

bool collectThemeSupportsTarget(const NuvoThemeSupports* support)
{
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    return controls && controls->collectThemeSupports(support);
}
