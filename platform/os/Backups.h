#pragma once

#include <string>

// As KeepBackup, under a name of the caller's. A backup has the rights and the group of its file, and
// replaces a link of its name, not what the link leads to.
void KeepBackupAs(const std::string& path, const std::string& backup);

// Who tells the user of a backup that can't be written registers here.
void SetMissingBackupHandler(void (*handler)(const std::string& backup));
