/*
 * Lays out an icon and a text in a horizontal row and passes most properties straight on to these
 * two child widgets. Private holds them in guarded pointers, since outside code can reach and
 * delete them, so the functions check a pointer before they use it. What the row shows depends on
 * its content: an empty text is hidden, and updateIconVisibility() decides about the icon after a
 * change of icon or loading state. The theme class belongs to the text label and arrives either by
 * a direct call or through a dynamic property that event() watches.
 */
#include "ui/controls/NuvoContentLabel.h"

#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoLoadingIconGroup.h"
#include "ui/draw/DesignPixels.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QDynamicPropertyChangeEvent>
#include <QHBoxLayout>
#include <QPointer>

class NuvoContentLabel::Private
{
public:
    // The icon takes up room only if it is wanted and has something to draw, which is the loading
    // ring or an icon that isn't null. The pointer isn't checked here, so callers must do that
    // first.
    void updateIconVisibility() const
    {
        icon->setVisible(isIconVisible && (icon->isLoading() || !icon->icon().isNull()));
    }

    QPointer<QHBoxLayout> layout;
    QPointer<NuvoLoadingIconGroup> icon;
    QPointer<NuvoLabel> text;
    // What setIconVisible() asked for, not what is on the screen: with a null icon, this can be
    // true while the icon widget is hidden.
    bool isIconVisible = true;
    // While set, the text has a minimum width of 1 instead of 0. See setTextAreaWidth().
    bool isShrinkable = false;
};

NuvoContentLabel::NuvoContentLabel(QWidget* parent)
    : NuvoWidgetBase(parent)
    , d(std::make_unique<Private>())
{
    d->layout = new QHBoxLayout(this);
    d->layout->setContentsMargins(0, 0, 0, 0);
    d->layout->setSpacing(scaled(6));
    d->icon = new NuvoLoadingIconGroup(this);
    d->text = new NuvoLabel(this);
    // There is no text yet. setText() shows the label with the first text that isn't empty.
    d->text->hide();
    d->layout->addWidget(d->icon);
    d->layout->addWidget(d->text);
}

NuvoContentLabel::~NuvoContentLabel() = default;

NuvoIconWidget* NuvoContentLabel::iconWidget() const
{
    return d->icon;
}

NuvoLabel* NuvoContentLabel::textLabel() const
{
    return d->text;
}

// The new label takes over the visibility and the layout alignment of the old one, but not its
// text, margins or wrapping. A text that the new label already has doesn't make it visible: if the
// old label was hidden, the new one stays hidden until setText() is called.
void NuvoContentLabel::assignTextLabel(NuvoLabel* label)
{
    if (!label || label == d->text || !d->layout)
        return;
    bool isVisible = false;
    Qt::Alignment alignment;
    if (d->text) {
        // isVisible() would be false as long as the row itself isn't shown. isHidden() tells
        // whether the label was hidden on its own account.
        isVisible = !d->text->isHidden();
        // The alignment is stored in the layout item, which removeWidget() deletes, so it must be
        // read before that.
        if (const QLayoutItem* const item = d->layout->itemAt(d->layout->indexOf(d->text)))
            alignment = item->alignment();
        d->layout->removeWidget(d->text);
        delete d->text;
    }
    d->text = label;
    label->setParent(this);
    d->layout->addWidget(label, 0, alignment);
    // Comes after setParent(), which hides a widget that gets a new parent.
    label->setVisible(isVisible);
}

bool NuvoContentLabel::applyThemeClass(const QString& themeClass, bool reapply)
{
    return d->text && d->text->applyThemeClass(themeClass, reapply);
}

QString NuvoContentLabel::getThemeClassName() const
{
    return d->text ? d->text->getThemeClassName() : QString();
}

bool NuvoContentLabel::event(QEvent* event)
{
    if (event->type() == QEvent::DynamicPropertyChange) {
        // The property already has its new value when this event arrives. If it was removed, the
        // value reads as an empty string.
        const QByteArray name = static_cast<QDynamicPropertyChangeEvent*>(event)->propertyName();
        if (name == "themeClassName")
            onThemeClassChanged(property(name).toString());
    }
    return NuvoWidgetBase::event(event);
}

void NuvoContentLabel::onThemeClassChanged(const QString& themeClass)
{
    applyThemeClass(themeClass);
}

QString NuvoContentLabel::text() const
{
    return d->text ? d->text->text() : QString();
}

void NuvoContentLabel::setText(const QString& text)
{
    if (!d->text)
        return;
    d->text->setText(text);
    d->text->setVisible(!text.isEmpty());
}

QIcon NuvoContentLabel::icon() const
{
    return d->icon ? d->icon->icon() : QIcon();
}

void NuvoContentLabel::setIcon(const QIcon& icon)
{
    if (!d->icon)
        return;
    d->icon->setIcon(icon);
    // Visibility may stay the same when one icon replaces another, so a repaint is requested
    // explicitly.
    d->icon->update();
    d->updateIconVisibility();
}

bool NuvoContentLabel::isIconLoading() const
{
    return d->icon && d->icon->isLoading();
}

