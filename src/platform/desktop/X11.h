#pragma once

#include <QByteArray>
#include <QVector>

#include <cstdlib>
#include <memory>

#include <xcb/xcb.h>

struct _XDisplay;

// Requests to the X server. Only for the sources in this folder. Call them only if isX11() returns true.
namespace platform {

template<typename Reply>
using Answer = std::unique_ptr<Reply, decltype(&std::free)>;

template<typename Reply>
Answer<Reply> taken(Reply* reply)
{
    return {reply, &std::free};
}

// Returns whether the program's windows are on an X server.
bool isX11();
xcb_connection_t* xConnection();
_XDisplay* xDisplay();
bool isCompositorRunning();

xcb_atom_t atom(const QByteArray& name);
xcb_window_t rootWindow();

// Returns a property that is a list of 32-bit values, such as windows or atoms.
QVector<uint32_t> listProperty(xcb_window_t window, const QByteArray& property);

} // namespace platform
