#include "ui/composite/NuvoEmptyStateWidget.h"

#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/controls/NuvoIconWidget.h"
#include "ui/draw/DesignPixels.h"

#include <QPointer>
#include <QStackedLayout>
#include <QVBoxLayout>

namespace {

constexpr int Narrow = 240;
constexpr int Wide = 480;
constexpr int CloseSpacing = 6;

NuvoButton* createButton(QWidget* parent, const char* themeClass, bool isDefault)
{
    auto* const button = new NuvoButton(parent, NuvoThemeSupports::ST_Custom);
    button->applyThemeClass(themeClass);
    button->setContentsMargins(Scaling::dpiScaledMargins(16, 5, 16, 5));
    if (button->getThemeClassName().isEmpty()) {
        button->enforceGeneralStyle(true);
        button->setDefault(isDefault);
    }
    return button;
}

NuvoLabel* createLabel(QWidget* parent, const char* themeClass, Qt::Alignment alignment)
{
    auto* const label = new NuvoLabel(parent);
    label->applyThemeClass(themeClass);
    label->setAlignment(alignment);
    return label;
}

} // namespace

class NuvoEmptyStateWidget::Private
{
public:
    QPointer<QWidget> custom;
    QStackedLayout* pages = nullptr;
    QWidget* content = nullptr;
    NuvoIconWidget* icon = nullptr;
    NuvoLabel* primary = nullptr;
    NuvoLabel* detailed = nullptr;
    NuvoLabel* briefly = nullptr;
    NuvoClickableLabel* link = nullptr;
    NuvoButton* assist = nullptr;
    NuvoButton* major = nullptr;
    QSpacerItem* belowIcon = nullptr;
    QSpacerItem* belowPrimary = nullptr;
    QSpacerItem* belowDetailed = nullptr;
    int iconSpacing = scaled(16);
    int detailedWidth = 0;
    bool prefersWideText = false;
};

NuvoEmptyStateWidget::NuvoEmptyStateWidget(QWidget* parent)
    : NuvoWidget(parent)
    , d(std::make_unique<Private>())
{
    ensureContentUI();
    connect(themeSupports(), &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoEmptyStateWidget::updateDetailedLabelSize);
    connect(d->detailed->getThemeSupports(), &NuvoThemeSupports::fontScalingFactorChanged, this,
            &NuvoEmptyStateWidget::updateDetailedLabelSize);
}

NuvoEmptyStateWidget::~NuvoEmptyStateWidget() = default;

void NuvoEmptyStateWidget::ensureContentUI()
{
    d->pages = new QStackedLayout(this);
    d->pages->setContentsMargins(0, 0, 0, 0);
    d->content = new QWidget(this);
    d->pages->addWidget(d->content);

    d->icon = new NuvoIconWidget(d->content);
    d->icon->setFixedSize(scaledForText(100), scaledForText(100));
    d->primary = createLabel(d->content, "NuvoEmptyStateWidgetPrimaryLabel", Qt::AlignCenter);
    d->primary->setFixedLineHeight(scaled(24));
    d->primary->setTextAutoElide(true);
    d->primary->setMultiLinesTextAutoElide(true);
    if (d->primary->getThemeClassName().isEmpty())
        d->primary->setBold(true);
    d->detailed = createLabel(d->content, "NuvoEmptyStateWidgetDetailedLabel", Qt::AlignHCenter);
    d->detailed->setWordWrap(true);
    d->detailed->setMultiLinesTextAutoElide(true);
    d->detailed->setLineSpacing(scaled(2));

    auto* const buttons = new QHBoxLayout;
    buttons->setSpacing(scaled(12));
    buttons->setAlignment(Qt::AlignHCenter);
    d->assist = createButton(d->content, "NuvoButton_Text_Assist", false);
    d->major = createButton(d->content, "NuvoButton_Text_Major", true);
    buttons->addWidget(d->assist);
    buttons->addWidget(d->major);
    connect(d->assist, &NuvoButton::clicked, this, &NuvoEmptyStateWidget::sigAssistButtonClicked);
    connect(d->major, &NuvoButton::clicked, this, &NuvoEmptyStateWidget::sigMajorButtonClicked);

    auto* const line = new QHBoxLayout;
    line->setSpacing(scaled(CloseSpacing));
    line->setAlignment(Qt::AlignHCenter);
    d->briefly = createLabel(d->content, "NuvoEmptyStateWidgetDetailedLabel", Qt::AlignCenter);
    d->briefly->setTextAutoElide(true);
    d->link = new NuvoClickableLabel(d->content);
    d->link->applyThemeClass(QStringLiteral("NuvoEmptyStateClickableLabel"));
    d->link->setUnderlineMode(NuvoClickableLabel::StyleOnWhenHover);
    d->link->setContentsMargins(0, 0, 0, scaled(2)); // in line with the text, which is drawn a little higher
    d->link->setAlignment(Qt::AlignCenter);
    d->briefly->hide();
    d->link->hide();
    line->addWidget(d->briefly);
    line->addWidget(d->link);
    connect(d->link, &NuvoClickableLabel::labelClickFinished, this,
            &NuvoEmptyStateWidget::sigBrieflyLinkClicked);

    for (QSpacerItem** const spacer : {&d->belowIcon, &d->belowPrimary, &d->belowDetailed})
        *spacer = new QSpacerItem(0, 0, QSizePolicy::Preferred, QSizePolicy::Fixed);
    auto* const layout = new QVBoxLayout(d->content);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addStretch();
    layout->addWidget(d->icon, 0, Qt::AlignHCenter);
    layout->addSpacerItem(d->belowIcon);
    layout->addWidget(d->primary, 0, Qt::AlignHCenter);
    layout->addSpacerItem(d->belowPrimary);
    layout->addWidget(d->detailed, 0, Qt::AlignHCenter);
    layout->addSpacerItem(d->belowDetailed);
    layout->addLayout(buttons);
    layout->addLayout(line);
    layout->addStretch();
    updateSpacers();
}

