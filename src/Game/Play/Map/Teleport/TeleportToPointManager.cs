using Engine.Cameras;
using Engine.Drawing;
using Veyra.Protocol;
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Map;

/// Shows a change of place from above, while the interface is hidden and nobody steers. Who enters the city comes from the
/// sky, once in each start. The whole flight waits high up until its next part is allowed.
public sealed partial class TeleportToPointManager : BaseManager<TeleportToPointManager>
{
    const string DataPath = "Config/Teleport/TeleportData.asset";

    /// Metres over him where the falls end.
    const float LastHeight = 3;

    /// Seconds in which he sees the city from above.
    const double FirstLook = 1.5;

    static readonly UILayer[] hidden = [UILayer.Full, UILayer.Hud, UILayer.Pop, UILayer.Float];

    readonly List<TeleportToPointState> stateList = [];
    readonly FlightClouds clouds = new();
    TeleportToPointData? teleportData;
    bool isTeleporting, isUse;

    public static bool IsTeleporting() => p_instance?.isTeleporting == true;

    /// The flight may go on with this part.
    public static void AddState(TeleportToPointState state) => p_instance!.stateList.Add(state);

    /// Down onto the player. Returns when he has his view back.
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

    /// Up from the player, and on as far as it is allowed.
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

    /// Panels that open meanwhile are not seen either.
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
        InputManager.EnterMode<DisableAllMode>();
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
        InputManager.ExitMode<DisableAllMode>();
        CameraManager.SetDefaultBlend(1, BlendStyle.EaseIn);
        // He may have left the city meanwhile.
        if (PlayerManager.PlayerTransform.Alive() is not { } player)
            return;
        GameWorld.LoadingEndAction();
        CameraManager.SwitchCameraMode(FilmedPlayer.Vehicle == null ? CameraMode.ThirdPerson : CameraMode.Vehicle);
        CameraManager.SwitchTarget(FilmedPlayer.Vehicle?.Transform ?? player, false, true);
        MLog.Info?.Log(LogModule.Gameplay + "TeleportToPointManager: the player has his view");
    }
}
