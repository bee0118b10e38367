#pragma once

#include <QMetaType>
#include <QString>
#include <QStringList>

// The record of one version of a plug-in: its name and version, where its package comes from, when it may be
// downloaded and started, and what it installs. Read from plug-in lists, from the file beside each installed
// copy and from the messages of the plug-in channel. Values that the source doesn't have are empty.
struct Attribute
{
    QString name;
    QString dirName; // the folder of a plug-in that is installed with the suite
    QString version; // four numbers: "1.2.3.4"
    QString type;
    QString mode; // when it is loaded: "manual", "auto"
    QString host; // programs with their version ranges: "vek:12.1;common:1.0.0.0-"
    QString url;  // "localsetup" for plug-ins that are installed with the suite
    QString url_diff;
    QString desc;
    QString expired; // in the same format as time
    QString entry;
    QString params;
    QString tag;
    QString include_dictnum;
    QString exclude_dictnum;
    QString time;       // "yyyy-MM-dd hh:mm:ss", local time
    QString utc_offset; // the offset of time from UTC in seconds; empty in older files, which use local time
    QString abandon;
    QString auth;     // editions of the product that may use the plug-in, separated by ";"; empty for all
    QString location; // "online" if the plug-in's files are stored in memory only
    QString download_forbidden;
    QString autorun_forbidden;
    QString hot_upgrade;
    QString check_filelist; // relative paths separated by ";", "<none>" or "*.*"
    QString p2p_predownload;
    QString predownload;
    QString flow_control;
    QString flow_control_failed_action;
    QString dynamic_url;
    QString last_url;
    QString autorun_delaysecs;
    QString size;
    QString fallback_version;
    QString diff_update;
    QString diff_list;
    QStringList files;
    QString feature_list;
    QString depend_list;
    QString feature_list_v2;
    QString depend_list_v2;
    QString remote_debug;
    QString browser_url;
    QString api_namespace;
    QString api_namespace_list;
    QString setup_plugin;
    QString auth_info;
    QString kds_url_tpl;
    QString kds_diff_url_tpl;
    QString kds_update;
    QString kds_extrainfo;
    QString download_asktype;
};

Q_DECLARE_METATYPE(Attribute)
