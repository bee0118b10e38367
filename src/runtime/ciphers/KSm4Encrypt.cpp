#include "runtime/ciphers/KSm4Encrypt.h"

#include "runtime/ciphers/CbcPipeline.h"
#include "runtime/ciphers/SM4.h"

using corvane::SM4;
using corvane::StdSM4;

namespace {

using Operation = QByteArray (*)(const QByteArray& key, const QByteArray& iv, const QByteArray& data);

bool run(Operation operation, const QByteArray& key, const QByteArray& iv, const QByteArray& input,
         QByteArray& output)
{
    if (input.isEmpty() || key.isEmpty())
        return false;
    try {
        const QByteArray result = operation(key, iv, input);
        if (result.isEmpty())
            return false;
        output = result;
        return true;
    } catch (const std::exception&) {
        return false;
    }
}

} // namespace

bool KSm4Encrypt::stdSM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Encrypt(key, iv, input, output, true);
}

bool KSm4Encrypt::stdSM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Decrypt(key, iv, input, output, true);
}

bool KSm4Encrypt::varSM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Encrypt(key, iv, input, output, false);
}

bool KSm4Encrypt::varSM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                                QByteArray& output)
{
    return _SM4Decrypt(key, iv, input, output, false);
}

bool KSm4Encrypt::_SM4Encrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output, bool published)
{
    return run(published ? cbc::encrypt<StdSM4> : cbc::encrypt<SM4>, key, iv, input, output);
}

bool KSm4Encrypt::_SM4Decrypt(const QByteArray& key, const QByteArray& iv, const QByteArray& input,
                              QByteArray& output, bool published)
{
    return run(published ? cbc::decrypt<StdSM4> : cbc::decrypt<SM4>, key, iv, input, output);
}
