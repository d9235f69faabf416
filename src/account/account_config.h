#pragma once

#include "account/input_checks.h"
#include "shell/settings/settings.h"

#include <string>

// Where the account server listens, and what the client shares with it.
namespace ZizovEzavSDK::Config {

inline std::string address(const char* page) {
    return Settings::get("account_server") + "/sdk/WebServer/Amfphp/" + page;
}
inline std::string api_url() { return address("index.php"); }
inline std::string realReport_url() { return address("service_call/InquireApi/ReportGTS.php"); }
inline std::string realInfo_url() { return address("service_call/InquireApi/GetExtInfo.php"); } // nothing asks there

inline std::string keyStr() { return Settings::get("report_key"); }
inline std::string CalcReportSgin(const std::string& data) { return RegexInspection::GetMD5Hash(data + keyStr()); }

}
