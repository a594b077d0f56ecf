/*
 * Gives each event its name and keys, packs the values and hands them to LogEvent, which passes
 * them on to Firebase. Many events that carry no value of their own go through Blank, and the long
 * lists for a won or lost level, shared by the campaign and the alien mode, go through LogWin and
 * LogLoss. User properties take a separate way through SetProperty. The class holds no data, so no
 * call here depends on an earlier one.
 */
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "core/EnumName.h"
#include "data/Item.h"
#include "data/LevelRecords.h"
#include "data/PartType.h"
#include "engine/Vec2.h"
#include "online/ports/AnalyticsPort.h"
#include "profile/PlayMode.h"

// Declarations are enough here: ImpressionData is only passed by reference, and an enum class
// without a stated base is an int, so it can be passed by value. The functions that look into
// these types have their bodies in the source file.
struct ImpressionData;
enum class AdType;
enum class IAP_TYPE;
enum class VideoRewardType;

// Everything that the game reports about its players, one operation for each event. The names and kinds of the
// values are fixed: reports over all versions of the game read them.
class AnalyticsManager {
 public:
  // The final step for events with a list of values; without a list the event goes out with its
  // name alone, as tutorial_begin does.
  static void LogEvent(const std::string& eventName, const AnalyticsParameters& parameters = {});
  // A short form for one number. The value is a double, so an int given here is converted, unlike
  // an int placed in a parameter list.
  static void LogEvent(const std::string& eventName, const std::string& parameter, double value) {
    LogEvent(eventName, {{parameter, value}});
  }
  // Advertising revenue. It alone doesn't wait for the online services.
  static void SendEventRealtime(const ImpressionData& data);

  // Levels and play modes.
  static void LogEventPlayGameMode(PlayMode pm) { LogEvent("PlayMode", {{"Mode", pm}}); }
  static void LogSelectContent(int content_Type, int item_id) {
    LogEvent("select_content", {{"content_type", content_Type}, {"item_id", item_id}});
  }
  // The level is part of the event's name, so each level is an event of its own: level 12 is sent
  // as PlayLevel_12.
  static void LogEventPlayLevel(int level) { Blank("PlayLevel_" + Text(level)); }
  static void LogEventEndless() { Blank("PlayEndless"); }
  // The game mode goes into the event's name and the level into a parameter, as text. Playing the
  // same level in two modes therefore gives two events with the same Level.
  static void LogEventWinLevel(int level, GameMode gm, int mainShipID, int subShipID, int coreID, int mainShipLevel,
                               int subShipLevel, int coreLevel, int firstWinCount, int replayCount) {
    LogWin("WinLevel_" + EnumName(gm), {"Level", Text(level)}, mainShipID, subShipID, coreID, mainShipLevel,
           subShipLevel, coreLevel, firstWinCount, replayCount);
  }
  // Mirrors LogEventWinLevel, but has no count of first wins and adds the place of death. The
  // replay count is thus the last int here, right after the core's level.
  static void LogEventLoseLevel(int level, GameMode gm, int mainShipID, int subShipID, int coreID, int mainShipLevel,
                                int subShipLevel, int coreLevel, int replayCount, Vec2 deadPos) {
    LogLoss("LoseLevel_" + EnumName(gm), {"Level", Text(level)}, mainShipID, subShipID, coreID, mainShipLevel,
            subShipLevel, coreLevel, replayCount, deadPos);
  }
  // The character is fixed to "Campaign", and the level goes as a number, while the win and loss
  // events of the campaign send it as text.
  static void LogEventPassLevel(int level, int loyalty, double currentOnlineTime) {
    LogEvent(
        "level_up",
        {{"character", "Campaign"}, {"level", level}, {"loyaltyPoint", loyalty}, {"onlineTime", currentOnlineTime}});
  }
  static void LogEventLoseEndless(double time) { LogEvent("LoseEndLess", "Time", time); }
  // The wave count passes through the short LogEvent and so leaves as a double.
  static void LogPlayEndlessTotalWave(int amount) { LogEvent("Endless_Wave", "Wave", amount); }
  // The level is a constant and nothing is checked here: the caller decides when level 10 has been
  // won.
  static void LogEventConversionWinLevel10() { LogEvent("Win_Level_10_NORMAL", {{"Level", 10}}); }
  // Type 1 at level 7 gives Revive_Gold_7 and type 2 gives Revive_Watch_7; another type leaves the
  // word empty, as in Revive__7. The std::string in front is needed because two plain character
  // pointers can't be added.
  static void LogEventRevive(int level, int type) {
    Blank(std::string("Revive_") + (type == 1 ? "Gold" : type == 2 ? "Watch" : "") + "_" + Text(level));
  }
  static void LogAskLife(int level) { LogEvent("AskLife", {{"Level", level}}); }
  static void LogWatchVideoRevive(PlayMode pm) { LogEvent("WATCH_REVIVE_MODE", {{"PlayMode", pm}}); }
  static void ReviveChristmasBossMode() { Blank("WatchRevive"); }
  static void LogEarnEventItem(int amount, PlayMode pm, int level, GameMode gm) {
    LogEvent("EarnEventItem", {{"PlayMode", pm}, {"Amount", amount}, {"Level", level}, {"GameMode", gm}});
  }

