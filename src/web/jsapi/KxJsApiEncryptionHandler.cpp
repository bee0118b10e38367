#include "web/jsapi/KxJsApiEncryptionHandler.h"

#include "platform/krt/kcmc.h"
#include "runtime/TextCodecs.h"
#include "runtime/ciphers/KAesEncrypt.h"
#include "runtime/ciphers/KOpensslRsaEncrypt.h"
#include "web/bridge/dispatch/KxWebViewJSContext.h"
#include "web/bridge/dispatch/PageNamespace.h"
#include "web/jsapi/HandlerUtilities.h"

#include <json/json.h>

namespace {

const corvane::PageNamespace crypto("common.crypto", corvane::createHandler<KxJsApiEncryptionHandler>);

constexpr int VectorLength = 16;
constexpr int LongestKey = 1 << 20;

QString publicKey()
{
    return krt::kcmc::value("PageCrypto", "PublicKey").replace("\\n", "\n");
}

QByteArray keyFrom(const QVariantMap& parameters)
{
    const QByteArray key = parameters["key"].toString().toUtf8();
    return key.isEmpty() ? krt::kcmc::value("PageCrypto", "AesKey").toUtf8() : key;
}

} // namespace

void KxJsApiEncryptionHandler::rsaPubEncrypt(KxWebViewJSContext& context)
{
    QByteArray encrypted;
    KOpensslRsaEncrypt::rsaOplEncrypt(publicKey(),
                                      parseContextArgs(context, true)["data"].toString().toUtf8(), encrypted);
    context.m_result["encrypted"] = encrypted.toStdString();
}

void KxJsApiEncryptionHandler::rsaPubDecrypt(KxWebViewJSContext& context)
{
    QByteArray decrypted;
    KOpensslRsaEncrypt::rsaOplPublicDecrypt(
        publicKey(), parseContextArgs(context, true)["data"].toString().toUtf8(), decrypted);
    context.m_result["decrypted"] = decrypted.constData();
}

void KxJsApiEncryptionHandler::genAesKey(KxWebViewJSContext& context)
{
    const int length = parseContextArgs(context, true)["keylen"].toInt();
    QString key;
    if (length < 1 || length > LongestKey || !KAesEncrypt::generateAesKey(key, length))
        key.clear();
    context.m_result["key"] = key.toStdString();
}

void KxJsApiEncryptionHandler::aesEncrypt(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    QString encrypted;
    if (!KAesEncrypt::aesEncrypt(keyFrom(parameters), parameters["iv"].toString().toUtf8(),
                                 parameters["data"].toString().toUtf8(), encrypted))
        encrypted.clear();
    context.m_result["encrypted"] = encrypted.toStdString();
}

void KxJsApiEncryptionHandler::aesDecrypt(KxWebViewJSContext& context)
{
    const QVariantMap parameters = parseContextArgs(context, true);
    std::string vector = parameters["iv"].toString().toStdString();
    if (vector.size() != VectorLength)
        vector.assign(VectorLength, '\0');
    const QByteArray data = QByteArray::fromBase64(parameters["data"].toString().toUtf8());
    context.m_result["decrypted"] =
        aesDecryptCbcFilter(keyFrom(parameters).toStdString(), vector, data.toStdString());
}

void KxJsApiEncryptionHandler::getEncryptVersion(KxWebViewJSContext& context)
{
    context.m_result["encrypt_version"] = "1.0";
}

void KxJsApiEncryptionHandler::getC64CodecEncodeData(KxWebViewJSContext& context)
{
    const QByteArray data = parseContextArgs(context, true)["data"].toString().toUtf8();
    if (data.isEmpty())
        return corvane::refuseCall(context);
    std::vector<unsigned char> text;
    c64EncodeToBuffer(data.constData(), std::size_t(data.size()), text);
    context.m_result["value"] = std::string(text.begin(), text.end());
}

#include "moc_KxJsApiEncryptionHandler.cpp"
