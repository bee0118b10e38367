/*
 * Checks the margins, pixel metrics and sizes that NuvoStyle answers for its own metrics. Expected
 * values stand in tables, and each row is asked with an ordinary option and again with State_Small
 * set; separate checks pass an option of another kind or none. The last test attaches a shadow
 * effect to a widget and watches how menu margin and menu size react.
 */
#include "ui/draw/style/NuvoStyle.h"

#include "support/GuiTest.h"
#include "ui/draw/style/KStyleOptionLiteButton.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/KStyleOptionLiteSpinBox.h"

#include <QGraphicsDropShadowEffect>
#include <QWidget>

namespace {

class NuvoStyleMetricsTest : public support::GuiTest
{
protected:
    // Takes the option by value under its concrete type. The caller's option stays without the
    // flag, and a derived option keeps its extra fields, which a QStyleOption parameter would
    // slice off.
    template<typename Option>
    static Option small(Option option)
    {
        option.state |= QStyle::State_Small;
        return option;
    }
    static KStyleOptionLiteButton button(const QString& text, Qt::ArrowType arrow = Qt::NoArrow,
                                         bool split = false, int iconPosition = 0)
    {
        KStyleOptionLiteButton option;
        option.text = text;
        option.arrowType = arrow;
        option.splitButton = split;
        option.iconPosition = iconPosition;
        return option;
    }