  // Progress, upgrades and quests.
  static void UpgradeSkill(int skillID, int level) {
    LogEvent("UpgradeSkill", {{"SkillID", skillID}, {"Level", level}});
  }
  static void LogUpgradeMainShip(int mainShipID, int level) {
    LogEvent("Upgrade_MainShip", {{"MainShipID", mainShipID}, {"Level", level}});
  }
  static void LogUpgradeSubShip(int subShipID, int level) {
    LogEvent("Upgrade_SubShip", {{"SubShipID", subShipID}, {"Level", level}});
  }
  static void LogUpgradeCorePower(int corePowerID, int level) {
    LogEvent("Upgrade_Core", {{"CorePowerID", corePowerID}, {"Level", level}});
  }
  static void LogUpgradeDrone(int droneID, int level) {
    LogEvent("Upgrade_Drone", {{"DroneID", droneID}, {"Level", level}});
  }
  // The part decides the event's name, so a core power is sent as RankUpCore. Level holds the name
  // of the rank, a text, not a number as in the upgrade events above.
  static void UpgradeRank(int id, const std::string& rankName, PartType pt, int loyaltyPoint, double totalOnlineTime) {
    LogEvent("RankUp" + PartWord(pt),
             {{"ID", id}, {"Level", rankName}, {"LoyaltyPoint", loyaltyPoint}, {"TotalOnlineTime", totalOnlineTime}});
  }
  // Takes its suffix from PartWord as UpgradeRank does, so a sub part is sent as UnlockSub. The
  // unlock type is passed on as the bare number.
  static void UnlockMachine(int id, PartType pt, int loyaltyPoint, double totalOnlineTime, int unlockType) {
    LogEvent(
        "Unlock" + PartWord(pt),
        {{"ID", id}, {"LoyaltyPoint", loyaltyPoint}, {"TotalOnlineTime", totalOnlineTime}, {"UnlockType", unlockType}});
  }
  static void UnlockCard(int cardID, int level, int loyaltyPoint, double totalOnlineTime) {
    LogEvent(
        "Unlock_Card",
        {{"CardID", cardID}, {"Level", level}, {"LoyaltyPoint", loyaltyPoint}, {"TotalOnlineTime", totalOnlineTime}});
  }
  static void LogEventCompleteRookieQuest(int loyalty, double currentOnlineTime) {
    LogEvent("CompleteRookieQuest", {{"LoyaltyPoint", loyalty}, {"OnlineTime", currentOnlineTime}});
  }
  static void LogStartTutorial() { LogEvent("tutorial_begin"); }
  static void LogCompleteTutorial() { LogEvent("tutorial_complete"); }
  static void LogUnlockAchievement(int id) { LogEvent("unlock_achievement", {{"achievement_id", id}}); }
  static void LogClaimDailyGift(int choose) { LogEvent("ClaimDailyGift", {{"Choose", choose}}); }
  // The date stands both in the name and in the parameter: 3 gives DailyGift_3 with Date 3. One
  // can be counted by event, the other read as a value.
  static void LogEventDailyGift(int date) { LogEvent("DailyGift_" + Text(date), {{"Date", date}}); }
  // Built like LogEventDailyGift: rank 5 gives Vip_5 with Vip 5, so each rank has its own event.
  static void LogEventConversionVipRank(int vipRank) { LogEvent("Vip_" + Text(vipRank), {{"Vip", vipRank}}); }

