/*
 * Flies the camera by stored input. The listeners only record the movement and two switches;
 * OnUpdate turns the movement into a step, while the overrides give SteeredMode its speeds, limits
 * and permission to turn.
 */
using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>A camera that the player flies freely, but not through walls.</summary>
public sealed class FreeMode : SteeredMode
{
    FreeModeCameraConfig config = new();
    Vector2 moveInput;
    bool rotateLenEnabled;
    bool pauseRotation;

    public FreeMode(CameraKit cameraKit) : base(cameraKit)
    {
        ListenInput<Vector2>(InputEventId.MoveLen, move => moveInput = move);
        ListenInput(InputEventId.RotateLenSwitchTriggered, () => rotateLenEnabled = !rotateLenEnabled);
        Listen(CameraEvents.SetRotateLenSwitch, pause => pauseRotation = pause);
    }

    protected override float RotateSpeed => config.rotateSpeed;

    protected override (float Speed, float Share) Zoom => (config.zoomSpeed, config.zoomSmoothParameter);

    /// <summary>
    /// The player's toggle must be on and no pause set; a pause leaves the toggle as it was.
    /// </summary>
    protected override bool CanTurn => rotateLenEnabled && !pauseRotation;

    public override async Task OnInit() => config = await CameraManager.LoadConfig<FreeModeCameraConfig>("FreeCameraConfig");

    public override void OnUpdate()
    {
        var camera = cameraKit.CameraTrans;
        // Full forward input at speed 8 and a frame of 0.02 s gives 0.16 m.
        var way = (camera.Forward * moveInput.Y + camera.Right * moveInput.X) * config.moveSpeed * Time.Delta;
        // A zero step has no direction to sweep. On a hit the whole step is dropped, so the camera
        // doesn't slide along walls.
        if (way != Vector3.Zero
            && !PhysicsWorld.SweepSphere(camera.Position, config.colliderRadius, way, out _, way.Length(), triggers: TriggerRule.Ignore))
            camera.Position += way;
    }

    /// <summary>
    /// Only pitch is limited; yaw may go full circle.
    /// </summary>
    protected override Vector2 Limit(Vector2 angles) =>
        angles with { X = Math.Clamp(angles.X, config.minVerticalAngle, config.maxVerticalAngle) };
}
