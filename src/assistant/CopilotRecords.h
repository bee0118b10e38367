#pragma once

#include "platform/Export.h"

#include <QJsonObject>

// What the assistant, its dock panel and the programs tell each other, and its form in JSON. What is missing
// or of another kind when it is read has its default.

// One open document.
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

// News for the assistant.
struct CopilotEvent
{
    bool stream = false;
    bool msg_finished = true; // false when it isn't said
    QString task_id;
    QString event_name;
    CopilotDocInfo basic_info;
    QJsonObject business_info;
};

// What the assistant answers.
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

// Where a document's contents are.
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
// Empty when it is none of them.
CORVANE_EXPORT QString copilotDataTypeToString(CopilotDataType type);