  // Currencies.
  static void LogGoldChannel(CURRENCY_CHANNEL goldChannel, double amount) {
    LogEarnGoldCurrency(EnumName(goldChannel), amount);
  }
  static void LogGemChannel(CURRENCY_CHANNEL gemChannel, double amount) {
    LogEarnGemCurrency(EnumName(gemChannel), amount);
  }
  // Golden tickets have one event with the keys Channel and Amount, and the amount stays a number;
  // gold and gems use channel and value in lower case, with the amount as text.
  static void LogGoldenTicketChannel(CURRENCY_CHANNEL goldenTicketChannel, double amount) {
    LogEvent("EarnGoldenTicketChannel", {{"Channel", goldenTicketChannel}, {"Amount", amount}});
  }
  // Spending has its own enum of channels, so a channel for earning can't be passed here by
  // mistake.
  static void LogGoldConsumeChannel(CONSUME_CHANNEL channel, double amount) {
    LogSpendGoldCurrency(EnumName(channel), amount);
  }
  static void LogGemConsumeChannel(CONSUME_CHANNEL channel, double amount) {
    LogSpendGemCurrency(EnumName(channel), amount);
  }
  // The value is written by the double form of Text: 2500000 goes out as "2500000", but from 1e15
  // on an exponent appears, as in "1e+15". The other three gold and gem events below do the same.
  static void LogEarnGoldCurrency(const std::string& channelName, double value) {
    LogEvent("earn_gold", {{"channel", channelName}, {"value", Text(value)}});
  }
  static void LogEarnGemCurrency(const std::string& channelName, double value) {
    LogEvent("earn_gem", {{"channel", channelName}, {"value", Text(value)}});
  }
  static void LogSpendGoldCurrency(const std::string& channelName, double value) {
    LogEvent("spend_gold", {{"channel", channelName}, {"value", Text(value)}});
  }
  static void LogSpendGemCurrency(const std::string& channelName, double value) {
    LogEvent("spend_gem", {{"channel", channelName}, {"value", Text(value)}});
  }

  // Purchases and offers.
  static void LogBuyIAPSuccess(const std::string& packID, const std::string& _productID, IAP_TYPE it, int currentLevel,
                               int vip, double _totalPlayTime, int _totalPlayDays, int _gem, const BigNumber& _gold,
                               int _goldenTicket);
  // The pack is a number here and a text in LogBuyIAPSuccess, and the days played are sent as
  // TotalPlayDate, not TotalPlayDay. In the arguments the total of games comes before the first
  // ship's level, while the list sends them the other way round; as both are ints, the compiler
  // won't notice a swap.
  static void LogFirstInappPurchase(int pid, int level, int totalPlaGame, int firstShipLevel, double _totalPlayTime,
                                    int _totalPlayDate, int _gem, const BigNumber& _gold, int _goldenTicket) {
    LogEvent("FirstInappPurchase", {{"PackID", pid},
                                    {"Level", level},
                                    {"FirstShipLevel", firstShipLevel},
                                    {"TotalGame", totalPlaGame},
                                    {"TotalPlayTime", _totalPlayTime},
                                    {"TotalPlayDate", _totalPlayDate},
                                    {"Gem", _gem},
                                    {"Gold", _gold.ToString()},
                                    {"GoldenTicket", _goldenTicket}});
  }
  static void LogBuyIAPFail(const std::string& packID, IAP_TYPE it);
  // The pack is the name of the parameter and 1 its value: pack 5 sends OpenIAP with Pack_5 set to
  // 1.
  static void OpenIAP(int packID) { LogEvent("OpenIAP", "Pack_" + Text(packID), 1); }
  static void LogShowSaleOff(const std::string& sku, double revenue) {
    LogEvent("ShowSaleOff", {{"sku", sku}, {"revenue", revenue}});
  }
  // Works like OpenIAP: the scene's name is used as the parameter's name, so a renamed scene shows
  // up under a new key.
  static void LogScene(const std::string& sceneName) { LogEvent("OpenScreen", sceneName, 1); }
  static void LogBuyBooster(int boosterID) { LogEvent("BuyBooster", {{"BoosterID", boosterID}}); }
  static void LogUseBooster(int boosterID) { LogEvent("UseBooster", {{"BoosterID", boosterID}}); }
  // The part goes as its bare number, so inserting a value in the middle of PartType would change
  // what later reports mean.
  static void LogInstantBuyDevice(int id, PartType pt) { LogEvent("InstantBuy", {{"ID", id}, {"PartType", int(pt)}}); }

