#include "ui/controls/NuvoProgressBarGroup.h"

#include "ui/controls/FocusOrder.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoProgressBar.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/skin/NuvoThemeSupports.h"

#include <QEvent>
#include <QHBoxLayout>

namespace {

constexpr int IconSize = 16;
// Large enough for fingers and for the focus ring around the icon.
constexpr int ButtonSize = 24;

// Icons and accessible names for each ButtonIconType.
constexpr struct
{
    const char* icon;
    const char* name;
} StandardButtons[] = {
    {"progress_cancel_fill_l", QT_TRANSLATE_NOOP("NuvoProgressBarGroup", "Cancel")},
    {"progress_continue_fill_l", QT_TRANSLATE_NOOP("NuvoProgressBarGroup", "Continue")},
    {"progress_retry_fill_l", QT_TRANSLATE_NOOP("NuvoProgressBarGroup", "Retry")},
    {"progress_suspend_fill_l", QT_TRANSLATE_NOOP("NuvoProgressBarGroup", "Suspend")},
};

bool isStandard(int type)
{
    return type >= NuvoProgressBarGroup::Cancel && type < NuvoProgressBarGroup::Custom;
}

} // namespace

class NuvoProgressBarGroup::Private
{
public:
    explicit Private(NuvoProgressBarGroup* group)
        : q(group)
        , supports(group)
    {}

    QHBoxLayout* ensureLayout()
    {
        if (!layout) {
            layout = new QHBoxLayout(q);
            layout->setContentsMargins(0, 0, 0, 0);
            updateSpacing();
        }
        return layout;
    }

    // Sets the distance between bar and icon.
    void updateSpacing()
    {
        if (layout)
            layout->setSpacing(qMax(0, q->spacing() - scaled((ButtonSize - IconSize) / 2)));
    }

    NuvoProgressBar* ensureBar()
    {
        if (!bar) {
            bar = new NuvoProgressBar(q);
            ensureLayout()->insertWidget(0, bar, 0, Qt::AlignVCenter);
            bar->applyThemeClass(q->defaultComponentThemeClass(ProgressBar));
        }
        return bar;
    }

    void updateButton()
    {
        if (!button && isComplete && !icon.isNull()) {
            button = new NuvoButton(q, NuvoThemeSupports::ST_Custom);
            connect(button, &NuvoButton::clicked, q, &NuvoProgressBarGroup::buttonClicked);
            ensureLayout()->addWidget(button, 0, Qt::AlignVCenter);
            orderFocusAsLaidOut(q);
        }
        if (!button)
            return;
        button->applyThemeClass(q->defaultComponentThemeClass(Button));
        button->setFixedSize(Scaling::dpiScaledSize(ButtonSize, ButtonSize));
        button->setIconSize(Scaling::dpiScaledSize(IconSize, IconSize));
        button->setIcon(icon);
        button->setToolTip(isStandard(iconType) ? tr(StandardButtons[iconType].name) : QString());
        button->setVisible(!icon.isNull());
    }

    NuvoProgressBarGroup* const q;
    NuvoThemeSupports supports;
    QHBoxLayout* layout = nullptr;
    NuvoProgressBar* bar = nullptr;
    NuvoButton* button = nullptr;
    QIcon icon = KDrawHelper::loadIcon(buttonIconName(Cancel));
    ButtonIconType iconType = Cancel;
    int givenSpacing = -1;
    bool isComplete = false;
};

NuvoProgressBarGroup::NuvoProgressBarGroup(QWidget* parent)
    : NuvoProgressGroup(parent)
    , d(std::make_unique<Private>(this))
{
    connect(&d->supports, &NuvoThemeSupports::themePropertiesRefresh, this, [this] { d->updateSpacing(); });
}

NuvoProgressBarGroup::~NuvoProgressBarGroup() = default;

bool NuvoProgressBarGroup::applyThemeClass(const QString& themeClass, bool reapply)
{
    const bool hasApplied = d->supports.applyThemeClass(themeClass, reapply);
    if (d->bar)
        d->bar->applyThemeClass(defaultComponentThemeClass(ProgressBar));
    d->updateButton();
    return hasApplied;
}

QString NuvoProgressBarGroup::themeClassName() const
{
    return d->supports.themeClassName();
}

QString NuvoProgressBarGroup::defaultComponentThemeClass(SubControlType type) const
{
    if (type != ProgressBar && type != Button)
        return QString();
    return (type == ProgressBar ? "Progress_Of_" : "Button_Of_") + themeClassName();
}

// The theme's value is in screen pixels already.
int NuvoProgressBarGroup::spacing() const
{
    return d->givenSpacing >= 0 ? scaled(d->givenSpacing) : d->supports.spacing();
}

void NuvoProgressBarGroup::setSpacing(int spacing)
{
    d->givenSpacing = qMax(0, spacing);
    d->updateSpacing();
}

QIcon NuvoProgressBarGroup::buttonIcon() const
{
    return d->icon;
}

void NuvoProgressBarGroup::setButtonIcon(const QIcon& icon)
{
    d->icon = icon;
    d->iconType = Custom;
    d->updateButton();
}

NuvoProgressBarGroup::ButtonIconType NuvoProgressBarGroup::buttonIconType() const
{
    return d->iconType;
}

void NuvoProgressBarGroup::setButtonIconType(ButtonIconType type)
{
    if (type == d->iconType)
        return;
    d->iconType = type;
    const QString name = buttonIconName(type);
    d->icon = name.isEmpty() ? QIcon() : KDrawHelper::loadIcon(name);
    d->updateButton();
}

QString NuvoProgressBarGroup::buttonIconName(ButtonIconType type)
{
    return isStandard(type) ? StandardButtons[type].icon : QString();
}

QWidget* NuvoProgressBarGroup::subControl(int type) const
{
    if (type == ProgressBar)
        return d->ensureBar();
    return type == Button ? d->button : nullptr;
}

bool NuvoProgressBarGroup::event(QEvent* event)
{
    // Before the first size is calculated.
    if (event->type() == QEvent::Polish) {
        d->isComplete = true;
        d->ensureBar();
        d->updateButton();
    }
    return NuvoProgressGroup::event(event);
}

#include "moc_NuvoProgressBarGroup.cpp"
