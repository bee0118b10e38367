/*
 * Registers "common.skin", returns theme values to pages and tells them when the skin changes. The
 * getters at the end differ only in how they choose the type of a value; answerConfig() walks
 * through the classes and properties that the page asks for and calls _getSkinConfig() for each.
 * Colours and hints come from the page's own theme file, then from the current skin, and finally
 * from the default that the page sent, while gradients depend more strictly on the page's file.
 * That file is loaded at the first lookup and then kept for the life of the handler.
 */
#include "web/jsapi/KxJSApiSkinHandler.h"

#include "runtime/JsonHelper.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/KSkin.h"
#include "ui/theme/CurrentSkin.h"
#include "ui/theme/KThemeLoader.h"
#include "web/bridge/dispatch/ConvertJsonHelper.h"
#include "web/bridge/dispatch/KxWebViewAsynJSObject.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/KxJSApiEventHandler.h"

#include <json/json.h>

#include <QCoreApplication>
#include <QFile>
#include <QMetaEnum>

// The values of theme classes and properties. Names and icons are in KxJSApiSkinIcons.cpp.

namespace {

const corvane::PageNamespace skin("common.skin", corvane::createHandler<KxJSApiSkinHandler>);

// The default for gradient lookups. Its type is QGradient::NoGradient, by which the callers
// recognize that nothing was found.
const QGradient NoGradient;

// The result for a gradient that the page's own theme file lacks. Pages expect it even if the skin has the
// gradient.
constexpr char EmptyGradient[] =
    R"({"coordinateMode":"LogicalMode","finalStop":{"x":1.0,"y":1.0},"spread":"PadSpread",)"
    R"("start":{"x":0.0,"y":0.0},"stops":null,"type":"LinearGradient"})";

QString colorText(const char* pattern, const QColor& color)
{
    // Red, green and blue range from 0 to 255, but alpha from 0 to 1, as in CSS: opaque red gives
    // 255, 0, 0 and 1.
    return QString(pattern).arg(color.red()).arg(color.green()).arg(color.blue()).arg(color.alphaF());
}

template<typename Value>
QString nameOf(Value value)
{
    // Needs an enumeration that Qt's meta-object system knows. QGradient::PadSpread, for example,
    // gives "PadSpread".
    return QString::fromLatin1(QMetaEnum::fromType<Value>().valueToKey(value));
}

QVariantMap pointMap(const QPointF& point)
{
    return {{"x", point.x()}, {"y", point.y()}};
}

// Returns the gradient's coordinates, which depend on its type.
QVariantMap geometryOf(const QGradient& gradient)
{
    // The type has to be checked before the cast, because the accessors of each subclass read only
    // the coordinates of their own kind.
    if (gradient.type() == QGradient::LinearGradient) {
        const auto& linear = static_cast<const QLinearGradient&>(gradient);
        return {{"start", pointMap(linear.start())}, {"finalStop", pointMap(linear.finalStop())}};
    }
    if (gradient.type() == QGradient::ConicalGradient) {
        const auto& conical = static_cast<const QConicalGradient&>(gradient);
        return {{"center", pointMap(conical.center())},
                {"finalStop", pointMap(conical.center())},
                {"angle", conical.angle()}};
    }
    // Everything else is treated as radial, so callers must exclude QGradient::NoGradient first,
    // as _convertGradientToString() does.
    const auto& radial = static_cast<const QRadialGradient&>(gradient);
    return {{"center", pointMap(radial.center())},
            {"focalPoint", pointMap(radial.focalPoint())},
            {"radius", radial.radius()}};
}

// Returns the class's name in the page's own theme file, which has a class for each skin.
QString classInPage(const QString& themeClass)
{
    // The skin's name is read at each call, so lookups follow a change of the skin although the
    // loaded file stays the same. With a skin named "dark", "Button" becomes "Button_dark".
    return themeClass + '_' + KDrawHelper::getCurrentSkinNameFromTheme();
}

} // namespace

// The loader stays null if the page has no theme file, so the flag is needed to tell this from a
// file that hasn't been looked for yet.
struct KxJSApiSkinHandler::Private
{
    KThemeLoader* pageTheme = nullptr;
    bool isPageThemeLoaded = false;
};

