#pragma once

#include "platform/Export.h"

#include <QJsonObject>

// A document that is open. Missing or invalid JSON values get the members' default values.
struct CopilotDocInfo
{
    bool is_allow_modify = true;
    bool is_doc_encrypted = false;
    bool is_ole_doc = false;
    QString cloud_file_id;
    QString local_doc_id;
    QString subwindow_id;
    QString file_path;
    QString file_icv;
    QString view_id;
    QString component;
    QString process_name;
    QString process_id;
    QString kdc_version;
};

// An event for the assistant. Missing or invalid JSON values get the members' default values.
struct CopilotEvent
{
    bool stream = false;
    bool msg_finished = true; // false if the JSON doesn't contain it
    QString task_id;
    QString event_name;
    CopilotDocInfo basic_info;
    QJsonObject business_info;
};

// A response of the assistant. Missing or invalid JSON values get the members' default values.
struct CopilotResponse
{
    bool msg_finished = true;
    QString code;
    QString msg;
    QString task_id;
    CopilotDocInfo basic_info;
    QJsonObject business_info;
};

enum class CopilotDataType : int { None = -1, Text = 0, Image = 1, Chart = 2 };

// Says where a document's content is.
struct CopilotSharedMemoryData
{
    bool is_shared_memory = false;
    CopilotDataType data_type = CopilotDataType::None;
    QString origin_data;
    qint32 size = 0;
    QString key;
};

CORVANE_EXPORT CopilotDocInfo copilotDocInfoFromJson(const QJsonObject& json);
CORVANE_EXPORT QJsonObject copilotDocInfoToJson(const CopilotDocInfo& document);
CORVANE_EXPORT CopilotEvent copilotEventFromJson(const QJsonObject& json);
CORVANE_EXPORT QJsonObject copilotEventToJson(const CopilotEvent& event);
CORVANE_EXPORT CopilotResponse copilotResponseFromJson(const QJsonObject& json);
CORVANE_EXPORT QJsonObject copilotResponseToJson(const CopilotResponse& response);
CORVANE_EXPORT QJsonObject copilotSharedMemoryDataToJson(const CopilotSharedMemoryData& data);
// Returns the name of `type` in JSON, or an empty string if `type` is invalid.
CORVANE_EXPORT QString copilotDataTypeToString(CopilotDataType type);
