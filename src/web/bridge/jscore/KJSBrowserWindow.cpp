/*
 * Lets a page read and change the dialog around it, the dialog's shadow and the area by which the
 * window is dragged. No pointer is kept between calls: each access looks up the dialog or widget
 * again from the bound browser ID, and both can be null. Without a dialog or shadow, writes and
 * calls have no effect but still return S_OK. Members describes what pages see, and MemberId names
 * the rows of that table for the other functions.
 */
#include "web/bridge/jscore/KJSBrowserWindow.h"

#include "ui/draw/Scaling.h"
#include "web/bridge/jscore/ApplicationRights.h"
#include "web/bridge/values/KJSApiUtil.h"
#include "web/containers/jsapibrowser/BrowserShadow.h"
#include "web/containers/jsapibrowser/KBrowserDialog.h"
#include "web/containers/jsapibrowser/KBrowserWindowShadowMgr.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IMAVJSCore.h"

namespace {

// Must keep the order of Members, because describe() numbers the rows from 0: ShadowSize is 2 here
// and the third row there. Insert a new member at the same position in both.
enum MemberId : qint32 {
    SetCaptionRect,
    ClearCaptionRect,
    ShadowSize,
    ShadowSharpness,
    ShadowDarkness,
    ShadowColor,
    Visible,
    ShowToFront,
    EnableDefaultKey
};

struct Member
{
    const char* name;
    IJSPropertyList::Kind kind;
    // The rights given to AddMember(). ShowToFront has JSScope_Void here, and invoke() asks for
    // its right when the dialog isn't active.
    quint32 scopes;
    // The parameters of a method, or the one value type of a property.
    std::initializer_list<VARTYPE> types;
};

// The members. A member's ID is its index.
const Member Members[] = {
    {"SetCaptionRect", IJSPropertyList::Method, JSScope_Storage, {VT_INT, VT_INT, VT_INT, VT_INT}},
    {"ClearCaptionRect", IJSPropertyList::Method, JSScope_Storage, {}},
    {"ShadowSize", IJSPropertyList::Property, JSScope_Storage, {VT_INT}},
    {"ShadowSharpness", IJSPropertyList::Property, JSScope_Storage, {VT_INT}},
    {"ShadowDarkness", IJSPropertyList::Property, JSScope_Storage, {VT_INT}},
    {"ShadowColor", IJSPropertyList::Property, JSScope_Storage, {VT_INT}},
    {"Visible", IJSPropertyList::Property, JSScope_Void, {VT_BOOL}},
    {"ShowToFront", IJSPropertyList::Method, JSScope_Void, {}},
    {"EnableDefaultKey", IJSPropertyList::Method, JSScope_Void, {VT_BSTR, VT_BOOL}},
};

// Null if the browser's record has no dialog, so callers must check.
KBrowserDialog* dialogOf(qint64 browserId)
{
    return KBrowserWindowShadowMgr::instance().dialogRecord(int(browserId)).dialog;
}

// Goes from the ID to the browser's information, then to its native handle and from there to the
// widget. Null if the core has no information for the ID.
KxJsapiBrowserWidget* widgetOf(qint64 browserId)
{
    IJSBrowserInfo* const info = corvane::browserInfo(int(browserId));
    return info ? KxJsapiBrowserWidget::GetWidget(corvane::GetBrowserHandle(info->GetBrowser())) : nullptr;
}

// A value that can't be converted gives 0, so setting ShadowSize to "abc" sets the size to 0.
int toInt(const KJSVariant& value)
{
    return KJSApiUtil::ConvertJSVariantToQVariant(&value).toInt();
}

// Sets the area that moves the window, in the page's pixels.
void setCaption(qint64 browserId, const QRect& area)
{
    if (KxJsapiBrowserWidget* const widget = widgetOf(browserId))
        widget->setDragArea(Scaling::dpiScaledRect(area));
}

// The page says whether the key works, while the record stores whether it is disabled: ("esc",
// false) sets isEscapeDisabled to true. The name is compared with case, and other keys are ignored
// without an error. Only a wrong number of arguments is reported.
void enableDefaultKey(qint64 browserId, const JSApiArguments& arguments, KJSVariant* error)
{
    if (arguments.count != 2) {
        error->setString("invalid param!");
        return;
    }
    // Dialogs use no other key.
    if (KJSApiUtil::ConvertJSVariantToQVariant(&arguments.values[0]).toString() == "esc")
        KBrowserWindowShadowMgr::instance().dialogRecord(int(browserId)).isEscapeDisabled =
            !KJSApiUtil::ConvertJSVariantToQVariant(&arguments.values[1]).toBool();
}

} // namespace

