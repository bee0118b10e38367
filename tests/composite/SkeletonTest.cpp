/*
 * Covers the outlines that stand in for a page while it loads, from the arithmetic of single rows
 * to the widgets that show them. Most tests write a small XML file, register it with a
 * KLumioWaitingPaths and compare the bounding rectangle of the path built for a name. Others call
 * the row and table functions directly, count the paints of the moving highlight, or let a page
 * fail and try again.
 */
#include "core/UsageEvents.h"
#include "support/Files.h"
#include "support/GuiTest.h"
#include "support/ShippedSkin.h"
#include "ui/composite/loading/NuvoPluginLoadFailedWidget.h"
#include "ui/composite/loading/NuvoPluginLoadWidget.h"
#include "ui/composite/waiting/KLumioWaitingPaths.h"
#include "ui/composite/waiting/NuvoSkeletonWaitingWidget.h"

#include <QAccessible>
#include <QTemporaryDir>

// A window in which the pages of plug-ins load. The library recognises it by its class name.
class KPopupLumioWidget : public QWidget
{
    Q_OBJECT
};

namespace {

using Base = KLumioWaitingPathBase;

class SkeletonTest : public support::GuiTest
{
protected:
    // The entries get a common root element, because an XML document may have only one. Each call
    // uses a new number, so a test can register several files without overwriting one. They vanish
    // with the folder when the test ends.
    QString file(const QByteArray& entries)
    {
        return support::writeFile(folder.filePath(QString::number(++count) + ".xml"),
                                  "<any>" + entries + "</any>");
    }
    // The widget lives only during the call, which is enough because just the returned path is
    // measured. A path without bars gives an empty rectangle.
    QRectF bounds(KLumioWaitingPaths& paths, const QString& name, const QSize& size = {400, 300})
    {
        QWidget widget;
        return paths.getWaitingWidgetPath(name, QRect(QPoint(), size), &widget).boundingRect();
    }