  // Adverts.
  static void LogInterstitialSuccess() { LogEvent("ShowInterstitial", {{"IsLoaded", 1}}); }
  // Shares its event with LogInterstitialSuccess; IsLoaded alone tells the two outcomes apart, 0
  // here and 1 there.
  static void LogInterstititalFail() { LogEvent("ShowInterstitial", {{"IsLoaded", 0}}); }
  static void LogWatchVideo(VideoRewardType vrt, int level, int loyalty);
  // The event is sent under the same name whether isWatch is true or not, so the IsWatch text, "1"
  // or "0", has to be read with it.
  static void LogEventShowRewardVideo(Item it, int level, bool isWatch) {
    LogEvent("WatchRewardSuccess", {{"Item", it}, {"IsWatch", isWatch ? "1" : "0"}, {"Level", level}});
  }
  static void LogWatchEndGameRewardVideoSuccess() { Blank("Watch_RewardEndGame_Success"); }
  static void LogWatchVideoEpicBoxSuccess() { Blank("Watch_EpicBox_Success"); }
  static void LogWatchVideoNormalBoxSuccess() { Blank("Watch_NormalBox_Success"); }
  // Sent with no parameters at all, while the neighbouring successes go through Blank and carry
  // blank set to 1.
  static void LogWatchVideoSuccess() { LogEvent("WATCH_SUCCESS"); }
  static void LogWatchVideoReviveSuccess() { Blank("Watch_Revive_Success"); }
  static void LogEventAdImpression(AdType adType);
  static void LogAskingATT(int result) { LogEvent("asking_att", {{"result", result}}); }

  // Boxes, spins and crafting.
  static void LogSpin(Item itemID, int amount) { LogEvent("Spin", {{"Item", itemID}, {"Amount", amount}}); }
  // Sends up to three items, as Item_1 to Item_3; further ones in the list are left out.
  static void LogOpenNormalBox(const std::vector<Item>& items, const std::vector<int>& amount) {
    LogEvent("OpenNormalBox", Items(items, 3));
  }
  // The limit is five here and for the legend box, against three for the normal box.
  static void LogOpenEpicBox(const std::vector<Item>& items, const std::vector<int>& amount) {
    LogEvent("OpenEpicBox", Items(items, 5));
  }
  static void LogOpenLegendBox(const std::vector<Item>& items, const std::vector<int>& amount) {
    LogEvent("OpenLegendBox", Items(items, 5));
  }
  static void LogCraftItem(Rarity rarity) { LogEvent("Craft", {{"Rarity", rarity}}); }
  static void LogOpenNormalBoxCraftItem(Rarity rarity) { LogEvent("NormalBoxCraft", {{"Rarity", rarity}}); }
  static void LogOpenEpicBoxCraftItem(Rarity rarity) { LogEvent("EpicBoxCraft", {{"Rarity", rarity}}); }
  static void LogOpenLegendBoxCraftItem(Rarity rarity) { LogEvent("LegendBoxCraft", {{"Rarity", rarity}}); }
  // The suffix of each key follows the order of the arguments, so the same three rarities in
  // another order are a different record.
  static void LogOpenDeviceBoxCraftItem(Rarity rarity1, Rarity rarity2, Rarity rarity3) {
    LogEvent("DeviceBoxCraft", {{"Rarity_1", rarity1}, {"Rarity_2", rarity2}, {"Rarity_3", rarity3}});
  }