    const NuvoStyle style;
};

TEST_F(NuvoStyleMetricsTest, ButtonMarginsFollowWhatTheButtonShows)
{
    // Margins read left, top, right, bottom. Text alone gets 16, 5, 16, 5; an arrow narrows the
    // right margin to 12, and splitting the button as well narrows it to 5. Splitting changes
    // nothing without an arrow, and with iconPosition 2 the small state makes no difference.
    const struct
    {
        KStyleOptionLiteButton option;
        QMargins usual, small;
    } cases[] = {
        {button("OK"), {16, 5, 16, 5}, {6, 2, 6, 2}},
        {button("OK", Qt::DownArrow), {16, 5, 12, 5}, {6, 2, 4, 2}},
        {button(""), {8, 8, 8, 8}, {4, 4, 4, 4}},
        {button("", Qt::DownArrow), {10, 8, 8, 8}, {6, 4, 4, 4}},
        {button("OK", Qt::DownArrow, true), {16, 5, 5, 5}, {6, 2, 3, 2}},
        {button("", Qt::DownArrow, true), {10, 8, 5, 8}, {6, 4, 3, 4}},
        {button("OK", Qt::NoArrow, true), {16, 5, 16, 5}, {6, 2, 6, 2}},
        {button("OK", Qt::NoArrow, false, 2), {4, 10, 4, 4}, {4, 10, 4, 4}},
        {button("OK", Qt::DownArrow, true, 2), {4, 5, 4, 1}, {4, 5, 4, 1}},
    };
    for (const auto& entry : cases) {
        const auto smallOption = small(entry.option);
        // The subtraction yields the row's index because entry is a reference into cases; a copy
        // would not lie in that array.
        const int row = int(&entry - cases);
        EXPECT_EQ(style.marginsMetric(NuvoStyle::DefaultButton, &entry.option), entry.usual) << row;
        EXPECT_EQ(style.marginsMetric(NuvoStyle::DefaultButton, &smallOption), entry.small) << row;
    }
    const QStyleOption other;
    EXPECT_EQ(style.marginsMetric(NuvoStyle::DefaultButton, &other), QMargins(4, 4, 4, 4));
}

TEST_F(NuvoStyleMetricsTest, SizesAreAnsweredForTheirOwnKindOfOption)
{
    const KStyleOptionLiteButton text = button("OK");
    const KStyleOptionLiteComboBox comboBox;
    const KStyleOptionLiteEditor editor;
    const KStyleOptionLiteSpinBox spinBox;
    const QStyleOption other;
    // The third number is the answer when no option is passed at all. It is chosen per metric: -1
    // for the button's font size, 5 for its radius, 0 for the editor's radius.
    const struct
    {
        QStyle::PixelMetric metric;
        const QStyleOption* option;
        int usual, small, otherwise;
    } cases[] = {
        {NuvoStyle::PM_TextButtonMinWidth, &text, 72, 52, 0},
        {NuvoStyle::PM_DefaultButtonFontPixelSize, &text, 14, 12, -1},
        {NuvoStyle::PM_DefaultButtonBorderRadius, &text, 6, 4, 5},
        {NuvoStyle::PM_DefaultButtonSpacing, &text, 6, 4, 2},
        {NuvoStyle::PM_EditorBorderRadius, &editor, 6, 4, 0},
        {NuvoStyle::PM_SpinEditorInnerEditHeight, &spinBox, 24, 22, 0},
        {NuvoStyle::PM_ComboBoxSpacing, &comboBox, 8, 6, 0},
        {NuvoStyle::PM_TreeItemSpacing, &other, 4, 2, 4},
        {NuvoStyle::PM_FocusBorderWidth, &other, 2, 2, 2},
    };
    for (const auto& entry : cases) {
        const quint32 metric = quint32(entry.metric) - quint32(QStyle::PM_CustomBase);
        EXPECT_EQ(style.pixelMetric(entry.metric, entry.option), entry.usual) << metric;
        auto* option = const_cast<QStyleOption*>(entry.option);
        option->state |= QStyle::State_Small;
        EXPECT_EQ(style.pixelMetric(entry.metric, entry.option), entry.small) << metric;
        option->state &= ~QStyle::State_Small;
        EXPECT_EQ(style.pixelMetric(entry.metric), entry.otherwise) << metric;
    }

    EXPECT_EQ(style.marginsMetric(NuvoStyle::DefaultComboBox, &comboBox), QMargins(12, 6, 0, 6));
    EXPECT_EQ(style.marginsMetric(NuvoStyle::DefaultComboBox, &editor), QMargins());
    EXPECT_EQ(style.marginsMetric(NuvoStyle::MenuItem), QMargins(8, 8, 8, 8));
    EXPECT_EQ(style.marginsMetric(NuvoStyle::KMargnsMetric(0)), QMargins());
    EXPECT_EQ(style.sizeMetric(NuvoStyle::LineEditorClearButtonSize, &editor), QSize(24, 24));
    // QSize() is -1 by -1, Qt's invalid size, and so differs from the 0 by 0 expected for the
    // metric value 0.
    EXPECT_EQ(style.sizeMetric(NuvoStyle::LineEditorClearButtonSize, &text), QSize());
    EXPECT_EQ(style.sizeMetric(NuvoStyle::KSizeMetric(0)), QSize(0, 0));
    for (const auto& [layout, buttonSize] : {std::pair(0, QSize(24, 24)), std::pair(1, QSize(20, 15))}) {
        KStyleOptionLiteSpinBox option;
        option.symbolButtonPos = layout;
        EXPECT_EQ(style.sizeMetric(NuvoStyle::SpinEditorSymbolBtnSize, &option), buttonSize) << layout;
    }
}

TEST_F(NuvoStyleMetricsTest, AMenuLeavesRoomForItsShadowEffect)
{
    QWidget menu;
    menu.resize(100, 100);
    EXPECT_EQ(style.pixelMetric(QStyle::PM_MenuHMargin, nullptr, &menu), 0);
    EXPECT_EQ(style.sizeFromContents(QStyle::CT_Menu, nullptr, {50, 50}, &menu), QSize(50, 50));

    // setGraphicsEffect hands ownership to the menu, so nothing deletes the effect here, and the
    // pointer stays usable for switching it off later.
    auto* shadow = new QGraphicsDropShadowEffect;
    shadow->setBlurRadius(10);
    shadow->setOffset(0, 4);
    menu.setGraphicsEffect(shadow);
    EXPECT_GT(style.pixelMetric(QStyle::PM_MenuHMargin, nullptr, &menu), 0);
    const QSize size = style.sizeFromContents(QStyle::CT_Menu, nullptr, {50, 50}, &menu);
    // The height grows by 8, twice the vertical offset of 4, while the width stays at 50 despite
    // the blur radius.
    EXPECT_EQ(size, QSize(50, 50 + 8));
    shadow->setEnabled(false);
    EXPECT_EQ(style.pixelMetric(QStyle::PM_MenuHMargin, nullptr, &menu), 0);
}

} // namespace
