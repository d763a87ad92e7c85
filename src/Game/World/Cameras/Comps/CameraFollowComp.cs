/*
 * Moves the camera along with its target and turns it by input, or automatically after a pause.
 * OnUpdate measures the pause; OnLateUpdate then follows, turns automatically, applies input and
 * clears it, in that order. Subclasses decide when turning is allowed, how the automatic turn
 * works and how far yaw may go.
 */
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.World.Cameras;

/// <summary>Follows the target smoothly. The mouse turns the camera; without input it turns back by itself.</summary>
public abstract class CameraFollowComp : CameraCompBase
{
    readonly CameraFollowConfig config;
    Vector2 cameraInput;
    Vector3 cameraFollowVelocity;
    /// <summary>
    /// The smoothed position of the last frame, not the target's real one. Null makes following
    /// start afresh at the target.
    /// </summary>
    Vector3? prevTargetPos;
    float noCameraInputDeltaTime;

    protected CameraFollowComp(CameraKit cameraKit, CameraFollowConfig config) : base(cameraKit)
    {
        this.config = config;
        ListenInput<Vector2>(InputEventId.CameraInput, input => cameraInput = input);
        Listen(CameraEvents.CameraTargetSwitched, _ => prevTargetPos = null);
    }

    /// <summary>
    /// Blocks only turning; the camera still follows the target's position while this is false.
    /// </summary>
    protected virtual bool CanTurn => true;

    public override void OnEnable()
    {
        prevTargetPos = null;
        base.OnEnable();
    }

    /// <summary>Aiming and attacking also keep the camera from turning by itself.</summary>
    public override void OnUpdate() =>
        noCameraInputDeltaTime = cameraInput == Vector2.Zero && !InputManager.IsAiming && !InputManager.IsAttack ? noCameraInputDeltaTime
        + Time.Delta : 0;

    public override void OnLateUpdate()
    {
        if (!config.enabled || cameraKit.CurrTarget.Alive() is not { } target)
            return;
        FollowTarget(target.Position);
        if (CanTurn && noCameraInputDeltaTime > config.timeWaitUntilTransferState)
            RotateCameraAutomatically(target);
        if (CanTurn)
            RotateCameraWithInput(target, cameraKit.Scale(cameraInput));
        // Input is used up here, so one mouse movement doesn't turn the camera again in the next
        // frame.
        cameraInput = default;
    }

    protected abstract void RotateCameraAutomatically(Transform target);

    /// <summary>Limits a horizontal turn, in degrees.</summary>
    protected virtual float LimitYaw(Transform target, float turn) => turn;

    protected void Turn(float yaw, float pitch) =>
        cameraKit.UpdateRotAndPos(Angles.ToRotation(new Vector3(0, yaw, 0)), Angles.ToRotation(new Vector3(pitch, 0, 0)));

    void FollowTarget(Vector3 now)
    {
        var before = prevTargetPos ?? now;
        var smooth = Smooth.Damp(before, now, ref cameraFollowVelocity, config.followSmoothTime, Time.Delta);
        // Adds only the smoothed step, which keeps the camera's offset: if the smoothed position
        // goes from 0 to 0.2 while the target is at 1, the camera moves 0.2.
        cameraKit.CameraTrans.Position += smooth - before;
        prevTargetPos = smooth;
    }

    /// <summary>Turns the camera. Also called without input, which moves a pitch beyond the limits back.</summary>
    void RotateCameraWithInput(Transform target, Vector2 input)
    {
        // A movement of 192 pixels on a screen 1920 wide gives 10, which at a speed of 1.4 and a
        // multiplier of 1 is a turn of 14 degrees.
        var hundredths = input / Engine.Drawing.Graphics.ScreenSize * 100;
        var pitch = CameraMath.NormalizeAngle(cameraKit.CameraTrans.WorldAngles.X);
        var goal = Math.Clamp(pitch + hundredths.Y * config.cameraVerticalSpeed, config.minVerticalAngle, config.maxVerticalAngle);
        // Pitch is passed as the change that is left after clamping: at 60 degrees, a request for
        // 10 more with a limit of 65 turns by 5.
        Turn(LimitYaw(target, hundredths.X * config.cameraHorizontalSpeed * cameraKit.HorizontalAngularSpeedMultiplier), goal - pitch);
    }
}