  // Duels, the arena, shared stages and the world boss.
  static void LogClickEventPvP() { Blank("ClickPvPGame"); }
  static void LogEventPvP() { Blank("PlayPvPGame"); }
  static void LogPVPPlay1vs1() { Blank("PlayPvP1v1"); }
  static void LogPVPPlay1vs3() { Blank("PlayPvP1v3"); }
  static void LogPVPCreateRoom() { Blank("PlayPvPCreateRoom"); }
  static void LogPVPJoinRoom() { Blank("PlayPvPJoinRoom"); }
  static void LogOpponentRange(const std::string& range) { LogEvent("OpponentRangeRequest", {{"Range", range}}); }
  static void InGamePvP() { Blank("InGamePvP"); }
  static void LogPlayPvPModeGold(int betPrice) { LogEvent("PlayPvPGold", {{"BetPrice", betPrice}}); }
  static void LogPlayPvPModeGem(int betPrice) { LogEvent("PlayPvPGem", {{"BetPrice", betPrice}}); }
  static void LogWinPvP() { Blank("WinPvP"); }
  static void LogLosePvP() { Blank("LosePvP"); }
  static void LogEventArenaPvP() { Blank("ArenaStartGame"); }
  static void LogArenaClickFindMatch() { Blank("ArenaFindMatch"); }
  // The outcome goes as the text "True" or "False", while LogLostRingBossEnd sends its outcome as
  // 1 or 0.
  static void LogArenaFindMatch(int cost, bool found) {
    LogEvent("ArenaFindMatchTime", {{"timecost", cost}, {"found", found ? "True" : "False"}});
  }
  static void LogArenaPaytoJoin() { Blank("ArenaPayToJoin"); }
  static void LogArenaClaim12() { Blank("ArenaClaim12"); }
  static void LogArenaRetire(int level, int lose) { LogEvent("ArenaRetire", {{"level", level}, {"levellose", lose}}); }
  static void LogCreatCoopRoom() { Blank("LogCreatCoopRoom"); }
  static void LogJoinCoopRoom() { Blank("LogJoinCoopRoom"); }
  // Types count from 0 and stages in the name from 1: type 0 with a win gives WinCoopStage1, type
  // 2 with a loss LoseCoopStage3. A type outside 0 to 2 sends nothing.
  static void LogCoopStage(int type, bool isWin) {
    if (type >= 0 && type <= 2) Blank((isWin ? "WinCoopStage" : "LoseCoopStage") + Text(type + 1));
  }
  static void InGameBossWorld() { Blank("InGameBossWorld"); }
  static void LogClaimEpicBoxLucky() { Blank("BossModeClaimEpicBoxLucky"); }
  static void LogClickBossMode() { Blank("BossModeClick"); }
  static void LogPlayBossMode() { Blank("BossModePlay"); }
  static void LogByLifeBossMode() { Blank("BossModeByLife"); }

  // Bosses and seasonal events.
  static void LogChristmasBoss(BossNoelEventType bt, int level) {
    LogEvent("PlayNoelBoss", {{"BossType", bt}, {"Level", level}});
  }
  static void LogKillChristmasBoss(BossNoelEventType bt, int vip) {
    LogEvent("KillNoelBoss", {{"BossType", bt}, {"Vip", vip}});
  }
  static void LogKillHalloweenBoss() { Blank("KillHalloweenBoss"); }
  static void LogEarningSocks(int amount, int level) {
    LogEvent("EarningSockCampaign", {{"Amount", amount}, {"Level", level}});
  }
  // Socks from endless play and from bosses have events of their own with the amount alone; the
  // campaign's event adds the level.
  static void LogEarningSocksEndless(int amount) { LogEvent("EarningSockEndless", {{"Amount", amount}}); }
  static void LogEarningSocksBoss(int amount) { LogEvent("EarningSockBoss", {{"Amount", amount}}); }
  static void LogTradingChristmasItem(const std::string& item) { LogEvent("TradingChristmas", {{"id", item}}); }
  static void LogTradingOneTimeChristmasItem(const std::string& item) {
    LogEvent("TradingChristmasOnetime", {{"id", item}});
  }
  static void LogTradingOneTimeHalloween(int id) { LogEvent("TradeHalloweenOnetime", {{"id", id}}); }
  static void LogTradingHalloween(int id) { LogEvent("TradeHalloween", {{"id", id}}); }
  // The key is ID in capitals here, but id in the Halloween and Christmas trades. Keys are plain
  // strings, so the compiler can't point out a mismatch.
  static void LogTradingLostRingItem(int id) { LogEvent("TradeLostRing", {{"ID", id}}); }
  // Sent for a defeat as well as a victory, despite the event's name: IsWin is 1 or 0. The boss's
  // number travels under the key Level.
  static void LogLostRingBossEnd(int boss, bool isWin) {
    LogEvent("DefeatLostRingBoss", {{"Level", boss}, {"IsWin", isWin ? 1 : 0}});
  }
  static void LogResetBossDuelTime() { Blank("ResetBossDuelTime"); }
  static void LogEarnBossTicket(int amount) { LogEvent("EarnBossDuelTicket", {{"Amount", amount}}); }

