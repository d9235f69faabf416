#pragma once

#include "shell/windows/panel_helper.h"

// Sells gold for yuanbao, and shows the packs of yuanbao, which the shop sells.
class UI_2026ExchangeWindow : public ParameterWindow {
public:
    enum Page { Gold = 1, Yuanbao };

    static void Open(Page page, std::function<void()> closed = {});
    void Init(int type, std::function<void()> callback);
    void BaseRefresh() override;

protected:
    void created() override;
    void shown() override { BaseRefresh(); }

private:
    void Refresh(int type);
    void SetGold();
    void SetYuanbao();
    void Close();

    int WindowType = Gold;
    std::function<void()> GCallback; // when it is closed
};
