/*
 * Builds the player's camera once the view settings are loaded, hands targets on to its controller
 * and publishes its transform through CameraKit. OnInit makes the scene object, and OnShutdown
 * destroys it and clears the transform, so other code must expect a null there before and after.
 */
using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Owns the camera and says whom it follows.
[StandIn("the views of dialogues, shops and vehicles")]
public sealed class CameraManager : BaseManager<CameraManager>
{
    const string ConfigPath = "Config/CameraConfig/TpsNormalCameraConfig_Pc.asset";

    static TPSCameraController? _controller;

    public static CameraKit CameraKit { get; } = new();

    /// <summary>
    /// A target set before OnInit has made the controller is dropped, not kept for later.
    /// </summary>
    public static void SetTarget(Transform target) => _controller.Alive()?.SetTarget(target);

    protected override async Task OnInit()
    {
        var config = await LoaderManager.LoadAssetAsync<TpsCameraConfig>(ConfigPath);
        if (config == null)
            MLog.Error?.Log(LogModule.Gameplay + "CameraManager: " + ConfigPath + " can't be loaded, the standard view holds");
        var eye = new SceneObject("PlayerCamera") { Tag = "MainCamera" };
        eye.Add<Camera>();
        _controller = eye.Add<TPSCameraController>();
        // Without a loaded asset the defaults of a new config serve, so the controller has
        // settings either way.
        _controller.Config = config ?? new TpsCameraConfig();
        CameraKit.CameraTrans = eye.Transform;
    }

    /// The player has left; nobody follows him any more.
    public void Close() => ((IManager)this).Shutdown();

    protected override void OnShutdown()
    {
        _controller.Alive()?.Object.Destroy();
        CameraKit.CameraTrans = null;
    }
}
