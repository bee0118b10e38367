/*
 * Paints a placeholder for a page that is still loading: a background, an outline that subclasses
 * supply, and a moving highlight clipped to that outline. Resizing asks the subclass for a new
 * outline through setupSkeletonShape(), and painting uses whatever setOutline() stored last. The
 * timers and the highlight's position live in the SkeletonSweep inside the private data, which
 * this widget informs of its show, hide and resize events. A queued call from the constructor
 * starts the animation without any action by the owner.
 */
#include "ui/composite/waiting/NuvoSkeletonWaitingWidgetBase.h"

#include "ui/composite/waiting/SkeletonSweep.h"
#include "ui/controls/NuvoWaitingWidget.h"
#include "ui/draw/KDrawHelperArguments.h"
#include "ui/draw/KDrawHelperPath.h"

#include <QPainter>
#include <QPointer>

using namespace KDrawHelper;

namespace {

constexpr int SelfStartDelay = 1000;
constexpr int PromptTime = 8000;

QColor paletteColor(const QString& name)
{
    return getColorFromTheme(QStringLiteral("CommonThemePalette"), name, QColor());
}

} // namespace

class NuvoSkeletonWaitingWidgetBase::Private
{
public:
    Private(QWidget* widget, const QString& name)
        : sweep(widget)
        , name(name)
    {}

    SkeletonSweep sweep;
    QPainterPath outline;
    QColor fill;
    QColor background;
    const QString name;
    // A child of the widget, created at the first prompt and reused later. The QPointer becomes
    // null if the child is deleted elsewhere.
    QPointer<NuvoWaitingWidget> prompt;
};

NuvoSkeletonWaitingWidgetBase::NuvoSkeletonWaitingWidgetBase(QWidget* parent, const QString& name)
    : QWidget(parent, Qt::FramelessWindowHint)
    , d(std::make_unique<Private>(this, name))
{
    setAutoFillBackground(true);
    setProperty("qtspyName", "NuvoSkeletonWaitingWidgetBase");
    setAccessibleName(tr("Loading"));
    // Queued, so the delay starts from the event loop, once the constructors of derived classes
    // have finished.
    QMetaObject::invokeMethod(this, &NuvoSkeletonWaitingWidgetBase::onSelfBoot, Qt::QueuedConnection);
}

// Defined here because unique_ptr needs the complete Private to delete it, and the header merely
// declares that class.
NuvoSkeletonWaitingWidgetBase::~NuvoSkeletonWaitingWidgetBase() = default;

void NuvoSkeletonWaitingWidgetBase::onSelfBoot()
{
    start(SelfStartDelay);
}

void NuvoSkeletonWaitingWidgetBase::start(int milliseconds)
{
    d->sweep.start(milliseconds);
}

void NuvoSkeletonWaitingWidgetBase::start()
{
    start(0);
}

void NuvoSkeletonWaitingWidgetBase::stop()
{
    d->sweep.stop();
}

void NuvoSkeletonWaitingWidgetBase::onStep()
{
    d->sweep.step();
}

void NuvoSkeletonWaitingWidgetBase::setSpeedLevel(double level)
{
    d->sweep.setSpeedLevel(level);
}

void NuvoSkeletonWaitingWidgetBase::setRoundInterval(int milliseconds)
{
    d->sweep.setRest(milliseconds);
}

void NuvoSkeletonWaitingWidgetBase::setGradientColor(const QColor& color)
{
    d->sweep.setColor(color);
}

void NuvoSkeletonWaitingWidgetBase::onSelfPrompt()
{
    if (!d->prompt)
        d->prompt = new NuvoWaitingWidget(this, WaitingTextOnly, WaitingDarkBox, false, tr("please wait"));
    d->prompt->show();
    QTimer::singleShot(PromptTime, this, &NuvoSkeletonWaitingWidgetBase::onSelfPromptTimeOut);
}

void NuvoSkeletonWaitingWidgetBase::onSelfPromptTimeOut()
{
    if (d->prompt)
        d->prompt->hide();
}

QString NuvoSkeletonWaitingWidgetBase::name() const
{
    return d->name;
}

// Stores the path without asking for a repaint. A call from outside a resize needs an update() to
// become visible.
void NuvoSkeletonWaitingWidgetBase::setOutline(const QPainterPath& outline)
{
    d->outline = outline;
}

void NuvoSkeletonWaitingWidgetBase::resetBaseColor()
{
    d->sweep.setColor(
        getColorFromTheme("NuvoSkeletonWaitingWidgetBase", QStringLiteral("gradientColor"), QColor()));
    const QString name = d->name.toLower();
    // A name such as "MainFeature" matches after toLower(). Such a skeleton ignores both colour
    // properties and takes the base background instead of the top one.
    const bool isPartOfWindow = name.endsWith("tp") || name.endsWith("feature");
    const auto color = [&](const char* property, const char* usual) {
        const QVariant chosen = this->property(property);
        return paletteColor(chosen.isValid() && !isPartOfWindow ? chosen.toString() : QString(usual));
    };
    d->background =
        color("skeletonBgColor", isPartOfWindow ? "zq-color-background-base" : "zq-color-background-top");
    d->fill = color("skeletonFillColor", "zq-color-fill-medium");
}

// Reads the colours each time, because the skin or the properties may have changed.
void NuvoSkeletonWaitingWidgetBase::paintEvent(QPaintEvent* event)
{
    resetBaseColor();
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QVariant radius = property("bgRound");
    const QVariant corners = property("bgRoundType");
    if (radius.isValid())
        painter.fillPath(
            getBoundPath(rect(), radius.toInt(), corners.isValid() ? corners.toInt() : AllCorners),
            d->background);
    else
        painter.fillRect(rect(), d->background);
    if (!d->outline.isEmpty()) {
        // The sweep fills the widget's whole rectangle, so without this clip the highlight would
        // also cover the background between the shapes.
        painter.setClipPath(d->outline, Qt::ReplaceClip);
        painter.fillPath(d->outline, d->fill);
        d->sweep.paint(painter);
    }
    QWidget::paintEvent(event);
}

void NuvoSkeletonWaitingWidgetBase::resizeEvent(QResizeEvent* event)
{
    d->sweep.onResized();
    setupSkeletonShape();
    QWidget::resizeEvent(event);
}

void NuvoSkeletonWaitingWidgetBase::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    d->sweep.onShown();
}

void NuvoSkeletonWaitingWidgetBase::hideEvent(QHideEvent* event)
{
    d->sweep.onHidden();
    // Hides the text explicitly, as a child that is merely hidden along with its parent would come
    // back at the next show.
    onSelfPromptTimeOut();
    QWidget::hideEvent(event);
}

#include "moc_NuvoSkeletonWaitingWidgetBase.cpp"
