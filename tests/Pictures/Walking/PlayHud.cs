/*
 * Brings up the managers behind the HUD one by one, enters a scene as a player with 50 of 200
 * health, and opens the gameplay panel. Open has to end before Tell is of use, since Tell only
 * hands news to the DataManager that Open creates. Attributes builds the list for the first state
 * and for later news alike.
 */
using Veyra.Protocol;
using Flag = Veyra.Config.ConfigConst.GameplayFlag;

namespace PicturesTests.Walking;

/// <summary>Opens the HUD over the test ground, with a quarter of the player's health left.</summary>
static class PlayHud
{
    internal const ulong Self = 1;

    internal static EGameLanguage Language { get; set; } = EGameLanguage.English;

    /// <summary>Sends the server's news about a player.</summary>
    internal static void Tell(PlayerDataUpdate news) => DataManager.Player_Update(news);

    /// <summary>Makes a list of attributes, with 200 as the highest health. A new list replaces the last one.</summary>
    internal static GASProto Attributes(double health, double stamina = 0)
    {
        // The stamina is in the list even if the caller names only the health, so Attributes(50)
        // also sends a stamina of 0. Pass both values to keep a stamina shown earlier.
        return new GASProto
        {
            AttributeList = { Of(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, 200), Of(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, health),
                Of(Flag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, stamina) },
        };

        static AttributeProto Of(int key, double value) => new() { Key = key, CurrentValue = value };
    }

    internal static async Task Open(uint gender = 1)
    {
        await Tween.CreateInstance();
        await NetManager.CreateInstance();
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        // Language is read only here, so a test has to set it before it calls Open.
        LocalizationManager.SetGameLanguage(Language);
        ControlHooks.Bind();
        await Veyra.Base.Authored.EditorConfigManager.Init();
        await MuiTool.CreateInstance();
        await MuiPanelOpenTool.CreateInstance();
        await DataManager.CreateInstance();
        await StoreManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await TimeManager.CreateInstance();
        await MoneyManager.CreateInstance();
        await MapManager.CreateInstance();
        await PedManager.CreateInstance();
        await RoleUpgradeManager.CreateInstance();
        await MissionDialogueManager.CreateInstance();
        await CutSceneManager.CreateInstance();
        await MissionManager.CreateInstance();
        // This comes after the managers exist and before the wallet and the map are filled. Health
        // 50 against the maximum of 200 in Attributes gives the quarter.
        DataManager.EnterScene(new EnterSceneRes
        {
            EntityId = Self,
            SelfInfo = new PlayerDataUpdate
            {
                EntityId = Self, BaseInfo = new HumanBaseInfo { Name = "Leo", Gender = gender }, WantedStatusInfo = new WantedStatusProto(),
                GasInfo = Attributes(health: 50), StatisticsInfo = new StatisticsInfo { RoleLevel = 1 },
            },
        });
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 123_456 } } });
        MapManager.ReloadMap(1);
        await MuiPanelOpenTool.OpenPanelWhenEnterGamePlay();
    }
}
