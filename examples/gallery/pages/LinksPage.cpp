#include "Pages.h"
#include "pages/PageParts.h"

#include "ui/controls/KSeparatorLine.h"
#include "ui/controls/NuvoClickableContentLabel.h"
#include "ui/controls/NuvoClickableLabel.h"
#include "ui/controls/NuvoSperatorWidget.h"
#include "ui/draw/DesignPixels.h"
#include "ui/icons/KDrawHelperIcon.h"

#include <QGridLayout>

// Shows texts that can be clicked, texts with icons, and lines between groups.

namespace {

NuvoClickableLabel* link(const QString& text,
                         NuvoClickableLabel::StyleMode underline = NuvoClickableLabel::StyleOnWhenHover)
{
    auto* label = new NuvoClickableLabel;
    label->setText(text);
    label->setUnderlineMode(underline);
    label->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    return label;
}

QWidget* links()
{
    auto* clicks = new NuvoLabel("Nothing clicked yet");
    auto* own = link("In colors of its own");
    own->setNormalColor(QColor(0x1E, 0x8E, 0x5A));
    own->setHoverColor(QColor(0x2F, 0xB3, 0x75));
    auto* bold = link("Bold under the mouse", NuvoClickableLabel::StyleOff);
    bold->setBoldMode(NuvoClickableLabel::StyleOnWhenHover);
    const QList<NuvoClickableLabel*> all = {link("Forgot the password?"),
                                            link("Always underlined", NuvoClickableLabel::StyleOnAlways),
                                            bold, own};
    QWidgetList widgets;
    for (NuvoClickableLabel* label : all) {
        QObject::connect(label, &NuvoClickableLabel::labelClicked, clicks,
                         [label, clicks] { clicks->setText("Clicked: " + label->text()); });
        widgets << label;
    }
    return group("Links", widgets << disabled(link("Disabled")) << clicks);
}

template<typename Label = NuvoContentLabel>
Label* withIcon(const QString& text, const QString& icon = "progress_retry_fill_l")
{
    auto* label = new Label;
    label->setIcon(KDrawHelper::loadIcon(icon));
    label->setText(text);
    label->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    return label;
}

QWidget* contentLabels()
{
    auto* loading = withIcon("Loading");
    loading->setIconLoading(true);
    auto* narrow = withIcon("More text than there is room for");
    narrow->setShrinkable(true);
    narrow->setFixedWidth(scaled(160));
    auto* wrapped = withIcon("A text that wraps in an area of its own");
    wrapped->setTextAreaWidth(scaled(140));
    return group("Icon and text",
                 {withIcon("Synchronized"), loading, narrow, wrapped, disabled(withIcon("Disabled")),
                  withIcon<NuvoClickableContentLabel>("Try again")});
}

QWidget* lines()
{
    auto* thick = new KSeparatorLine(nullptr, Qt::Horizontal);
    thick->setLineWidth(scaled(4));
    thick->setMargin(Scaling::dpiScaledMargins(20, 4, 20, 4));
    auto* upright = new QWidget;
    auto* row = new QHBoxLayout(upright);
    row->setContentsMargins(0, 0, 0, 0);
    for (QWidget* widget : std::initializer_list<QWidget*>{
             new NuvoLabel("Left"), new KSeparatorLine(nullptr, Qt::Vertical), new NuvoLabel("Middle"),
             new NuvoSperatorWidget(nullptr, Qt::Vertical), new NuvoLabel("Right")})
        row->addWidget(widget);
    row->addStretch();
    return group("Lines", {new NuvoLabel("A line"), new KSeparatorLine(nullptr, Qt::Horizontal),
                           new NuvoLabel("A separator drawn by the style"),
                           new NuvoSperatorWidget(nullptr, Qt::Horizontal),
                           new NuvoLabel("A thick line with margins"), thick, upright});
}

QWidget* createPage()
{
    auto* page = new QWidget;
    auto* layout = new QGridLayout(page);
    layout->addWidget(links(), 0, 0);
    layout->addWidget(contentLabels(), 0, 1);
    layout->addWidget(lines(), 0, 2);
    layout->setRowStretch(1, 1);
    return page;
}

const Page page(PageGroup::Controls, "links", "Links and lines",
                "Text to click, text with an icon, and lines between groups",
                "NuvoClickableLabel, NuvoContentLabel, KSeparatorLine, NuvoSperatorWidget", createPage);

} // namespace
