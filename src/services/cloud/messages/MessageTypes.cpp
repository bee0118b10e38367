#include "services/cloud/messages/MessageTypes.h"

#include "services/cloud/messages/CloudMessages.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <typeinfo>

namespace vek::zarn {

using apache::thrift::TBase;

namespace {

struct ArgumentType
{
    const char* name;
    // Messages have a virtual base class, so the cast to it needs the exact type.
    const TBase* (*baseOf)(const void* message);
};

template<typename Message>
const TBase* baseOf(const void* message)
{
    return static_cast<const Message*>(message);
}

#define ARGUMENT(type)                                                                                       \
    {                                                                                                        \
#type, baseOf < type>                                                                                \
    }
constexpr ArgumentType ArgumentTypes[] = {
    ARGUMENT(ChangeContentSearchStatusArg),
    ARGUMENT(CloudItemsSaveAsArg),
    ARGUMENT(DownloadCloudFileArg),
    ARGUMENT(GetCloudFileInfoArg),
    ARGUMENT(GetCloudItemByPathArg),
    ARGUMENT(GetCompanyInfoListArg),
    ARGUMENT(GetContentSearchStatusArg),
    ARGUMENT(GetCorpSpecialArg),
    ARGUMENT(GetFileIdByFilePathArg),
    ARGUMENT(GetMultiAccountListArg),
    ARGUMENT(GetNseIdPathArg),
    ARGUMENT(GetSpreadControlArg),
    ARGUMENT(GetVekDriveSpecialLocationArg),
    ARGUMENT(GetWorkspaceStatusArg),
    ARGUMENT(ShowFileShareDlgArg),
    ARGUMENT(UpdateVekDriveInfoListArg),
    ARGUMENT(VerifyItemArg),
    ARGUMENT(WelkinConfigGetDataArg),
    ARGUMENT(WelkinConfigSetDataArg),
    ARGUMENT(ZarnIpcArg),
};
#undef ARGUMENT

const char* withoutNamespace(const char* typeName)
{
    const char* const colon = std::strrchr(typeName, ':');
    return colon ? colon + 1 : typeName;
}

template<typename Type, std::size_t count>
const Type* find(const Type (&types)[count], const char* typeName)
{
    const char* const name = withoutNamespace(typeName);
    const Type* const found = std::find_if(std::begin(types), std::end(types), [&](const Type& type) {
        return std::strcmp(name, type.name) == 0;
    });
    return found == std::end(types) ? nullptr : found;
}

} // namespace

struct AnswerType
{
    const char* name;
    const std::type_info& id;
    int (*registerAs)(const char* typeName);
    TBase* (*baseOf)(void* message);
};

namespace {

template<typename Message>
AnswerType answerType(const char* name)
{
    return {name, typeid(Message), [](const char* typeName) { return qRegisterMetaType<Message>(typeName); },
            [](void* message) -> TBase* { return static_cast<Message*>(message); }};
}

const AnswerType AnswerTypes[] = {
    answerType<CloudItemResult>("CloudItemResult"),
    answerType<DownloadCloudFileResult>("DownloadCloudFileResult"),
    answerType<GetCloudFileInfoResult>("GetCloudFileInfoResult"),
    answerType<GetCloudItemByPathResult>("GetCloudItemByPathResult"),
    answerType<GetCompanyInfoListResult>("GetCompanyInfoListResult"),
    answerType<GetCorpSpecialResult>("GetCorpSpecialResult"),
    answerType<GetFileIdByFilePathResult>("GetFileIdByFilePathResult"),
    answerType<GetMultiAccountListResult>("GetMultiAccountListResult"),
    answerType<GetNseIdPathResult>("GetNseIdPathResult"),
    answerType<GetSpreadControlResult>("GetSpreadControlResult"),
    answerType<GetVekDriveSpecialLocationResult>("GetVekDriveSpecialLocationResult"),
    answerType<GetWorkspaceStatusResult>("GetWorkspaceStatusResult"),
    answerType<VerifyItemResult>("VerifyItemResult"),
    answerType<WelkinConfigResult>("WelkinConfigResult"),
    answerType<ZarnIpcResult>("ZarnIpcResult"),
};

} // namespace

const TBase* messageIn(const QGenericArgument& argument)
{
    const ArgumentType* const type = argument.data() ? find(ArgumentTypes, argument.name()) : nullptr;
    return type ? type->baseOf(argument.data()) : nullptr;
}

const char* nameOf(const TBase& answer)
{
    const AnswerType* const type =
        std::find_if(std::begin(AnswerTypes), std::end(AnswerTypes),
                     [&](const AnswerType& type) { return type.id == typeid(answer); });
    return type == std::end(AnswerTypes) ? "" : type->name;
}

AnswerValue::AnswerValue(const QByteArray& typeName)
    : m_typeName(typeName)
    , m_type(find(AnswerTypes, typeName))
{
    if (!m_type)
        return;
    const int known = QMetaType::type(m_typeName);
    m_value = QVariant(known == QMetaType::UnknownType ? m_type->registerAs(m_typeName) : known, nullptr);
}

TBase* AnswerValue::message()
{
    return m_type->baseOf(m_value.data());
}

QByteArray AnswerValue::name() const
{
    return m_type->name;
}

QGenericArgument AnswerValue::argument() const
{
    return {m_typeName, m_value.constData()};
}

} // namespace vek::zarn