// Removes the gaps beside hidden parts.
void NuvoEmptyStateWidget::updateSpacers()
{
    const auto resize = [](QSpacerItem* spacer, int height) {
        spacer->changeSize(0, height, QSizePolicy::Preferred, QSizePolicy::Fixed);
    };
    resize(d->belowIcon, getPlaceholderIconVisible() ? d->iconSpacing : 0);
    resize(d->belowPrimary, getPrimaryTextVisible() && getDetailedTextVisible() ? scaled(CloseSpacing) : 0);
    resize(d->belowDetailed, getBrieflyVisible() ? scaled(CloseSpacing) : d->iconSpacing);
    d->content->layout()->invalidate();
}

// Texts and icon.

QString NuvoEmptyStateWidget::getPrimaryTitleText() const
{
    return d->primary->text();
}

void NuvoEmptyStateWidget::setPrimaryTitleText(const QString& text)
{
    if (!text.isEmpty())
        d->primary->setText(text);
}

QString NuvoEmptyStateWidget::getDetailedTitleText() const
{
    return d->detailed->text();
}

void NuvoEmptyStateWidget::setDetailedTitleText(const QString& text)
{
    if (text.isEmpty())
        return;
    d->detailed->setText(text);
    updateDetailedLabelSize();
}

QString NuvoEmptyStateWidget::getBrieflyTitleText() const
{
    return d->briefly->text();
}

void NuvoEmptyStateWidget::setBrieflyTitleText(const QString& text)
{
    if (!text.isEmpty())
        d->briefly->setText(text);
}

QString NuvoEmptyStateWidget::getBrieflyBtnText() const
{
    return d->link->text();
}

void NuvoEmptyStateWidget::setBrieflyBtnText(const QString& text)
{
    if (!text.isEmpty())
        d->link->setText(text);
}

QString NuvoEmptyStateWidget::getAssistBtnText() const
{
    return d->assist->text();
}

void NuvoEmptyStateWidget::setAssistBtnText(const QString& text)
{
    if (!text.isEmpty())
        d->assist->setText(text);
}

QString NuvoEmptyStateWidget::getMajorBtnText() const
{
    return d->major->text();
}

void NuvoEmptyStateWidget::setMajorBtnText(const QString& text)
{
    if (!text.isEmpty())
        d->major->setText(text);
}

QIcon NuvoEmptyStateWidget::getPlaceholderIcon() const
{
    return d->icon->icon();
}

void NuvoEmptyStateWidget::setPlaceholderIcon(const QIcon& icon)
{
    if (icon.isNull())
        return;
    d->icon->setIcon(icon);
    d->icon->update();
}

// Visibility. While the widget itself is hidden, the functions return what will be visible.

bool NuvoEmptyStateWidget::getPrimaryTextVisible() const
{
    return d->primary->isVisibleTo(d->content);
}

void NuvoEmptyStateWidget::setPrimaryTextVisible(bool visible)
{
    d->primary->setVisible(visible);
    updateSpacers();
}

