#include "web/bridge/jscore/DialogCalls.h"

#include "web/bridge/jscore/ApplicationRights.h"
#include "web/bridge/values/KJSApiUtil.h"
#include "web/containers/jsapibrowser/BrowserDialogs.h"
#include "web/engine/JSCoreHost.h"
#include "web/engine/host/IJSApiCefBrowser.h"
#include "web/engine/host/IJSPropertyList.h"
#include "web/engine/host/IMAVJSCore.h"

namespace {

struct Argument
{
    const char* name;
    VARTYPE type;
};

constexpr Argument Common[] = {
    {"url", VT_BSTR},           {"appName", VT_BSTR},       {"width", VT_INT},        {"height", VT_INT},
    {"modal", VT_BOOL},         {"hasCaption", VT_BOOL},    {"resizeEdge", VT_INT},   {"errorUrl", VT_BSTR},
    {"loadingTimeout", VT_INT}, {"isChildWindow", VT_BOOL}, {"isUseCookie", VT_BOOL},
};
constexpr Argument Plain[] = {{"needRaise", VT_BOOL}};
constexpr Argument Extended[] = {
    {"xPox", VT_INT},
    {"yPox", VT_INT},
    {"hasMinimizeButton", VT_BOOL},
    {"hasMaximizeButton", VT_BOOL},
    {"opacity", VT_R8},
    {"bForceSignalWindow", VT_BOOL},
    {"bEnableDrag", VT_BOOL},
};

// Reads a call's arguments in order. A missing or undefined argument gets its default value.
class ArgumentReader
{
public:
    explicit ArgumentReader(const JSApiArguments& arguments)
        : m_arguments(arguments)
    {}

    template<typename Value>
    Value next(const Value& usual)
    {
        const QVariant value = m_index < m_arguments.count
                                   ? KJSApiUtil::ConvertJSVariantToQVariant(&m_arguments.values[m_index])
                                   : QVariant();
        ++m_index;
        return value.isValid() ? value.value<Value>() : usual;
    }

private:
    const JSApiArguments& m_arguments;
    quint64 m_index = 0;
};

const char* nameOf(DialogCalls::Kind kind)
{
    return kind == DialogCalls::ShowDialog ? "ShowDialog" : "ShowDialogEx";
}

} // namespace

void DialogCalls::describe(Kind kind, qint32 id, IJSPropertyList* members)
{
    IJSMember* const function = members->AddMember(nameOf(kind), IJSPropertyList::Method, id);
    if (!function)
        return;
    auto need = IJSMember::Required;
    const auto add = [&](const Argument& argument) {
        function->AddParameter(argument.type, argument.name, std::exchange(need, IJSMember::Optional));
    };
    std::for_each(std::begin(Common), std::end(Common), add);
    if (kind == ShowDialog)
        std::for_each(std::begin(Plain), std::end(Plain), add);
    else
        std::for_each(std::begin(Extended), std::end(Extended), add);
}

void DialogCalls::invoke(Kind kind, const JSContextEnv& caller, const JSApiArguments& arguments,
                         KJSVariant* result)
{
    if (!corvane::mayUseApplication(nameOf(kind), caller))
        return;
    ArgumentReader reader(arguments);
    corvane::BrowserDialogWish wish;
    const QSize usualSize(wish.width, wish.height);
    wish.url = reader.next(QString());
    wish.title = reader.next(QString());
    wish.width = reader.next(0);
    wish.height = reader.next(0);
    wish.isModal = reader.next(true);
    wish.hasCaption = reader.next(true);
    wish.resizeEdge = reader.next(wish.resizeEdge);
    wish.errorUrl = reader.next(QString());
    wish.loadingTimeout = reader.next(0);
    wish.isChildWindow = reader.next(false);
    wish.usesCookie = reader.next(false);
    if (wish.width < 1)
        wish.width = usualSize.width();
    if (wish.height < 1)
        wish.height = usualSize.height();
    if (kind == ShowDialog) {
        wish.isRaised = reader.next(false);
    } else {
        const int x = reader.next(0);
        const int y = reader.next(0);
        if (x >= 0 && y >= 0)
            wish.position = QPoint(x, y);
        wish.hasMinimizeButton = reader.next(false);
        wish.hasMaximizeButton = reader.next(false);
        // The user couldn't see a dialog without opacity, but it would still block the window.
        const double opacity = reader.next(1.0);
        wish.opacity = opacity > 0 ? opacity : 1;
        wish.isSingleWindow = reader.next(false);
        wish.isDragEnabled = reader.next(false);
    }
    if (corvane::showBrowserDialog(wish, caller.browserId))
        result->setBool(VARIANT_TRUE);
}
