#pragma once

#include "engine/widgets/ui.h"

#include <string>

// Fetches a list of resource files into the writable folder, one after the other. Nothing opens it yet.
class UI_DownloadDialog : public Ui {
public:
    static inline Handle<UI_DownloadDialog> Instance;
    void Open();

protected:
    void created() override;

private:
    Routine downloadAll();
    Routine download(std::string name, std::string place, bool* failed);
};
