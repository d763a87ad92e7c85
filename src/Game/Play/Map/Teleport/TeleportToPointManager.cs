using Engine.Cameras;
using Engine.Drawing;
using Veyra.Protocol;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Map;

/// <summary>
/// Shows a teleport as a flight of the camera, while the interface is hidden and the player has no control. The first entry into the city
/// after each start is shown in the same way. Each part of the flight begins only when the code that runs the teleport allows it.
/// </summary>
public sealed partial class TeleportToPointManager : BaseManager<TeleportToPointManager>
{
    const string DataPath = "Config/Teleport/TeleportData.asset";

    /// <summary>Height in metres above the player at which the way down ends.</summary>
    const float LastHeight = 3;

    /// <summary>Seconds for which the player sees the city from above.</summary>
    const double FirstLook = 1.5;

    static readonly UILayer[] hidden = [UILayer.Full, UILayer.Hud, UILayer.Pop, UILayer.Float];

    readonly List<TeleportToPointState> stateList = [];
    readonly FlightClouds clouds = new();
    TeleportToPointData? teleportData;
    bool isTeleporting, isUse;

    public static bool IsTeleporting() => p_instance?.isTeleporting == true;

    /// <summary>Allows the next part of the flight.</summary>
    public static void AddState(TeleportToPointState state) => p_instance!.stateList.Add(state);

    /// <summary>Flies down to the player. Returns when the camera follows him again.</summary>
    public static async Task TeleportView()
    {
        var manager = p_instance!;
        if (manager.teleportData == null)
        {
            MLog.Error?.Log(LogModule.Gameplay + " TeleportToPointManager TeleportView 配置不存在");
            return;
        }
        if (manager.isUse || PlayerManager.PlayerTransform is not { } player)
            return;
        manager.isUse = true;
        if (SceneManager.UniverseType == SceneTypeEnumProto.City)
            await manager.Fly(() => manager.ComeFromTheSky(player));
    }

    /// <summary>
    /// Flies up from the player and on to the destination. Waits before each part of the flight until that part is allowed.
    /// </summary>
    public static Task ExecuteInitSequence()
    {
        var manager = p_instance!;
        return manager.teleportData == null || manager.isTeleporting || PlayerManager.PlayerTransform == null ? Task.CompletedTask
            : manager.Fly(manager.LeaveGround);
    }

    protected override async Task OnInit()
    {
        Listen(SceneCmd.TeleportToPointNtf, Teleport.Start);
        Listen(PlayerEvents.PlayerReborn, Teleport.Start);
        teleportData = await LoaderManager.LoadAssetAsync<TeleportToPointData>(DataPath);
        if (teleportData == null)
            MLog.Error?.Log(LogModule.Gameplay + " TeleportToPointManager LoadTeleportConfigs 加载传送配置失败: " + DataPath);
        await clouds.Load();
    }

    protected override void OnShutdown() => clouds.Destroy();

    /// <summary>Hides the interface in every frame, because new panels may open.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (!isTeleporting)
            return;
        foreach (var layer in hidden)
            UIManager.HideLayer(layer, UIRoot.Plane);
    }

    async Task Fly(Func<Task> flight)
    {
        isTeleporting = true;
        InputManager.EnterMode<DisableAllMode>(this);
        UIManager.EnableFloatMask();
        CameraManager.SetDefaultBlend(0, BlendStyle.Cut);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        try
        {
            await flight();
        }
        finally
        {
            End();
        }
    }

    void End()
    {
        stateList.Clear();
        isTeleporting = false;
        clouds.Hide();
        foreach (var layer in hidden)
            UIManager.ShowLayer(layer, UIRoot.Plane);
        UIManager.DisableFloatMask();
        InputManager.ExitModes(this);
        CameraManager.SetDefaultBlend(1, BlendStyle.EaseIn);
        // The player may have left the city in the meantime.
        if (PlayerManager.PlayerTransform.Alive() is not { } player)
            return;
        GameWorld.LoadingEndAction();
        CameraManager.SwitchCameraMode(FilmedPlayer.Vehicle == null ? CameraMode.ThirdPerson : CameraMode.Vehicle);
        CameraManager.SwitchTarget(FilmedPlayer.Vehicle?.Transform ?? player, false, true);
        MLog.Info?.Log(LogModule.Gameplay + "TeleportToPointManager: the player sees the new place");
    }
}
