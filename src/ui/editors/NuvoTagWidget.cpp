#include "ui/editors/NuvoTagWidget.h"

#include "ui/controls/NuvoCloseButton.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperProperty.h"
#include "ui/draw/style/KStyleOptionLiteWidget.h"
#include "ui/draw/style/StyleMetric.h"

#include <QHBoxLayout>
#include <QKeyEvent>
#include <QPainter>

namespace {

constexpr Qt::Alignment BesideEachOther = Qt::AlignLeft | Qt::AlignVCenter;

bool isTabFocus(const QFocusEvent* event)
{
    return event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason;
}

} // namespace

class NuvoTagWidget::Private
{
public:
    explicit Private(NuvoTagWidget* tag)
        : layout(new QHBoxLayout(tag))
        , content(new NuvoLabel(tag))
    {
        layout->setContentsMargins(0, 0, 0, 0);
        layout->setSpacing(scaled(4));
        layout->setAlignment(BesideEachOther);
        layout->addWidget(content, 0, BesideEachOther);
        content->setTextFormat(Qt::PlainText);
        content->getThemeSupports()->setFocusFrameEnabled(true);
    }

    // Places an icon directly before or after the text.
    void setIcon(NuvoIconWidget*& widget, const QIcon& icon, int offset)
    {
        if (!widget && icon.isNull())
            return;
        if (!widget) {
            widget = new NuvoIconWidget(layout->parentWidget());
            layout->insertWidget(layout->indexOf(content) + offset, widget, 0, BesideEachOther);
        }
        widget->setIcon(icon);
        widget->update();
    }

    QHBoxLayout* const layout;
    NuvoLabel* const content;
    NuvoIconWidget* prefix = nullptr;
    NuvoIconWidget* suffix = nullptr;
    NuvoCloseButton* closeButton = nullptr;
    bool isCloseButtonVisible = true;
    bool isSelectable = true;
    bool isSelected = false;
    bool isClickable = false;
};

NuvoTagWidget::NuvoTagWidget(QWidget* parent, NuvoThemeSupports::SizeType sizeType)
    : VuviZiDelayInit<NuvoWidget>(parent)
    , d(std::make_unique<Private>(this))
{
    introduceToScreenReaders();
    connect(themeSupports(), &NuvoThemeSupports::themeClassChanged, this,
            &NuvoTagWidget::onThemeClassChanged);
    connect(themeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoTagWidget::updateContentWidgetPalette);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    // The focus ring is around the whole chip.
    themeSupports()->setAutoTabFocusFrame(false);
    themeSupports()->setRefreshOnSkinChange(true);
    themeSupports()->setSizeType(sizeType);
    updateContentsMargins();
    setFallbackBackgroundEnabled(true);
    applyThemeClass(QStringLiteral("NuvoTagWidget"));

    d->content->installEventFilter(this);
    connect(d->content, &NuvoLabel::lineSpacingChanged, this,
            &NuvoTagWidget::onContentWidgetLineSpacingChanged);
    updateContentWidgetThemeClass();
    updateContentWidgetPalette();
}

NuvoTagWidget::~NuvoTagWidget() = default;

void NuvoTagWidget::init()
{
    ensureCloseButton();
}

// Contents.

QString NuvoTagWidget::text() const
{
    return d->content->text();
}

void NuvoTagWidget::setText(const QString& text)
{
    ensureCloseButton(); // belongs to the size that the program may now ask for
    d->content->setText(text);
    setAccessibleName(text);
}

int NuvoTagWidget::textPixelSize() const
{
    return d->content->pixelSize();
}

void NuvoTagWidget::setTextPixelSize(int size)
{
    d->content->setPixelSize(size);
}

bool NuvoTagWidget::textAutoElide() const
{
    return d->content->textAutoElide();
}

void NuvoTagWidget::setTextAutoElide(bool elide)
{
    d->content->setTextAutoElide(elide);
}

QIcon NuvoTagWidget::prefixIcon() const
{
    return d->prefix ? d->prefix->icon() : QIcon();
}

void NuvoTagWidget::setPrefixIcon(const QIcon& icon)
{
    d->setIcon(d->prefix, icon, 0);
}

QSize NuvoTagWidget::prefixIconSize() const
{
    return d->prefix ? d->prefix->iconSize() : QSize();
}

void NuvoTagWidget::setPrefixIconSize(const QSize& size)
{
    if (d->prefix)
        d->prefix->setIconSize(size);
}

