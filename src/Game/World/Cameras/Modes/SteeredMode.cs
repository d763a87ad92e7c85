using Engine.Drawing;

namespace Veyra.World.Cameras;

/// A camera that the player turns and zooms on the spot.
public abstract class SteeredMode : CameraModeBase
{
    const float FovMax = 90;

    protected SteeredMode(CameraKit cameraKit) : base(cameraKit)
    {
        ListenInput<Vector2>(InputEventId.RotateLen, OnRotateLen);
        ListenInput<float>(InputEventId.ZoomLen, OnZoomLen);
    }

    /// Degrees for a movement over a hundredth of the screen.
    protected abstract float RotateSpeed { get; }

    /// Degrees of the lens for a step of the wheel, and what of it is done at once.
    protected abstract (float Speed, float Share) Zoom { get; }

    /// Degrees.
    protected virtual float NarrowestLens => 30;

    protected virtual bool CanTurn => true;

    /// The pitch and yaw that it may have, from -180 to 180.
    protected abstract Vector2 Limit(Vector2 angles);

    void OnRotateLen(Vector2 movement)
    {
        if (!CanTurn)
            return;
        var camera = cameraKit.CameraTrans;
        var turn = movement / Graphics.ScreenSize * 100 * RotateSpeed;
        var angles = camera.WorldAngles;
        angles = new Vector3(Limit(new Vector2(CameraMath.NormalizeAngle(angles.X) - turn.Y, CameraMath.NormalizeAngle(angles.Y) + turn.X)),
            0);
        camera.Rotation = Angles.ToRotation(angles);
    }

    void OnZoomLen(float steps)
    {
        var lens = cameraKit.Camera;
        lens.FieldOfView = float.Lerp(lens.FieldOfView, Math.Clamp(lens.FieldOfView + steps * Zoom.Speed, NarrowestLens, FovMax), Zoom.Share);
    }
}