HRESULT KJSBrowserWindow::describe(const JSContextEnv&, qint64, IJSPropertyList* members)
{
    qint32 id = 0;
    for (const Member& member : Members) {
        // The ID rises even if AddMember() returns null, so the rows after it still match
        // MemberId.
        IJSMember* const added = members->AddMember(member.name, member.kind, id++, member.scopes);
        for (const VARTYPE type : member.types) {
            if (added)
                added->AddParameter(type);
        }
    }
    return S_OK;
}

HRESULT KJSBrowserWindow::getProperty(const JSContextEnv&, qint64 browserId, qint32 id, KJSVariant* result)
{
    const KBrowserDialog* const dialog = dialogOf(browserId);
    // Handled before the shadow is looked up, because a dialog without a shadow can be visible
    // too. A browser without a dialog reads as false.
    if (id == Visible) {
        result->setBool(dialog && dialog->isVisible() ? VARIANT_TRUE : VARIANT_FALSE);
        return S_OK;
    }
    const BrowserShadow* const shadow = dialog ? dialog->shadow() : nullptr;
    if (!shadow)
        return S_OK;
    // The colour is returned as unsigned, unlike the other values. 0xFF000000 thus reads as
    // 4278190080 and not as a negative number.
    const BrowserShadow::Look& look = shadow->look();
    if (id == ShadowSize)
        *result = jsValue(VT_I4, &VARIANT::int32, look.size);
    else if (id == ShadowSharpness)
        *result = jsValue(VT_I4, &VARIANT::int32, look.sharpness);
    else if (id == ShadowDarkness)
        *result = jsValue(VT_I4, &VARIANT::int32, look.darkness);
    else if (id == ShadowColor)
        *result = jsValue(VT_UI4, &VARIANT::uint32, look.color);
    return S_OK;
}

HRESULT KJSBrowserWindow::putProperty(const JSContextEnv&, qint64 browserId, qint32 id,
                                      const KJSVariant& value)
{
    KBrowserDialog* const dialog = dialogOf(browserId);
    if (dialog && id == Visible) {
        dialog->setVisible(KJSApiUtil::ConvertJSVariantToQVariant(&value).toBool());
        return S_OK;
    }
    BrowserShadow* const shadow = dialog ? dialog->shadow() : nullptr;
    if (!shadow)
        return S_OK;
    // Changes one field in a copy and then sets the whole look, so the other three values stay as
    // they were.
    BrowserShadow::Look look = shadow->look();
    if (id == ShadowSize)
        look.size = toInt(value);
    else if (id == ShadowSharpness)
        look.sharpness = toInt(value);
    else if (id == ShadowDarkness)
        look.darkness = toInt(value);
    else if (id == ShadowColor)
        look.color = quint32(toInt(value));
    shadow->setLook(look);
    // The dialog is told after setLook(), so that it works with the new values.
    dialog->updateShadow();
    return S_OK;
}

HRESULT KJSBrowserWindow::invoke(const JSContextEnv& caller, qint64 browserId, qint32 id,
                                 const JSApiArguments& arguments, KJSVariant*, KJSVariant* error)
{
    const KJSVariant* const values = arguments.values;
    // With fewer than four arguments, no branch applies and the call has no effect.
    if (id == SetCaptionRect && arguments.count >= 4) {
        // QRect takes left, top, width and height, not the right and bottom edges: (10, 0, 300,
        // 40) covers the columns 10 to 309.
        setCaption(browserId, {toInt(values[0]), toInt(values[1]), toInt(values[2]), toInt(values[3])});
    } else if (id == ClearCaptionRect) {
        // A default QRect has no width or height, so the widget gets an empty drag area.
        setCaption(browserId, {});
    } else if (id == EnableDefaultKey) {
        enableDefaultKey(browserId, arguments, error);
    } else if (KBrowserDialog* const dialog = id == ShowToFront ? dialogOf(browserId) : nullptr) {
        // The active window can be behind others.
        if (!dialog->isActiveWindow() && !corvane::mayUseApplication("ShowToFront", caller))
            return S_OK;
        // activateWindow() asks for the keyboard focus but doesn't ensure that the window is on
        // top, so raise() is needed too. If the right is refused, neither is reached and the page
        // gets no error.
        dialog->raise();
        dialog->activateWindow();
    }
    return S_OK;
}