    QTemporaryDir folder;
    int count = 0;
};

// The bars of one row or table, and its upper edge.
struct Shape
{
    QVector<QRectF> bars;
    int top;
};

// The top starts at 10 and is passed by reference, so the function under test moves it to where
// the next row would begin. Each bar is a subpath of its own, and its bounding rectangle is the
// same whether or not its corners are round.
Shape shape(const std::function<QPainterPath(int&)>& create)
{
    Shape shape{{}, 10};
    for (const QPolygonF& bar : create(shape.top).toSubpathPolygons())
        shape.bars.append(bar.boundingRect());
    return shape;
}

TEST(SkeletonShapes, CellsShareTheRow)
{
    KLumioWaitingSkeletonParam param{2, 2, 8, 8, {{"columnPerRow", 3}, {"rowWidth", 300}, {"rowHeight", 20}}};
    const auto row = [&] { return shape([&](int& top) { return Base::createAdaptiveRow(param, top); }); };
    // Two gaps of 8 leave 284 of the 300 pixels, and a third of that is rounded down to 94. The
    // next bar begins at 94 + 8 = 102. The top moves by the height and one gap: 10 + 20 + 8 = 38.
    EXPECT_EQ(row().bars, (QVector<QRectF>{{0, 10, 94, 20}, {102, 10, 94, 20}, {204, 10, 94, 20}}));
    EXPECT_EQ(row().top, 38);
    param.params["alignment"] = KLumioWaitingSkeletonParam::AlignHCenter;
    // Centred cells have half a gap on both sides, so three gaps are taken off: (300 - 24) / 3 =
    // 92. The first bar begins at 4 and the last ends at 296.
    EXPECT_EQ(row().bars, (QVector<QRectF>{{4, 10, 92, 20}, {104, 10, 92, 20}, {204, 10, 92, 20}}));
    // With -1 the number of columns follows from their width. Without a width there is nothing to
    // count, so the row stays empty.
    param.params["columnPerRow"] = -1;
    EXPECT_TRUE(row().bars.isEmpty());
    param.params["columnWidth"] = 120;
    // Two columns need 2 * 120 + 8 = 248 pixels and fit into 300, but three would need 376.
    EXPECT_EQ(row().bars.size(), 2);

    // Given widths are spread over the whole row: the 150 pixels left over make two gaps of 75, so
    // the bars begin at 0, 125 and 250.
    EXPECT_EQ(shape([&](int& top) {
                  return Base::createAdaptiveRow({50, 50, 50}, param, top);
              }).bars,
              (QVector<QRectF>{{0, 10, 50, 20}, {125, 10, 50, 20}, {250, 10, 50, 20}}));
    param.params["columnHeight"] = 100;
    // Three rows of 28 pixels end at 84, short of the height of 100, so a fourth is added although
    // it goes beyond it.
    EXPECT_EQ(shape([&](int& top) { return Base::createAdaptiveTable(param, top); }).top, 10 + 4 * 28);
    param.params["rowWidth"] = 0;
    EXPECT_TRUE(row().bars.isEmpty());
}

TEST_F(SkeletonTest, AFileDescribesOutlinesByName)
{
    KLumioWaitingPaths paths;
    // The names overlap on purpose: they are trimmed, one is repeated, and b appears in two
    // entries. The inner FixedRow, the row of negative height and the table within a table must
    // add nothing.
    paths.registerSkeletonCfg(file(R"(
        <Skeleton skeletonName=" a , b, a"><SkeletonContent marginLeft="20" bgRoundType="ROUND_LEFTUP | ROUND_RIGHTUP"
            contentsMargins="4,-2,6" verticalPolicy="Expanding "><FixedRow columnPerRow="1" columnWidth="120"
            rowHeight="16"><FixedRow columnPerRow="9" columnWidth="120" rowHeight="16"/></FixedRow>
            <Column offsetX="200"><Separator posY="10" marginTop="5"/></Column></SkeletonContent></Skeleton>
        <Skeleton skeletonName="b,c"><SkeletonContent><Unknown/>
            <FixedRow columnPerRow="1" columnWidth="9" rowHeight="-1"/>
            <AdaptiveTable><AdaptiveTable/><AdaptiveRow columnPerRow="1" rowHeight="40"/></AdaptiveTable>
            </SkeletonContent></Skeleton>
        <Skeleton skeletonName="empty"><SkeletonContent><Unknown/></SkeletonContent></Skeleton>
        <Skeleton skeletonName="wrong"><Other/></Skeleton>)"));

    // The separator stands 200 pixels right of the margin of 20 and is 1 wide, which gives 201. If
    // the inner row counted, its nine columns of 120 would make the outline far wider.
    EXPECT_EQ(bounds(paths, "a"), QRectF(20, 8, 201, 300 - 8 - 24));
    // The first entry for a name wins, so b doesn't get the outline of c.
    EXPECT_EQ(bounds(paths, "b"), bounds(paths, "a"));
    // Rows of 48 pixels fill the height.
    EXPECT_EQ(bounds(paths, "c", {400, 208}), QRectF(10, 8, 382, 4 * 48 + 40));
    // An entry that yields no outline isn't registered, just like a name that no file mentions.
    for (const char* const name : {"empty", "wrong", "", "nobody"})
        EXPECT_FALSE(paths.containWaitingPath(name, KLumioWaitingPaths::Skeleton)) << name;

    const KLumioLoadingWidgetParam look = paths.getLumioLoadingWidgetParam("a");
    EXPECT_EQ(look.bgRoundType, 3);
    // The negative margin and the one left out both become 0.
    EXPECT_EQ(look.contentsMargins, QMargins(4, 0, 6, 0));
    EXPECT_EQ(look.verticalPolicy, QSizePolicy::Expanding);
}

TEST_F(SkeletonTest, BothKindsOfFilesMayUseAName)
{
    const QByteArray outline =
        R"(<Skeleton skeletonName="a"><SkeletonContent><FixedRow columnPerRow="1" columnWidth="120"
        rowHeight="16"/></SkeletonContent></Skeleton>)";
    const QByteArray sizes = R"(<AdaptiveSize skeletonName="a"><ScreenAdaptedSize screen1080="300, 200"
        screen1440="400,300"/></AdaptiveSize>)";
    // The outcome must not depend on which kind is asked for first, so one round looks up the size
    // before the outline and the other after it.
    for (const bool sizeFirst : {true, false}) {
        KLumioWaitingPaths paths;
        paths.registerSkeletonCfg(file(outline));
        paths.registerAdaptiveSizeCfg(file(sizes));
        if (sizeFirst)
            paths.getLumioWidgetAdaptiveSize("a", {1920, 1200});
        EXPECT_FALSE(bounds(paths, "a").isEmpty());
        // A height of 1200 still gets the size for 1080, so the height needn't match exactly. For
        // 1600 x 900 neither entry applies and the size is invalid.
        EXPECT_EQ(paths.getLumioWidgetAdaptiveSize("a", {1920, 1200}), QSize(300, 200));
        EXPECT_EQ(paths.getLumioWidgetAdaptiveSize("a", {2560, 1440}), QSize(400, 300));
        EXPECT_FALSE(paths.getLumioWidgetAdaptiveSize("a", {1600, 900}).isValid());
    }
}

