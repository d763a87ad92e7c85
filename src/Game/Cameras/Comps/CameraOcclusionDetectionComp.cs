/*
 * Shifts the camera in OnLateUpdate so that colliders don't hide the target. First the sideways
 * pivot offset shrinks, then the arm is cut to the free length behind the pivot, and last, if
 * prediction is on, rays to both sides look for walls about to come in and ease the camera
 * forward. The steps build on each other: they share the camera's position and the current arm
 * length, which is kept in OriginalArmLength, while MaxArmLength is the full one. Nothing happens
 * in first person, during a transition or without a living target.
 */
using Engine;
using Engine.Physics;
using Veyra.Framework.Manager;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Keeps walls from coming between the target and the camera.
public sealed class CameraOcclusionDetectionComp : CameraCompBase
{
    /// Shared: the player sits in one vehicle at a time.
    static BoxCollider? _exclusionBoxCollider;

    readonly CameraOcclusionDetectionConfig _config;
    Vector3 _currentPivotOffset;
    Vector3 _cameraForwardDampVelocity;
    bool _enableDirectOcclusionDetection = true;

    public CameraOcclusionDetectionComp(CameraKit cameraKit, CameraOcclusionDetectionConfig config) : base(cameraKit)
    {
        _config = config;
        // Without this the next pull-in would subtract an offset that dates from before the
        // placement.
        cameraKit.Placed += () => _currentPivotOffset = Vector3.Zero;
        _subscribers.Add<bool>(EventId.ToggleDirectOcclusionDetection, value => _enableDirectOcclusionDetection = value);
        _subscribers.Add<BoxCollider?>(EventId.SetExclusionCollider, static value => _exclusionBoxCollider = value);
    }

    /// <summary>
    /// The mask is worked out at first use and then kept; 0 stands for not yet known.
    /// </summary>
    int CollisionLayers => field == 0 ? field = Layers.Mask(_config.collisionLayers) : field;

    public override void OnLateUpdate()
    {
        if (_config.enabled && _cameraKit is { TransitionDone: true, IsInFirstPersonView: false } && _cameraKit.CurrTarget.Alive() is { } target)
            HandleCameraOcclusion(target);
    }

    void HandleCameraOcclusion(Transform target)
    {
        var (arm, forward) = (_cameraKit.OriginalArmLength, _cameraKit.CameraTrans.Forward);
        if (_cameraKit.TargetSwitchDone)
            PullPivotIn(target, forward);
        ShortenArm(arm, forward);
        if (_config.openOcclusionPrediction && !(LooksFree(-1, forward) && LooksFree(1, forward)))
            MoveForwardInTime(arm, forward);
    }

    /// The shoulder comes to the middle where a wall is beside him.
    void PullPivotIn(Transform target, Vector3 forward)
    {
        var origin = target.Position + Vector3.UnitY * _cameraKit.PivotPosition.Y;
        var way = _cameraKit.LookAtPoint - forward * _cameraKit.MaxArmLength - origin;
        var length = way.Length();
        // The share of the way that is blocked: with a length of 4 and a hit at 3, k is 0.25, and
        // a shoulder offset of 0.6 loses 0.15. A way of almost no length has no direction to cast
        // in and counts as free.
        var k = length > 1e-3f && Raycast(origin, way, length, out var hit) ? 1 - hit.Distance / length : 0;
        var original = _cameraKit.OriginalPivotPosition;
        var offset = new Vector3(original.X, 0, original.Z) * -k;
        // The last offset is taken out as the new one goes in, so they don't add up from frame to
        // frame.
        _cameraKit.PivotPosition += offset - _currentPivotOffset;
        _currentPivotOffset = offset;
        // ShortenArm reckons the pivot from the camera's position, so the camera has to follow the
        // changed pivot first.
        _cameraKit.CameraTrans.Position = _cameraKit.CameraDesiredPos;
    }

