#include "Pages.h"
#include "pages/PageParts.h"
#include "pages/WindowPictures.h"

#include "ui/controls/NuvoButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/popups/NuvoPopover.h"
#include "ui/popups/NuvoToolTip.h"
#include "ui/theme/NuvoSkin.h"

#include <QCheckBox>
#include <QComboBox>
#include <QEvent>
#include <QFormLayout>
#include <QLabel>

// Shows a popup with all possible positions, tool tips, and a popover.

namespace {

using Popup = NuvoPopupWidget;

NuvoButton* button(const QString& text)
{
    auto* made = new NuvoButton(text);
    made->getThemeSupports()->setFocusFrameEnabled(true);
    made->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    return made;
}

QComboBox* choice(const QStringList& texts, int current)
{
    auto* box = new QComboBox;
    box->addItems(texts);
    box->setCurrentIndex(current);
    return box;
}

// Creates an area for a popup that is a part of the page and always visible.
QWidget* stage(QWidget* anchor, int height)
{
    auto* area = new QWidget;
    area->setMinimumSize(scaled(380), scaledForText(height));
    auto* layout = new QVBoxLayout(area);
    layout->addWidget(anchor, 0, Qt::AlignCenter);
    return area;
}

QWidget* places()
{
    auto* anchor = button("Anchor");
    QWidget* area = stage(anchor, 230);
    area->setMinimumWidth(scaledForText(390)); // enough for a popup on each side
    auto* popup = new Popup(area, Qt::Widget);
    popup->setDefaultText("Beside its anchor");
    popup->setPopupAnimationEnabled(false);

    auto* side = choice({"On the left", "On the right", "Above", "Below"}, 3);
    auto* align = choice({"From the start", "Centered", "To the end"}, 1);
    auto* arrow = new QCheckBox("&Arrow");
    auto* title = new QCheckBox("&Title");
    auto* close = new QCheckBox("&Close button");
    arrow->setChecked(true);
    title->setChecked(true);
    close->setChecked(true);

    const auto update = [=] {
        popup->hidePopup();
        popup->invalidateHiddenTimeDetection();
        popup->setArrowDisplay(arrow->isChecked());
        popup->setTitle(title->isChecked() ? "Popup" : QString());
        popup->setDefaultCloseBtnVisible(close->isChecked());
        popup->resetPopupDirection(Popup::PopupDir(side->currentIndex() + Popup::PD_ToLeft));
        popup->presetPopupAnchor(anchor, Popup::AnchorAlign(align->currentIndex()));
        popup->popup(nullptr);
    };
    for (QComboBox* box : {side, align})
        QObject::connect(box, qOverload<int>(&QComboBox::currentIndexChanged), popup, update);
    for (QCheckBox* box : {arrow, title, close})
        QObject::connect(box, &QCheckBox::toggled, popup, update);
    QObject::connect(anchor, &NuvoButton::clicked, popup, update);
    update();

    auto* settings = new QWidget;
    auto* form = new QFormLayout(settings);
    form->addRow("&Side", side);
    form->addRow("A&lignment", align);
    form->addRow(arrow);
    form->addRow(title);
    form->addRow(close);
    return group("Beside an anchor", {settings, area}, Qt::Horizontal);
}

// Shows a widget's tool tip while the mouse is over it.
class Hover : public QObject
{
public:
    Hover(QWidget* widget, NuvoToolTip* toolTip)
        : QObject(widget)
        , m_toolTip(toolTip)
    {
        widget->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override
    {
        if (event->type() == QEvent::Enter)
            m_toolTip->popup(nullptr, true, false, true);
        else if (event->type() == QEvent::Leave || event->type() == QEvent::MouseButtonPress)
            m_toolTip->hidePopup();
        return QObject::eventFilter(watched, event);
    }

private:
    NuvoToolTip* const m_toolTip;
};

NuvoToolTip* toolTip(QWidget* anchor, const QString& title, const QString& text)
{
    auto* tip = new NuvoToolTip(anchor);
    tip->setPopupDirection(Popup::PD_ToBottom, false);
    tip->setDirectionAutoRevertable(true);
    tip->setTitle(title);
    tip->setDefaultText(text);
    return tip;
}

// Returns the button with an image of its tool tip below it.
QWidget* withPicture(NuvoButton* anchor, NuvoToolTip* tip)
{
    new Hover(anchor, tip);
    auto* picture = new QLabel;
    picture->setAccessibleName("Picture: " + anchor->text());
    picture->setAlignment(Qt::AlignTop | Qt::AlignHCenter);
    const auto paint = [=] {
        // Lets the tool tip be drawn while the page isn't in the active window or is partly outside the
        // screen.
        const auto setUnbound = [tip](bool unbound) {
            tip->setAttribute(Qt::WA_DontShowOnScreen, unbound);
            tip->setActivatePolicy(unbound ? NuvoToolTip::AlwaysActivate : NuvoToolTip::OnlyInActiveWindow);
            tip->setAnchorOffsetFocusMode(unbound);
            tip->setDirectionAutoRevertable(!unbound);
            tip->setArrowDisplay(true);
            tip->invalidateHiddenTimeDetection();
        };
        setUnbound(true);
        tip->popup(anchor, true);
        picture->setPixmap(grabShape(*tip));
        tip->hidePopup();
        setUnbound(false);
    };
    paint();
    QObject::connect(KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, picture, paint);
    auto* both = new QWidget;
    auto* layout = new QVBoxLayout(both);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(anchor, 0, Qt::AlignHCenter);
    layout->addWidget(picture);
    layout->addStretch();
    return both;
}

QWidget* toolTips()
{
    auto* plain = button("Short");
    auto* full = button("With a title");
    auto* dark = button("In contrast");
    auto* darkTip = toolTip(dark, "Version history", "Versions of the last 30 days");
    darkTip->setStyleMode(NuvoToolTip::Dark);
    return group(
        "Tool tips",
        {withPicture(plain, toolTip(plain, QString(), "Print")),
         withPicture(full, toolTip(full, "Share",
                                   "Others can open the document, and edit it if you let them. They get "
                                   "a message with a link.")),
         withPicture(dark, darkTip)},
        Qt::Horizontal);
}

void fill(NuvoPopover* popover)
{
    popover->setIcon(NuvoPopover::EmbededIcon_Info);
    popover->setTitle("New: comments beside the text");
    popover->setDefaultText("Select some words and write what you think of them.");
    const QList<QAbstractButton*> buttons = popover->buttons();
    buttons[0]->setText("Show me");
    buttons[1]->setText("Later");
    popover->setArrowDisplay(true);
    for (QAbstractButton* each : buttons)
        QObject::connect(each, &QAbstractButton::clicked, popover, &NuvoPopover::hidePopup);
}

QWidget* popovers()
{
    auto* anchor = button("Open as a window");
    QWidget* area = stage(anchor, 230);
    area->layout()->setAlignment(anchor, Qt::AlignTop | Qt::AlignHCenter);
    auto* shown = new NuvoPopover(area, Qt::Widget);
    fill(shown);
    shown->setPopupDirection(Popup::PD_ToBottom, false);
    shown->popup(anchor, true);

    auto* popover = new NuvoPopover(anchor, Qt::Popup);
    fill(popover);
    popover->setPopupDirection(Popup::PD_ToTop, true, scaled(12));
    popover->setDirectionAutoRevertable(true);
    popover->setAnchorClickHideMode(true);
    popover->setRespondToEscKey(true);
    QObject::connect(anchor, &NuvoButton::clicked, popover, [=] { popover->popup(anchor, true); });
    return group("Popover", {area});
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    layout->addWidget(places());
    layout->addWidget(toolTips());
    layout->addWidget(popovers());
    layout->addStretch();
    return page;
}

const Page page(PageGroup::Popups, "popups", "Popups",
                "Tool tips, bubbles and popups beside what they explain",
                "NuvoPopupWidget, NuvoToolTip, NuvoPopover", createPage);

} // namespace
