/*
 * Shows real widgets in the shipped light and dark skins and judges them by colours from the theme
 * and by pixels of grabbed images. The first helpers look up a colour, lay it over another and
 * calculate contrasts; later ones cut places out of popups and find the contrast of text in an
 * image. One group of tests runs with both skins, another starts with the default skin and may
 * switch it, and the last ones set environment variables for scale or language. Such variables
 * must be set before the base fixture is constructed, so their structs stand first among the base
 * classes.
 */
#include "support/Files.h"
#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/controls/NuvoButton.h"
#include "ui/controls/NuvoCheckBox.h"
#include "ui/controls/NuvoLabel.h"
#include "ui/controls/NuvoRadioButton.h"
#include "ui/draw/DesignPixels.h"
#include "ui/draw/KDrawHelperTheme.h"
#include "ui/draw/KDrawHelperWidget.h"
#include "ui/editors/NuvoComboBox.h"
#include "ui/editors/NuvoLineEditor.h"
#include "ui/editors/NuvoTagSelector.h"
#include "ui/icons/KDrawHelperIcon.h"
#include "ui/theme/NuvoSkin.h"
#include "ui/windows/NuvoDialog.h"

#include <QAbstractItemView>
#include <QCalendarWidget>
#include <QComboBox>
#include <QDateTimeEdit>
#include <QHeaderView>
#include <QLineEdit>
#include <QListView>
#include <QListWidget>
#include <QMdiArea>
#include <QMdiSubWindow>
#include <QMenu>
#include <QMessageBox>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QPushButton>
#include <QRadioButton>
#include <QRegularExpression>
#include <QSpinBox>
#include <QStyleOption>
#include <QStyledItemDelegate>
#include <QTabBar>
#include <QTableWidget>
#include <QToolBar>
#include <QToolButton>
#include <QToolTip>
#include <QVBoxLayout>

#include <cmath>

