/*
 * Checks what the control manager of a skin tells the widgets that have theme supports, and what
 * it hands out to them. A skin switch has to reach the listening supports and repaint visible
 * widgets, while a new font scale arrives later through the event loop. The other tests ask for
 * morph names and focus rings, where the manager must remember what it has already given.
 */
#include "skin/SkinManagerTest.h"

#include "ui/skin/KSkinUIControlMgr.h"
#include "ui/skin/KSkinUIFocusFrameObject.h"
#include "ui/skin/NuvoThemeSupports.h"

namespace {

class PaintedWidget : public QWidget
{
public:
    using QWidget::QWidget;
    int paints = 0;

private:
    void paintEvent(QPaintEvent*) override { ++paints; }
};

class KSkinUIControlMgrTest : public SkinManagerTest
{
protected:
    KSkinUIControlMgrTest()
    {
        describeSuiteTo(skin);
        skin.setupXml("tests");
    }

    KSkin skin;
    // Initialised from the member above, so the order of the two declarations matters. The
    // reference is taken before the constructor's body calls setupXml and must stay valid after
    // it.
    KSkinUIControlMgr& controls = *skin.getUIControlMgr();
};

} // namespace

TEST_F(KSkinUIControlMgrTest, NotifiesOnceAndRepaintsVisibleWidgets)
{
    PaintedWidget window;
    PaintedWidget inside(&window);
    PaintedWidget native(&window);
    // A child with a native window of its own has to be repainted as well as one that shares its
    // parent's.
    native.setAttribute(Qt::WA_NativeWindow);
    window.show();
    // The first paints must be over before the counters are cleared, or they would pass for paints
    // caused by the switch.
    ASSERT_TRUE(waitFor([&] { return window.paints && inside.paints && native.paints; }));
    window.paints = inside.paints = native.paints = 0;

    QStringList heard;
    // The supports are made in this order, which is also the order expected in the list, although
    // "inside" is the older widget.
    for (PaintedWidget* const widget : {&native, &inside, &window}) {
        auto* const supports = new NuvoThemeSupports(widget);
        supports->setRefreshOnSkinChange(widget != &window);
        // Turning the refresh on a second time must not make the supports hear a switch twice.
        supports->setRefreshOnSkinChange(widget != &window);
        const QString name = widget == &native ? "first" : widget == &inside ? "second" : "not listening";
        QObject::connect(supports, &NuvoThemeSupports::themePropertiesRefresh, [&, name] { heard << name; });
    }
    skin.switchSkin("2018white_dark", false);
    EXPECT_EQ(heard, QStringList({"first", "second"}));
    EXPECT_TRUE(waitFor([&] { return window.paints && inside.paints && native.paints; }));
}

TEST_F(KSkinUIControlMgrTest, FontScalingIsToldAfterTheSetterHasReturned)
{
    QWidget widget;
    NuvoThemeSupports supports(&widget);
    int told = 0;
    QObject::connect(&supports, &NuvoThemeSupports::fontScalingFactorChanged, [&told] { ++told; });
    supports.setAdaptToFontScaling(true);
    // The setter itself reports the first change at once. The change of the skin's factor below is
    // still unreported when its setter returns.
    EXPECT_EQ(told, 1);
    skin.setFontScalingFactor(1.25);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(waitFor([&] { return told == 2; }));
}

TEST_F(KSkinUIControlMgrTest, EachMorphHasANameOfItsOwn)
{
    QWidget widget;
    NuvoThemeSupports supports(&widget);
    EXPECT_EQ(controls.relatedMorphName(&supports, "opacity"), "morph_0_opacity");
    EXPECT_EQ(controls.relatedMorphName(nullptr, "opacity"), "");
    EXPECT_EQ(controls.relatedMorphName(&supports, ""), "");
    // Refused requests use up no number, so the second valid one gets 1 although two calls came
    // between.
    EXPECT_EQ(controls.relatedMorphName(&supports, "opacity"), "morph_1_opacity");
}

TEST_F(KSkinUIControlMgrTest, EachWindowHasOneRingForTheFocus)
{
    QWidget window;
    // Has the window as its parent but is a window of its own, so its controls need a second ring.
    auto* const dialog = new QWidget(&window, Qt::Dialog);
    NuvoThemeSupports first(new QWidget(&window));
    NuvoThemeSupports second(new QWidget(&window));
    NuvoThemeSupports inDialog(new QWidget(dialog));

    bool isNew = false;
    const KSkinUIFocusFrameObject* const ring = controls.requestFocusFrameObject(&first, &isNew);
    EXPECT_TRUE(isNew);
    // Cleared because the call has to leave it false when it returns the ring that exists.
    isNew = false;
    EXPECT_EQ(controls.requestFocusFrameObject(&second, &isNew), ring);
    EXPECT_FALSE(isNew);
    EXPECT_NE(controls.requestFocusFrameObject(&inDialog, &isNew), ring);
    EXPECT_TRUE(isNew);
    // The frame for states is another object than the ring, even for the same control. The cast
    // lets two different pointer types be compared.
    EXPECT_NE(static_cast<const QObject*>(controls.requestStateFrameObject(&first)), ring);
    EXPECT_EQ(controls.requestFocusFrameObject(nullptr), nullptr);
}