  // The alien mode.
  static void LogAlienEventWinLevel(int level, PlayMode mode, AlienDifficultLevel gm, int mainShipID, int subShipID,
                                    int coreID, int mainShipLevel, int subShipLevel, int coreLevel, int firstWinCount,
                                    int replayCount) {
    // Mode and difficulty are joined in the name, in that order. The level is passed as an int,
    // which LogWin takes over unchanged.
    LogWin("Win_" + EnumName(mode) + "_" + EnumName(gm), {"Level", level}, mainShipID, subShipID, coreID, mainShipLevel,
           subShipLevel, coreLevel, firstWinCount, replayCount);
  }
  static void LogAlienEventLoseLevel(int level, PlayMode mode, AlienDifficultLevel gm, int mainShipID, int subShipID,
                                     int coreID, int mainShipLevel, int subShipLevel, int coreLevel, int replayCount,
                                     Vec2 deadPos) {
    // Uses the same order of mode and difficulty as the win, so the two names differ only in their
    // first word.
    LogLoss("Lose_" + EnumName(mode) + "_" + EnumName(gm), {"Level", level}, mainShipID, subShipID, coreID,
            mainShipLevel, subShipLevel, coreLevel, replayCount, deadPos);
  }
  static void LogAlienShopClickBuy(int amount, Item item) {
    LogEvent("AlienShopClickBuyItem", {{"Amount", amount}, {"Type", item}});
  }
  static void LogAlienClaimWeeklyReward() { Blank("AlienClaimWeeklyReward"); }
  static void LogAlienClaimTopRankingReward() { Blank("AlienClaimTopRankingReward"); }

  // Social.
  static void LogUserLogin() { LogEvent("login", {{"method", "Facebook"}}); }
  // The group is always sent as 1, so the event counts joins without telling the groups apart.
  static void LogJoinGroup() { LogEvent("join_group", {{"group_id", 1}}); }
  static void LogMessageChatCommit(int type) {
    // The range check must stay in front of the index, as reading the array outside 0 to 2 is
    // undefined; another type sends nothing. Type 1 gives PlayerChatPVP.
    if (type >= 0 && type <= 2) Blank(std::array{"PlayerChatWorld", "PlayerChatPVP", "PlayerChatCOOP"}[type]);
  }
  static void LogRedeemGiftCode(const std::string& code) { LogEvent("UseGiftCode", {{"Code", code}}); }

  // What a player is, beside what they do.
  static void SetFirstInstallVersionToUserProperty(int versionCode) { SetProperty("UserLevel", versionCode); }
  static void SetLevelToUserProperty(int level) { SetProperty("UserLevel", level); }
  static void SetLoyaltyToUserProperty(int day) { SetProperty("UserLoyalty", day); }
  static void SetUserVipRankToUserProperty(int vipRank) { SetProperty("UseVipRank", vipRank); }
  // This and the next two take a range that the caller has already worked out; the number is
  // passed on as it is, not sorted into steps here.
  static void SetGoldUserProperty(int range) { SetProperty("UserGold", range); }
  static void SetGemUserProperty(int range) { SetProperty("UserGem", range); }
  static void SetGoldenTicketUserProperty(int range) { SetProperty("UserGoldenTicket", range); }

 private:
  // A 1 under a fixed key gives these events a value that can be summed as well as counted.
  static void Blank(const std::string& eventName) { LogEvent(eventName, "blank", 1); } // it happened, no more
  static void SetProperty(const std::string& name, int value);
  // An int picks this form, which never writes an exponent, so names such as PlayLevel_12 stay
  // whole numbers.
  static std::string Text(int value) { return std::to_string(value); }
  // Fifteen is the count of decimal digits that a double is sure to keep, so more would show
  // rounding noise: 0.1 stays "0.1".
  static std::string Text(double value, int digits = 15);
  // The result becomes part of event names. A type other than COREPOWER and SUB counts as "Main",
  // so a value newly added to PartType would be reported as a main part until it gets a case here.
  static std::string PartWord(PartType type) {
    return type == PartType::COREPOWER ? "Core" : type == PartType::SUB ? "Sub" : "Main";
  }
  // The count is an upper limit, not a promise: a shorter list yields fewer parameters and no
  // empty entries.
  static AnalyticsParameters Items(const std::vector<Item>& items, size_t count);
  // The campaign sends its level as a text, the alien mode as a number.
  static void LogWin(const std::string& eventName, const AnalyticsParameter& level, int mainShipID, int subShipID,
                     int coreID, int mainShipLevel, int subShipLevel, int coreLevel, int firstWinCount,
                     int replayCount);
  // Has one int fewer than LogWin, and the position last. The level is again a ready parameter, so
  // its key and kind are the caller's choice.
  static void LogLoss(const std::string& eventName, const AnalyticsParameter& level, int mainShipID, int subShipID,
                      int coreID, int mainShipLevel, int subShipLevel, int coreLevel, int replayCount, Vec2 deadPos);
};
