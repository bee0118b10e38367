/*
 * Paints a canvas with an image on it and puts a stack of pages on top for loading and failure.
 * setImageState is the centre: it stores the state, creates the necessary page at its first use,
 * selects it and shows or hides the stack. Painting reads the same state to decide whether the
 * image is drawn below the page. The pages can also be created early, by setting the failure icon
 * or text or by asking for their widgets, and then stay hidden while the state is IS_Loaded.
 */
#include "ui/composite/cards/NuvoImageWidget.h"

#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QPainter>
#include <QStackedWidget>
#include <QStyleOption>
#include <QVBoxLayout>

using namespace KDrawHelper;

namespace {

// The new layout is installed on the widget and belongs to it.
QVBoxLayout* centeredLayout(QWidget* widget)
{
    auto* const layout = new QVBoxLayout(widget);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->setAlignment(Qt::AlignCenter);
    return layout;
}

} // namespace

class NuvoImageWidget::Private
{
public:
    // Invalid until a colour is set, in which case canvasColor asks the theme.
    QColor canvas;
    // Null until the first page is added, so an image that simply loads needs no child widgets.
    QStackedWidget* states = nullptr;
    QWidget* loadingView = nullptr;
    NuvoProgressRing* ring = nullptr;
    QWidget* failureView = nullptr;
    NuvoIconWidget* failureIcon = nullptr;
    NuvoLabel* failureText = nullptr;
    ImageState state = IS_Loaded;
    AspectRatio ratio = AR_Auto;
    bool isCanvasVisible = true;
};

NuvoImageWidget::NuvoImageWidget(QWidget* parent)
    : NuvoBasicImageWidget(parent)
    , d(std::make_unique<Private>())
{}

NuvoImageWidget::~NuvoImageWidget() = default;

// Loading and failure.

void NuvoImageWidget::addStateView(QWidget* view)
{
    if (!d->states) {
        // A box layout that the widget already has is reused, since a widget can have only one
        // layout.
        auto* layout = qobject_cast<QBoxLayout*>(this->layout());
        if (!layout)
            layout = centeredLayout(this);
        d->states = new QStackedWidget(this);
        // A page can be created while the image is loaded, for example by setFailStateText. The
        // stack must not cover the image then.
        d->states->setVisible(d->state != IS_Loaded);
        layout->addWidget(d->states);
    }
    // The stack becomes the page's parent, which is why the pages are created without one. The
    // first page becomes the current one, and a later page doesn't change the selection.
    d->states->addWidget(view);
}

void NuvoImageWidget::ensureLoadingView()
{
    if (d->loadingView)
        return;
    d->loadingView = new QWidget;
    d->ring = new NuvoProgressRing(d->loadingView, true);
    d->ring->setWaitingAnimation(NuvoProgressWidget::WA_LinearRoaming);
    d->ring->setWaitingTailStyle(true);
    d->ring->setFixedSize(scaled(24), scaled(24));
    d->ring->setRadius(scaled(16));
    d->ring->setBorderWidth(scaled(4));
    centeredLayout(d->loadingView)->addWidget(d->ring, 0, Qt::AlignCenter);
    addStateView(d->loadingView);
}

void NuvoImageWidget::ensureFailureView()
{
    if (d->failureView)
        return;
    d->failureView = new QWidget;
    d->failureIcon = new NuvoIconWidget(d->failureView);
    d->failureIcon->setIconSize(QSize(scaled(40), scaled(40)));
    d->failureIcon->setAdaptToFontScaling(false);
    d->failureIcon->setSizePolicy(QSizePolicy::Expanding, d->failureIcon->sizePolicy().verticalPolicy());
    // The default icon, which setFailStateIcon can replace.
    d->failureIcon->setIcon(loadIcon("placeholder_photofailure", this));
    d->failureText = new NuvoLabel(d->failureView);
    // Text from outside is shown literally, even if it contains markup.
    d->failureText->setTextFormat(Qt::PlainText);
    d->failureText->setWordWrap(true);
    d->failureText->setAlignment(Qt::AlignCenter);
    d->failureText->setSizePolicy(QSizePolicy::Expanding, d->failureText->sizePolicy().verticalPolicy());
    d->failureText->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("PlaceholderLabel")));
    // Without a text, the label would still take up space and push the icon off the centre.
    // setFailStateText shows it once there is a text.
    d->failureText->hide();

    QVBoxLayout* const layout = centeredLayout(d->failureView);
    layout->setContentsMargins(Scaling::dpiScaledMargins(24, 20, 24, 19));
    layout->setSpacing(scaled(12));
    layout->addWidget(d->failureIcon);
    layout->addWidget(d->failureText);
    addStateView(d->failureView);
}

NuvoImageWidget::ImageState NuvoImageWidget::imageState() const
{
    return d->state;
}

