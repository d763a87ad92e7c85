using Engine;
using Engine.Cameras;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Lib;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using Veyra.NetModule;
using static Veyra.Framework.UI.UIEnum;

namespace Veyra.Gameplay.Manager;

/// Shows a change of place from above, while the interface is hidden and nobody steers. Who enters the city comes from the
/// sky, once in each start. The whole flight waits high up until its next part is allowed.
public sealed partial class TeleportToPointManager : BaseManager<TeleportToPointManager>
{
    const string DataPath = "Config/Teleport/TeleportData.asset", CloudsPath = "Prefab/PostProcessing/Clouds.prefab";

    /// Metres over him where the falls end.
    const float LastHeight = 3;

    /// Seconds in which he sees the city from above.
    const double FirstLook = 1.5;

    const int Puffs = 60;

    static readonly UILayer[] hidden = [UILayer.Full, UILayer.Hud, UILayer.Pop, UILayer.Float];

    readonly List<TeleportToPointState> _stateList = [];
    TeleportToPointData? _teleportData;
    SceneObject? _clouds;
    bool _isTeleporting, _isUse;

    public static bool IsTeleporting() => p_instance?._isTeleporting == true;

    /// The flight may go on with this part.
    public static void AddState(TeleportToPointState state) => p_instance!._stateList.Add(state);

    /// Down onto the player. Returns when he has his view back.
    public static async Task TeleportView()
    {
        var manager = p_instance!;
        if (manager._teleportData == null)
        {
            MLog.Error?.Log(LogModule.Gameplay + " TeleportToPointManager TeleportView 配置不存在");
            return;
        }
        if (manager._isUse || PlayerManager.PlayerTransform is not { } player)
            return;
        manager._isUse = true;
        if (SceneManager.UniverseType != SceneTypeEnumProto.Dungeon)
            await manager.Fly(() => manager.ComeFromTheSky(player));
    }

    /// Up from the player, and on as far as it is allowed.
    public static Task ExecuteInitSequence()
    {
        var manager = p_instance!;
        return manager._teleportData == null || manager._isTeleporting || PlayerManager.PlayerTransform == null ? Task.CompletedTask : manager.Fly(manager.LeaveGround);
    }

    protected override async Task OnInit()
    {
        _teleportData = await LoaderManager.LoadAssetAsync<TeleportToPointData>(DataPath);
        if (_teleportData == null)
            MLog.Error?.Log(LogModule.Gameplay + " TeleportToPointManager LoadTeleportConfigs 加载传送配置失败: " + DataPath);
        _clouds = await LoaderManager.InstantiateAsync(CloudsPath);
        if (_clouds != null)
            _clouds.IsActive = false;
    }

    protected override void OnShutdown() => _clouds.Alive()?.DestroyNow();

    /// Panels that open meanwhile are not seen either.
    protected override void OnUpdate(float deltaTime)
    {
        if (!_isTeleporting)
            return;
        foreach (var layer in hidden)
            UIManager.HideLayer(layer, UIRoot.Plane);
    }

    async Task Fly(Func<Task> flight)
    {
        _isTeleporting = true;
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

    [StandIn("the player's vehicle, which the camera follows when he sits in it")]
    void End()
    {
        _stateList.Clear();
        _isTeleporting = false;
        HideClouds();
        foreach (var layer in hidden)
            UIManager.ShowLayer(layer, UIRoot.Plane);
        UIManager.DisableFloatMask();
        InputManager.ExitMode<DisableAllMode>();
        CameraManager.SetDefaultBlend(1, BlendStyle.EaseIn);
        // He may have left the city meanwhile.
        if (PlayerManager.PlayerTransform.Alive() is not { } player)
            return;
        GlobalFunction.LoadingEndAction();
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(player, false, true);
        MLog.Info?.Log(LogModule.Gameplay + "TeleportToPointManager: the player has his view");
    }

    void ShowClouds()
    {
        if (_clouds.Alive() is not { } clouds || Camera.Main is not { } camera)
            return;
        clouds.Transform.SetParent(camera.Transform, keepWorldPose: false);
        clouds.IsActive = true;
        // They are there already when he looks.
        clouds.GetInChildren<Particles>()?.Burst(Puffs);
    }

    void HideClouds()
    {
        if (_clouds.Alive() is not { } clouds)
            return;
        clouds.Transform.SetParent(null, keepWorldPose: false);
        clouds.IsActive = false;
    }
}
