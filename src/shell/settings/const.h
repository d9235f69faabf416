#pragma once

#include <string>

// Where the game's servers and its own files are. Built from the channel and the version, which do not change.
namespace Const {

std::string Plat();
std::string Ver(); // "1.2.3"
std::string RootPath();
std::string Server_URL(); // every command goes there
std::string ConfigMsgpFileOssUrl();
std::string SensWordsFileOssUrl();
std::string StorageBase(); // of the download storage, with its scheme

// Files of the user data folder.
inline constexpr const char* ServerConfigFileName = "scfg.bss"; // nothing reads or writes it
inline constexpr const char* LocalConfigFileName = "Local.conf";
inline constexpr const char* StatusStorageRecordFileName = "SSR.data";
inline constexpr const char* HttpDownloadCacheDBfile = "HttpDownloadCacheData.db";
inline constexpr const char* HttpDownloadCachePath = "HttpDownloadCache";

inline constexpr int Net_Connect_TimeOut_sec = 25;
inline constexpr int NetDefaultTimeOut = 15000; // milliseconds

}

namespace GlobalConfig {

inline bool is_Update = false;  // nothing reads it
inline bool is_SDK = false;     // the channel's own accounts are in use; the login window decides
inline bool is_SandBox = false; // the account layer plays by itself
std::string mailAuthorizationCode();

}

// Which details go to the log.
namespace Config_Debug {

inline bool ShowHeroHPMsg = false, ShowSkillChangeInfo = false, ShowNetWorkMsg = true, ShowExpChangeInfo = false;
void Open();

}
