/*
 * Lays out, paints and announces a notice with an icon, two labels and an optional widget at the
 * end. The constructor builds the layout with both labels hidden. After that, showText(),
 * updateIcon() and replaceSuffix() change the parts, which Private holds. Whether the labels are
 * hidden decides how tall the icon is and where the close button goes, so a label's visibility
 * must change before these are updated. The close button is outside the layout:
 * updateCloseButtonPosition() keeps room for it with the layout's margins and moves it by hand.
 */
#include "ui/composite/NuvoMessageBanner.h"

#include "ui/composite/Relayout.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/AccessibleFactory.h"
#include "ui/draw/AccessibleMessage.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperShapes.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QHBoxLayout>
#include <QPainter>
#include <QPointer>

namespace {

constexpr int LeastTextWidth = 48; // in design pixels, so that long words don't widen the window

struct Kind
{
    // Goes before "background" in the name of the theme property, for example "error-background".
    const char* prefix;
    // Has no alpha part. A QColor made from a QRgb ignores alpha and is opaque.
    QRgb background;
    const char* icon;
    QStyle::StandardPixmap standardIcon; // used without a theme
};

// Returns null for MessageType_None and for values outside the enum, so callers must check the
// result.
const Kind* kindOf(NuvoMessageBanner::MessageType type)
{
    static const Kind kinds[] = {
        {"info-", 0xEDF4FF, "reminder_surface_information", QStyle::SP_MessageBoxInformation},
        {"error-", 0xFEF1EA, "reminder_surface_error", QStyle::SP_MessageBoxCritical},
        {"warning-", 0xFEF1F1, "reminder_surface_warning", QStyle::SP_MessageBoxWarning},
        {"success-", 0xE9F6E3, "reminder_surface_success", QStyle::SP_DialogApplyButton},
    };
    // MessageType_None is 0 and MessageType_Info is 1, so None gives -1 and no entry, while
    // Warning gives 3 - 1 = 2, the third row. A new type needs a row at the matching position and
    // a higher limit in the next line.
    const int index = type - NuvoMessageBanner::MessageType_Info;
    return index >= 0 && index < 4 ? &kinds[index] : nullptr;
}

class AccessibleBanner : public AccessibleMessage
{
public:
    using AccessibleMessage::AccessibleMessage;

    // Builds the name from the current texts on each request, so it can't become outdated.
    QString text(QAccessible::Text kind) const override
    {
        // A name that the host has set takes precedence. Other kinds of text come from the base
        // class.
        if (kind != QAccessible::Name || !widget()->accessibleName().isEmpty())
            return QAccessibleWidget::text(kind);
        const auto* const banner = static_cast<const NuvoMessageBanner*>(widget());
        QStringList texts = {banner->title(), banner->content()};
        // Without this, a banner with only a content would have a name that starts with a line
        // break.
        texts.removeAll(QString());
        return texts.join('\n');
    }
};

} // namespace

class NuvoMessageBanner::Private
{
public:
    // The icon, the labels and the row exist from the constructor on, so the methods use them
    // without checks.
    NuvoIconWidget* icon = nullptr;
    NuvoLabel* title = nullptr;
    NuvoLabel* content = nullptr;
    QHBoxLayout* contentRow = nullptr;
    // Null until the button is shown for the first time.
    NuvoCloseButton* closeButton = nullptr;
    QPointer<QWidget> suffix; // guarded, because the host may delete its own widget
    // Keeps its value when the host deletes the widget, so `suffix` must be checked too.
    EmbededElementType suffixType = EmbededElementType_None;
    MessageType type = MessageType_Info;
};

// The theme class must be set before createLabel(), which passes it on to the labels. updateIcon()
// comes last because it reads both labels.
NuvoMessageBanner::NuvoMessageBanner(QWidget* parent, Qt::WindowFlags flags)
    : NuvoWidget(parent, flags)
    , d(std::make_unique<Private>())
{
    installAccessibleFactory<NuvoMessageBanner, AccessibleBanner>();
    applyThemeClass(QStringLiteral("NuvoMessageBanner"));
    // These margins are the padding. The layout's own margins are left for the room of the close
    // button.
    setContentsMargins(Scaling::dpiScaledMargins(20, 12, 20, 12));
    auto* const layout = new QHBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(scaled(8));
    d->icon = new NuvoIconWidget(this);
    d->icon->setIconSize(QSize(scaled(16), scaled(16)));
    layout->addWidget(d->icon, 0, Qt::AlignLeft | Qt::AlignTop);

    auto* const body = new QVBoxLayout;
    body->setSpacing(0);
    layout->addLayout(body, 1);
    d->title = createLabel("title-");
    d->title->setBold(true);
    d->title->setTextAutoElide(true);
    d->title->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred);
    body->addWidget(d->title);
    d->contentRow = new QHBoxLayout;
    d->contentRow->setSpacing(scaled(24));
    body->addLayout(d->contentRow);
    d->content = createLabel("content-");
    d->content->setWordWrap(true);
    d->content->setMinimumWidth(scaled(LeastTextWidth));
    d->contentRow->addWidget(d->content, 1);
    updateIcon();
}

