/*
 * Implements navigation rows whose icon, text and tip text are held by a NavigationRow and whose
 * suffix icon is a separate widget. Setters that change the look end in showState(), which passes
 * the style option and icon mode on to these widgets and repaints the background. The same method
 * runs when the item is toggled, enabled or disabled, or when the theme or font changes. The two
 * subclasses at the end only fix the height and the margins.
 */
#include "ui/composite/navigation/NuvoSimpleNavigationItem.h"

#include "ui/composite/navigation/NavigationRow.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"

#include <QEvent>
#include <QHBoxLayout>

class NuvoSimpleNavigationItem::Private
{
public:
    // The layout must be declared before the row, because members are initialized in that order
    // and the row's constructor takes the layout.
    explicit Private(NuvoSimpleNavigationItem* item)
        : layout(new QHBoxLayout(item))
        , row(item, layout)
    {
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(scaled(8));
        layout->setAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    }

    QHBoxLayout* const layout;
    NavigationRow row;
    // Null until setSuffixIcon() gets the first icon that isn't null. It is a child of the item,
    // which deletes it.
    NuvoIconWidget* suffix = nullptr;
};

NuvoSimpleNavigationItem::NuvoSimpleNavigationItem(QWidget* parent)
    : NuvoButtonGroupItem(parent)
    , d(std::make_unique<Private>(this))
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    setShrinkable(true);
    connect(this, &NuvoSimpleNavigationItem::toggled, this, &NuvoSimpleNavigationItem::showState);
    connect(getThemeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoSimpleNavigationItem::showState);
}

NuvoSimpleNavigationItem::~NuvoSimpleNavigationItem() = default;

QString NuvoSimpleNavigationItem::text() const
{
    return d->row.text();
}

void NuvoSimpleNavigationItem::setText(const QString& text)
{
    d->row.setText(text);
    showState();
}

QString NuvoSimpleNavigationItem::tipText() const
{
    return d->row.tipText();
}

void NuvoSimpleNavigationItem::setTipText(const QString& text)
{
    d->row.setTipText(text);
}

QIcon NuvoSimpleNavigationItem::prefixIcon() const
{
    return d->row.icon();
}

void NuvoSimpleNavigationItem::setPrefixIcon(const QIcon& icon)
{
    d->row.setIcon(icon);
    showState();
}

QIcon NuvoSimpleNavigationItem::suffixIcon() const
{
    return d->suffix ? d->suffix->icon() : QIcon();
}

void NuvoSimpleNavigationItem::setSuffixIcon(const QIcon& icon)
{
    // Without this, clearing an icon that was never set would create an empty widget.
    if (!d->suffix && icon.isNull())
        return;
    if (!d->suffix) {
        d->suffix = new NuvoIconWidget(this);
        // Lets clicks on the icon reach the item below it.
        d->suffix->setAttribute(Qt::WA_TransparentForMouseEvents);
        d->suffix->setIconSize(QSize(scaled(24), scaled(24)));
        d->layout->addWidget(d->suffix);
    }
    d->suffix->setIcon(icon);
    // A null icon hides the widget but keeps it for later use.
    d->suffix->setVisible(!icon.isNull());
    showState();
}

void NuvoSimpleNavigationItem::showState()
{
    KStyleOptionLiteButton option;
    initStyleOption(option);
    // Disabled takes precedence over selected, so a checked but disabled item gets the disabled
    // icon.
    const QIcon::Mode mode = !isEnabled() ? QIcon::Disabled : (isChecked() ? QIcon::Selected : QIcon::Normal);
    d->row.showState(option, mode);
    if (d->suffix)
        d->suffix->setExplicitIconMode(mode);
    update();
}

void NuvoSimpleNavigationItem::changeEvent(QEvent* event)
{
    // A new layout direction needs new margins because a subclass can have different ones at the
    // start and at the end.
    if (event->type() == QEvent::EnabledChange || event->type() == QEvent::FontChange)
        showState();
    else if (event->type() == QEvent::LayoutDirectionChange)
        updateContentsMargins();
    NuvoButtonGroupItem::changeEvent(event);
}

QSize NuvoSimpleNavigationItem::sizeHint() const
{
    // The layout lies directly on the item, so this covers all visible child widgets.
    return d->layout->totalSizeHint();
}

// Draws only the background: texts and icon are widgets.
void NuvoSimpleNavigationItem::draw(const KStyleOptionLiteButton* option, QPainter* painter) const
{
    if (!option || !painter)
        return;
    drawBackground(painter, option, option->rect);
    drawFocusBorder(painter, option);
}

// Items of the two navigations.

NuvoContainerNavigationItem::NuvoContainerNavigationItem(QWidget* parent)
    : NuvoSimpleNavigationItem(parent)
{
    NuvoContainerNavigationItem::updateContentsMargins();
}

QSize NuvoContainerNavigationItem::sizeHint() const
{
    // Only the width comes from the content. As the vertical size policy is Fixed, this height is
    // the row's actual one in a layout.
    return QSize(NuvoSimpleNavigationItem::sizeHint().width(), scaledForText(24));
}

void NuvoContainerNavigationItem::updateContentsMargins()
{
    QWidget::setContentsMargins(scaled(8), 0, scaled(8), 0);
}

NuvoGlobalNavigationItem::NuvoGlobalNavigationItem(QWidget* parent)
    : NuvoSimpleNavigationItem(parent)
{
    NuvoGlobalNavigationItem::updateContentsMargins();
}

QSize NuvoGlobalNavigationItem::sizeHint() const
{
    return QSize(NuvoSimpleNavigationItem::sizeHint().width(), scaledForText(32));
}

void NuvoGlobalNavigationItem::updateContentsMargins()
{
    // From left to right, the margins are 24 on the left and 8 on the right. From right to left
    // they are 8 and 24, so that the indentation stays at the start of the text.
    const int start = scaled(24);
    const int end = scaled(8);
    QWidget::setContentsMargins(isRightToLeft() ? end : start, 0, isRightToLeft() ? start : end, 0);
}

#include "moc_NuvoSimpleNavigationItem.cpp"
