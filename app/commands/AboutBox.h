#pragma once

// The one modeless box with the module's version. It also shows where to get help, if the settings "Contact"
// and "WebPage" under the key "RUVI\Tandrel\RUVI1.0\Support" say so.
void ShowAboutBox();
void DestroyAboutBox();
