/*
 * Lists what the current skin defines and lets the user change its colours. declaredNames() takes
 * the names of classes and gradients from the skin's files, and ThemePage asks KDrawHelper for the
 * values of each class and adds them to one grid, row after row. A Swatch writes a chosen colour
 * to the theme, saves it and reads it back for display. When the skin changes, rebuild() deletes
 * the whole content and starts again.
 */
#include "Host.h"
#include "Pages.h"
#include "ui/draw/Scaling.h"

#include "ui/draw/KDrawHelperTheme.h"
#include "ui/theme/IKThememLoader.h"
#include "ui/theme/NuvoSkin.h"

#include <QApplication>
#include <QColorDialog>
#include <QDir>
#include <QGridLayout>
#include <QLabel>
#include <QMenu>
#include <QPainter>
#include <QPointer>
#include <QRegularExpression>
#include <QToolButton>

namespace {

// The endings of a property's colours for each state. Each has a column.
const QStringList States = {"", "-hover", "-down", "-selected", "-focus", "-disable"};

// Returns what pattern finds in the files of the default skin, beginning with the palette. A theme can't list
// its names.
QStringList declaredNames(const QString& pattern)
{
    // The first group in the pattern has to enclose the name, because captured(1) is what gets
    // collected.
    const QRegularExpression declaration(pattern);
    const QDir folder(KDrawHelper::currentSkin()->defaultBaseSkinInfo().path);
    QStringList names;
    // The folder's list also contains the palette if it exists, so that file is read twice.
    // removeDuplicates() keeps the first occurrence of each name, which leaves the palette's names
    // in front.
    for (const QString& name : QStringList("palette.kuip") + folder.entryList({"*.kuip"})) {
        QFile file(folder.filePath(name));
        // A file that can't be opened is skipped, and the names in the others are still listed.
        if (!file.open(QFile::ReadOnly))
            continue;
        auto match = declaration.globalMatch(QString::fromUtf8(file.readAll()));
        while (match.hasNext())
            names.append(match.next().captured(1));
    }
    names.removeDuplicates();
    return names;
}

// Asks for the theme at each call instead of keeping it, so callers get the one that the skin has
// now. The skin must have a theme, as the pointer isn't checked.
IKThememLoader& theme()
{
    return *KDrawHelper::currentSkin()->getTheme();
}

QSize swatchSize()
{
    return Scaling::dpiScaledSize(72, 24);
}

// Takes a brush, so that it serves colours and gradients alike. The pixmap has device pixels: 72
// by 24 at a ratio of 2 becomes 144 by 48. With the ratio set on the pixmap, the painter still
// uses the logical size.
QPixmap swatch(const QBrush& brush)
{
    const double ratio = qApp->devicePixelRatio();
    QPixmap pixmap(swatchSize() * ratio);
    pixmap.setDevicePixelRatio(ratio);
    // A new pixmap has undefined content, which would show outside the rounded corners.
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(KDrawHelper::getColorFromTheme("CommonThemePalette", "border-strong", Qt::gray));
    painter.setBrush(brush);
    // The pen is centred on the outline. Moving each side inwards by half a pixel keeps the whole
    // line inside the pixmap, from 0.5 to 71.5 if the width is 72.
    painter.drawRoundedRect(QRectF(QPointF(), swatchSize()).adjusted(0.5, 0.5, -0.5, -0.5), 4, 4);
    return pixmap;
}

// Shows one colour. A click changes it for this user, the context menu restores the skin's colour.
class Swatch : public QToolButton
{
public:
    Swatch(const QString& themeClass, const QString& property)
        : m_themeClass(themeClass)
        , m_property(property)
    {
        setAutoRaise(true);
        setIconSize(swatchSize());
        setAccessibleName(themeClass + ' ' + property);
        // With this policy a right click emits customContextMenuRequested instead of opening a
        // menu by itself.
        setContextMenuPolicy(Qt::CustomContextMenu);
        connect(this, &QToolButton::clicked, this, &Swatch::changeColor);
        connect(this, &QWidget::customContextMenuRequested, this, &Swatch::offerReset);
        showColor();
    }

private:
    // Reads the theme each time, so after a change or a reset this is the colour that now applies.
    QColor color() const { return KDrawHelper::getColorFromTheme(m_themeClass, m_property, QColor()); }

    void showColor()
    {
        setIcon(swatch(color()));
        setToolTip(m_property + ' ' + color().name(QColor::HexArgb));
    }

    void changeColor()
    {
        // If the skin changes meanwhile, the page deletes its swatches.
        const QPointer<Swatch> alive(this);
        // The dialog runs its own event loop, so other events, including a change of the skin, are
        // handled before it returns.
        const QColor chosen =
            QColorDialog::getColor(color(), window(), accessibleName(), QColorDialog::ShowAlphaChannel);
        // alive has to be checked before any member is used, since the object may be gone. The
        // colour is invalid if the dialog was cancelled.
        if (!alive || !chosen.isValid())
            return;
        theme().setUserColor(m_themeClass, m_property, chosen);
        saveUserColors();
        // Has to follow the change, because it gets the colour from the theme and not from the
        // dialog.
        showColor();
    }

    void offerReset(const QPoint& position)
    {
        const QPointer<Swatch> alive(this);
        // Has no parent, so it survives on the stack even if the swatch is deleted while the menu
        // is open.
        QMenu menu;
        QAction* reset = menu.addAction(tr("Reset"));
        reset->setEnabled(theme().hasUserColor(m_themeClass, m_property));
        // exec() returns null if the menu is closed without a choice. alive is tested after it, as
        // the swatch can disappear while it runs.
        if (menu.exec(mapToGlobal(position)) != reset || !alive)
            return;
        theme().removeUserColor(m_themeClass, m_property);
        saveUserColors();
        showColor();
    }

