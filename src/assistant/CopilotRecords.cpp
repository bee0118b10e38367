#include "assistant/CopilotRecords.h"

namespace {

constexpr std::pair<const char*, bool CopilotDocInfo::*> DocumentSwitches[] = {
    {"is_allow_modify", &CopilotDocInfo::is_allow_modify},
    {"is_doc_encrypted", &CopilotDocInfo::is_doc_encrypted},
    {"is_ole_doc", &CopilotDocInfo::is_ole_doc},
};
constexpr std::pair<const char*, QString CopilotDocInfo::*> DocumentTexts[] = {
    {"cloud_file_id", &CopilotDocInfo::cloud_file_id}, {"local_doc_id", &CopilotDocInfo::local_doc_id},
    {"subwindow_id", &CopilotDocInfo::subwindow_id},   {"file_path", &CopilotDocInfo::file_path},
    {"file_icv", &CopilotDocInfo::file_icv},           {"view_id", &CopilotDocInfo::view_id},
    {"component", &CopilotDocInfo::component},         {"process_name", &CopilotDocInfo::process_name},
    {"process_id", &CopilotDocInfo::process_id},       {"kdc_version", &CopilotDocInfo::kdc_version},
};

} // namespace

CopilotDocInfo copilotDocInfoFromJson(const QJsonObject& json)
{
    CopilotDocInfo document;
    for (const auto& [name, member] : DocumentSwitches)
        document.*member = json[name].toBool(document.*member);
    for (const auto& [name, member] : DocumentTexts)
        document.*member = json[name].toString();
    return document;
}

QJsonObject copilotDocInfoToJson(const CopilotDocInfo& document)
{
    QJsonObject json;
    for (const auto& [name, member] : DocumentSwitches)
        json[name] = document.*member;
    for (const auto& [name, member] : DocumentTexts)
        json[name] = document.*member;
    return json;
}

CopilotEvent copilotEventFromJson(const QJsonObject& json)
{
    const QJsonObject data = json["data"].toObject();
    CopilotEvent event;
    event.stream = json["stream"].toBool();
    event.msg_finished = json["msg_finished"].toBool();
    event.task_id = json["task_id"].toString();
    event.event_name = data["event_name"].toString();
    event.basic_info = copilotDocInfoFromJson(data["basic_info"].toObject());
    event.business_info = data["business_info"].toObject();
    return event;
}

QJsonObject copilotEventToJson(const CopilotEvent& event)
{
    const QJsonObject data{{"event_name", event.event_name},
                           {"basic_info", copilotDocInfoToJson(event.basic_info)},
                           {"business_info", event.business_info}};
    return {{"stream", event.stream},
            {"msg_finished", event.msg_finished},
            {"is_notify", true},
            {"task_id", event.task_id},
            {"data", data}};
}

CopilotResponse copilotResponseFromJson(const QJsonObject& json)
{
    const QJsonObject data = json["data"].toObject();
    CopilotResponse response;
    response.msg_finished = json["msg_finished"].toBool(true);
    response.code = json["code"].toString();
    response.msg = json["msg"].toString();
    response.task_id = json["task_id"].toString();
    response.basic_info = copilotDocInfoFromJson(data["basic_info"].toObject());
    response.business_info = data["business_info"].toObject();
    return response;
}

QJsonObject copilotResponseToJson(const CopilotResponse& response)
{
    const QJsonObject data{{"basic_info", copilotDocInfoToJson(response.basic_info)},
                           {"business_info", response.business_info}};
    return {{"code", response.code}, {"msg", response.msg}, {"task_id", response.task_id},
            {"is_notify", false},    {"data", data},        {"msg_finished", response.msg_finished}};
}

QJsonObject copilotSharedMemoryDataToJson(const CopilotSharedMemoryData& data)
{
    return {{"is_shared_memory", data.is_shared_memory},
            {"data_type", copilotDataTypeToString(data.data_type)},
            {"origin_data", data.origin_data},
            {"shared_memory_data", QJsonObject{{"size", data.size}, {"key", data.key}}}};
}

QString copilotDataTypeToString(CopilotDataType type)
{
    switch (type) {
    case CopilotDataType::Text:
        return QStringLiteral("text");
    case CopilotDataType::Image:
        return QStringLiteral("image");
    case CopilotDataType::Chart:
        return QStringLiteral("chart");
    case CopilotDataType::None:
        break;
    }
    return {};
}