TEST_F(SkeletonTest, ABillionCellsDontStopTheProgram)
{
    KLumioWaitingPaths paths;
    paths.registerSkeletonCfg(file(R"(<Skeleton skeletonName="a"><SkeletonContent>
        <AdaptiveTable rows="1000000000"><FixedRow columnPerRow="1" columnWidth="2000000000" rowHeight="1" rowSpacing="0"/>
        </AdaptiveTable><FixedRow columnPerRow="1000000000" columnWidth="1" rowHeight="1"/>
        </SkeletonContent></Skeleton>)"));
    // Rows are 1 pixel high without spacing, so 1000 pixels mean that the rows stop at a thousand.
    // The widths are close to the limit of a 32-bit int, where adding two of them would overflow.
    EXPECT_EQ(bounds(paths, "a").height(), 1000);
}

TEST_F(SkeletonTest, TheWaitingTimeOfAPluginIsReportedOnce)
{
    class Receiver : public corvane::IUsageEventReceiver
    {
    public:
        void receiveUsageEvent(const QString& name, const corvane::UsageValues& values, int) override
        {
            events << name + ' ' + values["plugin_name"] + ' ' + values["result"];
        }
        QStringList events;
    } receiver;
    // The receiver is a local object registered for the whole program, so it is taken out again
    // below before it goes out of scope.
    corvane::setUsageEventReceiver(&receiver);
    KLumioWaitingPaths paths;
    paths.registerSkeletonCfg(file(R"(<Skeleton skeletonName="a"><SkeletonContent><FixedRow columnPerRow="1"
        columnWidth="120" rowHeight="16"/></SkeletonContent></Skeleton>)"));
    // Q_OBJECT gives this class its own name in the meta-object. Without it, the name would be
    // that of QWidget.
    KPopupLumioWidget window;
    QWidget elsewhere;
    // Each parent is hidden twice after the outline was requested. A single event in total means
    // that the second hiding isn't reported, nor is waiting in an ordinary widget.
    for (QWidget* const parent : std::initializer_list<QWidget*>{&window, &elsewhere}) {
        QWidget widget(parent);
        parent->show();
        paths.getWaitingWidgetPath("a", QRect(0, 0, 400, 300), &widget);
        parent->hide();
        parent->show();
        parent->hide();
    }
    corvane::setUsageEventReceiver(nullptr);
    EXPECT_EQ(receiver.events, QStringList("lumio_common_plugin_load a success"));
}

// Counts the steps of the highlight.
class Moving : public NuvoSkeletonWaitingWidget
{
public:
    Moving()
        : NuvoSkeletonWaitingWidget(nullptr)
    {
        resize(400, 300);
    }
    int paints = 0;

protected:
    void paintEvent(QPaintEvent* event) override
    {
        // Counted here, because each step of the highlight needs a repaint and the base class does
        // the drawing.
        ++paints;
        NuvoSkeletonWaitingWidget::paintEvent(event);
    }
};

TEST_F(SkeletonTest, MovesWheneverItIsSeen)
{
    const support::ShippedSkin skin;
    Moving skeleton;
    skeleton.start();
    // Started only once, so the second round shows that hiding pauses the movement and showing
    // resumes it.
    for (int round = 0; round < 2; ++round) {
        skeleton.show();
        skeleton.paints = 0;
        // Showing alone causes a paint, so only several paints prove that the highlight moves.
        EXPECT_TRUE(waitFor([&] { return skeleton.paints > 3; }));
        skeleton.hide();
    }
    skeleton.show();
    skeleton.stop();
    // The condition is never true, so this just waits. Paints that were already requested can
    // arrive before the counting begins.
    waitFor([] { return false; }, 100);
    skeleton.paints = 0;
    waitFor([] { return false; }, 200);
    EXPECT_EQ(skeleton.paints, 0);
}

TEST_F(SkeletonTest, APageThatFailedCanBeTriedAgain)
{
    NuvoPluginLoadWidget page;
    int retries = 0;
    QObject::connect(&page, &NuvoPluginLoadWidget::retryDownload, [&] { ++retries; });
    page.show();
    page.onLoadFailed();
    // A second failure must reuse the message that is already there, as the count of one below
    // checks.
    page.onLoadFailed();
    const auto failures = page.findChildren<NuvoPluginLoadFailedWidget*>();
    ASSERT_EQ(failures.size(), 1);
    EXPECT_TRUE(failures.first()->isVisible());
    const QAccessibleInterface* const reader = QAccessible::queryAccessibleInterface(failures.first());
    EXPECT_EQ(reader->role(), QAccessible::Notification);
    EXPECT_FALSE(reader->text(QAccessible::Name).isEmpty());
    // Emitted in place of a click on the message. The message must give way to the skeleton at
    // once, while the page's own signal may come later and is waited for.
    Q_EMIT failures.first()->retryDownload();
    EXPECT_FALSE(failures.first()->isVisible());
    EXPECT_TRUE(page.findChild<NuvoSkeletonWaitingWidget*>()->isVisible());
    EXPECT_TRUE(waitFor([&] { return retries == 1; }));
}

} // namespace

#include "SkeletonTest.moc"
