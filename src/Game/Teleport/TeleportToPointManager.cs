using Engine;
using Engine.Cameras;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using static Veyra.Framework.UI.UIEnum;

namespace Veyra.Gameplay.Manager;

/// The entrance from the sky: once in each start, the camera hangs high over the player and falls down to him in steps.
[StandIn("the way up and over the city, for players who are taken elsewhere; clouds")]
public sealed class TeleportToPointManager : BaseManager<TeleportToPointManager>
{
    const string DataPath = "Config/Teleport/TeleportData.asset";

    /// Metres over him where the falls end.
    const float LastHeight = 3;

    const float FlashTime = 0.5f;

    static readonly UILayer[] hidden = [UILayer.Full, UILayer.Hud, UILayer.Pop, UILayer.Float];

    TeleportToPointData? _teleportData;
    bool _isTeleporting, _isUse;

    public static bool IsTeleporting() => p_instance?._isTeleporting == true;

    /// Returns when the player has his view back.
    public static async Task TeleportView()
    {
        var manager = p_instance!;
        if (manager._isUse || manager._teleportData is not { } data || PlayerManager.PlayerTransform is not { } player)
            return;
        manager._isUse = manager._isTeleporting = true;
        InputManager.EnterMode<DisableAllMode>();
        UIManager.EnableFloatMask();
        try
        {
            await FallOnto(player, data);
        }
        finally
        {
            manager._isTeleporting = false;
            foreach (var layer in hidden)
                UIManager.ShowLayer(layer, UIRoot.Plane);
            UIManager.DisableFloatMask();
            InputManager.ExitMode<DisableAllMode>();
            CameraManager.SetDefaultBlend(1, BlendStyle.EaseIn);
        }
        // He may have left the city meanwhile.
        if (player.Alive() == null)
            return;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(player, false, true);
        MLog.Info?.Log(LogModule.Gameplay + "TeleportToPointManager: the player has his view");
    }

    protected override async Task OnInit()
    {
        _teleportData = await LoaderManager.LoadAssetAsync<TeleportToPointData>(DataPath);
        if (_teleportData == null)
            MLog.Warning?.Log(LogModule.Gameplay + "TeleportToPointManager: there is no " + DataPath + ", so nobody comes from the sky");
    }

    /// Panels that open meanwhile are not seen either.
    protected override void OnUpdate(float deltaTime)
    {
        if (!_isTeleporting)
            return;
        foreach (var layer in hidden)
            UIManager.HideLayer(layer, UIRoot.Plane);
    }

    static async Task FallOnto(Transform player, TeleportToPointData data)
    {
        CameraManager.SetDefaultBlend(0, BlendStyle.Cut);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        if (CameraManager.CurrentModeImpl is not DefaultStoreMode camera)
            return;
        var fieldOfView = Camera.Main?.FieldOfView ?? 60;
        var down = Angles.ToRotation(new Vector3(90, player.WorldAngles.Y, 0));
        var height = LastHeight + data.falls.Sum(static fall => fall.height);
        camera.MoveCamera(Above(), down, fieldOfView);
        await Frame.Delay(data.wait);
        foreach (var fall in data.falls)
        {
            height -= fall.height;
            camera.SetCamera(fall.time, null, Above(), down, fieldOfView);
            await Frame.Delay(fall.time);
            Flash().Forget();
            await Frame.Delay(fall.wait);
            if (player.Alive() == null)
                return;
        }

        Vector3 Above() => player.Position + Vector3.UnitY * height;
    }

    /// The picture is white for a blink.
    static async Task Flash()
    {
        var root = new Root { Name = "Flash", Order = 10 };
        var light = new Element { Style = { FlexGrow = 1, BackgroundColor = Color.White }, Picking = Picking.Ignore };
        root.Add(light);
        Roots.Show(root);
        for (var passed = 0f; passed < FlashTime; passed += Time.Delta)
        {
            light.Style.Opacity = 0.7f * (1 - passed / FlashTime);
            await Frame.Next();
        }
        Roots.Hide(root);
    }
}
