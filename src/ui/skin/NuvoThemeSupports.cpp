#include "ui/skin/NuvoThemeSupports.h"

#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/NuvoThemeSupportsPrivate.h"

#include <QApplication>
#include <QDynamicPropertyChangeEvent>
#include <QFocusEvent>
#include <QWidget>

#include <cmath>
#include <limits>
#include <utility>

namespace {

constexpr char ThemeClassProperty[] = "themeClassName";
constexpr int NoHint = std::numeric_limits<int>::max();

// Returns the font of a widget whose own one is given. The rest is inherited from its parent or the
// application.
QFont inheritedInto(const QFont& own, const QWidget* widget)
{
    return own.resolve(widget->parentWidget() ? widget->parentWidget()->font() : QApplication::font(widget));
}

} // namespace

NuvoThemeSupports::NuvoThemeSupports(QWidget* target, const QString& widgetClassName, SizeType sizeType)
    : QObject(target)
    , d(new Private)
{
    d->widgetClassName = widgetClassName;
    d->sizeType = sizeType;
    if (!target)
        return;
    target->installEventFilter(this);
    d->cleanSurface = KDrawHelper::checkCleanSurface(target);
    d->fontGiven = target->testAttribute(Qt::WA_SetFont);
    collectThemeSupportsTarget(this);
}

NuvoThemeSupports::~NuvoThemeSupports()
{
    // Morphs that end here aren't shown or started again.
    const auto morphs = std::exchange(d->morphs, {});
    if (KSkinUIControlMgr* const controls = morphs.isEmpty() ? nullptr : currentSkinUIControlMgr()) {
        for (const QString& name : morphs.keys())
            controls->removeMorphProperty(name);
    }
}

NuvoThemeSupports* NuvoThemeSupports::of(const QWidget* widget)
{
    return widget ? widget->findChild<NuvoThemeSupports*>(QString(), Qt::FindDirectChildrenOnly) : nullptr;
}

QWidget* NuvoThemeSupports::target() const
{
    return qobject_cast<QWidget*>(parent());
}

bool NuvoThemeSupports::applyThemeClass(const QString& themeClass, bool reapply)
{
    QWidget* widget = target();
    if (d->applying || !widget || themeClass.isEmpty())
        return false;
    // Changing the widget's property below calls the event filter, which must ignore it.
    const kuiutil::FlagTrigger applying(&d->applying);

    const bool knownForSurface =
        d->cleanSurface && KDrawHelper::hasThemeClass(adjustThemeClassForSurface(themeClass, widget));
    if (!knownForSurface && !KDrawHelper::hasThemeClass(themeClass))
        return false;

    const QString oldClass = themeClassName();
    if (!reapply) {
        if (themeClass == oldClass)
            return false;
        widget->setProperty(ThemeClassProperty, themeClass);
    }
    const QString currentClass = themeClassName();
    if (currentClass.isEmpty())
        return false;

    applyFont(currentClass);
    applyHints(currentClass);
    const QMargins marginsBefore = widget->contentsMargins();
    applyContentsMargins(currentClass);
    applyBorderRadius(currentClass);
    if (widget->contentsMargins() != marginsBefore)
        Q_EMIT targetThemeMarginsChanged(widget->contentsMargins());

    d->applied = true;
    Q_EMIT themePropertiesRefresh();
    d->themedFont = widget->font();
    if (!reapply)
        Q_EMIT themeClassChanged(oldClass, themeClass);
    return true;
}

void NuvoThemeSupports::applyFont(const QString& themeClass)
{
    if (d->isExplicit(Private::ExplicitTextFont) || d->fontGiven ||
        KDrawHelper::hasUserThemeClass(QStringLiteral("_GlobalUserStyle")))
        return;
    target()->setFont(KDrawHelper::getFontFromTheme(themeClass, QStringLiteral("text"), target()->font()));
}

void NuvoThemeSupports::applyHints(const QString& themeClass)
{
    const int spacing = KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("spacing"), NoHint);
    if (spacing != NoHint && !d->isExplicit(Private::ExplicitSpacing))
        d->spacing = qMax(0, scaled(spacing));
    const int roundFlags = KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("roundFlags"), NoHint);
    if (roundFlags != NoHint && !d->isExplicit(Private::ExplicitRoundFlag))
        d->roundFlag = roundFlags;
    const int alignment = KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("alignment"), NoHint);
    if (alignment != NoHint && !d->isExplicit(Private::ExplicitAlignment))
        d->alignment = Qt::Alignment(QFlag(alignment));
}

// Leaves sides that the class doesn't define unchanged.
void NuvoThemeSupports::applyContentsMargins(const QString& themeClass)
{
    if (d->initialMargins == QMargins(-1, -1, -1, -1))
        d->initialMargins = target()->contentsMargins();
    if (d->isExplicit(Private::ExplicitContentsMargins))
        return;

    QMargins margins = d->initialMargins;
    bool anySide = false;
    const auto apply = [&](const QString& hint, void (QMargins::*setSide)(int)) {
        const int value = KDrawHelper::getHintFromTheme(themeClass, hint, NoHint);
        if (value == NoHint)
            return;
        (margins.*setSide)(scaled(value));
        anySide = true;
    };
    apply(QStringLiteral("marginLeft"), &QMargins::setLeft);
    apply(QStringLiteral("marginTop"), &QMargins::setTop);
    apply(QStringLiteral("marginRight"), &QMargins::setRight);
    apply(QStringLiteral("marginBottom"), &QMargins::setBottom);
    if (anySide)
        target()->setContentsMargins(margins);
}

