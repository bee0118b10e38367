/*
 * Keeps one map from names to creator functions, which direct registrations and static items
 * share. Each registration gets a number, by which an item recognises its own entry when it is
 * released. Descriptions are split into the class, the parent and the remaining properties, and
 * the widget is created before these are set.
 */
#include "apps/centre/KAppWidgetFactory.h"

#include "apps/centre/KAppPropertyParser.h"
#include "apps/centre/KAppProxyFrameWidget.h"

#include <QMap>

namespace {

struct Registration
{
    int number;
    KAppWidgetFactory::Creator create;
};

QWidget* createFrame(QWidget* parent, void*)
{
    auto* const frame = new KAppProxyFrameWidget(parent);
    frame->setLoader(nullptr);
    return frame;
}

// Never deleted, because libraries unregister when they are unloaded, which may be very late.
QMap<QString, Registration>& registrations()
{
    static auto* const all =
        new QMap<QString, Registration>{{QStringLiteral("KAppProxyFrameWidget"), {0, createFrame}}};
    return *all;
}

int add(const QString& name, const KAppWidgetFactory::Creator& creator)
{
    // Counting starts at 1, so 0 can stand for the built-in frame and for items that own no entry.
    static int lastNumber = 0;
    registrations()[name] = {++lastNumber, creator};
    return lastNumber;
}

} // namespace

void KAppWidgetFactory::registerWidget(const QString& name, const Creator& creator)
{
    add(name, creator);
}

void KAppWidgetFactory::unregisterWidget(const QString& name)
{
    registrations().remove(name);
}

void KAppWidgetFactory::clearFactory()
{
    registrations().clear();
}

QWidget* KAppWidgetFactory::createWidget(const QString& name, QWidget* parent, void* data)
{
    // An unknown name gives an empty function, and so a null widget.
    const Creator create = registrations().value(name).create;
    return create ? create(parent, data) : nullptr;
}

QWidget* KAppWidgetFactory::createFromVariant(const QVariant& descriptor, QWidget* parent, void* data)
{
    KAppPropertyParser parser(descriptor);
    // Taken out of the map, or else "type" and "nullParent" would be set as properties of the
    // widget.
    const QString name = parser.takeAsString("type");
    const bool hasNoParent = KAppPropertyParser::parseAsBool(parser.take("nullParent"));
    QWidget* const widget = createWidget(name, hasNoParent ? nullptr : parent, data);
    parser.parseProperties(widget);
    return widget;
}

KAppWidgetFactoryItem::KAppWidgetFactoryItem(const QString& name, const KAppWidgetFactory::Creator& creator)
    : m_name(name)
    , m_registration(add(name, creator))
{}

KAppWidgetFactoryItem::KAppWidgetFactoryItem(const KAppWidgetFactoryItem& other)
    : m_name(other.m_name)
{}

KAppWidgetFactoryItem& KAppWidgetFactoryItem::operator=(const KAppWidgetFactoryItem& other)
{
    if (this != &other) {
        // The item gives up its own class before it takes the other name, and then owns no
        // registration.
        release();
        m_name = other.m_name;
    }
    return *this;
}

KAppWidgetFactoryItem::~KAppWidgetFactoryItem()
{
    release();
}

void KAppWidgetFactoryItem::release()
{
    // Removes the entry only if it is still this item's. If item A registered a name as 1 and item
    // B replaced it as 2, deleting A leaves B's entry in place.
    const auto known = registrations().find(m_name);
    if (m_registration && known != registrations().end() && known->number == m_registration)
        registrations().erase(known);
    m_registration = 0;
}