void NuvoImageWidget::setImageState(ImageState state)
{
    if (state == d->state)
        return;
    // Stored before a page is created, because addStateView reads the state to decide whether a
    // new stack is visible.
    d->state = state;
    if (state == IS_Loading || state == IS_LazyLoading) {
        ensureLoadingView();
        d->states->setCurrentWidget(d->loadingView);
    } else if (state == IS_Failed) {
        ensureFailureView();
        d->states->setCurrentWidget(d->failureView);
    }
    // For IS_Loaded the current page stays selected and only the stack is hidden. There is no
    // stack if no page was ever necessary.
    if (d->states)
        d->states->setVisible(state != IS_Loaded);
    update();
}

QIcon NuvoImageWidget::failStateIcon() const
{
    return d->failureIcon ? d->failureIcon->icon() : QIcon();
}

void NuvoImageWidget::setFailStateIcon(const QIcon& icon)
{
    // A null icon doesn't create the failure view, but it replaces the icon of an existing one.
    if (!icon.isNull())
        ensureFailureView();
    if (!d->failureIcon)
        return;
    d->failureIcon->setIcon(icon);
    d->failureIcon->update();
}

QString NuvoImageWidget::failStateText() const
{
    return d->failureText ? d->failureText->text() : QString();
}

void NuvoImageWidget::setFailStateText(const QString& text)
{
    if (!text.isEmpty())
        ensureFailureView();
    if (!d->failureText)
        return;
    d->failureText->setText(text);
    d->failureText->setVisible(!text.isEmpty());
}

QWidget* NuvoImageWidget::failStateTextWidget()
{
    // Creates the view if necessary, so the result is not null in any state. Outside the failed
    // state, the label just isn't visible.
    ensureFailureView();
    return d->failureText;
}

QWidget* NuvoImageWidget::loadingWidget()
{
    ensureLoadingView();
    return d->ring;
}

// Image.

NuvoImageWidget::AspectRatio NuvoImageWidget::aspectRatio() const
{
    return d->ratio;
}

void NuvoImageWidget::setAspectRatio(AspectRatio ratio)
{
    d->ratio = ratio;
    update();
}

// The result is width divided by height. The floating-point literals matter, since 9 / 16 in
// integers would be 0.
double NuvoImageWidget::displayRatio() const
{
    switch (d->ratio) {
    case AR_16_9:
        return 16.0 / 9;
    case AR_9_16:
        return 9.0 / 16;
    case AR_4_3:
        return 4.0 / 3;
    case AR_3_4:
        return 3.0 / 4;
    case AR_1_1:
        return 1;
    default:
        return imageRatio();
    }
}

// Returns the size of the largest part of the image that has the fixed ratio. With 3:4, an image
// of 1600 x 1000 gives 750 x 1000. One of 600 x 1000 would need a width of 750, which it doesn't
// have, so the full width is used and the height becomes 600 / 0.75 = 800.
QSize NuvoImageWidget::sourceSize(const QSize& available) const
{
    const double ratio = displayRatio();
    // With AR_Auto there is nothing to cut to a ratio, so the base class decides. The test for
    // zero protects the division below, as displayRatio is virtual.
    if (d->ratio == AR_Auto || qFuzzyIsNull(ratio))
        return NuvoBasicImageWidget::sourceSize(available);
    const QSize whole = image().size();
    const QSize source(int(whole.height() * ratio), whole.height());
    return source.width() > whole.width() ? QSize(whole.width(), int(whole.width() / ratio)) : source;
}

QColor NuvoImageWidget::canvasColor() const
{
    return d->canvas.isValid()
               ? d->canvas
               : getColorFromTheme(QStringLiteral("NuvoImageWidget"),
                                   QStringLiteral("placeholder-background"), QColor(0xEE, 0xEE, 0xEE));
}

void NuvoImageWidget::setCanvasColor(const QColor& color)
{
    // An invalid colour removes the widget's own one, and the theme's is used again.
    d->canvas = color;
    update();
}

bool NuvoImageWidget::isCanvasVisible() const
{
    return d->isCanvasVisible;
}

void NuvoImageWidget::setCanvasVisible(bool visible)
{
    d->isCanvasVisible = visible;
    update();
}

void NuvoImageWidget::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    QStyleOption option;
    option.initFrom(this);
    // The canvas comes first because it fills the whole widget and would cover the image. The
    // pages are child widgets, so they appear above both.
    drawCanvas(&painter, &option);
    drawImage(&painter, &option);
}

void NuvoImageWidget::drawCanvas(QPainter* painter, QStyleOption* option)
{
    if (painter && option && d->isCanvasVisible)
        painter->fillRect(option->rect, canvasColor());
}

void NuvoImageWidget::drawImage(QPainter* painter, QStyleOption* option)
{
    // IS_LazyLoading keeps the present image visible below the ring. In IS_Loading and IS_Failed
    // only the canvas is behind the page.
    if (d->state == IS_Loaded || d->state == IS_LazyLoading)
        NuvoBasicImageWidget::drawImage(painter, option);
}

#include "moc_NuvoImageWidget.cpp"