void NuvoThemeSupports::applyBorderRadius(const QString& themeClass)
{
    const int radius = KDrawHelper::getHintFromTheme(themeClass, QStringLiteral("borderRadius"), NoHint);
    if (radius == NoHint || d->isExplicit(Private::ExplicitBorderRadius))
        return;
    d->borderRadius = qMax(0, scaled(radius));
    if (!d->restrictBorderMargins)
        return;

    // Keeps the contents inside rounded corners.
    constexpr double cornerShare = 0.3F;
    const int least = int(std::ceil(d->borderRadius * cornerShare));
    const QMargins margins = target()->contentsMargins();
    target()->setContentsMargins(qMax(margins.left(), least), qMax(margins.top(), least),
                                 qMax(margins.right(), least), qMax(margins.bottom(), least));
}

bool NuvoThemeSupports::eventFilter(QObject* watched, QEvent* event)
{
    QWidget* widget = target();
    if (!widget || watched != widget)
        return QObject::eventFilter(watched, event);

    switch (event->type()) {
    case QEvent::DynamicPropertyChange:
        if (static_cast<QDynamicPropertyChangeEvent*>(event)->propertyName() == ThemeClassProperty)
            applyThemeClass(KDrawHelper::ownThemeClassName(widget), true);
        break;
    case QEvent::Polish:
        if (KDrawHelper::ownThemeClassName(widget).isEmpty()) {
            const QString themeClass = themeClassName();
            if (!themeClass.isEmpty())
                widget->setProperty(ThemeClassProperty, themeClass);
        }
        break;
    case QEvent::FocusIn:
        if (d->autoTabFocusFrame && isFocusShownAfter(static_cast<QFocusEvent*>(event)->reason()))
            QMetaObject::invokeMethod(
                this, [this] { activateFocusFrame(); }, Qt::QueuedConnection);
        break;
    case QEvent::FocusOut:
        onFocusOut();
        break;
    case QEvent::ParentChange:
        d->cleanSurface = KDrawHelper::checkCleanSurface(widget);
        break;
    case QEvent::FontChange:
        d->fontChanged = true;
        if (!d->applying && widget->font() != inheritedInto(d->themedFont, widget))
            d->fontGiven = widget->testAttribute(Qt::WA_SetFont);
        break;
    default:
        break;
    }
    return QObject::eventFilter(watched, event);
}

void NuvoThemeSupports::onThemeSkinChanged()
{
    // Repaints the widget even if the new skin doesn't have its class.
    if (!applyThemeClass(themeClassName(), true))
        Q_EMIT themePropertiesRefresh();
}

void NuvoThemeSupports::onFontScalingChanged()
{
    Q_EMIT fontScalingFactorChanged();
}

void NuvoThemeSupports::setRefreshOnSkinChange(bool refresh)
{
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    if (!controls || refresh == d->refreshOnSkinChange)
        return;
    d->refreshOnSkinChange = refresh;
    if (refresh)
        connect(controls, &KSkinUIControlMgr::relatedThemeChanged, this,
                &NuvoThemeSupports::onThemeSkinChanged);
    else
        disconnect(controls, &KSkinUIControlMgr::relatedThemeChanged, this,
                   &NuvoThemeSupports::onThemeSkinChanged);
}

void NuvoThemeSupports::setAdaptToFontScaling(bool adapt)
{
    KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    if (!controls || adapt == d->adaptToFontScaling)
        return;
    d->adaptToFontScaling = adapt;
    if (adapt)
        connect(controls, &KSkinUIControlMgr::relatedFontScalingChanged, this,
                &NuvoThemeSupports::onFontScalingChanged);
    Q_EMIT fontScalingFactorChanged();
    if (!adapt)
        disconnect(controls, &KSkinUIControlMgr::relatedFontScalingChanged, this,
                   &NuvoThemeSupports::onFontScalingChanged);
}

void NuvoThemeSupports::forceCleanSurfaceFlag(bool clean)
{
    QWidget* widget = target();
    if (!widget)
        return;
    d->cleanSurface = clean;
    auto* const skin = qobject_cast<KSkin*>(KDrawHelper::currentSkin());
    if (!skin || clean == skin->checkOnCleanSurfaceArea(widget))
        return;
    if (clean)
        skin->regCleanSurfaceArea(widget, QString());
    else
        skin->removeCleanSurfaceArea(widget);
}

void NuvoThemeSupports::setRestrictBorderMargins(bool restrict)
{
    if (restrict == d->restrictBorderMargins)
        return;
    d->restrictBorderMargins = restrict;
    if (d->applied)
        applyThemeClass(themeClassName(), true);
}

#include "moc_NuvoThemeSupports.cpp"
