#include "web/bridge/nativex/NativeXProxy.h"

#include "platform/krt/dirs.h"
#include "web/bridge/nativex/NativeXRequest.h"
#include "web/bridge/nativex/ValueEncoding.h"
#include "web/bridge/nativex/WarChannelClient.h"
#include "web/bridge/nativex/WarIpcClient.h"
#include "web/engine/KJSVariant.h"

#include <optional>

namespace {

const char ServiceName[] = "NativeXService";

KJSVariant number(qint64 value, VARTYPE type = VT_I8)
{
    return jsValue(type, &VARIANT::int64, value);
}

KJSVariant code(NativeXRequest request)
{
    return number(qint32(request), VT_I4);
}

} // namespace

struct NativeXProxy::Private
{
    KJSVariantList exchange(const KJSVariantList& request)
    {
        KJSVariantList answer;
        WarChannelClient* const channel = client ? client->channel() : nullptr;
        if (channel && writeRequest(request, *channel) && client->call())
            readReply(*channel, answer);
        return answer;
    }

    // Empty when the process ends, because pages' objects can still be released after that.
    std::optional<WarIpcClient> client{ServiceName};
    bool isAsking = false;
    // The releases that were requested while another request was written.
    std::vector<KJSVariantList> releases;
};

NativeXProxy& NativeXProxy::Instance()
{
    static auto* const proxy = new NativeXProxy;
    static const struct Ending
    {
        ~Ending() { proxy->d->client.reset(); }
    } ending;
    return *proxy;
}

NativeXProxy::NativeXProxy()
    : d(std::make_unique<Private>())
{}

NativeXProxy::~NativeXProxy() = default;

bool NativeXProxy::ConnectToServer()
{
    return d->client && d->client->launchServer(krt::dirs::frameworks("vekcloudsvr"));
}

qint64 NativeXProxy::CreateNativeX(const QString& path, qint64 processId)
{
    return askNumber({code(NativeXRequest::Create), jsValue(path), number(processId)});
}

qint64 NativeXProxy::GetObjectType(qint64 object)
{
    return askNumber({code(NativeXRequest::ObjectType), number(object)});
}

qint64 NativeXProxy::GetIdentify(qint64 object)
{
    return askNumber({code(NativeXRequest::ObjectIdentity), number(object)});
}

void NativeXProxy::GetProperties(KJSVariantList& members, qint64 type)
{
    members = ask({code(NativeXRequest::Members), number(type)});
}

HRESULT NativeXProxy::OnJsCall(KJSVariant& result, qint64 object, qint32 member, qint32 access,
                               const KJSVariantList& arguments, qint64 processId)
{
    KJSVariantList request = {code(NativeXRequest::Call), number(object), number(member, VT_I4),
                              number(access, VT_I4), number(processId)};
    request.insert(request.end(), arguments.begin(), arguments.end());
    KJSVariantList answer = ask(request);
    if (answer.empty())
        return E_FAIL;
    result = std::move(answer.front());
    return S_OK;
}

void NativeXProxy::ReleaseObject(qint64 object, qint64 reserved)
{
    KJSVariantList request = {code(NativeXRequest::Release), number(object), number(reserved)};
    if (d->isAsking)
        d->releases.push_back(std::move(request));
    else
        ask(request);
}

KJSVariantList NativeXProxy::ask(const KJSVariantList& request)
{
    d->isAsking = true;
    KJSVariantList answer = d->exchange(request);
    while (!d->releases.empty()) {
        const KJSVariantList release = std::move(d->releases.back());
        d->releases.pop_back();
        d->exchange(release);
    }
    d->isAsking = false;
    return answer;
}

qint64 NativeXProxy::askNumber(const KJSVariantList& request)
{
    KJSVariantList answer = ask(request);
    return !answer.empty() && answer.front().ChangeType(VT_I8) == S_OK ? answer.front().int64 : 0;
}
