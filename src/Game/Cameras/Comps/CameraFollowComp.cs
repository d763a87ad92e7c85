/*
 * Moves the camera with its target and turns it, leaving to subclasses how it turns by itself.
 * OnUpdate counts how long the view has been left alone. OnLateUpdate then carries the camera
 * along, turns it automatically once that time exceeds the configured wait, and applies the mouse
 * last. Input arrives through events between frames and is used up in OnLateUpdate.
 */
using Engine;
using Veyra.Framework.Manager;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Goes softly along with the target, turns with the mouse, and by itself when the mouse rests.
public abstract class CameraFollowComp : CameraCompBase
{
    readonly CameraFollowConfig config;
    Vector2 _cameraInput;
    Vector3 _cameraFollowVelocity;
    Vector3? _prevTargetPos;
    float _noCameraInputDeltaTime;

    protected CameraFollowComp(CameraKit cameraKit, CameraFollowConfig config) : base(cameraKit)
    {
        this.config = config;
        _subscribers.AddInput<Vector2>(InputEventId.CameraInput, input => _cameraInput = input);
        // Null makes the next step start at the new target's own place; otherwise the camera would
        // be dragged across from the old one.
        _subscribers.Add<Transform>(EventId.CameraTargetSwitched, _ => _prevTargetPos = null);
    }

    protected virtual bool CanTurn => true;

    public override void OnEnable()
    {
        _prevTargetPos = null;
        base.OnEnable();
    }

    /// Who aims or strikes doesn't want the view to turn away either.
    public override void OnUpdate() =>
        _noCameraInputDeltaTime = _cameraInput == Vector2.Zero && !InputManager.IsAniming && !InputManager.IsAttack ? _noCameraInputDeltaTime + Time.Delta : 0;

    public override void OnLateUpdate()
    {
        if (!config.enabled || _cameraKit.CurrTarget.Alive() is not { } target)
            return;
        FollowTarget(target.Position);
        if (CanTurn && _noCameraInputDeltaTime > config.timeWaitUntilTransferState)
            RotateCameraAutomatically(target);
        if (CanTurn)
            RotateCameraWithInput(target, _cameraKit.Scale(_cameraInput));
        // Used input must go, or a single movement of the mouse would keep turning the view and
        // the time of rest would never grow.
        _cameraInput = default;
    }

    protected abstract void RotateCameraAutomatically(Transform target);

    /// Of the way that the mouse asks for, what is allowed.
    protected virtual float LimitYaw(Transform target, float turn) => turn;

    protected void Turn(float yaw, float pitch) =>
        _cameraKit.UpdateRotAndPos(Angles.ToRotation(new Vector3(0, yaw, 0)), Angles.ToRotation(new Vector3(pitch, 0, 0)));

    void FollowTarget(Vector3 now)
    {
        var before = _prevTargetPos ?? now;
        var smooth = Smooth.Damp(before, now, ref _cameraFollowVelocity, config.followSmoothTime, Time.Delta);
        // Only the step of the smoothed target is added, so the camera keeps its distance and
        // whatever else has shifted it.
        _cameraKit.CameraTrans.Position += smooth - before;
        _prevTargetPos = smooth;
    }

    /// Also at rest, which brings a pitch beyond the limits back.
    void RotateCameraWithInput(Transform target, Vector2 input)
    {
        var hundredths = input / Engine.Drawing.Graphics.ScreenSize * 100;
        var pitch = CameraMath.NormalizeAngle(_cameraKit.CameraTrans.WorldAngles.X);
        // The input counts in hundredths of the screen: 192 on a width of 1920 gives 10, and a
        // speed of 2 makes 20 degrees of it. With a pitch of 85, a maximum of 80 and no input, the
        // goal is 80 and the turn -5.
        var goal = Math.Clamp(pitch + hundredths.Y * config.cameraVerticalSpeed, config.minVerticalAngle, config.maxVerticalAngle);
        Turn(LimitYaw(target, hundredths.X * config.cameraHorizontalSpeed * _cameraKit.HorizontalAngularSpeedMultiplier), goal - pitch);
    }
}
