/*
 * Builds a card from two stacked parts: an image view, and a row with a title label and a suffix
 * widget. Each part is created only when a call needs it, so the getters for the image and the
 * title return defaults while their part doesn't exist. Image settings are passed on to the view,
 * which stores them itself. updateLook applies the theme to the parts that exist, so it has to run
 * after a part is created and again when the theme class changes.
 */
#include "ui/composite/cards/NuvoImageCard.h"

#include "ui/composite/cards/NuvoImageWidget.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoContentLabel.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"

#include <QBoxLayout>
#include <QPointer>

namespace {

constexpr int UsualSide = 240;

// An image that is as high as necessary in the card's width.
class NuvoImageCardView : public NuvoImageWidget
{
public:
    explicit NuvoImageCardView(QWidget* parent)
        : NuvoImageWidget(parent)
    {
        QSizePolicy policy(QSizePolicy::Preferred, QSizePolicy::Preferred);
        // Layouts call heightForWidth only if the size policy has this flag. Without it, the
        // view's height would not follow the card's width.
        policy.setHeightForWidth(true);
        setSizePolicy(policy);
        // Clicks and hovering over the image reach the card itself, so the whole card reacts as
        // one area.
        setAttribute(Qt::WA_TransparentForMouseEvents);
    }

    QSize sizeHint() const override
    {
        // An image asks for its own width in pixels. Without one, the view asks for the scaled
        // usual side, which is also its minimum width.
        return sizeOfWidth(image().isNull() ? scaled(UsualSide) : image().width());
    }
    QSize minimumSizeHint() const override { return sizeOfWidth(scaled(UsualSide)); }
    // Without an image, there must be space for the text that explains why.
    int heightForWidth(int width) const override
    {
        const int height = NuvoImageWidget::heightForWidth(width);
        // If the base class gives no positive height, the area is 4:3. A width of 240 then gives
        // 240 * 3 / 4 = 180.
        return height > 0 ? height : width * 3 / 4;
    }

private:
    QSize sizeOfWidth(int width) const { return QSize(width, heightForWidth(width)); }
};

} // namespace

class NuvoImageCard::Private
{
public:
    NuvoImageCardView* view = nullptr;
    QWidget* titleRow = nullptr;
    QHBoxLayout* titleLayout = nullptr;
    NuvoContentLabel* title = nullptr;
    // A QPointer, because a caller's widget can be destroyed elsewhere. It then becomes null, and
    // titleSuffixWidget creates a new button.
    QPointer<QWidget> suffix;
    // Tells setTitleSuffixWidget whether to delete the present suffix or to release it when it is
    // replaced.
    bool ownsSuffix = false;
    Qt::TextElideMode elideMode = Qt::ElideNone;
};

NuvoImageCard::NuvoImageCard(QWidget* parent)
    : NuvoCard(CT_Image, parent)
    , d(std::make_unique<Private>())
{
    themeSupports()->setRefreshOnSkinChange(true); // the card sets the view's colour
}

NuvoImageCard::~NuvoImageCard() = default;

// Sets the margins and the spacing at each call, not just at the first. onThemeClassChanged relies
// on this to bring the margins up to date with shadowMargins.
QBoxLayout* NuvoImageCard::ensureMainLayout()
{
    QBoxLayout* const layout = NuvoCard::ensureMainLayout();
    const int margin = scaled(12);
    layout->setContentsMargins(shadowMargins() + QMargins(margin, margin, margin, margin));
    layout->setSpacing(margin);
    return layout;
}

void NuvoImageCard::onThemeClassChanged()
{
    updateLook();
    // A card without content has no layout yet, and a theme change alone need not create one.
    if (layout())
        ensureMainLayout();
}

void NuvoImageCard::updateLook()
{
    if (d->view) {
        d->view->setCanvasColor(KDrawHelper::getColorFromTheme(KDrawHelper::getObjectThemeClassName(this),
                                                               QStringLiteral("placeholder-background"),
                                                               QColor(0xEE, 0xEE, 0xEE)));
        // failStateTextWidget creates the failure view if there is none. It is therefore called
        // only in the failed state, in which that view exists anyway.
        if (d->view->imageState() == NuvoImageWidget::IS_Failed)
            static_cast<NuvoLabel*>(d->view->failStateTextWidget())
                ->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("PlaceholderLabel")));
    }
    if (d->title) {
        d->title->applyThemeClass(componentThemeClassOfObject(this, QStringLiteral("TitleLabel")));
        d->title->textLabel()->setTextAutoElide(d->elideMode != Qt::ElideNone);
    }
}

// Image.

NuvoImageWidget* NuvoImageCard::ensureView()
{
    if (!d->view) {
        d->view = new NuvoImageCardView(this);
        // The view goes in at index 0, so it is above the title row even if the row was created
        // first.
        ensureMainLayout()->insertWidget(0, d->view);
        updateLook();
    }
    return d->view;
}

QImage NuvoImageCard::image() const
{
    return d->view ? d->view->image() : QImage();
}

void NuvoImageCard::setImage(const QImage& image)
{
    ensureView()->setImage(image);
}

NuvoImageCard::ImageState NuvoImageCard::imageState() const
{
    return d->view ? ImageState(d->view->imageState()) : IS_Loaded;
}

void NuvoImageCard::setImageState(ImageState state)
{
    const bool isKnown = state >= IS_Loaded && state <= IS_Failed;
    // The cast relies on both enums having the same values in the same order. A value outside the
    // range, such as 7, becomes IS_Loaded.
    ensureView()->setImageState(NuvoImageWidget::ImageState(isKnown ? state : IS_Loaded));
    // The failure label may have been created by the state change just now, so it still needs the
    // card's theme class.
    updateLook();
}

