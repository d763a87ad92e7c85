namespace Veyra.World.Cameras;

/// Stands at a point from where the player looks around within limits, as through a telescope.
public sealed class FixedMode(CameraKit cameraKit) : SteeredMode(cameraKit)
{
    /// Pitch in the world, and yaw to both sides of the first view.
    Vector2 min = new(-60, -80), max = new(60, 80);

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
