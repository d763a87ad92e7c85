namespace Veyra.World.Cameras;

/// <summary>A fixed camera that the player can turn within limits, such as a telescope.</summary>
public sealed class FixedMode(CameraKit cameraKit) : SteeredMode(cameraKit)
{
    /// <summary>Smallest pitch, and smallest yaw relative to the first view, in degrees.</summary>
    Vector2 min = new(-60, -80);

    /// <summary>Largest pitch, and largest yaw relative to the first view, in degrees.</summary>
    Vector2 max = new(60, 80);

    float ahead, usualLens;

    protected override float RotateSpeed => 5;

    protected override (float Speed, float Share) Zoom => (-5, 0.8f);

    protected override float NarrowestLens => 6;

    public void InitFixedCamera(Transform view, float vertMin, float vertMax, float horiMin, float horiMax)
    {
        cameraKit.CameraTrans.SetPose(view.Position, view.Rotation);
        ahead = view.WorldAngles.Y;
        (min, max) = (new Vector2(vertMin, horiMin), new Vector2(vertMax, horiMax));
    }

    public override void OnEnable()
    {
        base.OnEnable();
        usualLens = cameraKit.Camera.FieldOfView;
    }

    public override void OnDisable()
    {
        base.OnDisable();
        if (usualLens > 0)
            cameraKit.Camera.FieldOfView = usualLens;
        usualLens = 0;
    }

    protected override Vector2 Limit(Vector2 angles) => new(Math.Clamp(angles.X, min.X, max.X),
        ahead + Math.Clamp(CameraMath.NormalizeAngle(angles.Y - ahead), min.Y, max.Y));
}
