#pragma once

#include "plugins/instance/Attribute.h"

// The sources of plug-ins' records.
enum AttributeSource : uint {
    InElement = 1, // a "plugin" element of a list
    InRecord = 2,  // the record beside a copy, which has no download information
    InRoot = 4,    // the root element of a list, whose values apply to all its plug-ins
    InChannel = 8, // the plug-in channel, whose records are found by name and program
};

// A string member of Attribute, its name in records, and the sources that contain it.
struct AttributeField
{
    const char* name;
    QString Attribute::*text;
    uint sources;
    const char* rootName = name;
};

// The string members of Attribute. Elements and records also contain "params", which is encoded and therefore
// not listed here.
inline constexpr AttributeField AttributeFields[] = {
    {"name", &Attribute::name, InElement | InRecord | InRoot},
    {"version", &Attribute::version, InElement | InRecord | InChannel},
    {"type", &Attribute::type, InElement | InRecord | InRoot | InChannel},
    {"mode", &Attribute::mode, InElement | InRecord | InRoot | InChannel},
    {"host", &Attribute::host, InElement | InRecord | InRoot},
    {"url", &Attribute::url, InElement | InRecord | InRoot | InChannel},
    {"url_diff", &Attribute::url_diff, InElement | InRoot | InChannel},
    {"desc", &Attribute::desc, InElement | InRecord | InRoot},
    {"expired", &Attribute::expired, InElement | InRecord | InRoot | InChannel},
    {"entry", &Attribute::entry, InElement | InRecord | InRoot | InChannel},
    {"params", &Attribute::params, InRoot | InChannel},
    {"tag", &Attribute::tag, InElement | InRecord | InRoot},
    {"include_dictnum", &Attribute::include_dictnum, InElement | InRecord | InRoot, "include_dictNum"},
    {"exclude_dictnum", &Attribute::exclude_dictnum, InElement | InRecord | InRoot, "exclude_dictNum"},
    {"time", &Attribute::time, InElement | InRoot | InChannel},
    {"utc_offset", &Attribute::utc_offset, InElement},
    {"abandon", &Attribute::abandon, InElement | InRecord | InRoot},
    {"auth", &Attribute::auth, InElement | InRoot},
    {"location", &Attribute::location, InElement | InRecord | InRoot | InChannel},
    {"download_forbidden", &Attribute::download_forbidden, InElement | InRecord | InRoot | InChannel},
    {"autorun_forbidden", &Attribute::autorun_forbidden, InElement | InRecord | InRoot | InChannel},
    {"hot_upgrade", &Attribute::hot_upgrade, InElement | InRecord | InRoot | InChannel},
    {"check_filelist", &Attribute::check_filelist, InElement | InRecord | InRoot},
    {"p2p_predownload", &Attribute::p2p_predownload, InElement | InRecord | InRoot | InChannel},
    {"predownload", &Attribute::predownload, InElement | InRecord | InRoot | InChannel},
    {"flow_control", &Attribute::flow_control, InElement | InRecord | InRoot | InChannel},
    {"flow_control_failed_action", &Attribute::flow_control_failed_action,
     InElement | InRecord | InRoot | InChannel},
    {"dynamic_url", &Attribute::dynamic_url, InElement | InRecord | InRoot | InChannel, "has_dynamic_url"},
    {"last_url", &Attribute::last_url, InElement | InRecord | InRoot},
    {"autorun_delaysecs", &Attribute::autorun_delaysecs, InElement | InRecord | InRoot | InChannel},
    {"size", &Attribute::size, InElement | InRecord | InRoot},
    {"fallback_version", &Attribute::fallback_version, InElement | InRecord | InRoot | InChannel},
    {"diff_update", &Attribute::diff_update, InElement | InChannel},
    {"diff_list", &Attribute::diff_list, InElement | InRoot | InChannel},
    {"feature_list", &Attribute::feature_list, InElement | InRecord | InRoot | InChannel},
    {"depend_list", &Attribute::depend_list, InElement | InRecord | InRoot | InChannel},
    {"feature_list_v2", &Attribute::feature_list_v2, InElement | InRecord | InChannel},
    {"depend_list_v2", &Attribute::depend_list_v2, InElement | InRecord | InChannel},
    {"remote_debug", &Attribute::remote_debug, InElement | InChannel},
    {"browser_url", &Attribute::browser_url, InElement | InChannel},
    {"api_namespace", &Attribute::api_namespace, InElement | InRecord | InChannel},
    {"api_namespace_list", &Attribute::api_namespace_list, InElement | InRecord | InChannel},
    {"setup_plugin", &Attribute::setup_plugin, InElement | InChannel},
    {"auth_info", &Attribute::auth_info, InElement | InRecord | InChannel},
    {"download_asktype", &Attribute::download_asktype, InElement | InRecord},
    {"kds_url_tpl", &Attribute::kds_url_tpl, InChannel},
    {"kds_diff_url_tpl", &Attribute::kds_diff_url_tpl, InChannel},
    {"kds_update", &Attribute::kds_update, InChannel},
    {"kds_extrainfo", &Attribute::kds_extrainfo, InChannel},
};
