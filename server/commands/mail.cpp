// The commands of a player's mailbox.

#include "config/rows/items.h"
#include "config/store.h"
#include "core/collections.h"
#include "core/dates.h"
#include "core/texts/str_parser.h"
#include "player/rules/activity_rules.h"
#include "server/belongings.h"

#include <algorithm>

namespace StandIn {

static Letter& letterOf(Call& call) {
    std::vector<Letter>& letters = call.record.letters;
    const auto letter = std::ranges::find(letters, call.arg(0), &Letter::mailId);
    require(letter != letters.end(), ErrCode::email_not_found);
    return *letter;
}

static bool isHandled(const Letter& letter) { return letter.readts && (letter.drawedts || letter.appendix.empty()); }

// The red dot stays as long as a letter is unread or holds something.
static void updateRedTip(PlayerRecord& record) {
    record.player.privateState.redTip_Mail = !std::ranges::all_of(record.letters, isHandled);
}

void sendLetter(PlayerRecord& record, Letter letter) {
    letter.mailId = newUid(record);
    letter.insertts = serverNow();
    record.letters.push_back(std::move(letter));
    updateRedTip(record);
}

void dropOldLetters(PlayerRecord& record) {
    std::erase_if(
        record.letters, [](const Letter& letter) { return letter.insertts + letterDays * daySeconds <= serverNow(); });
    updateRedTip(record);
}

static Answer list(Call& call) {
    dropOldLetters(call.record);
    return {{}, JsonObject{{"mailQueue", toJson(call.record.letters)}}};
}

static JsonObject redTip(const Call& call) { return {{"redTip", call.player.privateState.redTip_Mail}}; }

static Answer read(Call& call) {
    letterOf(call).readts = serverNow();
    updateRedTip(call.record);
    return {{}, redTip(call)};
}

static Won open(PlayerRecord& record, Letter& letter) {
    letter.readts = letter.drawedts = serverNow();
    return grant(record, letter.appendix);
}

static Answer opened(Call& call, const Won& won, int number) {
    updateRedTip(call.record);
    JsonObject more = redTip(call);
    more.insert(more.end(),
        {{"num", number}, {"reward", Implode(won.reward, ";")}, {"reward_Gem", Implode(won.reward_Gem, ",")},
            {"reward_equip", Implode(won.reward_equip, ",")}});
    return {{"store", "baseInfo", "funUnlockRecord", "funUnlockRecord_2"}, more};
}

static Answer openOne(Call& call) {
    Letter& letter = letterOf(call);
    require(!letter.appendix.empty(), ErrCode::email_no_appendix);
    require(!letter.drawedts, ErrCode::email_appendix_drawed);
    return opened(call, open(call.record, letter), 1);
}

static Answer openAll(Call& call) {
    Won won;
    int number = 0;
    for (Letter& letter : call.record.letters) {
        if (letter.appendix.empty() || letter.drawedts) continue;
        won.add(open(call.record, letter));
        ++number;
    }
    return opened(call, won, number);
}

static Answer removeHandled(Call& call) {
    return {{}, JsonObject{{"num", std::erase_if(call.record.letters, isHandled)}}};
}

static Answer countUnhandled(Call& call) {
    const auto handled = std::ranges::count_if(call.record.letters, isHandled);
    return {{}, JsonObject{{"num", std::int64_t(call.record.letters.size()) - handled}}};
}

// For trying things out. The item and its count come as texts.
static Answer sendItems(Call& call) {
    const auto number = [&](std::size_t i) { return StrParser::number<int>(call.arg<std::string>(i)); };
    const ItemVo item(number(0), number(1));
    require(GameConfigData::Ins().Item().find(item.typeId) && item.count > 0, ErrCode::paras_err);
    sendLetter(call.record,
        {.sender_name = "土地公", .title = "试用物资", .content = "您要的东西送到了。", .appendix = item.ToString()});
    return list(call);
}

void addMailCommands(Commands& commands) {
    commands[CmdCode::mail_getmaillist] = list;
    commands[CmdCode::mail_readmail] = read;
    commands[CmdCode::mail_DrawReward] = openOne;
    commands[CmdCode::mail_DrawAllRewards] = openAll;
    commands[CmdCode::mail_delMailReaded] = removeHandled;
    commands[CmdCode::mail_notReadMailNum] = countUnhandled;
    commands[CmdCode::mail_SendTestItems] = sendItems;
}

}
