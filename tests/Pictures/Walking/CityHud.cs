/*
 * Brings up the interface of play without a server, by handing made-up records to the managers
 * that normally receive them. Enter drives the asynchronous Open to its end by running frames;
 * afterwards tests change the player's data with Tell and look up elements with Find. Attributes
 * builds the record for health and stamina, both for the first entry and for later updates.
 */
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.Localization;
using Veyra.NetModule;
using Flag = Veyra.Gameplay.Config.ConfigConst.GameplayFlag;

namespace PicturesTests.Walking;

/// The panels of play over the test ground, with records as the server tells them.
static class CityHud
{
    /// <summary>
    /// Entity id of the player. The scene's entry and the player's own record must carry the same
    /// one.
    /// </summary>
    internal const ulong Self = 1;

    /// The player must be there.
    internal static void Enter()
    {
        // Open can't simply be blocked on: its steps may need frames to finish, so the game runs
        // on without keys, 1/60 s at a time, until the task is complete.
        for (var opening = Open(); !opening.IsCompleted;)
            TestGround.Hold("", 1 / 60d, Roots.Update);
    }

    internal static T Find<T>(string name) where T : Element => UIManager.RootView.Find<T>(name)!;

    /// What the server says of somebody.
    internal static void Tell(PlayerDataUpdate news) => DataManager.Player_Update(news);

    /// A list that comes replaces the last.
    internal static GASProto Attributes(double health, double stamina = 0)
    {
        // Since nothing is kept from the previous list, maximum, current health and stamina are
        // sent together. The maximum is fixed at 200, so a health of 50 is a quarter.
        return new GASProto
        {
            AttributeList = { Of(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, 200), Of(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, health), Of(Flag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, stamina) },
        };

        static AttributeProto Of(int key, double value) => new() { Key = key, CurrentValue = value };
    }

    /// <summary>
    /// The managers are created one after another, each awaited before the next, and all before
    /// data is fed in. The panels open last, when player, money and map are already set.
    /// </summary>
    static async Task Open()
    {
        await Tween.CreateInstance();
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        LocalizationManager.SetGameLanguage(Define.language);
        ControlHooks.Bind();
        await MuiTool.CreateInstance();
        await DataManager.CreateInstance();
        await NetManager.CreateInstance();
        await StoreManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await MoneyManager.CreateInstance();
        await MapManager.CreateInstance();
        await PedManager.CreateInstance();
        await RoleUpgradeManager.CreateInstance();
        DataManager.EnterScene(new EnterSceneRes
        {
            EntityId = Self,
            SelfInfo = new PlayerDataUpdate
            {
                EntityId = Self, BaseInfo = new HumanBaseInfo { Id = 1, Name = "Leo", Gender = 1 }, WantedStatusInfo = new WantedStatusProto(), StatisticsInfo = new StatisticsInfo { RoleLevel = 1 },
                GasInfo = Attributes(health: 50),
            },
        });
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 123_456 } } });
        MapManager.ReloadMap(1);
        await MuiPanelOpenTool.OpenPanelWhenEnterGamePlay();
    }
}
