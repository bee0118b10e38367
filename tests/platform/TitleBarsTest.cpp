#include "platform/desktop/TitleBars.h"

#include "support/GuiTest.h"
#include "support/VirtualDisplay.h"

#include <cstdlib>
#include <memory>

#include <xcb/xcb.h>

namespace {

class TitleBarsTest : public support::VirtualDisplay, public support::GuiTest
{
protected:
    ~TitleBarsTest() override { xcb_disconnect(connection); }

    QByteArray wishOf(const QWidget& window)
    {
        const QByteArray name = "_GTK_THEME_VARIANT";
        const auto atom = taken(xcb_intern_atom_reply(
            connection, xcb_intern_atom(connection, true, uint16_t(name.size()), name.constData()), nullptr));
        const auto cookie = xcb_get_property(connection, false, xcb_window_t(window.winId()), atom->atom,
                                             XCB_ATOM_ANY, 0, 100);
        const auto value = taken(xcb_get_property_reply(connection, cookie, nullptr));
        return value ? QByteArray(static_cast<char*>(xcb_get_property_value(value.get())),
                                  xcb_get_property_value_length(value.get()))
                     : QByteArray();
    }

    template<typename Reply>
    static std::unique_ptr<Reply, decltype(&std::free)> taken(Reply* reply)
    {
        return {reply, &std::free};
    }

    xcb_connection_t* connection = xcb_connect(nullptr, nullptr);
};

TEST_F(TitleBarsTest, EveryWindowTellsItsWish)
{
    QWidget before;
    before.show();
    ASSERT_TRUE(platform::setDarkTitleBars(true));
    QWidget after;
    after.show();
    EXPECT_TRUE(waitFor([&] { return wishOf(before) == "dark" && wishOf(after) == "dark"; }));
    platform::setDarkTitleBars(false);
    EXPECT_TRUE(waitFor([&] { return wishOf(before) == "light" && wishOf(after) == "light"; }));
}

} // namespace
