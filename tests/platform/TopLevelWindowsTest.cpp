#include "core/KRspSamplerHelper.h"
#include "core/Launching.h"
#include "support/GuiTest.h"
#include "support/VirtualDisplay.h"

#include <QDialog>

#include <cstdlib>
#include <memory>

#include <xcb/xcb.h>

namespace {

class TopLevelWindowsTest : public support::VirtualDisplay, public support::GuiTest
{
protected:
    ~TopLevelWindowsTest() override { xcb_disconnect(connection); }

    xcb_atom_t atom(const QByteArray& name)
    {
        const auto cookie = xcb_intern_atom(connection, false, uint16_t(name.size()), name.constData());
        const std::unique_ptr<xcb_intern_atom_reply_t, decltype(&std::free)> reply(
            xcb_intern_atom_reply(connection, cookie, nullptr), &std::free);
        return reply->atom;
    }

    xcb_connection_t* connection = xcb_connect(nullptr, nullptr);
};

} // namespace

TEST_F(TopLevelWindowsTest, ADialogBelongsToItsParent)
{
    QWidget parent;
    parent.show();
    QDialog dialog(&parent);
    dialog.show();
    EXPECT_TRUE(waitFor(
        [&] { return corvane::getOriginOwnerWindow(qint64(dialog.winId())) == qint64(parent.winId()); }));
    EXPECT_EQ(corvane::getOriginOwnerWindow(qint64(parent.winId())), 0);
    EXPECT_EQ(corvane::getOriginOwnerWindow(0), 0);
}

TEST_F(TopLevelWindowsTest, AnotherProgramMeasuresHowFastThisOneAnswers)
{
    const auto window = xcb_window_t(KRspSamplerHelper::createResponseSampleHwnd("Sampler", "editor"));
    ASSERT_NE(window, 0u);
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root;
    // Takes the window manager's role.
    const uint32_t events = XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT;
    xcb_change_window_attributes(connection, root, XCB_CW_EVENT_MASK, &events);
    xcb_client_message_event_t ping = {};
    ping.response_type = XCB_CLIENT_MESSAGE;
    ping.format = 32;
    ping.window = window;
    ping.type = atom("WM_PROTOCOLS");
    ping.data.data32[0] = atom("_NET_WM_PING");
    ping.data.data32[2] = window;
    xcb_send_event(connection, false, window, XCB_EVENT_MASK_NO_EVENT, reinterpret_cast<char*>(&ping));
    xcb_flush(connection);
    EXPECT_TRUE(waitFor([&] {
        const std::unique_ptr<xcb_generic_event_t, decltype(&std::free)> event(xcb_poll_for_event(connection),
                                                                               &std::free);
        return event && (event->response_type & 0x7f) == XCB_CLIENT_MESSAGE;
    }));
    KRspSamplerHelper::destroyResponseSampleHwnd(window);
    KRspSamplerHelper::destroyResponseSampleHwnd(0);
}
