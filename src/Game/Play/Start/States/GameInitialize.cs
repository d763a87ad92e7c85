/*
 * Brings the game from launch to the point where the title can take over, by one long sequence of
 * awaited steps. Asset access and the basic services come first, then configuration and the city
 * behind the title, then the managers for interface, network, world and play. A step may use
 * whatever was awaited above it, so the order of the lines is the dependency order. An exception
 * in an awaited step ends the sequence; the base class logs it and hands it to the fault handler,
 * which offers a restart that tears down the managers and runs the program's start again.
 */
using Engine.Assets;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Play.Start.Update;
using Veyra.Protocol;

namespace Veyra.Play.Start;

/// <summary>State in which all managers are created, each after those that it needs.</summary>
public sealed class GameInitialize : GameState
{
    /// <summary>Loading priority of all assets that the start needs. It is higher than that of the city.</summary>
    const uint Urgent = 1000;

    /// <summary>
    /// The steps are awaited directly and not through Here, so leaving the state doesn't stop the
    /// sequence between two of them.
    /// </summary>
    protected override async Task Work()
    {
        LoaderManager.SetDefaultPackage(Define.defaultPackageName);
        NeededAssets.Check(NeededAssets.Game);
        // Loads synchronously, so the layers are defined before any manager is created. If the
        // asset yields no table, the step is skipped without a fault.
        AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()?.Define();
        await Timer.CreateInstance();
        await TimeWheelManager.CreateInstance();
        await Tween.CreateInstance();
        await EventManager.CreateInstance();
        await LoaderManager.CreateInstance();
        await ObjectPoolUtility.CreateInstance();
        ConfigCenter.Init();
        await SceneManager.CreateInstance();
        await CityManager.CreateInstance();
        // Only started here, so that the city loads while the managers are created. The task is
        // kept and let go near the end, and nothing below waits for it.
        var city = GameWorld.ShowFromTitle();
        // Set after the city's loading has begun. It has to return to 0 on both ways out, at the
        // end of this method and in OnFault.
        LoaderManager.LeastPriority = Urgent;
        // Slow steps get frames of their own, so that the splash screen keeps moving.
        await Frame.Next();
        await DeviceQualitySettings.CreateInstance();
        // Runs beside the following steps. Because it isn't awaited, a fault in it doesn't reach
        // OnFault.
        ShaderVariantCollectionManager.StartWarmup().Forget();
        await Frame.Next();
        ConfigBuilder.BuildConfig();
        await AudioManager.CreateInstance();
        await NetManager.CreateInstance();
        await UIManager.CreateInstance();
        await Frame.Next();
        await LocalizationManager.CreateInstance();
        LocalizationManager.SetGameLanguage(LocalizationManager.CurLanguage);
        AudioManager.BindControls();
        await Task.WhenAll(EditorConfigManager.Init(), FlagData.Init());
        await UserSettingManager.CreateInstance();
        await Frame.Next();
        await MuiTool.CreateInstance();
        await MuiPanelOpenTool.CreateInstance();
        await NetTipManager.CreateInstance();
        await InputManager.CreateInstance();
        await CursorManager.CreateInstance();
        await PopupManager.CreateInstance();
        await TavroManager.CreateInstance();
        await NetEntityManager.CreateInstance();
        await LocalEntityManager.CreateInstance();
        await DataManager.CreateInstance();
        await StoreManager.CreateInstance();
        await HeartBeatManager.CreateInstance();
        await DayTimeManager.CreateInstance();
        await TimeManager.CreateInstance();
        await NoviceManager.CreateInstance();
        await WeatherProxy.CreateInstance();
        await MoneyManager.CreateInstance();
        await MapManager.CreateInstance();
        await ModelManager.CreateInstance();
        await EffectManager.CreateInstance();
        await AreaEffectManager.CreateInstance();
        await InvisibleWallManager.CreateInstance();
        await AmbientSoundManager.CreateInstance();
        await Audio2dManager.CreateInstance();
        await LoginManager.CreateInstance();
        await RoleManager.CreateInstance();
        await AvatarManager.CreateInstance();
        await MuiModelTool.CreateInstance();
        await MuiPhoneTool.CreateInstance();
        await MuiPadTool.CreateInstance();
        await PhoneManager.CreateInstance();
        await HouseManager.CreateInstance();
        await MuiPhoneMusicTool.CreateInstance();
        await StoreOffers.CreateInstance();
        await ShopManager.CreateInstance();
        // These start in the listed order but overlap, so none may count on another in this group
        // being finished. If one fails, the await still lasts until all have ended, and then
        // throws.
        await Task.WhenAll(AnimationManager.CreateInstance(), StateConfigManager.CreateInstance(), StaminaManager.CreateInstance(),
            ConstDataManager.CreateInstance(), PlayerManager.CreateInstance(), PedManager.CreateInstance(),
            VehicleManager.CreateInstance(), PedestrianWaypointManager.CreateInstance(), MonsterManager.CreateInstance(),
            MeleeReactions.CreateInstance(), GASDataManager.CreateInstance(), GASEffectManager.CreateInstance(),
            NetObjectManager.CreateInstance(), CameraManager.CreateInstance(), CameraControlBridge.LoadConfig());
        await TeleportToPointManager.CreateInstance();
        await ClientTpManager.CreateInstance();
        await RoleUpgradeManager.CreateInstance();
        await AnnouncementManager.CreateInstance();
        await ChatManager.CreateInstance();
        await TeamManager.CreateInstance();
        await TouchGoldManager.CreateInstance();
        await LootRunOffers.CreateInstance();
        await ClubOffers.CreateInstance();
        await DungeonEntrances.CreateInstance();
        await VoiceChatManager.CreateInstance();
        await RadioManager.CreateInstance();
        await GarageOffers.CreateInstance();
        await GarageDoors.CreateInstance();
        await MissionDialogueManager.CreateInstance();
        await CutSceneManager.CreateInstance();
        await MissionManager.CreateInstance();
        await WorldMissionManager.CreateInstance();
        Compilation.Prepare([typeof(GameLoop).Assembly, .. GameProgram.Parts]).Forget();
        // Lifted before the three background loads below are let go, so that their assets are no
        // longer held to the urgent level.
        LoaderManager.LeastPriority = 0;
        // Assets for the city behind the title and for the traffic may still load while the player reads the title.
        city.Forget();
        VehicleManager.LoadTemplates().Forget();
        CityManager.PrepareCrowd().Forget();
        // Reached only if every awaited step succeeded. WaitingLogin checks for this state as its
        // predecessor and then doesn't show the city again, since that was begun here.
        LaunchManager.Fire("GameInitializeSuccess");
    }

    /// <summary>
    /// Handles a manager that couldn't be created. The game can't run without it, so the player can only restart or quit.
    /// </summary>
    protected override void OnFault(Exception fault)
    {
        // The fault may have come while the limit was 1000, and the normal reset is skipped then.
        LoaderManager.LeastPriority = 0;
        StartAnew(NeededAssets.Explain(fault)).Forget();
    }

    /// <summary>
    /// Also used by WaitingLogin when the title can't be shown, so it must not rely on how far the
    /// creation of managers got.
    /// </summary>
    internal static async Task StartAnew(string fault)
    {
        if (!await Update.SplashPopUpsPanel.Ask("系统提示", $"{Phrase.Of("游戏初始化失败")}\n{fault}", "重试", "退出"))
            Update.SplashPopUpsPanel.Quit();
        NeededAssets.TryAgain();
        // Read before the teardown and handed to the new start, which needs the same callback. It
        // must have been set by now.
        var overCallback = LaunchManager.OverCallback!;
        // Must come before Main.Start, so that the new start doesn't meet the old object.
        ManagerCenter.CreateInstance().Object.DestroyNow();
        await Main.Start(overCallback);
    }
}
