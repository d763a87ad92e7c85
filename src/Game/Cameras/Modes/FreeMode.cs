/*
 * Moves the camera freely by input, while the base class is given the speeds, the limits and the
 * permission to turn. OnUpdate does the flying, with a sphere sweep as its test for obstacles.
 * Input events set the direction and toggle the turning.
 */
using Engine;
using Engine.Physics;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Flies where the player wants, but not through walls.
public sealed class FreeMode : SteeredMode
{
    FreeModeCameraConfig _config = new();
    /// <summary>
    /// Holds until the next input event, so the flight goes on between events.
    /// </summary>
    Vector2 _moveInput;
    bool _rotateLenEnabled;
    bool _pauseRotation;

    public FreeMode(CameraKit cameraKit) : base(cameraKit)
    {
        _subscribers.AddInput<Vector2>(InputEventId.MoveLen, move => _moveInput = move);
        _subscribers.AddInput(InputEventId.RotateLenSwitchTriggered, () => _rotateLenEnabled = !_rotateLenEnabled);
        _subscribers.Add<bool>(EventId.SetRotateLenSwitch, pause => _pauseRotation = pause);
    }

    protected override float RotateSpeed => _config.rotateSpeed;

    protected override (float Speed, float Share) Zoom => (_config.zoomSpeed, _config.zoomSmoothParameter);

    /// <summary>
    /// A pause overrules the player's toggle without changing it, so his choice is back afterwards.
    /// </summary>
    protected override bool CanTurn => _rotateLenEnabled && !_pauseRotation;

    public override async Task OnInit() => _config = await CameraManager.LoadConfig<FreeModeCameraConfig>("FreeCameraConfig");

    public override void OnUpdate()
    {
        var camera = _cameraKit.CameraTrans;
        var way = (camera.Forward * _moveInput.Y + camera.Right * _moveInput.X) * _config.moveSpeed * Time.Delta;
        // The whole step is swept before it is taken, and a hit cancels all of it, so the camera
        // stops instead of sliding along the wall. A zero step has no direction to sweep in.
        if (way != Vector3.Zero && !PhysicsWorld.SweepSphere(camera.Position, _config.colliderRadius, way, out _, way.Length(), triggers: TriggerRule.Ignore))
            camera.Position += way;
    }

    protected override Vector2 Limit(Vector2 angles) => angles with { X = Math.Clamp(angles.X, _config.minVerticalAngle, _config.maxVerticalAngle) };
}