KxJSApiSkinHandler::KxJSApiSkinHandler(QObject* parent, KxWebViewAsynJSObject* jsObject)
    : KxWebViewJSApiHandler(parent, jsObject)
    , d(std::make_unique<Private>())
{
    // If the application has no KSkin object at this point, the handler never sends the event for
    // a changed skin.
    if (const auto* const skins = QCoreApplication::instance()->findChild<KSkin*>())
        connect(skins, &KSkin::skinChanged, this, &KxJSApiSkinHandler::onSkinChanged);
}

KxJSApiSkinHandler::~KxJSApiSkinHandler() = default;

void KxJSApiSkinHandler::onSkinChanged()
{
    // The event carries no values; a page has to ask for them again.
    corvane::tellPage(*this, "event.skin.change", R"({"callstatus":"ok"})");
}

KThemeLoader* KxJSApiSkinHandler::_ensureSkinConfig()
{
    // The flag is set before the attempt, so a missing file isn't looked for again. A
    // "skinConfigPath" that is set after the first lookup therefore has no effect.
    if (std::exchange(d->isPageThemeLoaded, true))
        return d->pageTheme;
    const QString path = jsObject() ? jsObject()->property("skinConfigPath").toString() : QString();
    if (!path.isEmpty() && QFile::exists(path)) {
        d->pageTheme = new KThemeLoader(this);
        d->pageTheme->setupXml(path, {}, false, false);
    }
    return d->pageTheme;
}

// Derives the type from the page's default value: 12 and "12" are hints, "#fff" and "RGB(0,0,0)"
// are colours, and "bold" is unknown. true and 1.5 are hints too, because QVariant converts both
// to an integer.
KxJSApiSkinHandler::KJsSkinConfigType KxJSApiSkinHandler::_getPropType(const QVariant& value)
{
    bool isNumber = false;
    value.toInt(&isNumber);
    if (isNumber)
        return KJsSkinConfigHint;
    const QString text = ConvertJsonHelper::convertVariantToString(value).toLower();
    if (text.startsWith('#') || text.startsWith("rgb"))
        return KJsSkinConfigColor;
    return text.startsWith("linear-gradient") ? KJsSkinConfigGradient : KJsSkinConfigUnknown;
}

QColor KxJSApiSkinHandler::_getColor(const QString& themeClass, const QString& property)
{
    KThemeLoader* const page = _ensureSkinConfig();
    const QColor own = page ? page->getColor(classInPage(themeClass), property, QColor()) : QColor();
    // The result is invalid if neither the page's file nor the skin has the colour, so callers
    // have to check it.
    return own.isValid() ? own : KDrawHelper::getColorFromTheme(themeClass, property, QColor());
}

int KxJSApiSkinHandler::_getHint(const QString& themeClass, const QString& property, int fallback)
{
    KThemeLoader* const page = _ensureSkinConfig();
    // With a default of 4, an own value of 8 is returned, but an own value of 4 looks the same as
    // a missing one.
    const int own = page ? page->getHint(classInPage(themeClass), property, fallback) : fallback;
    // If the page's own value is the default value, the skin's value applies. Pages rely on it.
    return own != fallback ? own : KDrawHelper::getHintFromTheme(themeClass, property, fallback);
}

QGradient KxJSApiSkinHandler::_getGradient(const QString& themeClass, const QString& property, bool* isFound)
{
    KThemeLoader* const page = _ensureSkinConfig();
    // Doesn't ask the skin; the callers do that. Without a page theme, `isFound` isn't written, so
    // it must be false beforehand.
    return page ? page->getGradient(classInPage(themeClass), property, NoGradient, isFound) : NoGradient;
}

QString KxJSApiSkinHandler::_convertGradientToString(const QGradient& gradient)
{
    if (gradient.type() == QGradient::NoGradient)
        return {};
    QVariantMap values = geometryOf(gradient);
    QVariantList stopList;
    for (const auto& [position, color] : gradient.stops()) {
        // The position is sent as text, for example "0.5", whereas the coordinates are numbers. A
        // stop with an invalid colour keeps its position but has no "color".
        QVariantMap stop{{"position", QString::number(position)}};
        if (color.isValid())
            stop.insert("color", colorText("rgba(%1,%2,%3,%4)", color));
        stopList << stop;
    }
    values.insert("type", nameOf(gradient.type()));
    values.insert("spread", nameOf(gradient.spread()));
    values.insert("coordinateMode", nameOf(gradient.coordinateMode()));
    values.insert("stops", stopList);
    return ConvertJsonHelper::variantMapSerialize(values);
}

