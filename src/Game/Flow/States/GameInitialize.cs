/*
 * Brings up the services of the game: Work makes the managers one after another, so that each
 * finds ready what was made before it, and then fires GameInitializeSuccess to move the flow on.
 * The city behind the title loads beside all this and is waited for only at the end, for a short
 * while. The calls of Frame.Next let frames pass between the heavy steps. A fault that reaches
 * OnFault goes with its explanation to StartAnew, which asks the player, destroys the
 * ManagerCenter and runs Main.Start again.
 */
using Engine;
using Engine.Assets;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Framework.Utility;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Manager;
using Veyra.Gameplay.Modules;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.Gameplay.Modules.UserSettings;
using Veyra.HeartBeatModule;
using Veyra.Localization;
using Veyra.NetModule;
using Veyra.Runtime.Tavro;
using Veyra.Update;
using Veyra.WeatherModule.Sky;
using SplashPopUpsPanel = Veyra.Update.SplashPopUpsPanel;

namespace Veyra.Gameplay.Flow;

/// Makes all managers, each after those that it needs.
public sealed class GameInitialize : GameState
{
    /// Seconds for the city behind the title.
    const double LongestWait = 0.5;

    protected override async Task Work()
    {
        LoaderManager.SetDefaultPackage(Define.defaultPackageName);
        NeededAssets.Check(NeededAssets.Game);
        // Without a layer table in the asset nothing is defined here and the start goes on.
        AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()?.Define();
        await Framework.Lib.Timer.CreateInstance();
        await Framework.Lib.Tween.CreateInstance();
        await EventManager.CreateInstance();
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        await SceneManager.CreateInstance();
        // Started but not awaited: it runs on while the managers are made, and the end of this
        // method decides whether to wait for it.
        var city = GameWorld.ShowFromTitle();
        // The splash goes on moving: what takes long gets frames of its own.
        await Frame.Next();
        await DeviceQualitySettings.CreateInstance();
        ShaderVariantCollectionManager.StartWarmup().Forget();
        await Frame.Next();
        ConfigBuilder.BuildConfig();
        await NetManager.CreateInstance();
        await UIManager.CreateInstance();
        await Frame.Next();
        await LocalizationManager.CreateInstance();
        // The stored choice wins. With none stored, the number of Define.language goes through the
        // same cast: Auto gives 0 and comes back as Auto.
        LocalizationManager.SetGameLanguage((EGameLanguage)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.Language, (int)Define.language));
        ControlHooks.Bind();
        AudioManager.BindControls();
        await Task.WhenAll(EditorConfigManager.Init(), FlagData.Init());
        await UserSettingManager.CreateInstance();
        await Frame.Next();
        await MuiTool.CreateInstance();
        await NetTipManager.CreateInstance();
        await InputManager.CreateInstance();
        await CursorManager.CreateInstance();
        await PopupManager.CreateInstance();
        await TavroManager.CreateInstance();
        await NetEntityManager.CreateInstance();
        await DataManager.CreateInstance();
        await StoreManager.CreateInstance();
        await HeartBeatManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await WeatherProxy.CreateInstance();
        await MoneyManager.CreateInstance();
        await MapManager.CreateInstance();
        await AmbientSoundManager.CreateInstance();
        await LoginManager.CreateInstance();
        await RoleManager.CreateInstance();
        // These eight are started in this order without waiting for each other, so none may count
        // on another being ready. All must end before the next line runs, and a fault in one is
        // thrown here.
        await Task.WhenAll(AnimationManager.CreateInstance(), StateConfigManager.CreateInstance(), StaminaManager.CreateInstance(), ConstDataManager.CreateInstance(), PlayerManager.CreateInstance(), PedManager.CreateInstance(),
            CameraManager.CreateInstance(), CameraControlBridge.LoadConfig());
        await TeleportToPointManager.CreateInstance();
        await RoleUpgradeManager.CreateInstance();
        await AnnouncementManager.CreateInstance();
        Compilation.Prepare(typeof(GameInitialize).Assembly, typeof(GameLoop).Assembly).Forget();
        // What is still missing behind the title comes while he reads it.
        if (await Task.WhenAny(city, Pause()) == city)
            await city;
        else
            city.Forget();
        LaunchManager.Fire("GameInitializeSuccess");
    }

    /// <summary>
    /// Counts unscaled time, so a changed time scale neither stretches nor shortens the wait.
    /// </summary>
    static async Task Pause() => await Frame.DelayUnscaled(LongestWait);

    /// Half of the managers are no game: he may try all anew.
    protected override void OnFault(Exception fault) => StartAnew(NeededAssets.Explain(fault)).Forget();

    internal static async Task StartAnew(string fault)
    {
        if (!await SplashPopUpsPanel.Ask("系统提示", "游戏初始化失败\n" + fault, "重试", "退出"))
            SplashPopUpsPanel.Quit();
        NeededAssets.TryAgain();
        // Kept in a local before the managers are destroyed, because the new start needs the same
        // callback.
        var overCallback = LaunchManager.OverCallback!;
        ManagerCenter.CreateInstance().Object.DestroyNow();
        await Main.Start(overCallback);
    }
}
