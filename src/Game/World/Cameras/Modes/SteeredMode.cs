using Engine.Drawing;

namespace Veyra.World.Cameras;

/// <summary>Base of cameras that the player turns and zooms.</summary>
public abstract class SteeredMode : CameraModeBase
{
    const float FovMax = 90;

    protected SteeredMode(CameraKit cameraKit) : base(cameraKit)
    {
        ListenInput<Vector2>(InputEventId.RotateLen, OnRotateLen);
        ListenInput<float>(InputEventId.ZoomLen, OnZoomLen);
    }

    /// <summary>Degrees by which the camera turns when the mouse moves over a hundredth of the screen.</summary>
    protected abstract float RotateSpeed { get; }

    /// <summary>Change of the field of view in degrees for each step of the mouse wheel, and the share of it that is applied.</summary>
    protected abstract (float Speed, float Share) Zoom { get; }

    /// <summary>Smallest field of view in degrees.</summary>
    protected virtual float NarrowestLens => 30;

    protected virtual bool CanTurn => true;

    /// <summary>Limits pitch and yaw, both from -180 to 180 degrees.</summary>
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
        var wanted = Math.Clamp(lens.FieldOfView + steps * Zoom.Speed, NarrowestLens, FovMax);
        lens.FieldOfView = float.Lerp(lens.FieldOfView, wanted, Zoom.Share);
    }
}
