/*
 * Passes changes of the skin on to themed widgets and keeps what they share. Morphs are registered
 * under unique names, by which their progress finds its way back to the owner. Focus and hover
 * rings are created on the first request, one of each per window, and forgotten with the window. A
 * filter on the application remembers whether the last input came from the keyboard, which decides
 * if focus is shown.
 */
#include "ui/skin/KSkinUIControlMgrPrivate.h"

#include "ui/draw/KDrawHelperCache.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/morph/KMorphManager.h"
#include "ui/skin/KSkin.h"
#include "ui/skin/KSkinUIFocusFrameObject.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QApplication>
#include <QWidget>

KSkinUIControlMgr::KSkinUIControlMgr(QObject* skin)
    : QObject(skin)
    , d(std::make_unique<Private>())
{
    if (auto* const source = qobject_cast<NuvoSkin*>(skin)) {
        // Connected directly, so that widgets are notified before the change of skin returns. The
        // font scaling below is queued and arrives once control is back in the event loop.
        connect(source, &NuvoSkin::inner_skinChanged, this, &KSkinUIControlMgr::onRelatedSkinThemeChanged);
        connect(source, &NuvoSkin::fontScalingFactorChanged, this,
                &KSkinUIControlMgr::onRelatedSkinFontScalingChanged, Qt::QueuedConnection);
    }
    // A filter on the application object sees the events of all objects in its thread, so input to
    // every window counts.
    if (QCoreApplication::instance())
        QCoreApplication::instance()->installEventFilter(this);
    startCounting();
}

KSkinUIControlMgr::~KSkinUIControlMgr()
{
    // The morph manager belongs to the application and must not call this object after its end.
    if (KMorphManager* const manager = relativeMorphManager())
        manager->removeMorphTarget(this);
}

bool KSkinUIControlMgr::isKeyboardInUse() const
{
    return d->isKeyboardInUse;
}

bool KSkinUIControlMgr::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::KeyPress)
        d->isKeyboardInUse = true;
    else if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin)
        d->isKeyboardInUse = false;
    // Never consumes input, since this filter comes before the receivers.
    return false;
}

void KSkinUIControlMgr::onRelatedSkinThemeChanged()
{
    // Before the notification, because widgets may repaint immediately.
    KDrawHelperCache::instance()->clear();
    Q_EMIT relatedThemeChanged();
    // Most controls don't listen for changes, because they only read the theme while painting.
    const QWidgetList windows = QApplication::topLevelWidgets();
    // Hidden windows are left out, because they are painted when they are shown.
    for (QWidget* const window : windows) {
        if (window->isVisible())
            window->update();
    }
}

void KSkinUIControlMgr::onRelatedSkinFontScalingChanged()
{
    Q_EMIT relatedFontScalingChanged();
}

KMorphManager* KSkinUIControlMgr::relativeMorphManager() const
{
    return KMorphManager::ofApplication();
}

QString KSkinUIControlMgr::relatedMorphName(NuvoThemeSupports* owner, const QString& morph)
{
    if (!owner || morph.isEmpty())
        return QString();
    // The running number keeps equal morphs apart: two for "hover" become "morph_0_hover" and
    // "morph_1_hover".
    const QString name = QString("morph_%1_%2").arg(d->morphSequence++).arg(morph);
    d->morphOwners.insert(name, owner);
    // Drops the entry with its owner. With `this` as context, the connection also ends if the
    // manager goes first.
    connect(owner, &QObject::destroyed, this, [this, name] { d->morphOwners.remove(name); });
    return name;
}

void KSkinUIControlMgr::updateForMorphing(const QStringList& names)
{
    for (const QString& name : names) {
        // Looked up anew for each name, because the response to an earlier one may have destroyed
        // this owner. Unknown names and destroyed owners give null.
        if (const NuvoThemeSupports* const owner = d->morphOwners.value(name))
            owner->respondToMorphUpdate(name);
    }
}

// The entry stays, so the same name works for further runs until its owner is destroyed.
void KSkinUIControlMgr::morphEndEvent(const QString& name, bool)
{
    if (const NuvoThemeSupports* const owner = d->morphOwners.value(name))
        owner->respondToMorphEnd(name);
}

namespace {

QWidget* windowOf(const NuvoThemeSupports* support)
{
    QWidget* widget = support ? support->target() : nullptr;
    while (widget && !widget->isWindow())
        widget = widget->parentWidget();
    return widget;
}

// Creates the ring if there is none or if it has been deleted. `created` is only ever set to true,
// so the caller must initialise it.
template<class Object>
Object* request(QPointer<Object>& object, QWidget* window, bool* created)
{
    if (!object) {
        object = new Object(window);
        if (created)
            *created = true;
    }
    return object;
}

} // namespace

KSkinUIFocusFrameObject* KSkinUIControlMgr::requestFocusFrameObject(NuvoThemeSupports* support, bool* created)
{
    QWidget* const window = windowOf(support);
    return window ? request(framesOf(window).focus, window, created) : nullptr;
}

KSkinUIStateFrameObject* KSkinUIControlMgr::requestStateFrameObject(NuvoThemeSupports* support, bool* created)
{
    QWidget* const window = windowOf(support);
    return window ? request(framesOf(window).hover, window, created) : nullptr;
}

// The reference points into a hash and is valid only until the hash changes, so use it at once.
KSkinUIControlMgr::WindowFrames& KSkinUIControlMgr::framesOf(QWidget* window)
{
    const auto known = d->windowFrames.find(window);
    if (known != d->windowFrames.end())
        return *known;
    // Reached once per window, when its entry is created. When the signal arrives, just the
    // QObject part of the window is left, so the pointer serves only as a key.
    connect(window, &QObject::destroyed, this, [this](QObject* gone) { d->windowFrames.remove(gone); });
    return d->windowFrames[window];
}

KSkinUIControlMgr* currentSkinUIControlMgr()
{
    const auto* const skin = qobject_cast<KSkin*>(KDrawHelper::currentSkin());
    return skin ? skin->getUIControlMgr() : nullptr;
}

// Tab and shortcuts are proof of the keyboard and the mouse reason is proof against it. Other
// reasons, such as an activated window, depend on the last input: true after a key, false after a
// click or without a control manager.
bool isFocusShownAfter(Qt::FocusReason reason)
{
    if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason || reason == Qt::ShortcutFocusReason)
        return true;
    const KSkinUIControlMgr* const controls = currentSkinUIControlMgr();
    return reason != Qt::MouseFocusReason && controls && controls->isKeyboardInUse();
}

#include "moc_KSkinUIControlMgr.cpp"
