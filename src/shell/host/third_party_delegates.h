/*
 * Gathers notifications about guilds, settings, chat and the main window as fields of one
 * singleton, so that the side that raises them and the side that listens need not know each other.
 * The five handler names are aliases of the same Action<>, so the compiler does not keep the
 * groups apart.
 */
#pragma once

#include "core/singleton.h"
#include "engine/scene/action.h"

// Hooks for modules from outside, such as guilds or a chat. Nothing listens to them yet.
class ThridDelegateHelper : public SingletonComponent<ThridDelegateHelper> {
public:
    using GuildChangedEventHandler = Action<>;
    using GameSettingChangedEventHandler = Action<>;
    using ChatAccountEventHandler = Action<>;
    using BaseMainEventHandler = Action<>;
    using SpecicalEventHandler = Action<>;

    GuildChangedEventHandler Self_OnCreateGuildSucceedEvent, Self_OnExitGuildSucceedEvent,
        Self_OnQuickJoinGuildSucceedEvent, Guild_RefreshGuildEvent, Guild_OnGiftBuySucceedEvent,
        Guild_FriendApplyChangedEvent;
    GameSettingChangedEventHandler OnChangePlayerImageBorderEvent;
    ChatAccountEventHandler TriggerLogInChatEvent, TriggerLogOutChatEvent;
    BaseMainEventHandler OnBaseMainWindow_ResetDisplayHeroEvent, OnBaseMainWindow_ResetHuodongGiftEvent;
    SpecicalEventHandler OnTrigger_Close_HeroDiscussWindowEvent;
};
