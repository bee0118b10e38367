#include "ui/controls/NuvoProgressRingGroup.h"

#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoProgressRing.h"
#include "ui/draw/DesignPixels.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QBoxLayout>
#include <QEvent>

class NuvoProgressRingGroup::Private
{
public:
    explicit Private(NuvoProgressRingGroup* group)
        : q(group)
        , supports(group)
    {
        supports.setAdaptToFontScaling(true);
        supports.setRefreshOnSkinChange(true);
    }

    bool isVertical() const { return q->layoutDirection() == Vertical; }

    void updateLayout()
    {
        if (!layout) {
            layout = new QBoxLayout(QBoxLayout::LeftToRight, q);
            layout->setContentsMargins(0, 0, 0, 0);
            // If the layout itself had an alignment, it wouldn't grow to the height of wrapped text.
            layout->addStretch();
            layout->addStretch();
        }
        layout->setDirection(isVertical() ? QBoxLayout::TopToBottom : QBoxLayout::LeftToRight);
        layout->setSpacing(q->spacing());
        if (ring)
            layout->setAlignment(ring, isVertical() ? Qt::AlignHCenter : Qt::AlignVCenter);
        // Below the ring, the text has the full width, for which the layout calculates its height.
        if (label)
            layout->setAlignment(label, isVertical() ? Qt::Alignment() : Qt::AlignVCenter);
    }

    NuvoProgressRing* ensureRing()
    {
        if (ring)
            return ring;
        ring = new NuvoProgressRing(q, true);
        ring->applyThemeClass(q->defaultComponentThemeClass(ProgressRing));
        ring->setWaitingTailStyle(true);
        ring->setRadius(scaled(8));
        ring->setBorderWidth(scaled(3));
        updateLayout();
        layout->insertWidget(1, ring);
        updateLayout();
        return ring;
    }

    NuvoLabel* ensureLabel()
    {
        if (label)
            return label;
        updateLayout();
        label = new NuvoLabel(q);
        label->setWordWrap(true);
        label->applyThemeClass(q->defaultComponentThemeClass(ContentLabel));
        layout->insertWidget(layout->count() - 1, label);
        updateLayout();
        return label;
    }

    void fixRingSize() const
    {
        if (ring)
            ring->setFixedSize(ring->minimumSizeHint());
    }

    void updateLabel() const
    {
        if (!label)
            return;
        label->setAlignment(isVertical() ? Qt::AlignCenter : Qt::AlignLeft | Qt::AlignVCenter);
        label->setVisible(!label->text().isEmpty());
        if (ring)
            ring->setAccessibleName(label->text());
    }

    void updateAll()
    {
        updateLayout();
        fixRingSize();
        updateLabel();
        q->updateGeometry();
    }

    NuvoProgressRingGroup* const q;
    NuvoThemeSupports supports;
    QBoxLayout* layout = nullptr;
    NuvoProgressRing* ring = nullptr;
    NuvoLabel* label = nullptr;
    int spacing = -1;
};

NuvoProgressRingGroup::NuvoProgressRingGroup(QWidget* parent, LayoutDirection direction)
    : NuvoProgressGroup(parent, direction)
    , d(std::make_unique<Private>(this))
{
    connect(&d->supports, &NuvoThemeSupports::sizeTypeChanged, this,
            &NuvoProgressRingGroup::onSizeTypeChanged);
    connect(&d->supports, &NuvoThemeSupports::themePropertiesRefresh, this,
            &NuvoProgressRingGroup::onThemeClassChanged);
    connect(&d->supports, &NuvoThemeSupports::fontScalingFactorChanged, this,
            &NuvoProgressRingGroup::onFontScalingFactorChanged);
}

NuvoProgressRingGroup::~NuvoProgressRingGroup() = default;

NuvoThemeSupports* NuvoProgressRingGroup::themeSupport() const
{
    return &d->supports;
}

bool NuvoProgressRingGroup::applyThemeClass(const QString& themeClass, bool reapply)
{
    const bool hasApplied = d->supports.applyThemeClass(themeClass, reapply);
    d->fixRingSize();
    d->updateLabel();
    return hasApplied;
}

QString NuvoProgressRingGroup::themeClassName() const
{
    return d->supports.themeClassName();
}

QString NuvoProgressRingGroup::defaultComponentThemeClass(SubControlType type) const
{
    if (type != ProgressRing && type != ContentLabel)
        return QString();
    return (type == ProgressRing ? "Progress_Of_" : "Label_Of_") + themeClassName();
}

int NuvoProgressRingGroup::spacing() const
{
    return d->spacing == -1 ? scaledHint(themeClassName(), "spacing", 8) : d->spacing;
}

void NuvoProgressRingGroup::setSpacing(int spacing)
{
    d->spacing = spacing;
    if (d->layout)
        d->updateLayout();
}

QString NuvoProgressRingGroup::text() const
{
    return d->label ? d->label->text() : QString();
}

void NuvoProgressRingGroup::setText(const QString& text)
{
    if (!d->label && text.isEmpty())
        return;
    d->ensureLabel()->setText(text);
    d->updateLabel();
}

void NuvoProgressRingGroup::setLayoutDirection(LayoutDirection direction)
{
    NuvoProgressGroup::setLayoutDirection(direction);
    if (!d->layout)
        return;
    d->updateLayout();
    d->updateLabel();
}

void NuvoProgressRingGroup::setContentsMargins(const QMargins& margins)
{
    d->supports.setUsingDefaultContentsMargins(false);
    QWidget::setContentsMargins(margins);
}

void NuvoProgressRingGroup::setContentsMargins(int left, int top, int right, int bottom)
{
    setContentsMargins(QMargins(left, top, right, bottom));
}

bool NuvoProgressRingGroup::roamingProgress(double& progress) const
{
    if (d->ring)
        progress = d->ring->NuvoProgressWidget::roamingProgress();
    return d->ring;
}

QWidget* NuvoProgressRingGroup::subControl(int type) const
{
    if (type == ProgressRing)
        return d->ensureRing();
    return type == ContentLabel ? d->label : nullptr;
}

bool NuvoProgressRingGroup::event(QEvent* event)
{
    // Before the first size is calculated.
    if (event->type() == QEvent::Polish) {
        d->ensureRing();
        d->updateAll();
    }
    return NuvoProgressGroup::event(event);
}

void NuvoProgressRingGroup::onSizeTypeChanged()
{
    d->updateAll();
}

void NuvoProgressRingGroup::onFontScalingFactorChanged()
{
    d->fixRingSize();
}

void NuvoProgressRingGroup::onThemeClassChanged()
{
    if (d->label)
        d->label->applyThemeClass(defaultComponentThemeClass(ContentLabel));
    if (d->ring)
        d->ring->applyThemeClass(defaultComponentThemeClass(ProgressRing));
    if (d->layout)
        d->updateLayout();
    Q_EMIT themeClassChanged();
}

#include "moc_NuvoProgressRingGroup.cpp"
