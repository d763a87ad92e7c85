/*
 * Corrects the camera in late update, in up to three steps that build on each other. PullPivotIn
 * reduces the sideways offset and puts the camera at its desired place, ShortenArm measures the
 * free length behind the pivot, and MoveForwardInTime eases the camera forward if LooksFree
 * reports a blocked side. The steps pass their results on through the shared CameraKit, so their
 * order matters.
 */
using Engine.Physics;

namespace Veyra.World.Cameras;

/// <summary>Moves the camera so that no obstacle is between it and the target.</summary>
public sealed class CameraOcclusionDetectionComp : CameraCompBase
{
    /// <summary>Box inside which obstacles are ignored. Static, because the player sits in only one vehicle at a time.</summary>
    static BoxCollider? exclusionBoxCollider;

    readonly CameraOcclusionDetectionConfig config;
    Vector3 currentPivotOffset;
    Vector3 cameraForwardDampVelocity;
    bool enableDirectOcclusionDetection = true;

    public CameraOcclusionDetectionComp(CameraKit cameraKit, CameraOcclusionDetectionConfig config) : base(cameraKit)
    {
        this.config = config;
        // Only forgets the offset and leaves the pivot alone, so the next PullPivotIn applies its
        // whole offset again.
        cameraKit.Placed += () => currentPivotOffset = Vector3.Zero;
        Listen(CameraEvents.ToggleDirectOcclusionDetection, value => enableDirectOcclusionDetection = value);
        Listen(CameraEvents.SetExclusionCollider, static value => exclusionBoxCollider = value);
    }

    /// <summary>
    /// Looked up at first use; once the mask is non-zero, later changes to the layer names have no
    /// effect.
    /// </summary>
    int CollisionLayers => field == 0 ? field = Layers.Mask(config.collisionLayers) : field;

    public override void OnLateUpdate()
    {
        if (config.enabled && cameraKit is { TransitionDone: true, IsInFirstPersonView: false }
            && cameraKit.CurrTarget.Alive() is { } target)
            HandleCameraOcclusion(target);
    }

    void HandleCameraOcclusion(Transform target)
    {
        // Read before ShortenArm overwrites it, because MoveForwardInTime needs the length from
        // the start of the frame.
        var arm = cameraKit.OriginalArmLength;
        var forward = cameraKit.CameraTrans.Forward;
        if (cameraKit.TargetSwitchDone)
            PullPivotIn(target, forward);
        ShortenArm(arm, forward);
        if (config.openOcclusionPrediction && !(LooksFree(-1, forward) && LooksFree(1, forward)))
            MoveForwardInTime(arm, forward);
    }

    /// <summary>Reduces the camera's sideways offset if there is a wall beside the target.</summary>
    void PullPivotIn(Transform target, Vector3 forward)
    {
        var origin = target.Position + Vector3.UnitY * cameraKit.PivotPosition.Y;
        var way = cameraKit.LookAtPoint - forward * cameraKit.MaxArmLength - origin;
        var length = way.Length();
        // k is the blocked share of the way: a hit at 3 m of 4 m gives 0.25 and takes a quarter
        // off the sideways offset.
        var k = length > 1e-3f && Raycast(origin, way, length, out var hit) ? 1 - hit.Distance / length : 0;
        var original = cameraKit.OriginalPivotPosition;
        var offset = new Vector3(original.X, 0, original.Z) * -k;
        // Adding only the difference keeps what others have added to the pivot.
        cameraKit.PivotPosition += offset - currentPivotOffset;
        currentPivotOffset = offset;
        cameraKit.CameraTrans.Position = cameraKit.CameraDesiredPos;
    }

    void ShortenArm(float arm, Vector3 forward)
    {
        var camera = cameraKit.CameraTrans;
        var pivot = camera.Position + forward * arm;
        var free = cameraKit.MaxArmLength;
        if (Spherecast(pivot, -forward, free, out var hit))
        {
            var reach = Vector3.Distance(hit.Point + hit.Normal * config.collisionRadius, pivot);
            // With direct detection off, an obstacle nearer than the current arm is ignored and
            // the arm gets its full length.
            if (reach >= arm || enableDirectOcclusionDetection)
                free = Math.Min(reach, free);
        }
        camera.Position += forward * (arm - free);
        cameraKit.OriginalArmLength = free;
    }

    /// <summary>
    /// One ray that hits nothing makes the side free. By default the rays lie at 15 and 30 degrees;
    /// with fewer than two rays in all, the side counts as blocked.
    /// </summary>
    bool LooksFree(int side, Vector3 forward)
    {
        var camera = cameraKit.CameraTrans;
        for (var i = 0; i < config.detectionRayCount / 2; i++)
        {
            var angle = config.detectionRaySpreadAngleMin / 2 + config.detectionRayIntervalAngle * i;
            // Dividing by the cosine makes slanted rays reach as deep as the pivot.
            if (!Spherecast(camera.Position, Turned(forward, side * angle),
                cameraKit.OriginalArmLength / MathF.Cos(angle * Angles.ToRadians), out _))
                return true;
        }
        return false;
    }

    void MoveForwardInTime(float arm, Vector3 forward)
    {
        var pivot = cameraKit.LookAtPoint;
        var half = config.offsetRaySpreadAngle / 2;
        for (var side = -1; side <= 1; side += 2)
        {
            // The angle's sign flips because this ray points backwards and must swing to the same
            // side.
            if (LooksFree(side, forward) || !Spherecast(pivot, Turned(-forward, -side * half), cameraKit.OriginalArmLength, out var hit))
                continue;
            // Position along the arm, negative behind the pivot: 2 m at 15 degrees gives about
            // -1.93.
            var level = -MathF.Cos(half * Angles.ToRadians)
                * Vector3.Distance(hit.Point + hit.Normal * config.cameraCollisionOffset, pivot);
            if (level < -arm)
                continue;
            var camera = cameraKit.CameraTrans;
            // The smaller negative number is farther from the pivot, so by default a level of -0.5
            // becomes -1.
            var goal = pivot + forward * Math.Min(level, config.minimumOffsetToPivot);
            camera.Position = Smooth.Damp(camera.Position, goal, ref cameraForwardDampVelocity, config.cameraForwardSmoothDampTime,
                Time.Delta);
            return;
        }
    }

    Vector3 Turned(Vector3 way, float degrees) => CameraMath.RotatePointAroundPivot(way, Vector3.Zero,
        System.Numerics.Quaternion.CreateFromAxisAngle(cameraKit.CameraTrans.Up, degrees * Angles.ToRadians));

    bool Raycast(Vector3 origin, Vector3 way, float distance, out Hit hit) =>
        CameraPhysics.RaycastWithExclusionCollider(origin, way, distance, out hit, CollisionLayers, exclusionBoxCollider.Alive(),
            config.CameraOcclusionExclusionTag);

    bool Spherecast(Vector3 origin, Vector3 way, float distance, out Hit hit) =>
        CameraPhysics.SphereCastWithExclusionCollider(origin, config.sphereCastRadius, way, distance, out hit, CollisionLayers,
            exclusionBoxCollider.Alive(), config.CameraOcclusionExclusionTag);
}
