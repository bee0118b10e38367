#include "GalleryServers.h"
#include "GalleryWindow.h"
#include "Host.h"
#include "Pages.h"
#include "platform/krt/kcc.h"
#include "platform/krt/product.h"
#include "support/ChildProcess.h"
#include "support/HostTest.h"

#include <QAbstractButton>
#include <QLabel>
#include <QPlainTextEdit>
#include <QTreeWidget>

namespace {

struct OwnServers
{
    OwnServers() { krt::product::setProgramValues(valuesForLocalServers()); }
};

class Gallery : OwnServers, public support::HostTest
{
public:
    using support::HostTest::waitFor;

    Gallery()
    {
        setUpSkin(application, false);
        window = std::make_unique<GalleryWindow>();
        window->showPage(pageIndex("features"));
        features = find<QTreeWidget>("Features");
        server = find<QPlainTextEdit>("Configuration");
    }

    bool waitForFeature(const QString& name) const
    {
        return waitFor(
            [&] { return !features->findItems(name, Qt::MatchExactly | Qt::MatchRecursive).isEmpty(); });
    }
    bool waitForLabel(const QString& beginning) const
    {
        return waitFor([&] {
            const QList<QLabel*> labels = window->findChildren<QLabel*>();
            return std::any_of(labels.begin(), labels.end(),
                               [&](const QLabel* label) { return label->text().startsWith(beginning); });
        });
    }
    QAbstractButton* button(const QString& text) const
    {
        const QList<QAbstractButton*> buttons = window->findChildren<QAbstractButton*>();
        const auto found = std::find_if(buttons.begin(), buttons.end(), [&](const QAbstractButton* button) {
            return button->text() == text;
        });
        return found == buttons.end() ? nullptr : *found;
    }

    std::unique_ptr<GalleryWindow> window;
    QTreeWidget* features = nullptr;
    QPlainTextEdit* server = nullptr;

private:
    template<typename Widget>
    Widget* find(const QString& name) const
    {
        for (Widget* const widget : window->findChildren<Widget*>()) {
            if (widget->accessibleName() == name)
                return widget;
        }
        return nullptr;
    }
    void TestBody() override {}
};

class FeaturesPageTest : public ::testing::TestWithParam<const char*>
{};

TEST_P(FeaturesPageTest, TwoGalleriesFollowTheServerAndEachOther)
{
    krt::kcc::setValue("vekoffice/common/comb_switch", GetParam());
    const QString shared = "A &switch of all programs";
    const pid_t other = support::inProcess([&] {
        const Gallery gallery;
        const bool hasHeard = gallery.waitForFeature("Renamed");
        gallery.button(shared)->click();
        std::_Exit(hasHeard && gallery.waitForLabel("Pushed at") ? 0 : 1);
    });
    const Gallery gallery;
    ASSERT_TRUE(gallery.waitForFeature("Cloud sync"));
    ASSERT_TRUE(gallery.waitFor([&] { return !gallery.server->toPlainText().isEmpty(); }));
    gallery.server->setPlainText(gallery.server->toPlainText().replace("Cloud sync", "Renamed"));
    gallery.button("&Save and notify all programs")->click();
    EXPECT_TRUE(gallery.waitForFeature("Renamed"));
    EXPECT_TRUE(gallery.waitFor([&] { return gallery.button(shared)->isChecked(); }));
    gallery.button("&Push a setting")->click();
    EXPECT_TRUE(gallery.waitForLabel("Pushed at"));
    EXPECT_EQ(support::wait(other), 0);
}

INSTANTIATE_TEST_SUITE_P(AddOns, FeaturesPageTest,
                         ::testing::Values(R"({"ktessel":[60,119,128]})", R"({"khexfold":[60,119,128]})"));

} // namespace