NuvoMessageBanner::~NuvoMessageBanner() = default;

// Creates a label whose theme properties start with the banner's prefix followed by `prefix`. The
// caller puts it into a layout.
NuvoLabel* NuvoMessageBanner::createLabel(const char* prefix)
{
    auto* const label = new NuvoLabel(this);
    label->getThemeSupports()->setThemePropertyPrefix(themeSupports()->themePropertyPrefix() + prefix);
    label->setCustomTextPropName(themeSupports()->themePropertyPrefix() + prefix + "text");
    // This is the height of a line, to which the icon and the close button are matched.
    label->setMinimumHeight(scaled(24));
    label->applyThemeClass(getThemeClassName());
    label->setContentsMargins(0, 0, 0, 0);
    // An explicitly hidden label stays hidden when the banner is shown, so an empty one takes no
    // space.
    label->hide();
    return label;
}

NuvoMessageBanner::MessageType NuvoMessageBanner::messageType() const
{
    return d->type;
}

void NuvoMessageBanner::setMessageType(MessageType type)
{
    d->type = type;
    updateIcon();
    update();
}

void NuvoMessageBanner::showText(NuvoLabel* label, const QString& text)
{
    // Must be compared before setText() replaces the old text.
    const bool isNew = text != label->text();
    label->setText(text);
    label->setVisible(!text.isEmpty());
    updateIconFixedHeight();
    updateCloseButtonPosition();
    // A text that is set before the banner is visible is announced by showEvent() instead. An
    // unchanged one isn't repeated.
    if (!isNew || !isVisible() || text.isEmpty())
        return;
    AccessibleMessage::alert(this);
    // On Linux, Qt doesn't pass on alerts, and screen readers read a message out when it appears.
    QAccessibleEvent event(this, QAccessible::ObjectShow);
    QAccessible::updateAccessibility(&event);
}

QString NuvoMessageBanner::title() const
{
    return d->title->text();
}

void NuvoMessageBanner::setTitle(const QString& title)
{
    showText(d->title, title);
}

QString NuvoMessageBanner::content() const
{
    return d->content->text();
}

void NuvoMessageBanner::setContent(const QString& content)
{
    showText(d->content, content);
}

// Icon, which is beside the first line.

void NuvoMessageBanner::updateIcon()
{
    // Without an entry, the icon stays null and its widget is hidden, so the text moves to the
    // start.
    const Kind* const kind = kindOf(d->type);
    QIcon icon;
    if (kind)
        icon = getThemeClassName().isEmpty()
                   ? style()->standardIcon(kind->standardIcon)
                   : KDrawHelper::loadIcon(kind->icon, this, KDrawHelper::IconDimensionLarge);
    d->icon->setIcon(icon);
    d->icon->setVisible(!icon.isNull());
    d->icon->update();
    updateIconFixedHeight();
}

void NuvoMessageBanner::updateIconFixedHeight()
{
    // isVisible() would be false for both labels as long as the banner itself isn't shown.
    const bool hasText = !d->title->isHidden() || !d->content->isHidden();
    d->icon->setMinimumHeight(hasText ? d->title->minimumHeight() : d->icon->iconSize().height());
}

// Widget at the end of the text.

QWidget* NuvoMessageBanner::suffixWidget() const
{
    return d->suffix;
}

// Deletes the old widget later, because its own signal may be the reason.
void NuvoMessageBanner::replaceSuffix(EmbededElementType type, QWidget* widget)
{
    if (d->suffix) {
        // deleteLater() acts only after control returns to the event loop. Until then, the old
        // widget must neither be seen nor take space.
        d->contentRow->removeWidget(d->suffix);
        d->suffix->hide();
        d->suffix->deleteLater();
    }
    d->suffixType = type;
    d->suffix = widget;
    // The layout makes the widget a child of the banner.
    if (widget)
        d->contentRow->addWidget(widget, 0, Qt::AlignTop);
    if (isVisible())
        relayout(this);
}

void NuvoMessageBanner::setSuffixWidget(EmbededElementType type)
{
    // The same type again keeps the present widget, except that a push button is created anew if
    // the host has deleted it.
    if (type == d->suffixType && (d->suffix || type != EmbededElementType_PushButton))
        return;
    NuvoButton* button = nullptr;
    if (type == EmbededElementType_PushButton) {
        button = new NuvoButton(this, NuvoThemeSupports::ST_Custom);
        button->setSizeType(NuvoThemeSupports::ST_Small);
        button->setFixedHeight(scaledForText(24));
        button->setContentsMargins(Scaling::dpiScaledMargins(13, 1, 13, 1));
        if (getThemeClassName().isEmpty()) {
            button->enforceGeneralStyle(true);
            button->setDefault(true);
        } else {
            // With the class from the constructor, this gives
            // "OperationButton_Of_NuvoMessageBanner".
            button->applyThemeClass("OperationButton_Of_" + getThemeClassName());
        }
    }
    // For EmbededElementType_Custom, `button` is null: the old widget goes, and the new one comes
    // through the other overload.
    replaceSuffix(type, button);
}

