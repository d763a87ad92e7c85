using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.Localization;
using Veyra.NetModule;
using Xunit;
using Flag = Veyra.Gameplay.Config.ConfigConst.GameplayFlag;

namespace PicturesTests;

public class SteadyHud
{
    /// The map turns and moves under the player, and nothing of it is left to the garbage collector.
    [Fact]
    public void The_hud_shows_what_the_server_tells_and_allocates_nothing()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(1280, 720);
        Course.Build();
        TestGround.Enter(content, new System.Numerics.Vector3(0, 0.02f, -8));
        for (var opening = Open(); !opening.IsCompleted;)
            Run("", 1 / 60d);
        Run("", 1);

        Assert.Equal("1,234", Find<MLabelPro>("txtpro-current").value);
        Assert.Equal(0.25f, Find<MArcProgress>("arcp-hp").value, 3);
        var map = Find<Element>("gp-map");
        var place = map.Style.Translate;
        Run("W D", 2);
        Assert.NotEqual(place, map.Style.Translate);

        MapManager.SetCustomDestination(new System.Numerics.Vector3(100, 0, 200));
        Run("W", 3);
        var (frame, allocated) = (0, new long[60]);
        Run("W", 1, () => allocated[frame++] = GC.GetAllocatedBytesForCurrentThread());
        // Twice a second the frame rate is written anew.
        var steady = allocated.Zip(allocated.Skip(1)).Count(static pair => pair.First == pair.Second);
        Assert.True(steady >= 54, $"{59 - steady} of 59 frames allocate, in all {allocated[^1] - allocated[0]} bytes.");
    }

    static T Find<T>(string name) where T : Element => UIManager.RootView.Find<T>(name)!;

    static void Run(string keys, double seconds, System.Action? eachFrame = null) => TestGround.Hold(keys, seconds, () =>
    {
        Roots.Update();
        eachFrame?.Invoke();
    });

    static async Task Open()
    {
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        ControlHooks.Bind();
        await DataManager.CreateInstance();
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
