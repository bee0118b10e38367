#pragma once

#include <QPoint>

#include <cstdlib>

#include <xcb/xcb.h>
#include <xcb/xcbext.h>

namespace support {

// The display's real mouse, whose events the window manager gets too.
class Mouse
{
public:
    Mouse()
    {
        constexpr char extension[] = "XTEST";
        const auto cookie = xcb_query_extension(m_connection, sizeof extension - 1, extension);
        xcb_query_extension_reply_t* reply = xcb_query_extension_reply(m_connection, cookie, nullptr);
        m_opcode = reply->major_opcode;
        std::free(reply);
    }
    ~Mouse() { xcb_disconnect(m_connection); }
    Mouse(const Mouse&) = delete;
    Mouse& operator=(const Mouse&) = delete;

    void press() { send(XCB_BUTTON_PRESS, XCB_BUTTON_INDEX_1, {}); }
    void release() { send(XCB_BUTTON_RELEASE, XCB_BUTTON_INDEX_1, {}); }
    void moveTo(const QPoint& position) { send(XCB_MOTION_NOTIFY, 0, position); }

    // Returns false while another program has grabbed the mouse, such as a window manager.
    bool isFree()
    {
        const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(m_connection)).data->root;
        const auto cookie = xcb_grab_pointer(m_connection, false, root, 0, XCB_GRAB_MODE_ASYNC,
                                             XCB_GRAB_MODE_ASYNC, XCB_NONE, XCB_NONE, XCB_CURRENT_TIME);
        xcb_grab_pointer_reply_t* reply = xcb_grab_pointer_reply(m_connection, cookie, nullptr);
        const bool isFree = reply->status == XCB_GRAB_STATUS_SUCCESS;
        std::free(reply);
        xcb_ungrab_pointer(m_connection, XCB_CURRENT_TIME);
        xcb_flush(m_connection);
        return isFree;
    }

private:
    void send(uint8_t type, uint8_t detail, const QPoint& position)
    {
        struct
        {
            uint8_t opcode, minorOpcode = 2;
            uint16_t length;
            uint8_t type, detail;
            uint16_t padding = 0;
            uint32_t time = 0, root = XCB_NONE, unused[2] = {};
            int16_t x, y;
            uint32_t alsoUnused[2] = {};
        } request = {};
        request.type = type;
        request.detail = detail;
        request.x = int16_t(position.x());
        request.y = int16_t(position.y());
        const xcb_protocol_request_t protocol = {1, nullptr, m_opcode, 1};
        iovec parts[3] = {};
        parts[2] = {&request, sizeof request};
        xcb_send_request(m_connection, 0, parts + 2, &protocol);
        // The server has handled all previous requests when it replies.
        std::free(xcb_get_input_focus_reply(m_connection, xcb_get_input_focus(m_connection), nullptr));
    }

    xcb_connection_t* const m_connection = xcb_connect(nullptr, nullptr);
    uint8_t m_opcode = 0;
};

} // namespace support