    const QString m_themeClass;
    const QString m_property;
};

// Lists all theme classes with their colours, gradients, fonts and numbers.
class ThemePage : public QWidget
{
public:
    ThemePage()
        : m_layout(new QGridLayout(this))
    {
        // Column 0 has the names and columns 1 to 6 the states, so column 7 is empty and takes the
        // remaining width.
        m_layout->setColumnStretch(States.size() + 1, 1);
        connect(KDrawHelper::currentSkin(), &NuvoSkin::inner_skinChanged, this, &ThemePage::rebuild);
        rebuild();
    }

private:
    void rebuild()
    {
        // Only direct children are deleted, as each takes its own children with it. A recursive
        // search would also return those, and they would be deleted twice. The layout isn't a
        // widget and stays.
        qDeleteAll(findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly));
        auto* legend =
            new QLabel(tr("From left to right: plain, under the mouse, pressed, selected, focused, disabled. "
                          "Click a color to change it, right-click to reset it."));
        legend->setWordWrap(true);
        m_layout->addWidget(legend, 0, 0, 1, -1);
        m_row = 1;
        const QStringList gradients = declaredNames("Gradient name=\"([^\"]+)\"");
        for (const QString& themeClass : declaredNames("<style class=\"([^\"]+)\"")) {
            addHeading(themeClass);
            // A class that refers to another one gets only its heading, which names the other
            // class, so the same values aren't listed again.
            if (theme().getRefEssenceStyleClassName(themeClass) != themeClass)
                continue;
            addColors(themeClass);
            addGradients(themeClass, gradients);
            addFonts(themeClass);
        }
        // Qt shows new widgets of a visible page only after the scroll area has determined the page's size,
        // so this shows them immediately. The layout is disabled meanwhile, because each new widget would
        // activate it.
        m_layout->setEnabled(false);
        for (QWidget* child : findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly))
            child->show();
        m_layout->setEnabled(true);
        // The rows changed while the layout was disabled, so the surrounding layout has to be told
        // to ask for the size again.
        updateGeometry();
    }

    void addHeading(const QString& themeClass)
    {
        QString text = "<b>" + themeClass + "</b>";
        const QString essence = theme().getRefEssenceStyleClassName(themeClass);
        if (essence == themeClass) {
            const QMap<QString, int> hints = KDrawHelper::getPropHintsMaps(themeClass);
            for (auto hint = hints.begin(); hint != hints.end(); ++hint)
                text += QString(" · %1 %2").arg(hint.key()).arg(hint.value());
        } else {
            text += " = " + essence;
        }
        auto* heading = new QLabel(text);
        heading->setWordWrap(true);
        heading->setContentsMargins(0, 12, 0, 0);
        m_layout->addWidget(heading, m_row++, 0, 1, -1);
    }

    // Puts the states of a colour in one row. With the properties "text" and "text-hover", both
    // belong to the row "text": the first has the empty ending, index 0, and goes to column 1, the
    // second has index 1 and goes to column 2. A state that the class doesn't define leaves its
    // cell empty.
    void addColors(const QString& themeClass)
    {
        QStringList rows;
        for (const QString& property : KDrawHelper::getPropColorsMaps(themeClass).keys()) {
            // Searches from the last ending to the first. The empty one at index 0 matches any
            // name, so the loop ends there at the latest, and it must stay first in States.
            int state = States.size() - 1;
            while (!property.endsWith(States[state]))
                --state;
            const QString plain = property.chopped(States[state].size());
            if (!rows.contains(plain)) {
                rows.append(plain);
                m_layout->addWidget(new QLabel(plain), m_row + rows.size() - 1, 0);
            }
            m_layout->addWidget(new Swatch(themeClass, property), m_row + rows.indexOf(plain), state + 1);
        }
        // m_row stays at the first row of this class during the loop, because the positions in
        // rows count from there.
        m_row += rows.size();
    }

    void addGradients(const QString& themeClass, const QStringList& names)
    {
        for (const QString& name : names) {
            // Tries each known name with this class. A default QGradient has the type NoGradient,
            // so it shows that the class has no gradient of that name.
            const QGradient gradient = KDrawHelper::getGradientFromTheme(themeClass, name, QGradient());
            if (gradient.type() == QGradient::NoGradient)
                continue;
            auto* sample = new QLabel;
            sample->setPixmap(swatch(gradient));
            addRow(tr("%1 (gradient)").arg(name), sample);
        }
    }

    void addFonts(const QString& themeClass)
    {
        for (const QString& name : KDrawHelper::getPropFontsMaps(themeClass).keys()) {
            const QFont font = KDrawHelper::getFontFromTheme(themeClass, name, this->font());
            // QFont::pixelSize() is -1 for a font whose size is given in points, while QFontInfo
            // returns pixels in either case.
            auto* sample =
                new QLabel(QString("%1, %2 px").arg(font.family()).arg(QFontInfo(font).pixelSize()));
            sample->setFont(font);
            addRow(tr("%1 (font)").arg(name), sample);
        }
    }

    void addRow(const QString& name, QLabel* sample)
    {
        // Aligns the text with the buttons above.
        sample->setMargin(int(Scaling::dpiScaled(4)));
        m_layout->addWidget(new QLabel(name), m_row, 0);
        m_layout->addWidget(sample, m_row++, 1, 1, -1);
    }

    QGridLayout* m_layout;
    // The next free row. Row 0 belongs to the legend, so rebuild() starts at 1, and the functions
    // that add rows move it on.
    int m_row = 0;
};

QWidget* createPage()
{
    return new ThemePage;
}

const Page page(PageGroup::Look, "theme", "Theme", "Every color, font and size of the skin",
                "KDrawHelper::getColorFromTheme", createPage);

} // namespace
