using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.Localization;
using Veyra.NetModule;
using Flag = Veyra.Gameplay.Config.ConfigConst.GameplayFlag;

namespace PicturesTests.Walking;

/// What one sees while playing, over the test ground, with a quarter of his health left.
static class PlayHud
{
    internal static async Task Open()
    {
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        LocalizationManager.SetGameLanguage(Veyra.Framework.Core.Define.language);
        ControlHooks.Bind();
        await Veyra.Gameplay.Config.EditorConfigManager.Init();
        await NetManager.CreateInstance();
        await DataManager.CreateInstance();
        await StoreManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await MoneyManager.CreateInstance();
        await MapManager.CreateInstance();
        DataManager.EnterScene(new EnterSceneRes
        {
            EntityId = 1,
            SelfInfo = new PlayerDataUpdate
            {
                EntityId = 1, BaseInfo = new HumanBaseInfo { Name = "Leo", Gender = 1 }, WantedStatusInfo = new WantedStatusProto(),
                GasInfo = new GASProto { AttributeList = { Of(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_MAX, 200), Of(Flag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, 50) } },
            },
        });
        MoneyManager.UpdateFromNetData(new WalletProto { MoneyList = { new MoneyProto { MoneyType = 1, Quantity = 123_456 } } });
        MapManager.ReloadMap(1);
        await MuiPanelOpenTool.OpenPanelWhenEnterGamePlay();

        static AttributeProto Of(int key, double value) => new() { Key = key, CurrentValue = value };
    }
}
