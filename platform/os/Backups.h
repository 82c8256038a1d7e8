#pragma once

#include <string>
#include <string_view>

// As KeepBackup, under a name of the caller's. A backup has the rights and the group of its file, and
// replaces a link of its name, not what the link leads to.
void KeepBackupAs(const std::string& path, const std::string& backup);

// Whether a file stands there that doesn't begin with this mark, so that saving would replace another kind of
// file. An empty one doesn't count.
bool HoldsSomethingElse(std::string_view path, std::string_view mark);

// False also for a file that can't be read.
bool FileHolds(std::string_view path, std::string_view text);

// Who tells the user of a backup that can't be written registers here.
void SetMissingBackupHandler(void (*handler)(const std::string& backup));
