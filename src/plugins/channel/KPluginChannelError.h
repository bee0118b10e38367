#pragma once

#include "platform/Export.h"

#include <QMetaEnum>

// A step of the plug-in channel and the error that occurred in it, for the log and for reports.
class CORVANE_EXPORT KPluginChannelError
{
    Q_GADGET

public:
    enum class Step {
        NotValid = -1,
        Probe,
        Download,
        DiffDownload,
        Request,
        ReadPluginList,
        ReadData,
        ReadIds,
        WritePluginList,
        WriteData,
        WriteIds,
        ResolveData,
        ResolveIds,
        ResolvePluginList,
    };
    Q_ENUM(Step)
    enum class Error {
        NotValid = -1,
        NoError,
        ServerError,
        JsonParseError,
        DataIsEmpty,
        DecryptError,
        JsonItemNotFound,
        JsonItemTypeError,
        JsonItemDataError,
        JsonRootItemTypeError,
        JsonItemTypeErrorUnkownName,
        ProtocolModeNotMatch,
        VersionNotMatch,
        Md5NotMatch,
        DiffMd5NotMatch,
        PBFormatError,
        AesKeyError,
        DownloadModeInvalid,
        TimeOut,
        NoUrl,
        NetworkError,
        HttpError,
        DelayRequest,
        Skip,
        CompressionError,
        FileError,
        DiffApplyError,
    };
    Q_ENUM(Error)

    Step step() const { return m_step; }
    Error error() const { return m_error; }
    // Returns the error code of the component that failed, such as the network.
    qint64 detailError() const { return m_detail; }
    // Returns the error message of the component that failed.
    QString detailErrorText() const { return m_text; }
    bool hasError() const { return m_error != Error::NoError; }

    // Begins a step and resets the error.
    void setStep(Step step);
    void setError(Error error, qint64 detail = 0, const QString& text = {});

private:
    Step m_step = Step::NotValid;
    Error m_error = Error::NoError;
    qint64 m_detail = 0;
    QString m_text;
};

namespace kpluginchannel {

// Returns the enumerator's name, or an empty string if `value` has none.
template<typename Enum>
QString nameOf(Enum value)
{
    return QString::fromLatin1(QMetaEnum::fromType<Enum>().valueToKey(int(value)));
}

} // namespace kpluginchannel