namespace {

struct ShippedSkinsTest : public support::GuiTest, public ::testing::WithParamInterface<const char*>
{
    support::ShippedSkin skin{GetParam()};
};

// Returns an invalid colour if the theme has none, so that callers can tell a missing property
// from black.
QColor colorOf(const QString& themeClass, const QString& property)
{
    return KDrawHelper::getColorFromTheme(themeClass, property, QColor());
}

// Mixes a translucent colour with the one below it. Black with an alpha of 0.5 over white gives a
// medium grey. The alpha of the lower colour isn't used, so it has to be opaque.
QColor over(const QColor& top, const QColor& below)
{
    if (!top.isValid())
        return below;
    const double alpha = top.alphaF();
    const auto mix = [alpha](double upper, double lower) { return upper * alpha + lower * (1 - alpha); };
    return QColor::fromRgbF(mix(top.redF(), below.redF()), mix(top.greenF(), below.greenF()),
                            mix(top.blueF(), below.blueF()));
}

// The relative luminance and the contrast ratio of the web content accessibility guidelines.
double luminance(const QColor& color)
{
    const auto linear = [](double value) {
        return value <= 0.03928 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

// The order of the colours doesn't matter, because the lighter one is always divided by the darker
// one. White and black give 1.05 / 0.05 = 21, two equal colours give 1.
double contrast(const QColor& left, const QColor& right)
{
    const double first = luminance(left) + 0.05;
    const double second = luminance(right) + 0.05;
    return qMax(first, second) / qMin(first, second);
}

// Returns the distance between two colours in red, green and blue.
double distance(const QColor& left, const QColor& right)
{
    // Ranges from 0 for equal colours to about 442 between black and white. The alpha isn't
    // compared, so translucent colours have to be laid over their ground first.
    return std::hypot(left.red() - right.red(), left.green() - right.green(), left.blue() - right.blue());
}

// Returns the colour of a state, or that of the normal state if the theme has none.
QColor stateColor(const QString& themeClass, const QString& property, const QString& state)
{
    const QColor color = colorOf(themeClass, property + state);
    return color.isValid() ? color : colorOf(themeClass, property);
}

// Suffixes that are appended to a property's name. The empty one is the normal state.
const char* const kEnabledStates[] = {"", "-hover", "-down", "-selected", "-focus"};

TEST_P(ShippedSkinsTest, TextIsReadableInEveryEnabledState)
{
    // The backgrounds behind the text of widgets without their own.
    const QColor grounds[] = {colorOf("CommonThemePalette", "canvas"),
                              colorOf("CommonThemePalette", "surface"),
                              colorOf("CommonThemePalette", "raised")};
    const struct
    {
        const char* themeClass;
        const char* text;
        // Null if the text stands directly on the grounds.
        const char* background;
    } cases[] = {
        {"common", "text", nullptr},
        {"common", "text-soft", nullptr},
        {"NuvoButton", "text", "background"},
        {"NuvoButton", "default-text", "default-background"},
        {"NuvoButton", "text-selected", "selected-background"},
        {"NuvoButton", "default-text-selected", "default-selected-background"},
        {"NuvoButton_Text_Major", "text", "background"},
        {"NuvoButton_Text_Assist", "text", "background"},
        {"NuvoCloseButton", "text", "background"},
        {"NuvoCheckBox", "text", nullptr},
        {"NuvoRadioButton", "text", nullptr},
        {"NuvoLabel", "text", nullptr},
        {"NuvoLabel", "text-highlight", "background-highlight"},
        {"NuvoMenuItem", "text", "background"},
        {"NuvoMenuItem", "text-shortcut", "background"},
        {"NuvoMenuItem", "text-critical", "background"},
        {"NuvoContentDlg", "content_text", "background"},
        {"CommonThemePalette", "text", "warning-soft"},
        {"CommonThemePalette", "danger", "danger-soft"},
        {"CommonThemePalette", "success", "success-soft"},
        {"CommonThemePalette", "warning", "warning-soft"},
        {"NuvoButton_Status_Of_NuvoContentMsgBar", "text", "background"},
        {"NuvoButton_Text_Error", "text", "background"},
        {"NuvoButton_Text_Success", "text", "background"},
        {"NuvoButton_Text_Warning", "text", "background"},
        {"MainTitle_Of_NuvoContentDlg", "text", nullptr},
        {"QApplication", "windowText", "window"},
        {"QApplication", "text", "base"},
        {"QApplication", "text", "alternateBase"},
        {"QApplication", "placeholderText", "base"},
        {"QApplication", "buttonText", "button"},
        {"QApplication", "highlightedText", "highlight"},
        {"QApplication", "highlightedText-inactive", "highlight-inactive"},
        {"QPushButton", "selected-text", "selected-background"},
        {"QPushButton", "default-selected-text", "default-selected-background"},
        {"QApplication", "toolTipText", "toolTipBase"},
        {"QApplication", "link", "base"},
        {"QApplication", "link", "window"},
    };
    for (const auto& c : cases) {
        for (const char* state : kEnabledStates) {
            const QColor text = stateColor(c.themeClass, c.text, state);
            // A text colour that is missing even in its normal state is an error in the table or
            // in the theme. The test stops, since contrasts with an invalid colour would mean
            // nothing.
            ASSERT_TRUE(text.isValid()) << c.themeClass << ' ' << c.text;
            const QColor background = c.background ? stateColor(c.themeClass, c.background, state) : QColor();
            for (const QColor& ground : grounds) {
                // The background goes over the ground first and the text over the result, because
                // both can be translucent. The text's contrast is then measured against what is
                // really behind it. The limit of 4.5 is the one the guidelines set for normal
                // text.
                const QColor behind = over(background, ground);
                EXPECT_GE(contrast(over(text, behind), behind), 4.5)
                    << c.themeClass << ' ' << c.text << state << ": " << text.name().toStdString() << " on "
                    << behind.name().toStdString();
            }
        }
    }
}

TEST_P(ShippedSkinsTest, StatesCanBeToldApart)
{
    const struct
    {
        const char* themeClass;
        const char* property;
        // Each state in a list is compared with each other one. A state that may look like
        // another, such as "-disable" for the plain background, is left out of its list.
        QStringList states;
    } cases[] = {
        {"NuvoButton", "background", {"", "-hover", "-down", "-selected"}},
        {"NuvoButton", "default-background", {"", "-hover", "-down", "-selected", "-disable"}},
        {"NuvoButton", "selected-background", {"", "-hover", "-disable"}},
        {"NuvoButton", "border", {"", "-hover", "-selected", "-disable"}},
        {"NuvoButton", "text", {"", "-selected", "-disable"}},
        {"NuvoButton_Text_Major", "background", {"", "-hover", "-down", "-selected", "-disable"}},
        {"NuvoCloseButton", "background", {"", "-hover", "-down"}},
        {"NuvoMenuItem", "background", {"", "-hover", "-down", "-selected"}},
        {"NuvoLightScrollBar", "content", {"", "-hover", "-down"}},
        {"NuvoLightScrollBar", "slider-background", {"", "-hover", "-down"}},
        {"NuvoTreeWidgetItemDelegate", "branch-background", {"", "-hover", "-down"}},
    };
    // Two greys that differ by 11 in each channel are 19 apart and pass; with a difference of 10
    // they are 17.3 apart and fail.
    constexpr double noticeable = 18;
    const QColor surface = colorOf("CommonThemePalette", "surface");
    for (const auto& c : cases) {
        for (int left = 0; left < c.states.size(); ++left) {
            for (int right = left + 1; right < c.states.size(); ++right) {
                // A state without a colour shows the bare surface. Two such states are 0 apart and
                // fail, while a single one passes if the others stand out from the surface.
                const QColor first = over(colorOf(c.themeClass, c.property + c.states[left]), surface);
                const QColor second = over(colorOf(c.themeClass, c.property + c.states[right]), surface);
                EXPECT_GE(distance(first, second), noticeable)
                    << c.themeClass << ' ' << c.property << c.states[left].toStdString() << " and "
                    << c.states[right].toStdString();
            }
        }
    }
}

TEST_P(ShippedSkinsTest, ShapesAndStatesStandOutFromWhatIsBesideThem)
{
    struct Color
    {
        const char* themeClass;
        const char* property;
    };
    const Color canvas = {"CommonThemePalette", "canvas"};
    const Color surface = {"CommonThemePalette", "surface"};
    const Color raised = {"CommonThemePalette", "raised"};
    const Color fill = {"CommonThemePalette", "fill"};
    const Color ring = {"CommonThemePalette", "zq-color-public-hover"};
    const struct
    {
        Color shape;
        QVector<Color> beside;
        // The contrast that the shape needs with each of the colours beside it. The guidelines ask
        // for 3 for the parts of controls and 4.5 for text; the lower values are for softer hints,
        // such as a row under the mouse.
        double ratio;
    } cases[] = {
        {ring, {canvas, surface, raised, fill}, 3},
        {ring, {{"QLineEdit", "border"}, {"QComboBox", "border"}}, 3},
        {ring, {{"NuvoButton", "selected-border"}, {"QToolButton", "border-selected"}}, 1.9},
        // Controls that the user fills in, ticks or drags.
        {{"QLineEdit", "border"}, {canvas, surface}, 3},
        {{"QComboBox", "border"}, {canvas, surface}, 3},
        {{"Border_Of_QTextEdit", "border"}, {canvas, surface}, 3},
        {{"QCheckBox", "border"}, {canvas, surface}, 3},
        {{"Icon", "skinbase-outline"}, {canvas, surface}, 3},
        {{"QScrollBar", "content"}, {{"QScrollBar", "background"}}, 3},
        {{"NuvoScrollBar", "slider-background"}, {{"NuvoScrollBar", "background"}}, 3},
        {{"NuvoLightScrollBar", "content"}, {{"NuvoLightScrollBar", "background"}}, 3},
        {{"QSplitterHandle", "content"}, {canvas, surface}, 3},
        // Controls that are on or selected.
        {{"QTabBar", "content"}, {canvas, surface}, 4.5},
        {{"QCheckBox", "selected-border"}, {canvas, surface}, 4.5},
        {{"Icon", "skintheme-outline"}, {canvas, surface}, 4.5},
        {{"NuvoButton", "selected-border"}, {canvas, surface}, 4.5},
        {{"QToolButton", "border-selected"}, {canvas, {"QToolButton", "background-hover"}}, 3},
        {{"QSlider", "content"}, {{"QSlider", "background"}}, 2.1},
        {{"Handle_Of_QSlider", "border"}, {{"QSlider", "background"}}, 2.1},
        {{"NuvoSlider", "background-highlight"}, {{"NuvoSlider", "background"}}, 2.1},
        // Controls under the mouse or with the focus.
        {{"NuvoMenuItem", "background-hover"}, {raised}, 1.4},
        {{"NuvoMenuItem", "background-focus"}, {raised}, 1.4},
        {{"QTabBar", "content"}, {{"QTabBar", "content-hover"}}, 1.5},
        {{"QHeaderView", "border"}, {{"QHeaderView", "background-hover"}}, 1.4},
        // Disabled text is still readable, and a dialog without a shadow has a visible edge.
        {{"common", "text-disable"}, {canvas, surface}, 2.7},
        {{"NuvoDialog", "border"}, {surface}, 1.6},
    };
    for (const auto& c : cases) {
        // The colours are compared as the theme states them. They aren't laid over a ground, so an
        // alpha would go unnoticed here.
        const QColor shape = colorOf(c.shape.themeClass, c.shape.property);
        for (const Color& beside : c.beside)
            EXPECT_GE(contrast(shape, colorOf(beside.themeClass, beside.property)), c.ratio)
                << c.shape.themeClass << ' ' << c.shape.property << " beside " << beside.themeClass << ' '
                << beside.property;
    }
}

// The icon of a text document has the accent's colour, like the selected row.
TEST_P(ShippedSkinsTest, APageKeepsItsShapeOnASelectedRow)
{
    const QColor row = colorOf("QApplication", "highlight");
    const QIcon page = KDrawHelper::loadIcon("format_fill_vek");
    for (const int side : {16, 24, 32}) {
        // Looks for the strongest contrast with the row in the left quarter of the icon's middle
        // line, where the page has its left edge. For a side of 16 these are the columns 0 to 3.
        const auto edge = [&](QIcon::Mode mode) {
            const QImage image = page.pixmap(QSize(side, side), mode).toImage();
            double strongest = 1;
            for (int x = 0; x < side / 4; ++x)
                strongest = qMax(strongest, contrast(over(image.pixelColor(x, side / 2), row), row));
            return strongest;
        };
        // The icon's selected form must show the edge. The normal one nearly vanishes on the row,
        // which proves that the selected form is needed.
        EXPECT_GE(edge(QIcon::Selected), 4.5) << side;
        EXPECT_LT(edge(QIcon::Normal), 1.5) << side;
    }
}

TEST_P(ShippedSkinsTest, EveryReferenceNamesAColourThatExists)
{
    const QDir folder(krt::dirs::resources("skins/2018white"));
    // Finds quoted references such as "CommonThemePalette::canvas" and captures the class and the
    // property.
    static const QRegularExpression reference("\"(\\w+)::([\\w-]+)\"");
    int references = 0;
    for (const QString& name : folder.entryList({"*.kuip"})) {
        auto match = reference.globalMatch(QString::fromUtf8(support::contentOf(folder.filePath(name))));
        for (; match.hasNext(); ++references) {
            const QRegularExpressionMatch found = match.next();
            // The files are those of 2018white for both parameters, but the colours are looked up
            // in the skin that is running. A reference must therefore lead to a colour in the dark
            // skin, too.
            EXPECT_TRUE(colorOf(found.captured(1), found.captured(2)).isValid())
                << name.toStdString() << ": " << found.captured().toStdString();
        }
    }
    // Fails if the pattern no longer matches the files, as the loop would then check nothing.
    EXPECT_GT(references, 100);
}

TEST_P(ShippedSkinsTest, SelectedRowsHaveWhiteTextOnAProgramsBackground)
{
    QListWidget list;
    list.addItem("HHHH");
    list.setCurrentRow(0);
    list.show();
    // A program can colour selected rows through the item or through the view, and the text has to
    // be white in both cases.
    for (const char* const sheet : {"QListView::item:selected { background: #1a4fa3 }",
                                    "QListView { selection-background-color: #1a4fa3 }"}) {
        list.setStyleSheet(sheet);
        // The item's rectangle is relative to the viewport but the list is grabbed, so the
        // viewport's position is added.
        const QRect row = list.visualItemRect(list.item(0)).translated(list.viewport()->pos());
        const QImage image = list.grab(row).toImage();
        double strongest = 1;
        for (int x = 0; x < image.width() / 2; ++x)
            strongest = qMax(strongest, contrast(image.pixelColor(x, image.height() / 2), QColor("#1a4fa3")));
        // The blue has a contrast of about 7.8 with white and 2.7 with black, so only text that is
        // white or almost white exceeds 7.
        EXPECT_GT(strongest, 7) << sheet;
    }
}

TEST_P(ShippedSkinsTest, TextThatAProgramsDelegateDrawsIsReadableInSelectedRows)
{
    // Lets the style draw the row without its text, like a delegate that writes its own text on
    // top. The style never sees that text, yet the row's background must suit the colour that the
    // delegate would take from the palette.
    struct OwnText : public QStyledItemDelegate
    {
        void paint(QPainter* painter, const QStyleOptionViewItem& option,
                   const QModelIndex& index) const override
        {
            QStyleOptionViewItem item = option;
            // Without this call, the option lacks the item's data, as with a delegate that passes
            // on what it was given.
            if (isPrepared)
                initStyleOption(&item, index);
            item.text.clear();
            item.widget->style()->drawControl(QStyle::CE_ItemViewItem, &item, painter, item.widget);
        }
        bool isPrepared = true;
    } delegate;
    QListWidget list;
    list.addItems({"HHHH", ""}); // the second one's text is in a role of the program
    list.setItemDelegate(&delegate);
    list.show();
    // Compares a text colour of the list's palette with the pixel in the middle of the current
    // row. No text is drawn there, so the pixel belongs to the row's background.
    const auto contrastInSelectedRow = [&list](QPalette::ColorRole text) {
        const QPoint middle = list.visualItemRect(list.currentItem()).center() + list.viewport()->pos();
        return contrast(list.palette().color(text), list.grab().toImage().pixelColor(middle));
    };
    // The cases are a row with text, one whose text is empty from the start, and one with an
    // option that wasn't filled in.
    for (const auto& [row, isPrepared] : {std::pair(0, true), {1, true}, {0, false}}) {
        delegate.isPrepared = isPrepared;
        list.setCurrentRow(row);
        EXPECT_GT(contrastInSelectedRow(QPalette::HighlightedText), 4.5) << row << isPrepared;
    }
    delegate.isPrepared = true;
    // A widget inside the row draws with the normal text colour, so the selected row's background
    // must suit that colour instead.
    list.setItemWidget(list.currentItem(), new QLabel);
    EXPECT_GT(contrastInSelectedRow(QPalette::Text), 4.5);
}

TEST_P(ShippedSkinsTest, ACheckedButtonLooksCheckedAlsoWhileItIsDisabled)
{
    for (const char* const themeClass : {"NuvoButton", "NuvoButton_Text_Major"}) {
        NuvoButton button("Bold");
        button.applyThemeClass(themeClass);
        button.setCheckable(true);
        button.setEnabled(false);
        button.resize(80, 32);
        // Both pictures are taken while the button is disabled. They differ only in the checked
        // state, so equal images would mean that the state is invisible.
        const QImage off = button.grab().toImage();
        button.setChecked(true);
        EXPECT_NE(button.grab().toImage(), off) << themeClass;
    }
}

TEST_P(ShippedSkinsTest, TheIconOfADefaultButtonIsAsWhiteAsItsText)
{
    QPushButton button(KDrawHelper::loadIcon("filedialog_newfolder"), QString());
    button.setDefault(true);
    button.resize(40, 32);
    const QColor fill = colorOf("CommonThemePalette", "accent");
    const QImage image = button.grab().toImage();
    double strongest = 1;
    // The button has no text and is 40 pixels wide, so the columns 10 to 29 at half its height
    // cross the icon in its middle without touching the border.
    for (int x = 10; x < 30; ++x)
        strongest = qMax(strongest, contrast(image.pixelColor(x, 16), fill));
    EXPECT_GT(strongest, 4);
}

TEST_P(ShippedSkinsTest, FieldsOfBothToolkitsBeginTheirTextsInLine)
{
    QLineEdit plain("H");
    NuvoLineEditor toolkits("H", nullptr, true, NuvoThemeSupports::ST_Large);
    int starts[2] = {};
    for (QWidget* const field : std::initializer_list<QWidget*>{&plain, &toolkits}) {
        field->resize(200, 32);
        const QImage image = field->grab().toImage();
        // The comparison yields 0 for the plain field and 1 for the toolkit's, which serves as the
        // index.
        int& start = starts[field == &toolkits];
        // Starts behind the border and goes right until a pixel differs from the one at 180, which
        // is empty ground. The upright left stroke of the H makes this the column where the text
        // begins.
        for (start = 4; start < 100 && image.pixelColor(start, 16) == image.pixelColor(180, 16); ++start) {
        }
    }
    EXPECT_EQ(starts[0], starts[1]);
    // If neither text were found, both searches would end at 100 and be equal, so this has to be
    // ruled out.
    EXPECT_LT(starts[0], 100);
}

TEST_P(ShippedSkinsTest, BackAndForwardPointAsTheTextRuns)
{
    // Returns the picture of a standard icon for a direction of text. The direction is passed in
    // the option, so the application's own one needn't change.
    const auto shown = [](QStyle::StandardPixmap icon, Qt::LayoutDirection direction) {
        QStyleOption option;
        option.direction = direction;
        return QApplication::style()->standardIcon(icon, &option).pixmap(16).toImage();
    };
    const QImage left = shown(QStyle::SP_ArrowLeft, Qt::LeftToRight);
    const QImage right = shown(QStyle::SP_ArrowRight, Qt::LeftToRight);
    // If the two arrows looked the same, the comparisons below would hold for any direction.
    ASSERT_NE(left, right);
    EXPECT_EQ(shown(QStyle::SP_ArrowBack, Qt::LeftToRight), left);
    EXPECT_EQ(shown(QStyle::SP_ArrowBack, Qt::RightToLeft), right);
    EXPECT_EQ(shown(QStyle::SP_ArrowForward, Qt::RightToLeft), left);
    EXPECT_EQ(shown(QStyle::SP_FileDialogBack, Qt::RightToLeft), right);
}

TEST_P(ShippedSkinsTest, ColoursOfAProgramShowWithArrowsThatStandOut)
{
    const QColor wrongEntry("#ffc0c0");
    QPalette own = QApplication::palette("QLineEdit");
    own.setColor(QPalette::Base, wrongEntry);
    // Highlight has the same colour as Base, so a field keeps this ground even where it marks its
    // contents as selected.
    own.setColor(QPalette::Highlight, wrongEntry);
    for (const QPalette::ColorRole role : {QPalette::Text, QPalette::HighlightedText})
        own.setColor(role, Qt::black);

    // Returns the strongest contrast with the program's ground inside a part of a widget. Four
    // pixels are left out on each side, so that a border doesn't pass for an arrow.
    const auto strongest = [&](QWidget* widget, const QRect& place) {
        const QImage image = widget->grab(place).toImage();
        double result = 1;
        for (int y = 4; y < image.height() - 4; ++y)
            for (int x = 4; x < image.width() - 4; ++x)
                result = qMax(result, contrast(image.pixelColor(x, y), wrongEntry));
        return result;
    };
    QLineEdit text;
    QSpinBox number;
    QComboBox choice;
    choice.setEditable(true);
    for (QWidget* const field : std::initializer_list<QWidget*>{&text, &number, &choice}) {
        field->setPalette(own);
        field->resize(100, 32);
        // Column 3 is inside the border and left of the text, so it shows the field's ground.
        EXPECT_EQ(field->grab().toImage().pixelColor(3, 16), wrongEntry) << field->metaObject()->className();
        // The right 24 of the 100 pixels, where the arrows of the number field and the combo box
        // are. The line edit has none, so the condition below skips it.
        const QRect arrows(76, 0, 24, 32);
        EXPECT_TRUE(field == &text || strongest(field, arrows) > 4.5) << field->metaObject()->className();
    }
    QPalette withoutTextColor = QApplication::palette("QLineEdit");
    // The program sets a ground but no text colour, and in the dark skin a light text would be
    // lost on it. The test compares the pixel that is drawn with the palette's text colour and
    // leaves open which of the two gives way.
    withoutTextColor.setColor(QPalette::Base, wrongEntry);
    text.setPalette(withoutTextColor);
    EXPECT_GT(contrast(text.grab().toImage().pixelColor(3, 16), text.palette().color(QPalette::Text)), 4.5);

    QCalendarWidget calendar;
    calendar.setPalette(own);
    calendar.show();
    QApplication::setActiveWindow(&calendar);
    // The object name comes from inside Qt's calendar, which offers no function that returns this
    // button.
    const auto* const back = calendar.findChild<QWidget*>("qt_calendar_prevmonth");
    EXPECT_GT(strongest(&calendar, QRect(back->mapTo(&calendar, QPoint()), back->size())), 4.5);
}

// Returns the contrast between the most common colour of an image and the one that stands out most from it.
double textContrast(const QImage& image)
{
    // Counts how often each colour occurs, and takes the most frequent one as the ground. This
    // only works if the ground covers more pixels than the text. An image of one colour gives 1.
    // The image must not be empty, because there would be no most frequent colour.
    QHash<QRgb, int> pixels;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            ++pixels[image.pixel(x, y)];
    const QList<QRgb> colors = pixels.keys();
    const QRgb ground = *std::max_element(
        colors.begin(), colors.end(), [&](QRgb left, QRgb right) { return pixels[left] < pixels[right]; });
    double strongest = 1;
    // The colours are converted without their alpha, so a transparent pixel counts like an opaque
    // one. The smoothed edges of letters lie between text and ground and seldom decide the result.
    for (const QRgb color : colors)
        strongest = qMax(strongest, contrast(color, ground));
    return strongest;
}

// Returns the image of a widget inside the popup of a combo box.
QImage listImage(const QComboBox& box, const QWidget* part, const QRect& place)
{
    // The popup is a window of its own. The place is given relative to the part and has to be
    // converted for it. The popup must be open, as its layout is only settled then.
    QWidget* const list = box.view()->window();
    return list->grab(QRect(part->mapTo(list, place.topLeft()), place.size())).toImage();
}

// Returns the image of one row of the list. The row has to be scrolled into view, or its rectangle
// lies outside the viewport.
QImage choiceImage(const QComboBox& box, int row)
{
    return listImage(box, box.view()->viewport(), box.view()->visualRect(box.model()->index(row, 0)));
}

TEST_P(ShippedSkinsTest, TextsCanBeReadInTheColoursOfAProgram)
{
    // The widgets exist before the style sheets change, so they must follow each change while they
    // are shown.
    QWidget window;
    QPushButton button("HHHH", &window);
    button.setDefault(true);
    QToolButton tool(&window);
    tool.setText("HHHH");
    tool.setCheckable(true);
    tool.setChecked(true);
    QComboBox choice(&window);
    choice.addItems({"HHHH", "HHHH"});
    QTabBar tabs(&window);
    tabs.addTab("HHHH");
    QTableWidget table(1, 1, &window);
    table.setHorizontalHeaderLabels({"HHHH"});
    table.setItem(0, 0, new QTableWidgetItem("HHHH"));
    table.item(0, 0)->setSelected(true);
    QProgressBar progress(&window);
    progress.setValue(50);
    window.show();

    for (const char* const sheet :
         {"QWidget { background-color: #204060; color: white }",
          "QWidget { background-color: #fff4d0; color: black }", "QWidget { background: transparent }",
          "QPushButton { padding: 5px }", "a dark palette"}) {
        SCOPED_TRACE(sheet);
        // The last entry is no style sheet but only a name for the trace. Its first letter selects
        // the case in which the program sets a palette, for which the sheet of the step before is
        // removed.
        if (*sheet == 'a') {
            qApp->setStyleSheet(QString());
            QPalette dark(QColor("#404040"), QColor("#303030"));
            dark.setColor(QPalette::Highlight, QColor("#204060"));
            dark.setColor(QPalette::HighlightedText, Qt::white);
            QApplication::setPalette(dark);
        } else {
            qApp->setStyleSheet(sheet);
        }
        for (QWidget* const widget : std::initializer_list<QWidget*>{&button, &tool, &choice, &tabs}) {
            // A sheet can change the size that a widget needs, so it is adjusted in each step.
            widget->resize(widget->sizeHint());
            // Leaves out the border, and for the combo box also the arrow at the right, whose
            // contrast could hide that of an unreadable text.
            const QRect inside = widget->rect().adjusted(8, 6, widget == &choice ? -30 : -8, -6);
            EXPECT_GT(textContrast(widget->grab(inside).toImage()), 4.5) << widget->metaObject()->className();
        }
        EXPECT_GT(textContrast(table.horizontalHeader()->grab(QRect(8, 4, 80, 16)).toImage()), 4.5);
        EXPECT_GT(textContrast(table.viewport()->grab(QRect(2, 4, 80, 16)).toImage()), 4.5);
        choice.showPopup();
        // Row 1 isn't the current one, so this checks the list's normal colours and not those of
        // the selection.
        EXPECT_GT(textContrast(choiceImage(choice, 1)), 4.5);
        choice.hidePopup();
        const QImage bar = progress.grab().toImage();
        const int middle = bar.height() / 2;
        // The bar is half full. The left pixel is in the filled part and the other one in the part
        // that is still empty.
        EXPECT_GT(contrast(bar.pixelColor(10, middle), bar.pixelColor(60, middle)), 1.5);
    }
}

TEST_P(ShippedSkinsTest, TheChoicesOfAComboBoxCanBeReadIfFieldsAreDarkAndWindowsLightOrTheReverse)
{
    QComboBox box;
    // So many rows don't fit on the screen, and the current one is in the middle. The open list
    // can therefore be scrolled up and down and shows an arrow at both ends.
    for (int i = 0; i < 99; ++i)
        box.addItem("HHHH");
    box.setCurrentIndex(50);
    for (const auto& [window, field] : {std::pair("#404040", Qt::white), std::pair("#f0f0f0", Qt::black)}) {
        // This constructor derives the other roles from one colour. Base and Text are then set to
        // the opposite brightness, so that a text colour meant for windows is unreadable on a
        // field and the reverse.
        QPalette own{QColor(window)};
        own.setColor(QPalette::Base, field);
        own.setColor(QPalette::Text, field == Qt::white ? Qt::black : Qt::white);
        QApplication::setPalette(own);
        box.showPopup();
        EXPECT_GT(textContrast(choiceImage(box, 49)), 4.5) << window;
        int arrows = 0;
        for (const auto* const widget : box.view()->window()->findChildren<QWidget*>()) {
            // The class is private to Qt, so it can only be recognised by its name.
            if (!widget->inherits("QComboBoxPrivateScroller") || !widget->isVisible())
                continue;
            ++arrows;
            EXPECT_GT(textContrast(listImage(box, widget, widget->rect())), 3) << window;
        }
        // Makes sure that both arrows were found; if the class had another name, the loop would
        // pass without checking any.
        EXPECT_EQ(arrows, 2);
        box.hidePopup();
    }
}

TEST_P(ShippedSkinsTest, DisabledButtonsAndComboBoxesLookDisabledInTheColoursOfAProgram)
{
    QPalette own{QColor("#303050")};
    for (const QPalette::ColorRole role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        own.setColor(role, Qt::white);
    QApplication::setPalette(own);
    QWidget window;
    QPushButton button("HHHH", &window);
    QToolButton tool(&window);
    tool.setText("HHHH");
    QToolButton arrow(&window);
    arrow.setArrowType(Qt::DownArrow);
    QComboBox choice(&window);
    choice.addItems({"HHHH", "HHHH", "HHHH"});
    window.show();
    // Measures how strongly the text or arrow stands out inside the border. It adjusts the size
    // first, so that the enabled and the disabled picture show the same part.
    const auto looks = [](QWidget* widget) {
        widget->resize(widget->sizeHint());
        return textContrast(widget->grab(widget->rect().adjusted(4, 6, -8, -6)).toImage());
    };
    for (QWidget* const widget : std::initializer_list<QWidget*>{&button, &tool, &arrow, &choice}) {
        const double enabled = looks(widget);
        widget->setEnabled(false);
        // Disabled means clearly weaker, by at least 30 percent, but still visible. An enabled
        // contrast of 12 would have to fall below 8.4 and stay above 2.
        EXPECT_LT(looks(widget), enabled * 0.7) << widget->metaObject()->className();
        EXPECT_GT(looks(widget), 2);
    }
    // Here the program itself gives disabled text the same white. Its rule has to win, so the
    // disabled button must have exactly the contrast of the enabled one.
    button.setStyleSheet("QPushButton { background: #303050 } QPushButton:disabled { color: white }");
    const double disabled = looks(&button);
    button.setEnabled(true);
    EXPECT_EQ(looks(&button), disabled);
}

TEST_P(ShippedSkinsTest, TheTitleOfADisabledCalendarCanBeReadInTheColoursOfAProgram)
{
    QApplication::setPalette(QPalette(QColor("#404040"), QColor("#303030")));
    QCalendarWidget calendar;
    calendar.setEnabled(false);
    calendar.show();
    const auto* const month = calendar.findChild<QToolButton*>("qt_calendar_monthbutton");
    const QRect title(month->mapTo(&calendar, QPoint()), month->size());
    // The calendar is disabled, so its title needs less than the 4.5 of normal text, but the dark
    // palette must not swallow it.
    EXPECT_GT(textContrast(calendar.grab(title).toImage()), 2.5);
}

TEST_P(ShippedSkinsTest, TheTextOfAFlatButtonCanBeReadOnWhatLiesBehindIt)
{
    for (const auto& [ground, text] : {std::pair("#303030", Qt::white), std::pair("#ffe8c0", Qt::black)}) {
        QPalette own = QApplication::palette();
        own.setColor(QPalette::Button, ground);
        own.setColor(QPalette::ButtonText, text);
        QWidget window;
        // The palette changes the button's colours but not the window's. A flat button doesn't
        // fill its ground, so its text stands on the window, where the colour that was meant for
        // the button's face can be unreadable.
        window.setPalette(own);
        QPushButton button("HHHH", &window);
        button.setFlat(true);
        button.setCheckable(true);
        window.show();
        for (const bool isChecked : {false, true}) {
            button.setChecked(isChecked);
            const QRect inside = button.geometry().adjusted(8, 6, -8, -6);
            // The window is grabbed and not the button, so that the picture contains what lies
            // behind the text.
            EXPECT_GT(textContrast(window.grab(inside).toImage()), 4.5) << ground << isChecked;
        }
    }
}

// A window with a background that its palette doesn't have.
struct PaintedWindow : public QWidget
{
    void paintEvent(QPaintEvent*) override { QPainter(this).fillRect(rect(), ground); }
    QColor ground;
};

TEST_P(ShippedSkinsTest, AFlatButtonKeepsAProgramsColoursWhereTheirGroundIsBehindTheText)
{
    // Builds four buttons whose program provides the fitting ground in different ways: by filling
    // the button, by painting the window, by a picture in the window's palette and by a style
    // sheet. In each case the text colour suits that ground and has to be readable on it.
    for (const auto& [ground, text] : {std::pair("#303030", Qt::white), std::pair("#ffe8c0", Qt::black)}) {
        QPalette own = QApplication::palette();
        own.setColor(QPalette::Button, ground);
        own.setColor(QPalette::ButtonText, text);
        QWidget plain;
        plain.setPalette(own);
        QPushButton filled("Filled", &plain);
        // A flat button normally leaves its ground to the window, but this one fills it with its
        // own palette.
        filled.setAutoFillBackground(true);

        PaintedWindow painted;
        painted.ground = ground;
        QPushButton withPalette("Palette", &painted);
        // The button has the program's palette while its window paints the ground in paintEvent,
        // so the colour behind the text can't be learned from the window's palette.
        withPalette.setPalette(own);

        QPixmap picture(8, 8);
        picture.fill(ground);
        // Changes own only after it was given to the button above. The palette was copied there,
        // so the picture reaches only the window below.
        own.setBrush(QPalette::Window, picture);
        QWidget pictured;
        pictured.setPalette(own);
        QPushButton onPicture("Picture", &pictured);

        QWidget styled;
        styled.setStyleSheet(QString("QPushButton { background: %1; color: %2; border: none }")
                                 .arg(ground, QColor(text).name()));
        // Has no text. What must stand out in its picture is the arrow that a button with a menu
        // shows.
        QPushButton withArrow(&styled);
        QMenu menu;
        withArrow.setMenu(&menu);

        for (QPushButton* const button : {&filled, &withPalette, &onPicture, &withArrow}) {
            button->setFlat(true);
            button->resize(80, 32);
            button->window()->show();
            const QRect inside = button->geometry().adjusted(8, 6, -8, -6);
            EXPECT_GT(textContrast(button->window()->grab(inside).toImage()), 4.5)
                << ground << " " << button->text().toStdString();
        }
    }
}

TEST_P(ShippedSkinsTest, AProgressBarShowsTheColourThatAProgramGivesIt)
{
    QWidget window;
    QProgressBar bar(&window);
    bar.setValue(50);
    window.show();
    // Returns a pixel near the left end, at half the height. With a value of 50 this is inside the
    // filled part.
    const auto filled = [&bar] { return bar.grab().toImage().pixelColor(10, bar.height() / 2); };
    const QColor usual = filled();
    bar.setPalette(QPalette(Qt::darkGreen));
    EXPECT_EQ(filled(), QColor(Qt::darkGreen));
    // Some desktops' styles do this for all widgets.
    bar.setPalette(QApplication::style()->standardPalette());
    // The style's standard palette is no choice of the program, so the bar must return to the
    // skin's colour instead of showing that of the palette.
    EXPECT_EQ(filled(), usual);
}

TEST_P(ShippedSkinsTest, AButtonShowsTheColourThatAProgramGivesItInEveryState)
{
    QPushButton button("Delete");
    button.setStyleSheet("background-color: #c00000; color: white");
    QPushButton sample;
    sample.setPalette(QPalette(QColor("#c00000")));
    // One button gets its colour from a style sheet and the other from its palette; both have to
    // behave alike.
    for (QPushButton* const red : {&button, &sample}) {
        red->resize(80, 32);
        const auto ground = [red] { return red->grab().toImage().pixelColor(6, 16); };
        EXPECT_EQ(ground(), QColor("#c00000"));
        red->setDown(true);
        // A pressed button must look different but stay recognisably red. A plain grey for the
        // pressed state would pass the first check and fail the second.
        EXPECT_NE(ground(), QColor("#c00000"));
        EXPECT_GT(ground().red(), 2 * ground().green());
    }
}

TEST_P(ShippedSkinsTest, ARowKeepsItsIconIfSelectedAndItsTextsAreInLine)
{
    QPixmap usual(16, 16);
    usual.fill(Qt::darkGreen);
    QPixmap onStrongColor(16, 16);
    onStrongColor.fill(Qt::white);
    QIcon icon(usual);
    // The icon has its own white picture for selected rows. The row must nevertheless show the
    // normal green one in both states.
    icon.addPixmap(onStrongColor, QIcon::Selected);
    QTableWidget table(1, 1);
    auto* const cell = new QTableWidgetItem(icon, "HHH");
    table.setItem(0, 0, cell);
    table.show();
    for (const bool isSelected : {false, true}) {
        cell->setSelected(isSelected);
        // First with an explicit vertical alignment, then below without one. A text without it has
        // to be centred as well, so both pictures must be equal.
        cell->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
        const QImage centred = table.grab().toImage();
        const QPoint middle = table.visualItemRect(cell).center() + table.viewport()->pos();
        // Ten pixels from the viewport's left edge is inside the icon, which is 16 wide, while the
        // text is at the right.
        EXPECT_EQ(centred.pixelColor(table.viewport()->x() + 10, middle.y()), QColor(Qt::darkGreen));
        cell->setTextAlignment(Qt::AlignRight);
        EXPECT_EQ(table.grab().toImage(), centred) << isSelected;
    }
}

TEST_P(ShippedSkinsTest, AButtonKeepsItsLookWithAPaletteThatHasNoColoursForIt)
{
    for (const char* const text : {"", "Text"}) {
        QPushButton button(text);
        button.resize(80, 32);
        // The part of the button inside its border: 80 - 2 * 6 = 68 wide and 32 - 2 * 6 = 20 high.
        const auto face = [&button] { return button.grab(QRect(6, 6, 68, 20)).toImage(); };
        const QImage before = face();
        for (const char* const themeClass : {"none", "NuvoButton"}) {
            // Setting such a palette must not count as a program's own colours, or the button
            // would give up the look that the theme has for it.
            button.setPalette(KDrawHelper::getPaletteFromTheme(themeClass));
            EXPECT_EQ(face(), before) << text << themeClass;
        }
    }
}

TEST_P(ShippedSkinsTest, AButtonWithColoursOfTheThemeLooksDisabled)
{
    QPushButton button("Text");
    button.setEnabled(false);
    const QImage before = button.grab().toImage();
    QPalette designed;
    // Without a group, setColor changes the disabled colours as well. A leftover of this palette
    // would therefore show in the picture of the disabled button.
    designed.setColor(QPalette::Button, Qt::red);
    designed.setColor(QPalette::ButtonText, Qt::white);
    for (const QPalette& earlier : {QPalette(), designed}) {
        button.setPalette(earlier);
        // Replaces whatever palette was there, so the result must be the same after an empty one
        // and after the red one.
        KDrawHelper::setWidgetPaletteFromTheme(&button);
        EXPECT_EQ(button.grab().toImage(), before);
    }
}

TEST_P(ShippedSkinsTest, TextsBelowLargeIconsAreInLine)
{
    QPixmap icon(48, 48);
    icon.fill(Qt::gray);
    QListWidget list;
    list.setViewMode(QListView::IconMode);
    list.setIconSize(icon.size());
    auto* const item = new QListWidgetItem(icon, "HHH", &list);
    // The item is much higher than its icon, so a text that is centred in the remaining room would
    // be visibly lower than one at the top.
    item->setSizeHint(QSize(80, 120));
    list.show();
    item->setTextAlignment(Qt::AlignHCenter | Qt::AlignTop);
    const QImage atTop = list.grab().toImage();
    // The vertical alignment is missing, and the text must then stand at the top, directly below
    // the icon.
    item->setTextAlignment(Qt::AlignHCenter);
    EXPECT_EQ(list.grab().toImage(), atTop);
}

TEST_P(ShippedSkinsTest, TheButtonsOfInactiveWindowsInAnAreaStandOut)
{
    QMdiArea area;
    QMdiSubWindow* const window = area.addSubWindow(new QWidget);
    window->resize(200, 100);
    area.resize(300, 200);
    area.show();
    // Takes the activation away from the window, so that its title bar is drawn in the inactive
    // colours.
    area.setActiveSubWindow(nullptr);
    // The title bar is no widget. The style has to be asked where the button is, with an option
    // that describes the bar as the window itself would.
    QStyleOptionTitleBar bar;
    bar.initFrom(window);
    bar.rect = QRect(0, 0, 200, 24);
    bar.titleBarFlags = window->windowFlags();
    bar.subControls = QStyle::SC_All;
    const QRect close =
        window->style()->subControlRect(QStyle::CC_TitleBar, &bar, QStyle::SC_TitleBarCloseButton, window);
    EXPECT_GT(textContrast(window->grab(close.adjusted(4, 4, -2, 0)).toImage()), 4.5);
}

TEST_P(ShippedSkinsTest, TheTitlesOfInactiveWindowsInAnAreaAreSharp)
{
    QMdiArea area;
    QMdiSubWindow* const window = area.addSubWindow(new QWidget);
    window->setWindowTitle("HHHH");
    area.resize(300, 200);
    area.show();
    area.setActiveSubWindow(nullptr);
    // The platform draws a shadow in this colour.
    QPalette own = window->palette();
    own.setColor(QPalette::Text, Qt::red);
    // A red shadow would change the picture, so equal pictures prove that the title has none.
    const QImage before = window->grab().toImage();
    window->setPalette(own);
    // The dark skin must give equal pictures; for 2018white the first condition already holds and
    // the pictures aren't compared. The conversion to std::string makes this a comparison of texts
    // instead of pointers.
    EXPECT_TRUE(GetParam() == std::string("2018white") || window->grab().toImage() == before);
}

TEST_P(ShippedSkinsTest, TheButtonForMenusWithoutRoomStandsOut)
{
    const QIcon icon = QApplication::style()->standardIcon(QStyle::SP_ToolBarHorizontalExtensionButton);
    const QImage image = icon.pixmap(16).toImage();
    double strongest = 1;
    for (int x = 0; x < image.width(); ++x) {
        const QColor ground = colorOf("CommonThemePalette", "canvas");
        // The icon is transparent around its shape, so its pixels are laid over the window's
        // colour before they are compared with it.
        strongest = qMax(strongest, contrast(over(image.pixelColor(x, image.height() / 2), ground), ground));
    }
    EXPECT_GT(strongest, 3);
}

// The first four characters, "2018", are cut off, which names the tests "white" and "white_dark".
INSTANTIATE_TEST_SUITE_P(, ShippedSkinsTest, ::testing::Values("2018white", "2018white_dark"),
                         [](const auto& info) { return std::string(info.param + 4); });

class SkinSwitchTest : public support::GuiTest
{};

TEST_F(SkinSwitchTest, ApplicationFollowsTheSkin)
{
    support::ShippedSkin skin;
    QProgressBar bar;
    // Polished under the light skin, so the bar has already taken its colours from there and must
    // get new ones with the switch.
    bar.ensurePolished();
    EXPECT_FALSE(KDrawHelper::isDarkSkin());
    const QColor light = QApplication::palette().color(QPalette::Window);
    // The application's palette is filled from the theme, not only those of single widgets.
    EXPECT_EQ(light, colorOf("CommonThemePalette", "canvas"));

    EXPECT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_TRUE(KDrawHelper::isDarkSkin());
    EXPECT_EQ(bar.palette().color(QPalette::Button), colorOf("CommonThemePalette", "accent-mark"));
    // Lightness goes from 0 to 255, so below 60 the window is clearly dark.
    EXPECT_LT(QApplication::palette().color(QPalette::Window).lightness(), 60);

    EXPECT_TRUE(skin.switchSkin("2018white", false));
    EXPECT_FALSE(KDrawHelper::isDarkSkin());
    // Going back must restore exactly the first colour, without a trace of the dark skin.
    EXPECT_EQ(QApplication::palette().color(QPalette::Window), light);
}

TEST_F(SkinSwitchTest, WidgetsCanAskForTheSkinWhenTheyGetItsColours)
{
    // Notes the name of the current skin whenever its palette changes, as a widget would that
    // picks its own pictures by the skin.
    struct Picture : public QWidget
    {
        explicit Picture(const NuvoSkin& skin)
            : skin(skin)
        {}
        void changeEvent(QEvent* event) override
        {
            if (event->type() == QEvent::PaletteChange)
                names.insert(skin.getSkinInfo().name);
        }
        const NuvoSkin& skin;
        QSet<QString> names;
    };
    support::ShippedSkin skin;
    Picture picture(skin);
    picture.show();
    // Removes the names that were noted before the switch, since showing the widget can change its
    // palette, too.
    picture.names.clear();
    EXPECT_TRUE(skin.switchSkin("2018white_dark", false));
    // The new name must be the only one. The old one would mean that widgets get new colours
    // before the skin has been exchanged, and an empty set that they aren't told at all.
    EXPECT_EQ(picture.names, QSet<QString>{"2018white_dark"});
}

TEST_F(SkinSwitchTest, AMarkedFieldStaysReadableIfAProgramHasLightText)
{
    support::ShippedSkin skin;
    ASSERT_TRUE(skin.switchSkin("2018white_dark", false));
    QLineEdit field("HHHH");
    // Text and background are both light, so they can't both be kept if the text is to be
    // readable.
    field.setStyleSheet("color: #e0e0e0; background: #ffdddd");
    field.show();
    EXPECT_GT(textContrast(field.grab(field.rect().adjusted(4, 4, -4, -4)).toImage()), 4.5);
}

TEST_F(SkinSwitchTest, AStyleSheetForOneClassChangesNoOther)
{
    // No dial is used here. But with any sheet Qt puts its own style sheet style in front of the
    // application's, and that must not disturb the other widgets.
    qApp->setStyleSheet("QDial { color: red }");
    support::ShippedSkin skin;
    QWidget window;
    QListWidget list(&window);
    list.addItem("Row");
    NuvoLabel title("Title", &window);
    title.ensurePolished();
    title.applyThemeClass("Title_Of_NuvoToolTip");
    NuvoLineEditor editor("Text", &window, true, NuvoThemeSupports::ST_Large);
    editor.setWarningStyle(true);
    editor.resize(200, 32);
    window.show();
    const int rowHeight = list.visualItemRect(list.item(0)).height();
    const QFont titleFont = title.font();

    EXPECT_TRUE(skin.switchSkin("2018white_dark", false));
    // After switching there and back the first skin is active again, so heights and fonts must be
    // those that were measured before.
    EXPECT_TRUE(skin.switchSkin("2018white", false));
    EXPECT_EQ(list.visualItemRect(list.item(0)).height(), rowHeight);
    EXPECT_EQ(title.font(), titleFont);
    // Column 150 is to the right of the short text and shows the ground of a field with a warning.
    EXPECT_EQ(editor.grab().toImage().pixelColor(150, 16), colorOf("NuvoLineEditor", "warningbackground"));
    QMenu* const menu = editor.innerEdit()->createStandardContextMenu();
    // The menu of the inner edit must have an opaque ground of its own, although the edit lies
    // inside another widget.
    EXPECT_EQ(qAlpha(menu->grab().toImage().pixel(8, 50)), 255);
}

TEST_F(SkinSwitchTest, ALabelKeepsTheProgramsColorsWhenItsFontChanges)
{
    const support::ShippedSkin skin;
    qApp->setStyleSheet("QDial { color: red }");
    NuvoLabel label("Text");
    label.show();
    label.setPalette(Qt::red);
    const QPalette palette = label.palette();
    // Changes only the font. The palette that the program set before must not be replaced by the
    // theme's while the label is updated.
    label.setBold(true);
    EXPECT_EQ(label.palette(), palette);
}

TEST_F(SkinSwitchTest, ALabelKeepsItsFontWhenItIsAddedToAWindowAlsoIfTheProgramHasAStyleSheet)
{
    const support::ShippedSkin skin;
    qApp->setStyleSheet("QDial { color: red }");
    NuvoLabel label("Text");
    // The theme's font is set while polishing. The program's font has to come after that, as in a
    // label that was already used.
    label.ensurePolished();
    QFont font = label.font();
    font.setPixelSize(30);
    label.setFont(font);
    QWidget window;
    // A new parent makes Qt work out the label's style again, which could bring back the theme's
    // font.
    label.setParent(&window);
    EXPECT_EQ(label.font().pixelSize(), 30);
    // The window is declared after the label and is destroyed first. It would delete its children,
    // and the label isn't on the heap.
    label.setParent(nullptr);
}

TEST_F(SkinSwitchTest, TheProgramsStyleSheetHasTheLastWordOnFontsWhileItApplies)
{
    support::ShippedSkin skin;
    QWidget window;
    QLabel plain("Text", &window);
    NuvoLabel toolkits("Text", &window);
    toolkits.applyThemeClass("NuvoLabel");
    window.show();
    // QFontInfo tells the size that is really used, whichever way the font was set.
    const auto expectSizes = [&](int plainSize, int size) {
        EXPECT_EQ(QFontInfo(plain.font()).pixelSize(), plainSize);
        EXPECT_EQ(QFontInfo(toolkits.font()).pixelSize(), size);
    };
    expectSizes(14, 14);
    // The second size proves that the labels follow when one sheet replaces another, and aren't
    // left with the first one's size.
    for (const int size : {30, 31}) {
        qApp->setStyleSheet(QString("QLabel { font-size: %1px }").arg(size));
        expectSizes(size, size);
        // A switch applies the theme's fonts again. The sheet's size must survive this in both
        // directions.
        EXPECT_TRUE(skin.switchSkin("2018white_dark", false));
        EXPECT_TRUE(skin.switchSkin("2018white", false));
        expectSizes(size, size);
    }
    // This sheet says nothing about labels, so the theme's 14 pixels must return.
    qApp->setStyleSheet("QDial { color: red }");
    expectSizes(14, 14);
}

struct ScreenScale : testing::WithParamInterface<const char*>
{
    ScreenScale() { qputenv("QT_FONT_DPI", GetParam()); }
};

// Base classes are constructed in the order in which they are listed, so the variable is set
// before GuiTest is constructed. In the other order it could come too late, as Qt reads it when it
// starts.
class ControlHeightsTest : public ScreenScale, public support::GuiTest
{};

// Tests the heights of controls in forms and on tool bars.
TEST_P(ControlHeightsTest, WhatHoldsOneLineOfTextIsEquallyHigh)
{
    const support::ShippedSkin skin;
    QWidget form;
    QToolBar toolBar;
    // The toolkit's controls get their size as an argument. The standard ones have no such
    // argument and must find out from their parent whether they are in a form or on a tool bar.
    const struct
    {
        QWidget* parent;
        NuvoThemeSupports::SizeType size;
        int textSize;
    } places[] = {{&form, NuvoThemeSupports::ST_Large, 14}, {&toolBar, NuvoThemeSupports::ST_Small, 12}};
    for (const auto& place : places) {
        // Polishes the parent first, so that its style is settled when the children ask for
        // theirs.
        place.parent->ensurePolished();
        const NuvoButton own("Text", place.parent, place.size);
        const QPushButton button("Text", place.parent);
        const QComboBox comboBox(place.parent);
        const QLineEdit lineEdit(place.parent);
        const QSpinBox spinBox(place.parent);
        NuvoLineEditor ownEdit("Text", place.parent, true, place.size);
        NuvoComboBox ownBox(place.parent, place.size);
        NuvoTagSelector tags(place.parent, place.size);
        for (QWidget* const widget : std::initializer_list<QWidget*>{&ownEdit, &ownBox, &tags}) {
            widget->ensurePolished();
            // The toolkit's button is the measure for all the others, so one height per place is
            // enough to compare.
            EXPECT_EQ(widget->sizeHint().height(), own.sizeHint().height())
                << widget->metaObject()->className() << ' ' << place.textSize;
        }
        for (const QWidget* widget :
             std::initializer_list<const QWidget*>{&button, &comboBox, &lineEdit, &spinBox}) {
            EXPECT_EQ(widget->sizeHint().height(), own.sizeHint().height())
                << widget->metaObject()->className() << ' ' << place.textSize;
            EXPECT_EQ(QFontInfo(widget->font()).pixelSize(), scaled(place.textSize));
        }
    }
}

// With a style sheet, Qt calculates the sizes of such fields itself.
TEST_P(ControlHeightsTest, NumbersAndDatesHaveRoomAlsoIfTheProgramHasAStyleSheet)
{
    const support::ShippedSkin skin;
    qApp->setStyleSheet("QDial { color: red }");
    // The height of a line edit is the measure for the fields below.
    const QLineEdit lineEdit;
    QSpinBox number;
    number.setValue(88);
    QSpinBox withoutArrows;
    withoutArrows.setValue(88);
    withoutArrows.setButtonSymbols(QSpinBox::NoButtons);
    QDateTimeEdit date(QDateTime({2028, 12, 28}, {20, 28}));
    QDateEdit withCalendar({2028, 12, 28});
    withCalendar.setCalendarPopup(true);
    int index = 0;
    for (QAbstractSpinBox* const field :
         std::initializer_list<QAbstractSpinBox*>{&number, &withoutArrows, &date, &withCalendar}) {
        field->resize(field->sizeHint());
        field->show();
        EXPECT_EQ(field->height(), lineEdit.sizeHint().height()) << index;
        const auto* const editor = field->findChild<QLineEdit*>();
        const int margins = 4; // of a QLineEdit
        // The inner editor must be wider than its text, or the last digit would be cut off. The
        // margins are added because the editor doesn't use its whole width for the text.
        EXPECT_GT(editor->width(), editor->fontMetrics().horizontalAdvance(editor->text()) + margins)
            << index;
        ++index;
    }

    QSpinBox own;
    own.setStyleSheet("height: 50px; border: 1px solid");
    // The program's height of 50 counts for the contents, and the border adds one pixel above and
    // one below: 50 + 2 = 52.
    EXPECT_EQ(own.sizeHint().height(), 52);
}

// Font resolutions in dots per inch. Relative to 96 they are scales of 1, 1.25, 1.5 and 1.75.
INSTANTIATE_TEST_SUITE_P(Scales, ControlHeightsTest, testing::Values("96", "120", "144", "168"));

TEST_F(SkinSwitchTest, ATextEditorHasAFieldsOutlineUnlessItIsReadOnly)
{
    const support::ShippedSkin skin;
    QPlainTextEdit editor;
    // Returns the pixel in the middle of the top edge, away from the corners, which may be round.
    const auto outline = [&editor] { return editor.grab().toImage().pixelColor(editor.width() / 2, 0); };
    EXPECT_EQ(outline(), colorOf("QLineEdit", "border"));
    editor.setReadOnly(true);
    // A read-only editor can't be filled in, so it gets the quieter outline of a plain frame.
    EXPECT_EQ(outline(), colorOf("Border_Of_QFrame", "border"));
}

TEST_F(SkinSwitchTest, TextBesideAProgressBarStaysReadableInWindowsBehindOthers)
{
    const support::ShippedSkin skin;
    const QProgressBar bar;
    // The colours from the theme are set while polishing, so the palette can't be read before.
    bar.ensurePolished();
    // Inactive windows need the same contrast as the active one. Disabled text may be weaker and
    // has the limit that is used for disabled text in the table of shapes.
    for (const auto& [group, ratio] : {std::pair(QPalette::Active, 4.5), std::pair(QPalette::Inactive, 4.5),
                                       std::pair(QPalette::Disabled, 2.7)}) {
        for (const char* ground : {"canvas", "surface"})
            EXPECT_GE(
                contrast(bar.palette().color(group, QPalette::Text), colorOf("CommonThemePalette", ground)),
                ratio);
    }
}

// Returns the number of free columns between the box and the text.
int roomBesideBox(QAbstractButton& choice)
{
    choice.setText("H");
    choice.resize(choice.sizeHint());
    const QImage image = choice.grab().toImage();
    // A column is free if all of its pixels have the colour of the top left one. That corner must
    // therefore belong to the background.
    const auto isFree = [&image](int x) {
        for (int y = 0; y < image.height(); ++y) {
            if (image.pixel(x, y) != image.pixel(0, 0))
                return false;
        }
        return true;
    };
    // Goes right in three steps: over the margin, over the box, and over the gap, whose columns
    // are counted. Without a text the third step would run to the right edge, which is why an H is
    // set first.
    int x = 0;
    while (x < image.width() && isFree(x))
        ++x;
    while (x < image.width() && !isFree(x))
        ++x;
    const int begin = x;
    while (x < image.width() && isFree(x))
        ++x;
    return x - begin;
}

TEST_F(SkinSwitchTest, OwnAndStandardBoxesHaveTheSameDistanceToTheirText)
{
    const support::ShippedSkin skin;
    QCheckBox standardBox;
    QRadioButton standardButton;
    NuvoCheckBox ownBox;
    NuvoRadioButton ownButton;
    const int room = roomBesideBox(standardBox);
    EXPECT_GE(room, 6);
    // Boxes are compared with boxes and round buttons with round ones, because the two standard
    // kinds may differ from each other.
    EXPECT_EQ(roomBesideBox(ownBox), room);
    EXPECT_EQ(roomBesideBox(ownButton), roomBesideBox(standardButton));
}

TEST_F(SkinSwitchTest, ANumberFieldCoversTheNumberOfItsCell)
{
    const support::ShippedSkin skin;
    const auto pictureWith = [](int stored) {
        QTableWidget table(1, 1);
        auto* const cell = new QTableWidgetItem;
        // An integer in this role makes the default delegate create a spin box as the editor.
        cell->setData(Qt::EditRole, stored);
        table.setItem(0, 0, cell);
        table.openPersistentEditor(cell);
        // Changes the editor but not the cell, which still draws its stored number below. The
        // pictures can only be equal if the editor covers that number completely. The 7 lies
        // inside a spin box's default range of 0 to 99.
        table.findChild<QSpinBox*>()->setValue(7);
        return table.grab().toImage();
    };
    EXPECT_EQ(pictureWith(1888888888), pictureWith(1));
}

TEST_F(SkinSwitchTest, BoxesAreInLineWithTheFieldAboveThem)
{
    const support::ShippedSkin skin;
    QWidget form;
    QVBoxLayout column(&form);
    const std::vector<QWidget*> rows = {new QLineEdit, new QCheckBox, new QRadioButton, new NuvoCheckBox,
                                        new NuvoRadioButton};
    for (QWidget* const row : rows) {
        // The classes share no base class with a setText, but each has a property of this name.
        row->setProperty("text", "Text");
        // The layout gives the widgets to the form, which deletes them.
        column.addWidget(row);
    }
    const QImage image = form.grab().toImage();
    for (const QWidget* const row : rows) {
        const int middle = row->geometry().center().y();
        int x = 0;
        // Goes right at half the height of the row until something is drawn. That has to be at the
        // left edge of the field in the first row.
        while (x < image.width() && image.pixel(x, middle) == image.pixel(0, 0))
            ++x;
        EXPECT_EQ(x, rows.front()->x()) << row->metaObject()->className();
    }
}

TEST_F(SkinSwitchTest, AListOfQtsOwnShowsAllRowsInARoundFrame)
{
    const support::ShippedSkin skin;
    // Qt builds the popup of an editable box differently, so both kinds have to be checked.
    for (const bool isEditable : {false, true}) {
        QComboBox box;
        box.addItems({"One", "Two", "Three hundred"});
        box.setEditable(isEditable);
        box.show();
        box.showPopup();
        const QAbstractItemView* const view = box.view();
        const QRect last = view->visualRect(view->model()->index(2, 0));
        // The last row ends inside the viewport, so no row is hidden and nothing needs scrolling.
        EXPECT_LT(last.bottom(), view->viewport()->height());
        // A transparent corner shows that the popup's window is cut round.
        EXPECT_EQ(qAlpha(view->window()->grab().toImage().pixel(0, 0)), 0);

        // The longest text isn't elided, so it looks the same in a wider list.
        const QRect longest = view->visualRect(view->model()->index(2, 0)).adjusted(0, 0, -8, 0);
        const QImage shown = view->viewport()->grab(longest).toImage();
        view->window()->resize(view->window()->size() + QSize(100, 0));
        EXPECT_EQ(view->viewport()->grab(longest).toImage(), shown);
    }
}

TEST_F(SkinSwitchTest, MenusHaveARoundFrameUntilTheyAreTornOff)
{
    const support::ShippedSkin skin;
    QMenu menu; // without a parent, and empty until it opens
    // Many programs fill a menu only when it opens. It is then still empty when the style sees it
    // first, and must get the round frame nevertheless.
    QObject::connect(&menu, &QMenu::aboutToShow, &menu, [&menu] {
        if (menu.isEmpty())
            menu.addAction("Item");
    });
    menu.popup(QPoint());
    EXPECT_EQ(qAlpha(menu.grab().toImage().pixel(0, 0)), 0);

    menu.setTearOffEnabled(true);
    menu.showTearOffMenu();
    // A menu that is torn off is a separate window of a class that is private to Qt. It is
    // therefore searched for by its class name among the windows.
    const QWidgetList windows = QApplication::topLevelWidgets();
    const auto tornOff = std::find_if(windows.begin(), windows.end(),
                                      [](const QWidget* window) { return window->inherits("QTornOffMenu"); });
    ASSERT_NE(tornOff, windows.end());
    // The torn-off menu has a normal window frame, so its corner must be filled and not
    // transparent.
    EXPECT_EQ(qAlpha((*tornOff)->grab().toImage().pixel(0, 0)), 255);
    menu.hideTearOffMenu();
}

TEST_F(SkinSwitchTest, AShortcutInAMenuIsInLineWithItsItem)
{
    const support::ShippedSkin skin;
    QMenu menu;
    // The text after the tab is drawn as the shortcut at the right. With the same letter on both
    // sides, the heights can be compared directly.
    QAction* const item = menu.addAction("H\tH");
    menu.show();
    QImage image(menu.actionGeometry(item).size(), QImage::Format_RGB32);
    image.fill(Qt::white);
    // Draws only the item's part of the menu, and without a background, so the white that was
    // filled in before stays behind the letters.
    menu.render(&image, QPoint(), menu.actionGeometry(item), QWidget::RenderFlags());
    // Returns the first row from the top with a dark pixel between two columns, or -1 if there is
    // none.
    const auto firstRow = [&image](int from, int to) {
        for (int y = 0; y < image.height(); ++y) {
            for (int x = from; x < to; ++x) {
                if (image.pixelColor(x, y).lightness() < 140)
                    return y;
            }
        }
        return -1;
    };
    const int middle = image.width() / 2;
    // Rules out -1. If neither half had any text, the comparison below would hold without a
    // meaning.
    EXPECT_GT(firstRow(0, middle), 0);
    EXPECT_EQ(firstRow(0, middle), firstRow(middle, image.width()));
}

// Both get the style sheet of their widget.
TEST_F(SkinSwitchTest, TheMenuAndToolTipOfATransparentFieldHaveABackground)
{
    const support::ShippedSkin skin;
    QLineEdit field;
    field.setStyleSheet("background: transparent; border: none");
    field.show();
    field.createStandardContextMenu()->popup(QPoint());
    QToolTip::showText(QPoint(50, 50), "Text", &field);
    int count = 0;
    for (QWidget* const window : QApplication::topLevelWidgets()) {
        // Other windows can still be there from Qt, so only visible menus and tool tips are
        // checked. The tool tip's class is private and is known by its name.
        if (!window->isVisible() || !(window->inherits("QMenu") || window->inherits("QTipLabel")))
            continue;
        ++count;
        // Looks just below the top edge, in the middle, away from round corners. Had the field's
        // transparent background reached the window, the alpha would be less than 255.
        EXPECT_EQ(qAlpha(window->grab().toImage().pixel(window->width() / 2, 2)), 255)
            << window->metaObject()->className();
    }
    // Both windows must have been found, or the check above was skipped for one of them.
    EXPECT_EQ(count, 2);
    QToolTip::hideText();
}

TEST_F(SkinSwitchTest, ACalendarsBarFollowsTheSkinAlsoIfTheProgramHasAStyleSheet)
{
    support::ShippedSkin skin;
    for (const char* const sheet : {"", "QTabBar { color: red }"}) {
        qApp->setStyleSheet(sheet);
        QWidget other;
        QCalendarWidget calendar;
        other.show();
        calendar.show();
        // The skin is light at first, so going to the dark one first makes both calls real
        // switches. The second sheet begins with the light skin again.
        for (const char* const name : {"2018white_dark", "2018white"}) {
            EXPECT_TRUE(skin.switchSkin(name, false));
            const auto* const bar = calendar.findChild<QWidget*>("qt_calendar_navigationbar");
            const auto* const month = calendar.findChild<QWidget*>("qt_calendar_monthbutton");
            // The group is named explicitly, since it doesn't depend then on which window is
            // active.
            const QColor ground = bar->palette().color(QPalette::Active, QPalette::Highlight);
            const QColor text = month->palette().color(QPalette::Active, QPalette::HighlightedText);
            EXPECT_EQ(ground, QApplication::palette().color(QPalette::Active, QPalette::Highlight))
                << sheet << name;
            EXPECT_GT(contrast(text, ground), 4.5) << sheet << name;
            const auto* const button = calendar.findChild<QWidget*>("qt_calendar_prevmonth");
            // With the other window active the calendar is drawn as an inactive one, and after
            // that as the active one. The arrow must be visible on the pale and on the strong bar.
            for (QWidget* const window : std::initializer_list<QWidget*>{&other, &calendar}) {
                QApplication::setActiveWindow(window); // the bar of an inactive one is pale
                const QRect place(button->mapTo(&calendar, QPoint()), button->size());
                const QImage arrow = calendar.grab(place).toImage();
                double strongest = 1;
                // Compares the middle line of the button with its corner, which shows the bar's
                // colour.
                for (int x = 0; x < arrow.width(); ++x)
                    strongest = qMax(
                        strongest, contrast(arrow.pixelColor(x, arrow.height() / 2), arrow.pixelColor(0, 0)));
                EXPECT_GT(strongest, 3) << sheet << name << calendar.isActiveWindow();
            }
        }
    }
}

TEST_F(SkinSwitchTest, AnOpenMessageBoxKeepsItsFocus)
{
    support::ShippedSkin skin;
    QMessageBox box(QMessageBox::Question, "Save", "Save the changes?", QMessageBox::Yes | QMessageBox::No);
    box.show();
    QApplication::setActiveWindow(&box);
    // The focus is put on a button explicitly, so it would be noticed if the switch moved it
    // elsewhere.
    box.button(QMessageBox::No)->setFocus();
    EXPECT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_EQ(QApplication::focusWidget(), box.button(QMessageBox::No));
}

// The tool tip's shadow is a window, too.
TEST_F(SkinSwitchTest, AToolTipLeavesTheWindowBelowActive)
{
    const support::ShippedSkin skin;
    QWidget window;
    window.show();
    QApplication::setActiveWindow(&window);
    // Lets Qt deliver the events of the activation before the tool tip appears; the second call
    // does so for those of the tool tip.
    QEventLoop().processEvents();
    QToolTip::showText(QPoint(50, 50), "Text", &window);
    QEventLoop().processEvents();
    EXPECT_TRUE(QToolTip::isVisible());
    EXPECT_EQ(QApplication::activeWindow(), &window);
    QToolTip::hideText();
}

struct ChineseDesktop
{
    ChineseDesktop() { qputenv("LANG", "zh_CN.UTF-8"); }
};

// ChineseDesktop comes first, so the language is set before GuiTest is constructed and before the
// default font is chosen.
class ChineseDesktopTest : public ChineseDesktop, public support::GuiTest
{};

TEST_F(ChineseDesktopTest, ShortenedTextsHaveAnEllipsis)
{
    const QFontMetrics metrics(NuvoSkin::getDefaultFont());
    const QString text = "A text that is too long";
    // Half the width forces the text to be shortened. Qt uses the character U+2026 only if the
    // font has it, and otherwise writes three dots, so the ending tells whether the default font
    // contains it.
    EXPECT_TRUE(metrics.elidedText(text, Qt::ElideRight, metrics.horizontalAdvance(text) / 2)
                    .endsWith(QChar(0x2026)));
}

struct FractionalScale
{
    FractionalScale() { qputenv("QT_SCALE_FACTOR", "1.5"); }
};

// The scale factor is read when the application starts, so its struct has to be the first base
// class.
class FractionalScaleTest : public FractionalScale, public support::GuiTest
{};

TEST_F(FractionalScaleTest, AViewHasAFrameOnAllSidesWhereverItStands)
{
    const support::ShippedSkin skin;
    QWidget window;
    window.resize(100, 100);
    QListView view(&window);
    // Covers even and odd positions and sizes. An edge at 10 falls on pixel 15, but one at 11
    // falls on 16.5, between two pixels, where a line could be lost or drawn twice.
    for (const QRect& place :
         {QRect(10, 10, 60, 60), QRect(11, 11, 60, 60), QRect(10, 10, 61, 61), QRect(11, 11, 61, 61)}) {
        view.setGeometry(place);
        const QImage image = window.grab().toImage();
        // The view's rectangle in pixels of the image. As right() is the last column inside, 1 is
        // added before scaling and taken off afterwards. For a left edge of 11 and a width of 60,
        // this gives 17 to 106.
        const QRect shown(
            QPoint(qRound(place.left() * 1.5), qRound(place.top() * 1.5)),
            QPoint(qRound((place.right() + 1) * 1.5) - 1, qRound((place.bottom() + 1) * 1.5) - 1));
        const QColor line = image.pixelColor(shown.topLeft());
        // The pixel outside the corner differs, so the line begins exactly here and not further
        // out.
        EXPECT_NE(line, image.pixelColor(shown.topLeft() - QPoint(1, 1)));
        EXPECT_EQ(image.pixelColor(shown.right(), shown.center().y()), line)
            << place.x() << ' ' << place.width();
        EXPECT_EQ(image.pixelColor(shown.center().x(), shown.bottom()), line)
            << place.x() << ' ' << place.width();
        // The middle must differ from the line, or a view filled with one colour would pass.
        EXPECT_NE(image.pixelColor(shown.center()), line);
    }
}

TEST_F(FractionalScaleTest, ADialogsOutlineIsSharp)
{
    const support::ShippedSkin skin;
    NuvoDialog dialog;
    dialog.resize(200, 200);
    const QImage image = dialog.grab().toImage();
    const int middle = image.height() / 2;
    int x = 0;
    // Goes right from the edge until the colour of the dialog's middle is reached. The pixel
    // before that is the innermost one of the outline. A line between two pixels would be mixed
    // with its surroundings and miss the exact colour.
    while (image.pixel(x, middle) != image.pixel(image.rect().center()))
        ++x;
    EXPECT_EQ(image.pixelColor(x - 1, middle), colorOf("NuvoDialog", "border"));
}

} // namespace
