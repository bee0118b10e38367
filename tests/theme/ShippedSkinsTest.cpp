#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/draw/KDrawHelperTheme.h"

#include <QProgressBar>
#include <QRegularExpression>

#include <cmath>

namespace {

struct ShippedSkinsTest : public support::GuiTest, public ::testing::WithParamInterface<const char*>
{
    support::ShippedSkin skin{GetParam()};
};

QColor colorOf(const QString& themeClass, const QString& property)
{
    return KDrawHelper::getColorFromTheme(themeClass, property, QColor());
}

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

double contrast(const QColor& left, const QColor& right)
{
    const double first = luminance(left) + 0.05;
    const double second = luminance(right) + 0.05;
    return qMax(first, second) / qMin(first, second);
}

// What a person sees on average between two colours, as the distance in redness, greenness and blueness.
double distance(const QColor& left, const QColor& right)
{
    return std::hypot(left.red() - right.red(), left.green() - right.green(), left.blue() - right.blue());
}

// The colour of a state, or of the plain one where the theme gives the state none.
QColor stateColor(const QString& themeClass, const QString& property, const QString& state)
{
    const QColor color = colorOf(themeClass, property + state);
    return color.isValid() ? color : colorOf(themeClass, property);
}

const char* const kEnabledStates[] = {"", "-hover", "-down", "-selected", "-focus"};

TEST_P(ShippedSkinsTest, TextIsReadableInEveryEnabledState)
{
    // Where a widget has no background of its own, its text lies on one of these.
    const QColor grounds[] = {colorOf("CommonThemePalette", "canvas"),
                              colorOf("CommonThemePalette", "surface"),
                              colorOf("CommonThemePalette", "raised")};
    const struct
    {
        const char* themeClass;
        const char* text;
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
        {"MainTitle_Of_NuvoContentDlg", "text", nullptr},
        {"QApplication", "windowText", "window"},
        {"QApplication", "text", "base"},
        {"QApplication", "text", "alternateBase"},
        {"QApplication", "placeholderText", "base"},
        {"QApplication", "buttonText", "button"},
        {"QApplication", "highlightedText", "highlight"},
        {"QApplication", "toolTipText", "toolTipBase"},
        {"QApplication", "link", "base"},
        {"QApplication", "link", "window"},
    };
    for (const auto& c : cases) {
        for (const char* state : kEnabledStates) {
            const QColor text = stateColor(c.themeClass, c.text, state);
            ASSERT_TRUE(text.isValid()) << c.themeClass << ' ' << c.text;
            const QColor background = c.background ? stateColor(c.themeClass, c.background, state) : QColor();
            for (const QColor& ground : grounds) {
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
        QStringList states;
    } cases[] = {
        {"NuvoButton", "background", {"", "-hover", "-down", "-selected"}},
        {"NuvoButton", "default-background", {"", "-hover", "-down", "-disable"}},
        {"NuvoButton", "selected-background", {"", "-hover", "-disable"}},
        {"NuvoButton", "border", {"", "-hover", "-selected", "-disable"}},
        {"NuvoButton", "text", {"", "-selected", "-disable"}},
        {"NuvoButton_Text_Major", "background", {"", "-hover", "-down", "-disable"}},
        {"NuvoCloseButton", "background", {"", "-hover", "-down"}},
        {"NuvoMenuItem", "background", {"", "-hover", "-down", "-selected"}},
        {"NuvoLightScrollBar", "content", {"", "-hover", "-down"}},
        {"NuvoLightScrollBar", "slider-background", {"", "-hover", "-down"}},
        {"NuvoTreeWidgetItemDelegate", "branch-background", {"", "-hover", "-down"}},
    };
    constexpr double noticeable = 18;
    const QColor surface = colorOf("CommonThemePalette", "surface");
    for (const auto& c : cases) {
        for (int left = 0; left < c.states.size(); ++left) {
            for (int right = left + 1; right < c.states.size(); ++right) {
                const QColor first = over(colorOf(c.themeClass, c.property + c.states[left]), surface);
                const QColor second = over(colorOf(c.themeClass, c.property + c.states[right]), surface);
                EXPECT_GE(distance(first, second), noticeable)
                    << c.themeClass << ' ' << c.property << c.states[left].toStdString() << " and "
                    << c.states[right].toStdString();
            }
        }
    }
}

TEST_P(ShippedSkinsTest, TheFocusRingStandsOutFromWhatItSurrounds)
{
    const QColor ring = colorOf("CommonThemePalette", "zq-color-public-hover");
    for (const char* ground : {"canvas", "surface", "raised", "fill"})
        EXPECT_GE(contrast(ring, colorOf("CommonThemePalette", ground)), 3.0) << ground;
}

TEST_P(ShippedSkinsTest, EveryReferenceNamesAColourThatExists)
{
    const QDir folder(krt::dirs::resources("skins/2018white"));
    static const QRegularExpression reference("\"(\\w+)::([\\w-]+)\"");
    int references = 0;
    for (const QString& name : folder.entryList({"*.kuip"})) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        auto match = reference.globalMatch(QString::fromUtf8(file.readAll()));
        for (; match.hasNext(); ++references) {
            const QRegularExpressionMatch found = match.next();
            EXPECT_TRUE(colorOf(found.captured(1), found.captured(2)).isValid())
                << name.toStdString() << ": " << found.captured().toStdString();
        }
    }
    EXPECT_GT(references, 100);
}

INSTANTIATE_TEST_SUITE_P(, ShippedSkinsTest, ::testing::Values("2018white", "2018white_dark"),
                         [](const auto& info) { return std::string(info.param + 4); });

class SkinSwitchTest : public support::GuiTest
{};

TEST_F(SkinSwitchTest, ApplicationFollowsTheSkin)
{
    support::ShippedSkin skin;
    QProgressBar bar;
    bar.ensurePolished();
    EXPECT_FALSE(KDrawHelper::isDarkSkin());
    const QColor light = QApplication::palette().color(QPalette::Window);
    EXPECT_EQ(light, colorOf("CommonThemePalette", "canvas"));

    EXPECT_TRUE(skin.switchSkin("2018white_dark", false));
    EXPECT_TRUE(KDrawHelper::isDarkSkin());
    EXPECT_EQ(bar.palette().color(QPalette::Button), colorOf("CommonThemePalette", "accent"));
    EXPECT_LT(QApplication::palette().color(QPalette::Window).lightness(), 60);

    EXPECT_TRUE(skin.switchSkin("2018white", false));
    EXPECT_FALSE(KDrawHelper::isDarkSkin());
    EXPECT_EQ(QApplication::palette().color(QPalette::Window), light);
}

} // namespace