    void ShortenArm(float arm, Vector3 forward)
    {
        var camera = _cameraKit.CameraTrans;
        var pivot = camera.Position + forward * arm;
        // The full length is tried anew in every pass, so the arm grows again as soon as the wall
        // is gone.
        var free = _cameraKit.MaxArmLength;
        if (Spherecast(pivot, -forward, free, out var hit))
        {
            // The hit point is moved off the wall along its normal, which keeps the camera from
            // touching the surface.
            var reach = Vector3.Distance(hit.Point + hit.Normal * _config.collisionRadius, pivot);
            // With direct detection off, a wall nearer than the present arm doesn't count and the
            // full length stands.
            if (reach >= arm || _enableDirectOcclusionDetection)
                free = Math.Min(reach, free);
        }
        // An arm of 3 with 2 free moves the camera 1 forward; with 4 free it moves 1 back.
        camera.Position += forward * (arm - free);
        _cameraKit.OriginalArmLength = free;
    }

    /// <summary>
    /// One free ray is enough for a side. Half the count goes to each side, so 5 makes two rays,
    /// and a count below 2 leaves a side blocked.
    /// </summary>
    bool LooksFree(int side, Vector3 forward)
    {
        var camera = _cameraKit.CameraTrans;
        for (var i = 0; i < _config.detectionRayCount / 2; i++)
        {
            var angle = _config.detectionRaySpreadAngleMin / 2 + _config.detectionRayIntervalAngle * i;
            // Dividing by the cosine lets slanted rays reach as deep as the pivot: with an arm of
            // 3, a ray at 60 degrees is 6 long.
            if (!Spherecast(camera.Position, Turned(forward, side * angle), _cameraKit.OriginalArmLength / MathF.Cos(angle * Angles.ToRadians), out _))
                return true;
        }
        return false;
    }

    void MoveForwardInTime(float arm, Vector3 forward)
    {
        var (pivot, half) = (_cameraKit.LookAtPoint, _config.offsetRaySpreadAngle / 2);
        for (var side = -1; side <= 1; side += 2)
        {
            // Only a blocked side is of interest. The angle's sign is turned round because this
            // ray runs backwards from the pivot, which keeps it on the same side as the rays of
            // LooksFree.
            if (LooksFree(side, forward) || !Spherecast(pivot, Turned(-forward, -side * half), _cameraKit.OriginalArmLength, out var hit))
                continue;
            // The place along the view, negative behind the pivot: a distance of 2 at 60 degrees
            // gives -1. Below -arm the wall lies further back than the camera was, so it is left
            // alone.
            var level = -MathF.Cos(half * Angles.ToRadians) * Vector3.Distance(hit.Point + hit.Normal * _config.cameraCollisionOffset, pivot);
            if (level < -arm)
                continue;
            var camera = _cameraKit.CameraTrans;
            var goal = pivot + forward * Math.Min(level, _config.minimumOffsetToPivot);
            camera.Position = Smooth.Damp(camera.Position, goal, ref _cameraForwardDampVelocity, _config.cameraForwardSmoothDampTime, Time.Delta);
            return;
        }
    }

    Vector3 Turned(Vector3 way, float degrees) => CameraMath.RotatePointAroundPivot(way, Vector3.Zero, System.Numerics.Quaternion.CreateFromAxisAngle(_cameraKit.CameraTrans.Up, degrees * Angles.ToRadians));

    bool Raycast(Vector3 origin, Vector3 way, float distance, out Hit hit) =>
        CameraPhysics.RaycastWithExclusionCollider(origin, way, distance, out hit, CollisionLayers, _exclusionBoxCollider.Alive(), _config.CameraOcclusionExclusionTag);

    bool Spherecast(Vector3 origin, Vector3 way, float distance, out Hit hit) =>
        CameraPhysics.SphereCastWithExclusionCollider(origin, _config.sphereCastRadius, way, distance, out hit, CollisionLayers, _exclusionBoxCollider.Alive(), _config.CameraOcclusionExclusionTag);
}