QIcon NuvoTagWidget::suffixIcon() const
{
    return d->suffix ? d->suffix->icon() : QIcon();
}

void NuvoTagWidget::setSuffixIcon(const QIcon& icon)
{
    d->setIcon(d->suffix, icon, 1);
}

QSize NuvoTagWidget::suffixIconSize() const
{
    return d->suffix ? d->suffix->iconSize() : QSize();
}

void NuvoTagWidget::setSuffixIconSize(const QSize& size)
{
    if (d->suffix)
        d->suffix->setIconSize(size);
}

bool NuvoTagWidget::isCloseButtonVisible() const
{
    return d->isCloseButtonVisible;
}

void NuvoTagWidget::setCloseButtonVisible(bool visible)
{
    d->isCloseButtonVisible = visible;
    ensureCloseButton();
    if (d->closeButton)
        d->closeButton->setVisible(visible);
}

void NuvoTagWidget::ensureCloseButton()
{
    if (!d->isCloseButtonVisible || d->closeButton)
        return;
    d->closeButton = new NuvoCloseButton(this, true);
    d->closeButton->setFocusPolicy(Qt::ClickFocus);
    //: The button that removes a tag
    d->closeButton->setAccessibleName(tr("Remove"));
    connect(d->closeButton, &NuvoCloseButton::clicked, this, &NuvoTagWidget::closeButtonClicked);
    d->layout->addWidget(d->closeButton, 0, BesideEachOther);
    updateCloseButtonThemeClass();
    updateCloseButtonSize();
}

// Selection.

bool NuvoTagWidget::isSelected() const
{
    return d->isSelected;
}

void NuvoTagWidget::setSelected(bool selected)
{
    d->isSelected = selected;
    updateContentWidgetPalette();
    update();
}

bool NuvoTagWidget::selectable() const
{
    return d->isSelectable;
}

void NuvoTagWidget::setSelectable(bool selectable)
{
    d->isSelectable = selectable;
}

bool NuvoTagWidget::isClickable() const
{
    return d->isClickable;
}

void NuvoTagWidget::setClickable(bool clickable)
{
    d->isClickable = clickable;
}

void NuvoTagWidget::toggle()
{
    setSelected(!d->isSelected);
    tellScreenReaders();
}

void NuvoTagWidget::mousePressEvent(QMouseEvent* event)
{
    NuvoWidget::mousePressEvent(event);
    toggle();
}

void NuvoTagWidget::mouseReleaseEvent(QMouseEvent* event)
{
    NuvoWidget::mouseReleaseEvent(event);
    const QPointer<NuvoTagWidget> alive = this;
    if (d->isClickable)
        Q_EMIT tagWidgetClicked();
    // Otherwise, Qt looks for the parent of a deleted tag.
    if (!alive)
        event->accept();
}

void NuvoTagWidget::keyPressEvent(QKeyEvent* event)
{
    const bool removes = event->key() == Qt::Key_Delete || event->key() == Qt::Key_Backspace;
    if (removes && d->isCloseButtonVisible)
        Q_EMIT closeButtonClicked();
    else
        NuvoWidget::keyPressEvent(event);
}

void NuvoTagWidget::keyReleaseEvent(QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Space:
    case Qt::Key_Select:
    case Qt::Key_Return:
    case Qt::Key_Enter:
        if (!event->isAutoRepeat()) // a key that is held down counts as one press
            toggle();
        break;
    default:
        break;
    }
    NuvoWidget::keyReleaseEvent(event);
}

void NuvoTagWidget::focusInEvent(QFocusEvent* event)
{
    if (isTabFocus(event))
        d->content->getThemeSupports()->activateFocusFrame(rect().translated(-d->content->pos()), false,
                                                           false);
    NuvoWidget::focusInEvent(event);
}

void NuvoTagWidget::focusOutEvent(QFocusEvent* event)
{
    d->content->getThemeSupports()->deactivateFocusFrame(rect().translated(-d->content->pos()));
    NuvoWidget::focusOutEvent(event);
}

// Look.

void NuvoTagWidget::paintEvent(QPaintEvent* /*event*/)
{
    KStyleOptionLiteWidget option;
    initStyleOption(option);
    if (isSelected() && isEnabled())
        option.state |= QStyle::State_Selected;
    if (option.themeClass.isEmpty()) {
        option.borderRadius = scaled(4);
        QColor background(0xF5, 0xF5, 0xF5);
        if (option.state & (QStyle::State_Selected | QStyle::State_Sunken))
            background = QColor::fromRgba(0x1A3B64FC);
        else if (option.state & QStyle::State_MouseOver)
            background = QColor(0xEE, 0xEE, 0xEE);
        option.palette.setColor(QPalette::Window, background);
    }
    QPainter painter(this);
    draw(&option, &painter);
}

