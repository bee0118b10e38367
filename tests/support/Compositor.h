#pragma once

#include <xcb/xcb.h>

#include <cstdlib>

namespace support {

// Makes programs believe that the display has a compositor, by owning the selection with that name. It
// applies until this object is deleted.
class Compositor
{
public:
    Compositor()
    {
        constexpr char selection[] = "_NET_WM_CM_S0";
        const auto cookie = xcb_intern_atom(m_connection, false, sizeof selection - 1, selection);
        xcb_intern_atom_reply_t* atom = xcb_intern_atom_reply(m_connection, cookie, nullptr);
        const xcb_screen_t* screen = xcb_setup_roots_iterator(xcb_get_setup(m_connection)).data;
        const xcb_window_t owner = xcb_generate_id(m_connection);
        xcb_create_window(m_connection, XCB_COPY_FROM_PARENT, owner, screen->root, 0, 0, 1, 1, 0,
                          XCB_WINDOW_CLASS_INPUT_ONLY, XCB_COPY_FROM_PARENT, 0, nullptr);
        xcb_set_selection_owner(m_connection, owner, atom->atom, XCB_CURRENT_TIME);
        std::free(atom);
        // The server has handled all previous requests when it replies.
        std::free(xcb_get_input_focus_reply(m_connection, xcb_get_input_focus(m_connection), nullptr));
    }
    ~Compositor() { xcb_disconnect(m_connection); }
    Compositor(const Compositor&) = delete;
    Compositor& operator=(const Compositor&) = delete;

private:
    xcb_connection_t* const m_connection = xcb_connect(nullptr, nullptr);
};

} // namespace support