bool NuvoEmptyStateWidget::getDetailedTextVisible() const
{
    return d->detailed->isVisibleTo(d->content);
}

void NuvoEmptyStateWidget::setDetailedTextVisible(bool visible)
{
    d->detailed->setVisible(visible);
    updateSpacers();
}

bool NuvoEmptyStateWidget::getPlaceholderIconVisible() const
{
    return d->icon->isVisibleTo(d->content);
}

void NuvoEmptyStateWidget::setPlaceholderIconVisible(bool visible)
{
    d->icon->setVisible(visible);
    updateSpacers();
}

bool NuvoEmptyStateWidget::getAssistBtnVisible() const
{
    return d->assist->isVisibleTo(d->content);
}

// Shows the button unless the short line is visible.
void NuvoEmptyStateWidget::setAssistBtnVisible(bool visible)
{
    d->assist->setVisible(visible && !getBrieflyVisible());
}

bool NuvoEmptyStateWidget::getMajorBtnVisible() const
{
    return d->major->isVisibleTo(d->content);
}

void NuvoEmptyStateWidget::setMajorBtnVisible(bool visible)
{
    d->major->setVisible(visible && !getBrieflyVisible());
}

bool NuvoEmptyStateWidget::getBrieflyVisible() const
{
    return d->link->isVisibleTo(d->content);
}

void NuvoEmptyStateWidget::setBrieflyVisible(bool visible)
{
    if (visible) {
        d->assist->hide();
        d->major->hide();
    }
    d->briefly->setVisible(visible);
    d->link->setVisible(visible);
    updateSpacers();
}

// Sizes.

QSize NuvoEmptyStateWidget::getPlaceholderIconSize() const
{
    return d->icon->iconSize();
}

void NuvoEmptyStateWidget::setPlaceholderIconSize(const QSize& size)
{
    if (size.isValid() && !d->icon->icon().isNull())
        d->icon->setIconSize(size);
}

QSize NuvoEmptyStateWidget::getPlaceholderAreaSize() const
{
    return d->icon->size();
}

void NuvoEmptyStateWidget::setPlaceholderAreaSize(const QSize& size)
{
    if (!size.isEmpty())
        d->icon->setFixedSize(size);
}

int NuvoEmptyStateWidget::getPlaceholderIconTextSpacing() const
{
    return d->iconSpacing;
}

void NuvoEmptyStateWidget::setPlaceholderIconTextSpacing(int spacing)
{
    if (spacing < 1)
        return;
    d->iconSpacing = spacing;
    updateSpacers();
}

int NuvoEmptyStateWidget::getDetailedLabelWidth() const
{
    return d->detailedWidth;
}

void NuvoEmptyStateWidget::setDetailedLabelWidth(int width)
{
    d->detailedWidth = qMax(width, 0);
    updateDetailedLabelSize();
}

bool NuvoEmptyStateWidget::getDetailedLabelSizeFlag() const
{
    return d->prefersWideText;
}

void NuvoEmptyStateWidget::setDetailedLabelMaxSizeFlag(bool prefersWide)
{
    d->prefersWideText = prefersWide;
}

int NuvoEmptyStateWidget::suitableDetailedWidth() const
{
    if (d->detailedWidth > 0)
        return d->detailedWidth;
    const bool fitsNarrow = d->detailed->linesForWidth(scaled(Narrow)) <= 1;
    const bool fitsWide = d->detailed->linesForWidth(scaled(Wide)) <= 1;
    return scaled(fitsNarrow || (fitsWide && !d->prefersWideText) ? Narrow : Wide);
}

void NuvoEmptyStateWidget::updateDetailedLabelSize()
{
    const int width = suitableDetailedWidth();
    d->detailed->setFixedWidth(width);
    d->detailed->setMinimumHeight(qMax(0, d->detailed->heightForWidth(width)));
}

void NuvoEmptyStateWidget::assignDetailedLabelColor(const QColor& color)
{
    if (!color.isValid())
        return;
    QPalette palette = d->detailed->palette();
    palette.setColor(QPalette::WindowText, color);
    d->detailed->setPalette(palette);
}

void NuvoEmptyStateWidget::setCustomContentWidget(QWidget* widget)
{
    if (!widget || widget == d->custom)
        return;
    d->custom = widget;
    d->pages->addWidget(widget);
    d->pages->setCurrentWidget(widget);
}

#include "moc_NuvoEmptyStateWidget.cpp"