void NuvoTagWidget::updateContentWidgetPalette()
{
    using namespace KDrawHelper;
    const QColor old = d->content->palette().color(QPalette::Active, QPalette::WindowText);
    const QString property = attachPropState("text", isSelected() ? StateSelected : StateNormal);
    const QColor color = getColorFromTheme(getThemeClassName(), property, old, true);
    if (color == old)
        return;
    QPalette palette = d->content->palette();
    for (const QPalette::ColorGroup group : {QPalette::Active, QPalette::Inactive}) // disabled chips are grey
        palette.setColor(group, QPalette::WindowText, color);
    d->content->setPalette(palette);
    d->content->update();
}

bool NuvoTagWidget::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == d->content && event->type() == QEvent::FontChange)
        onContentWidgetFontChanged();
    return NuvoWidget::eventFilter(watched, event);
}

void NuvoTagWidget::onContentWidgetFontChanged()
{
    updateContentWidgetMinimumHeight();
}

void NuvoTagWidget::onContentWidgetLineSpacingChanged()
{
    updateContentWidgetMinimumHeight();
}

void NuvoTagWidget::updateContentWidgetMinimumHeight()
{
    d->content->setMinimumHeight(d->content->actualLineHeight());
}

NuvoThemeSupports::SizeType NuvoTagWidget::sizeType() const
{
    return themeSupports()->sizeType();
}

void NuvoTagWidget::setSizeType(NuvoThemeSupports::SizeType sizeType)
{
    themeSupports()->setSizeType(sizeType);
}

void NuvoTagWidget::onSizeTypeChanged()
{
    updateContentsMargins();
    updateCloseButtonSize();
}

void NuvoTagWidget::onThemeClassChanged(const QString& /*oldClass*/, const QString& /*newClass*/)
{
    updateContentWidgetThemeClass();
    updateCloseButtonThemeClass();
}

void NuvoTagWidget::updateContentsMargins()
{
    KStyleOptionLiteWidget option;
    initStyleOption(option);
    themeSupports()->assignStyleOptionState(option.state);
    const QMargins margins = sizingStyle(style())->marginsMetric(NuvoStyle::TagWidget, &option, this);
    if (margins != contentsMargins())
        setContentsMargins(margins);
}

QSize NuvoTagWidget::closeButtonSize() const
{
    const NuvoStyle* const style = sizingStyle(this->style());
    KStyleOptionLiteWidget option;
    themeSupports()->assignStyleOptionState(option.state);
    return style->sizeMetric(NuvoStyle::TagWidgetCloseButtonSize, &option, this);
}

void NuvoTagWidget::updateCloseButtonSize()
{
    if (!d->closeButton)
        return;
    KStyleOptionLiteWidget option;
    themeSupports()->assignStyleOptionState(option.state);
    d->closeButton->setFixedSize(closeButtonSize());
    d->closeButton->setIconSize(
        sizingStyle(style())->sizeMetric(NuvoStyle::TagWidgetCloseButtonIconSize, &option, this));
}

QSize NuvoTagWidget::sizeHint() const
{
    const QMargins margins = contentsMargins();
    return NuvoWidget::sizeHint().expandedTo(
        QSize(0, closeButtonSize().height() + margins.top() + margins.bottom()));
}

// Theme classes of text and button, which belong to the chip's own.

void NuvoTagWidget::updateCloseButtonThemeClass()
{
    if (!d->closeButton)
        return;
    d->closeButton->getThemeSupports()->setThemePropertyPrefix(themeSupports()->themePropertyPrefix() +
                                                               "closeButton-");
    d->closeButton->applyThemeClass(getThemeClassName());
    d->closeButton->setContentsMargins(0, 0, 0, 0);
}

void NuvoTagWidget::updateContentWidgetThemeClass()
{
    d->content->getThemeSupports()->setThemePropertyPrefix(themeSupports()->themePropertyPrefix() +
                                                           "contentLabel-");
    d->content->applyThemeClass(getThemeClassName());
    d->content->setContentsMargins(0, 0, 0, 0);
}

#include "moc_NuvoTagWidget.cpp"