NuvoImageCard::AspectRatio NuvoImageCard::aspectRatio() const
{
    return d->view ? AspectRatio(d->view->aspectRatio()) : AR_Auto;
}

void NuvoImageCard::setAspectRatio(AspectRatio ratio)
{
    const bool isKnown = ratio >= AR_Auto && ratio <= AR_1_1;
    ensureView()->setAspectRatio(NuvoImageWidget::AspectRatio(isKnown ? ratio : AR_Auto));
    // The view's setAspectRatio only repaints. The view is resized here, and updateGeometry tells
    // the layout that its size hints are out of date.
    d->view->adjustSize();
    d->view->updateGeometry();
}

QIcon NuvoImageCard::failurePlaceholderIcon() const
{
    return d->view ? d->view->failStateIcon() : QIcon();
}

void NuvoImageCard::setFailurePlaceholderIcon(const QIcon& icon)
{
    // A null icon is ignored, so an icon that was set earlier stays.
    if (!icon.isNull())
        ensureView()->setFailStateIcon(icon);
}

QString NuvoImageCard::failurePlaceholderText() const
{
    return d->view ? d->view->failStateText() : QString();
}

void NuvoImageCard::setFailurePlaceholderText(const QString& text)
{
    // An empty text creates no view, but it is passed on to an existing one so that the old text
    // can be cleared.
    if (d->view || !text.isEmpty())
        ensureView()->setFailStateText(text);
}

QSize NuvoImageCard::sizeHint() const
{
    return layout() ? layout()->totalSizeHint() : NuvoCard::sizeHint();
}

// Title row.

void NuvoImageCard::ensureTitleRow()
{
    if (d->titleRow)
        return;
    d->titleRow = new QWidget(this);
    d->titleLayout = new QHBoxLayout(d->titleRow);
    d->titleLayout->setContentsMargins(0, 0, 0, 0);
    d->titleLayout->setSpacing(scaled(8));
    QBoxLayout* const layout = ensureMainLayout();
    // Below the view if there is one. If the view comes later, ensureView inserts it at 0 and
    // moves the row down.
    layout->insertWidget(d->view ? 1 : 0, d->titleRow);
}

void NuvoImageCard::ensureTitle()
{
    if (d->title)
        return;
    ensureTitleRow();
    d->title = new NuvoContentLabel(d->titleRow);
    d->title->setAttribute(Qt::WA_TransparentForMouseEvents);
    d->title->setIcon(QIcon());
    d->title->textLabel()->setTextFormat(Qt::PlainText);
    // Index 0 keeps the title in front of a suffix that is already in the row. The stretch of 1
    // gives it the width that the suffix leaves.
    d->titleLayout->insertWidget(0, d->title, 1, Qt::AlignVCenter);
    updateLook();
}

QString NuvoImageCard::title() const
{
    return d->title ? d->title->text() : QString();
}

void NuvoImageCard::setTitle(const QString& title)
{
    setAccessibleName(title);
    // An empty title creates no label, but it clears one that exists.
    if (!title.isEmpty())
        ensureTitle();
    if (d->title)
        d->title->setText(title);
    if (d->titleRow)
        d->titleRow->setVisible(!title.isEmpty());
}

QIcon NuvoImageCard::titleIcon() const
{
    return d->title ? d->title->icon() : QIcon();
}

void NuvoImageCard::setTitleIcon(const QIcon& icon)
{
    if (!icon.isNull())
        ensureTitle();
    if (d->title)
        d->title->setIcon(icon);
}

Qt::TextElideMode NuvoImageCard::titleElideMode() const
{
    return d->elideMode;
}

void NuvoImageCard::setTitleElideMode(Qt::TextElideMode mode)
{
    if (d->elideMode == mode)
        return;
    d->elideMode = mode;
    ensureTitle();
    updateLook();
}

// Needs a suffix that is not null. Adding it to the layout makes the title row its parent, so
// whoever needs to know its former parent must look before this call.
void NuvoImageCard::placeSuffix()
{
    ensureTitleRow();
    // With a fixed horizontal policy the suffix doesn't compete with the title for width. Its
    // vertical policy is kept.
    d->suffix->setSizePolicy(QSizePolicy::Fixed, d->suffix->sizePolicy().verticalPolicy());
    d->titleLayout->addWidget(d->suffix, 0, Qt::AlignRight | Qt::AlignVCenter);
}

QWidget* NuvoImageCard::titleSuffixWidget()
{
    if (!d->suffix) {
        auto* const button = new NuvoButton(this, NuvoThemeSupports::ST_Small);
        button->applyThemeClass(QStringLiteral("NuvoButton_Status"));
        d->suffix = button;
        d->ownsSuffix = true;
        placeSuffix();
    }
    return d->suffix;
}

void NuvoImageCard::setTitleSuffixWidget(QWidget* widget)
{
    if (widget == d->suffix)
        return;
    if (d->suffix) {
        // A suffix is set only together with placeSuffix, so the title layout exists here.
        d->titleLayout->removeWidget(d->suffix);
        d->suffix->hide();
        if (d->ownsSuffix)
            d->suffix->deleteLater(); // later, because its own signal may be the reason
        else
            d->suffix->setParent(nullptr);
    }
    d->suffix = widget;
    // Must be determined before placeSuffix, which changes the parent to the title row. A widget
    // created with the card as its parent is owned, and one with another parent or none is not.
    d->ownsSuffix = widget && widget->parentWidget() == this;
    if (widget)
        placeSuffix();
}

#include "moc_NuvoImageCard.cpp"