void NuvoContentLabel::setIconLoading(bool loading)
{
    if (!d->icon || loading == d->icon->isLoading())
        return;
    d->icon->setLoading(loading);
    // With a null icon, the start of loading makes room for the ring, and the end of loading hides
    // it again.
    d->updateIconVisibility();
}

bool NuvoContentLabel::isIconVisible() const
{
    return d->isIconVisible;
}

// Bypasses updateIconVisibility(), so that true keeps an empty place for a null icon. The next
// setIcon(), or the next change of the loading state, decides anew.
void NuvoContentLabel::setIconVisible(bool visible)
{
    d->isIconVisible = visible;
    if (d->icon)
        d->icon->setVisible(visible);
}

QSize NuvoContentLabel::iconSize() const
{
    return d->icon ? d->icon->iconSize() : QSize();
}

void NuvoContentLabel::setIconSize(const QSize& size)
{
    if (d->icon)
        d->icon->setIconSize(size);
}

void NuvoContentLabel::setPainterOpacity(double opacity)
{
    if (d->icon)
        d->icon->setPainterOpacity(opacity);
    if (d->text)
        d->text->setTextOpacity(opacity);
}

QMargins NuvoContentLabel::iconMargins() const
{
    return d->icon ? d->icon->contentsMargins() : QMargins();
}

void NuvoContentLabel::setIconMargins(const QMargins& margins)
{
    if (d->icon)
        d->icon->setContentsMargins(margins);
}

QMargins NuvoContentLabel::textMargins() const
{
    return d->text ? d->text->contentsMargins() : QMargins();
}

void NuvoContentLabel::setTextMargins(const QMargins& margins)
{
    if (!d->text)
        return;
    d->text->getThemeSupports()->setUsingDefaultContentsMargins(false);
    d->text->setContentsMargins(margins);
}

int NuvoContentLabel::spacing() const
{
    return d->layout ? d->layout->spacing() : 0;
}

void NuvoContentLabel::setSpacing(int spacing)
{
    if (d->layout)
        d->layout->setSpacing(spacing);
}

void NuvoContentLabel::setIconAlignment(Qt::Alignment alignment)
{
    if (d->layout && d->icon)
        d->layout->setAlignment(d->icon, alignment);
}

// Places the label within its part of the row, whereas setTextContentAlignment() places the text
// within the label.
void NuvoContentLabel::setTextAlignment(Qt::Alignment alignment)
{
    if (d->layout && d->text)
        d->layout->setAlignment(d->text, alignment);
}

Qt::Alignment NuvoContentLabel::textContentAlignment() const
{
    return d->text ? d->text->alignment() : Qt::AlignLeft;
}

void NuvoContentLabel::setTextContentAlignment(Qt::Alignment alignment)
{
    if (d->text)
        d->text->setAlignment(alignment);
}

bool NuvoContentLabel::wordWrap() const
{
    return d->text && d->text->wordWrap();
}

void NuvoContentLabel::setWordWrap(bool wrap)
{
    if (d->text)
        d->text->setWordWrap(wrap);
}

int NuvoContentLabel::textAreaWidth() const
{
    return d->text ? d->text->width() : 0;
}

// A width of 200 fixes the label at 200 pixels and turns wrapping on. A width of 0 or less lifts
// both limits that setFixedWidth() has set and turns wrapping off.
void NuvoContentLabel::setTextAreaWidth(int width)
{
    if (!d->text)
        return;
    if (width >= 1) {
        d->text->setFixedWidth(width);
    } else {
        // A layout prefers an explicit minimum above 0 to the label's minimum size hint, so 1 lets
        // the text become narrower than its content. With 0, the hint counts again.
        d->text->setMinimumWidth(d->isShrinkable ? 1 : 0);
        d->text->setMaximumWidth(QWIDGETSIZE_MAX);
    }
    d->text->setWordWrap(width >= 1);
}

bool NuvoContentLabel::shrinkable() const
{
    return d->isShrinkable;
}

void NuvoContentLabel::setShrinkable(bool shrinkable)
{
    // A text that wraps can't be made shrinkable. Turn off wrapping first.
    if (!d->text || shrinkable == d->isShrinkable || (shrinkable && d->text->wordWrap()))
        return;
    d->isShrinkable = shrinkable;
    d->text->setMinimumWidth(shrinkable ? 1 : 0);
    d->text->setTextAutoElide(shrinkable);
}

// The width in pixels that the text needs in one line, not its number of characters.
int NuvoContentLabel::textContentLength() const
{
    return d->text ? d->text->fontMetrics().horizontalAdvance(d->text->text()) : 0;
}

int NuvoContentLabel::lineSpacing() const
{
    return d->text ? d->text->lineSpacing() : 0;
}

void NuvoContentLabel::setLineSpacing(int spacing)
{
    if (d->text)
        d->text->setLineSpacing(spacing);
}

int NuvoContentLabel::actualLineSpacing() const
{
    return d->text ? d->text->actualLineSpacing() : 0;
}

int NuvoContentLabel::actualLineHeight() const
{
    return d->text ? d->text->actualLineHeight() : 0;
}

#include "moc_NuvoContentLabel.cpp"
