/*
 * Checks that the style options keep their type and version when copied or assigned, since a style
 * receives a plain QStyleOption pointer and relies on both to cast it back. One template runs the
 * same checks for the option types listed in the first test. The other tests cover the comparison
 * of combo box rows and the reset of a shadow's cached picture.
 */
#include "ui/draw/style/INuvoStyleOptionDrawer.h"
#include "ui/draw/style/KStyleOptionLiteCheckBox.h"
#include "ui/draw/style/KStyleOptionLiteComboBox.h"
#include "ui/draw/style/KStyleOptionLiteComboBoxItem.h"
#include "ui/draw/style/KStyleOptionLiteEditor.h"
#include "ui/draw/style/KStyleOptionLiteProgress.h"
#include "ui/draw/style/KStyleOptionLiteSeprarator.h"
#include "ui/draw/style/KStyleOptionLiteSlider.h"
#include "ui/draw/style/KStyleOptionLiteSpinBox.h"
#include "ui/draw/style/KStyleOptionLiteSwitch.h"
#include "ui/draw/style/KStyleOptionScrollWidgetArrow.h"
#include "ui/draw/style/NuvoStyleOptionShadowBorder.h"
#include "ui/draw/style/NuvoStyleOptionShadowLine.h"

#include "support/GuiTest.h"

namespace {

// Goes through construction from a version, assignment and copying, and looks at the results
// through the base class, as a style does. A lost type or version would make qstyleoption_cast
// return null and the widget would not be drawn as meant.
template<typename Option>
void expectCopiesToKeepTypeAndVersion(int type)
{
    // Adds the type to failure messages, as the same lines run for many options.
    SCOPED_TRACE(type);
    const Option copy = Option(Option::Version);
    Option assigned;
    assigned = copy;
    // The casts give both entries one pointer type, which a braced list in a loop needs; one
    // option is const and the other is not.
    for (const QStyleOption* option :
         {static_cast<const QStyleOption*>(&copy), static_cast<const QStyleOption*>(&assigned)}) {
        EXPECT_EQ(option->type, type);
        EXPECT_EQ(option->version, int(Option::Version));
        EXPECT_EQ(qstyleoption_cast<const Option*>(option), option);
    }
    const Option second = copy;
    EXPECT_EQ(second.type, type);

    // The type is right, but the cast also refuses a version below the one the class declares.
    const Option outdated(0);
    EXPECT_EQ(qstyleoption_cast<const Option*>(&outdated), nullptr);
}

} // namespace

// Options hold fonts, palettes and icons, which need an application.
class KStyleOptionTest : public support::GuiTest
{};

TEST_F(KStyleOptionTest, CopiesKeepTypeAndVersion)
{
    // Qt leaves type numbers from 0xF00 upwards to applications. These numbers must stay distinct
    // unless one class extends another.
    expectCopiesToKeepTypeAndVersion<NuvoStyleOptionShadowBorder>(0xF02);
    expectCopiesToKeepTypeAndVersion<NuvoStyleOptionShadowLine>(0xF03);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteWidget>(0xF04);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteButton>(0xF05);
    // Shares its number with the button, so the type alone does not tell the two apart.
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteCheckBox>(0xF05);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteEditor>(0xF06);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteSpinBox>(0xF07);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteComboBox>(0xF08);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteProgress>(0xF0A);
    expectCopiesToKeepTypeAndVersion<KStyleOptionScrollWidgetArrow>(0xF0B);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteSeprarator>(0xF0C);
    // The last three carry Qt's own types, so code that expects the standard slider, button or
    // item option accepts them.
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteSlider>(QStyleOption::SO_Slider);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteSwitch>(QStyleOption::SO_Button);
    expectCopiesToKeepTypeAndVersion<KStyleOptionLiteComboBoxItem>(QStyleOption::SO_ViewItem);
}

TEST_F(KStyleOptionTest, ComboBoxRowsCompareByWhatTheyHold)
{
    KStyleOptionLiteComboBoxItem::Data a;
    KStyleOptionLiteComboBoxItem::Data b;
    // Both texts are built at run time and do not share their data, so equality must come from the
    // contents.
    a.text = QString("row %1").arg(1);
    b.text = QString("row %1").arg(1);
    a.userData = b.userData = QStringList{"x"};
    EXPECT_TRUE(a == b);
    b.checked = true;
    EXPECT_TRUE(a != b);
}

TEST_F(KStyleOptionTest, ClearingAShadowForgetsItsPicture)
{
    NuvoStyleOptionShadowBorder option;
    option.cache = QPixmap(4, 4);
    // Set along with the picture to show that clearing resets the flag as well.
    option.cacheBypass = true;
    option.clearCache();
    EXPECT_TRUE(option.cache.isNull());
    EXPECT_FALSE(option.cacheBypass);
}