void NuvoMessageBanner::setSuffixWidget(QWidget* widget)
{
    // Passing the present widget again must do nothing, because replaceSuffix() would delete it.
    if (widget != d->suffix)
        replaceSuffix(widget ? EmbededElementType_Custom : EmbededElementType_None, widget);
}

bool NuvoMessageBanner::isSuffixElementVisible() const
{
    return d->suffix && d->suffix->isVisible();
}

void NuvoMessageBanner::setSuffixElementVisible(bool visible)
{
    if (d->suffix)
        d->suffix->setVisible(visible);
}

// Close button, which is in the corner. Texts leave its place free.

bool NuvoMessageBanner::isCloseButtonVisible() const
{
    return d->closeButton && d->closeButton->isVisible();
}

void NuvoMessageBanner::setCloseButtonVisible(bool visible)
{
    if (!d->closeButton && visible) {
        d->closeButton = new NuvoCloseButton(this, true);
        d->closeButton->setFixedSize(scaled(24), scaled(24));
        d->closeButton->setIconSize(QSize(scaled(16), scaled(16)));
        d->closeButton->setIcon(KDrawHelper::loadIcon("dialogbox_close_s_16;dialogbox_close_s_16;"
                                                      "dialogbox_close_s_16;dialogbox_close_s_16;"));
        d->closeButton->setAccessibleName(tr("Close"));
        // A click must leave the focus in the field in which the user types.
        d->closeButton->setFocusPolicy(Qt::TabFocus);
        connect(d->closeButton, &NuvoCloseButton::clicked, this, &NuvoMessageBanner::close);
    }
    // Hiding a button that was never created needs no work.
    if (!d->closeButton)
        return;
    // Must come before the update of the position, which keeps room only for a button that isn't
    // hidden.
    d->closeButton->setVisible(visible);
    updateCloseButtonPosition();
}

void NuvoMessageBanner::updateCloseButtonPosition()
{
    const bool isShown = d->closeButton && !d->closeButton->isHidden();
    // At a scale of 1, this is 24 + 16 = 40 pixels, so the texts end 16 pixels before the button.
    const int room = isShown ? d->closeButton->width() + scaled(16) : 0;
    layout()->setContentsMargins(isRightToLeft() ? room : 0, 0, isRightToLeft() ? 0 : room, 0);
    if (!isShown)
        return;
    const QRect area = contentsRect();
    const bool hasText = !d->title->isHidden() || !d->content->isHidden();
    // With a text, the button is centred on the first line, otherwise on the whole height.
    const int lineHeight = hasText ? d->title->minimumHeight() : area.height();
    // QRect::right() is the last pixel inside, hence the + 1. In a banner of 400 pixels at a scale
    // of 1, the area covers 20 to 379, and the button starts at 379 + 1 - 24 = 356.
    d->closeButton->move(isRightToLeft() ? area.left() : area.right() + 1 - d->closeButton->width(),
                         area.top() + (lineHeight - d->closeButton->height()) / 2);
}

void NuvoMessageBanner::resizeEvent(QResizeEvent* event)
{
    NuvoWidget::resizeEvent(event);
    // The layout doesn't move the button, so it has to follow the new size here.
    updateCloseButtonPosition();
}

void NuvoMessageBanner::showEvent(QShowEvent* event)
{
    updateIcon();
    // The texts must be beside the icon even if their direction differs from the window's.
    for (NuvoLabel* const label : {d->title, d->content})
        label->setAlignment((isRightToLeft() ? Qt::AlignRight : Qt::AlignLeft) | Qt::AlignAbsolute |
                            Qt::AlignVCenter);
    NuvoWidget::showEvent(event);
    updateCloseButtonPosition();
    // A spontaneous event comes from the window system, for example when a minimised window is
    // restored. The message isn't new then.
    if (!event->spontaneous())
        AccessibleMessage::alert(this);
}

void NuvoMessageBanner::paintEvent(QPaintEvent* /*event*/)
{
    const Kind* const kind = kindOf(d->type);
    // A type without an entry uses the property without a prefix, along with the same colour as
    // MessageType_Info.
    const QString property = kind ? QString(kind->prefix) + "background" : QStringLiteral("background");
    const QColor color = KDrawHelper::getColorFromTheme(getThemeClassName(), property,
                                                        QColor(kind ? kind->background : 0xEDF4FF));
    const int radius = scaledHint(getThemeClassName(), QStringLiteral("borderRadius"), 6);
    QPainter painter(this);
    // Fills the whole widget, including the padding around the layout.
    KDrawHelper::fillRoundedRect(&painter, rect(), radius, color);
}

#include "moc_NuvoMessageBanner.cpp"
