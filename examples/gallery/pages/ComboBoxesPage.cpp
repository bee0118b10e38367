#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoComboBoxPopup.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/NuvoSkin.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QFormLayout>
#include <QHoverEvent>
#include <QLabel>

// Shows combo boxes in both sizes, and images of their open lists.

namespace {

const QStringList Papers = {"A3, 297 × 420 mm", "A4, 210 × 297 mm", "A5, 148 × 210 mm", "Letter, 8½ × 11 in",
                            "Legal, 8½ × 14 in"};

void addIcons(NuvoComboBox* box)
{
    box->addItem(KDrawHelper::loadIcon("combobox_stroke_search"), "Find");
    box->addItem(KDrawHelper::loadIcon("button_stroke_plus"), "Add");
    box->addItem("Without an icon");
    box->addSeparator();
    box->addItem(KDrawHelper::loadIcon("editor_stroke_show"), "Show");
    box->addItem("Can't be chosen");
    box->setItemEnable(5, false);
}

struct Example
{
    const char* label;
    void (*setUp)(NuvoComboBox*);
};
const Example Boxes[] = {
    {"&Paper", [](NuvoComboBox* box) { box->addItems(Papers); }},
    {"&Editable",
     [](NuvoComboBox* box) {
         box->addItems(Papers);
         box->setEditable(true);
     }},
    {"&Icons and separators", addIcons},
    {"Curre&nt item marked",
     [](NuvoComboBox* box) {
         box->addItems(Papers);
         box->setDisplayCheckState(true);
         box->setCurrentIndex(1);
     }},
    {"&More behind items",
     [](NuvoComboBox* box) {
         box->setItemDisplayPostArrow(true);
         box->addItems({"Printers", "Trays"});
     }},
    {"E&mpty", [](NuvoComboBox* box) { box->setPopupEmptyPlaceholderText("There are no templates yet."); }},
    {"&Loading",
     [](NuvoComboBox* box) {
         box->setPopupLoadingText("Looking for printers…");
         box->setPopupLoading(true);
     }},
    {"&Warning",
     [](NuvoComboBox* box) {
         box->addItems({"No printer", "Office printer"});
         box->setWarningStyle(true);
     }},
    {"Disabled",
     [](NuvoComboBox* box) {
         box->addItems(Papers);
         box->setEnabled(false);
     }},
};

QWidget* form(const QString& title, NuvoThemeSupports::SizeType size)
{
    auto* group = new Group(title);
    auto* layout = new QFormLayout(group);
    layout->setVerticalSpacing(scaled(6));
    layout->setLabelAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    layout->setFieldGrowthPolicy(QFormLayout::AllNonFixedFieldsGrow);
    for (const Example& description : Boxes) {
        auto* box = new NuvoComboBox(nullptr, size);
        description.setUp(box);
        layout->addRow(description.label, box);
    }
    if (size == NuvoThemeSupports::ST_Small)
        shrinkLabels(layout);
    return group;
}

// An image of an open list. Doesn't depend on the position of the page.
class ListPicture : public QLabel
{
public:
    explicit ListPicture(const Example& description)
        : m_box(new NuvoComboBox(this))
    {
        setAccessibleName(QString("Picture of a list: ") + QString(description.label).remove('&'));
        setAlignment(Qt::AlignTop | Qt::AlignLeft);
        m_box->hide();
        m_box->resize(scaled(184), scaled(32));
        description.setUp(m_box);
        paintList();
        connect(KDrawHelper::currentSkin(), &NuvoSkin::skinChanged, this, &ListPicture::paintList);
    }

private:
    void paintList()
    {
        m_box->view();
        QWidget* const popup = m_box->popup();
        popup->setAttribute(Qt::WA_DontShowOnScreen);
        m_box->showPopup();
        // Otherwise, the list would draw the item under the mouse as hovered.
        QHoverEvent leave(QEvent::HoverLeave, QPointF(), QPointF());
        QApplication::sendEvent(m_box->view()->viewport(), &leave);
        setPixmap(popup->grab());
        m_box->hidePopup();
    }

    NuvoComboBox* const m_box;
};

QWidget* lists()
{
    QList<QWidget*> pictures;
    for (const int index : {2, 3, 5, 6})
        pictures.append(new ListPicture(Boxes[index]));
    return group("Their lists", pictures, Qt::Horizontal);
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(form("In forms", NuvoThemeSupports::ST_Large), 0, 0);
    layout->addWidget(form("In panes", NuvoThemeSupports::ST_Small), 0, 1);
    layout->setColumnStretch(0, 1);
    layout->setColumnStretch(1, 1);
    layout->addWidget(lists(), 1, 0, 1, 2);
    layout->setRowStretch(2, 1);
    return page;
}

const Page page(PageGroup::Editors, "combo-boxes", "Combo boxes",
                "Drop-down lists with icons, separators and hints", "NuvoComboBox", createPage);

} // namespace