QString KxJSApiSkinHandler::colorOrGradient(const QString& themeClass, const QString& property,
                                            const QVariant& fallback)
{
    const QColor color = _getColor(themeClass, property);
    // A colour takes precedence over a gradient, even if the colour comes from the skin and the
    // gradient from the page's own file.
    if (color.isValid())
        return colorText("rgba(%1, %2, %3, %4)", color);
    QGradient gradient = _getGradient(themeClass, property);
    if (gradient.type() == QGradient::NoGradient)
        gradient = KDrawHelper::getGradientFromTheme(themeClass, property, NoGradient);
    return gradient.type() == QGradient::NoGradient ? fallback.toString()
                                                    : _convertGradientToString(gradient);
}

QString KxJSApiSkinHandler::gradientConfig(const QString& themeClass, const QString& property,
                                           const QVariant& fallback)
{
    bool isFound = false;
    QGradient gradient = _getGradient(themeClass, property, &isFound);
    // Ends the lookup before the skin or the page's default is considered. Both matter only if the
    // page's file has the property but no usable gradient in it.
    if (!isFound)
        return EmptyGradient;
    if (gradient.type() == QGradient::NoGradient)
        gradient = KDrawHelper::getGradientFromTheme(themeClass, property, NoGradient);
    // The property may hold a colour instead, so a request for gradients can also be answered with
    // a text such as "rgba(255, 0, 0, 1)".
    return gradient.type() == QGradient::NoGradient ? colorOrGradient(themeClass, property, fallback)
                                                    : _convertGradientToString(gradient);
}

QString KxJSApiSkinHandler::_getSkinConfig(const QString& themeClass, const QString& property,
                                           KJsSkinConfigType type, const QVariant& fallback)
{
    switch (type) {
    case KJsSkinConfigHint:
        // A default that isn't a number counts as 0, so the answer is a number in any case.
        return QString::number(_getHint(themeClass, property, fallback.toInt()));
    case KJsSkinConfigColor:
        return colorOrGradient(themeClass, property, fallback);
    case KJsSkinConfigGradient:
        return gradientConfig(themeClass, property, fallback);
    case KJsSkinConfigUnknown:
        break;
    }
    // A value of unknown type isn't looked up; the page gets its own default back.
    return fallback.toString();
}

void KxJSApiSkinHandler::answerConfig(KxWebViewJSContext& context, TypeOf typeOf)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    QString data;
    if (!parameters.isEmpty()) {
        // The page sends JSON as text, for example {"Button":{"color":"#fff"}}, where "#fff" is
        // the default. The answer has the same shape, with each default replaced by the value
        // found, and is text as well. Without parameters, it is an empty string.
        const QJsonObject asked = JsonHelper::convertStringToQJson(parameters["config"].toString());
        QJsonObject answer;
        for (auto themeClass = asked.begin(); themeClass != asked.end(); ++themeClass) {
            // A class whose value isn't an object is answered with an empty object.
            const QJsonObject properties = themeClass->toObject();
            QJsonObject values;
            for (auto property = properties.begin(); property != properties.end(); ++property) {
                const QVariant fallback = property->toVariant();
                // Each value is a string, even a hint, which is sent as "12" and not as 12.
                values[property.key()] =
                    _getSkinConfig(themeClass.key(), property.key(), typeOf(fallback), fallback);
            }
            answer[themeClass.key()] = values;
        }
        data = JsonHelper::convertQJsonToString(answer);
    }
    context.m_result["result"]["data"] = data.toStdString();
}

void KxJSApiSkinHandler::getSkinColorConfig(KxWebViewJSContext& context)
{
    // The type is fixed, so even a default of "12" is looked up as a colour.
    answerConfig(context, [](const QVariant&) { return KJsSkinConfigColor; });
}

void KxJSApiSkinHandler::getSkinGradientConfig(KxWebViewJSContext& context)
{
    answerConfig(context, [](const QVariant&) { return KJsSkinConfigGradient; });
}

void KxJSApiSkinHandler::getSkinHintConfig(KxWebViewJSContext& context)
{
    answerConfig(context, [](const QVariant&) { return KJsSkinConfigHint; });
}

void KxJSApiSkinHandler::getSkinConfig(KxWebViewJSContext& context)
{
    // Chooses the type for each property separately, so one request can mix hints, colours and
    // gradients.
    answerConfig(context, _getPropType);
}

#include "moc_KxJSApiSkinHandler.cpp"
