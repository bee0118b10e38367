/*
 * Checks NuvoWidgetContainerWindow, a themed window that fits itself to a default text or to a
 * content widget and paints a panel with a shadow round it. Panel supplies the overrides the tests
 * need and opens up inherited members. Themes are given as small style texts, and the painted
 * pixels are compared with their colours. Other tests follow the order of signals at the first
 * show and the handling of the close button and the opacity.
 */
#include "ui/popups/NuvoWidgetContainerWindow.h"

#include "support/ThemedTest.h"
#include "ui/controls/NuvoCloseButton.h"
#include "ui/draw/style/NuvoStyle.h"

#include <QHBoxLayout>

namespace {

class Panel : public NuvoWidgetContainerWindow
{
public:
    explicit Panel(QWidget* parent = nullptr, Qt::WindowFlags flags = Qt::Tool)
        : NuvoWidgetContainerWindow(parent, flags)
    {}

    using NuvoWidgetContainerWindow::closeButton;
    using NuvoWidgetContainerWindow::contentRectHint;
    using NuvoWidgetContainerWindow::getThemeBackgroundColor;

protected:
    // Puts the prefix before the property's name, so "background" is looked up as the
    // "panel-background" that the themes below define.
    QString specificThemeProperty(const QString& name) const override { return "panel-" + name; }
    QBoxLayout* createMainLayout(QWidget* parent) override
    {
        auto* const layout = new QHBoxLayout(parent);
        layout->setContentsMargins(0, 0, 0, 0);
        return layout;
    }
};

class NuvoWidgetContainerWindowTest : public support::ThemedTest
{};

TEST_F(NuvoWidgetContainerWindowTest, FitsItsContentFromTheFirstShowOn)
{
    Panel panel;
    int resized = 0;
    QObject::connect(&panel, &Panel::defaultContentSizeChanged, &panel, [&] { ++resized; });
    int firstShown = 0;
    QObject::connect(&panel, &Panel::firstShown, &panel, [&] { ++firstShown; });
    panel.setDefaultText("Saved");
    // Before the first show a new text only sets the size to start with, so no change is reported.
    EXPECT_EQ(resized, 0);
    // This signal comes before the window is visible. A text set in it must already count for the
    // first size, again without a report.
    QObject::connect(&panel, &Panel::contentWidgetToBeDisplay, &panel,
                     [&] { panel.setDefaultText("Saved here"); });
    panel.show();
    EXPECT_EQ(panel.defaultText(), "Saved here");
    const int width = panel.width();

    // The same text again must not be reported as a change of size.
    panel.setDefaultText("Saved here");
    EXPECT_EQ(resized, 0);
    panel.setDefaultText("Saved in a folder with a longer name");
    EXPECT_EQ(resized, 1);
    EXPECT_GT(panel.width(), width);

    QWidget* const label = panel.contentWidget();
    auto* const own = new QWidget;
    own->setMinimumSize(300, 200);
    panel.setContentWidget(own);
    // A null widget is ignored and the content stays as it is.
    panel.setContentWidget(nullptr);
    panel.hide();
    panel.show();
    EXPECT_EQ(panel.contentWidget(), own);
    EXPECT_TRUE(own->isVisible());
    EXPECT_GE(panel.height(), 200);
    // The replaced label isn't deleted: it remains a hidden child of the window.
    EXPECT_EQ(label->parentWidget(), &panel);
    EXPECT_FALSE(label->isVisible());
    EXPECT_EQ(firstShown, 1);
}

TEST_F(NuvoWidgetContainerWindowTest, ItsCloseButtonCanBeClicked)
{
    Panel panel;
    // Starts out transparent for the mouse, which would make the close button useless. Showing the
    // button has to take this back.
    panel.setAttribute(Qt::WA_TransparentForMouseEvents);
    panel.setDefaultText("Saved");
    panel.show();
    panel.setDefaultCloseBtnVisible(true);
    EXPECT_FALSE(panel.testAttribute(Qt::WA_TransparentForMouseEvents));
    const QPoint corner = panel.closeButton()->mapTo(&panel, panel.closeButton()->rect().topRight());
    // The button belongs in the corner of the panel, not in that of the window, which includes the
    // shadow.
    EXPECT_EQ(corner, panel.contentRectHint().topRight());
    int clicked = 0;
    QObject::connect(&panel, &Panel::defaultCloseBtnClicked, &panel, [&] { ++clicked; });
    panel.closeButton()->click();
    EXPECT_EQ(clicked, 1);
    EXPECT_FALSE(panel.isVisible());
}

TEST_F(NuvoWidgetContainerWindowTest, ItsShadowLiesRoundTheTranslucentPanelOnly)
{
    setTheme("<style class=\"Panel\"><hint name=\"shadow-blur-radius\" value=\"10\"/>"
             "<color name=\"shadow\" value=\"#000000\"/>"
             "<color name=\"panel-background\" value=\"#0000FF80\"/>"
             "<hint name=\"borderRadius\" value=\"0\"/></style>");
    Panel panel;
    panel.setProperty("themeClassName", "Panel");
    panel.setDefaultText("Saved");
    panel.resize(100, 100);
    const auto pixel = [&](const QPoint& place) {
        return painted(panel.size(), 1,
                       [&](QPainter* painter) {
                           panel.render(painter, QPoint(), QRegion(), QWidget::RenderFlags());
                       })
            .pixelColor(place);
    };
    // The blur radius of 10 is kept free on all four sides, so 100 - 2 * 10 = 80 pixels are left
    // for the panel.
    EXPECT_EQ(panel.contentRectHint(), QRect(10, 10, 80, 80));
    EXPECT_GT(pixel({50, 5}).alpha(), 0);
    // The theme writes alpha last, so 80 is hexadecimal for 128. The exact colour shows that no
    // shadow lies under the panel: black below it would raise the alpha and darken the blue.
    EXPECT_EQ(pixel({50, 20}), QColor(0, 0, 255, 128));

    panel.setShadowThickness(0);
    EXPECT_EQ(panel.contentRectHint(), panel.rect());
    // A negative thickness gives the shadow back to the theme, while 0 removes it.
    panel.setShadowThickness(-1);
    EXPECT_TRUE(panel.hasShadow());

    // The window uses the theme class of its content.
    setTheme("<style class=\"Panel\"/><style class=\"QWidget\">"
             "<color name=\"panel-background\" value=\"#FF0000\"/></style>");
    panel.setContentWidget(new QWidget);
    EXPECT_EQ(panel.getThemeBackgroundColor("Panel"), QColor(255, 0, 0));
}

TEST_F(NuvoWidgetContainerWindowTest, FadesAsAWindowAndAsAChild)
{
    Panel window;
    // Values outside 0 to 1 are clamped to the nearer end.
    window.setWindowOpacity(1.7);
    EXPECT_EQ(window.windowOpacity(), 1);
    window.setWindowOpacity(-0.2);
    EXPECT_EQ(window.windowOpacity(), 0);
    // A window fades as a whole, so the painter's opacity stays 1 here. Applying both would fade
    // it twice.
    window.setPainterOpacity(0.5);
    EXPECT_EQ(window.painterOpacity(), 1);

    QWidget host;
    Panel child(&host, Qt::Widget);
    // Qt applies the window opacity to top-level windows only, so a child fades by the opacity of
    // its painter. opacityProperty() names the property that works for the widget at hand.
    child.setWindowOpacity(0.5);
    EXPECT_EQ(child.property(child.opacityProperty().toLatin1()), 0.5);
    EXPECT_EQ(child.opacityProperty(), "painterOpacity");
}

} // namespace
