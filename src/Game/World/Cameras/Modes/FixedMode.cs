namespace Veyra.World.Cameras;

/// Stands at a point from where the player looks around within limits, as through a telescope.
public sealed class FixedMode(CameraKit cameraKit) : SteeredMode(cameraKit)
{
    /// Pitch and yaw in the world.
    Vector2 min = new(-60, -80), max = new(60, 80);

    protected override float RotateSpeed => 5;

    protected override (float Speed, float Share) Zoom => (-5, 0.8f);

    public void InitFixedCamera(Transform view, float vertMin, float vertMax, float horiMin, float horiMax)
    {
        cameraKit.CameraTrans.SetPose(view.Position, view.Rotation);
        (min, max) = (new Vector2(vertMin, horiMin), new Vector2(vertMax, horiMax));
    }

    protected override Vector2 Limit(Vector2 angles) => Vector2.Clamp(angles, min, max);
}
