using Engine.Input;

namespace FlowTests;

/// <summary>Aims with the mouse and shoots.</summary>
static class Marksman
{
    /// <summary>
    /// Turns the camera towards a place, and returns the angles in degrees by which it still misses. A moving target needs an additional
    /// <paramref name="push"/>.
    /// </summary>
    internal static Vector2 Aim(Vector3 at, Vector2 push = default)
    {
        var eye = CameraManager.CameraKit.CameraTrans;
        var way = Angles.FromRotation(Angles.Looking(at - eye.Position, Vector3.UnitY));
        var error = new Vector2(Angles.Difference(TPSCameraController.Instance.Yaw, way.Y),
            TPSCameraController.Instance.Pitch - CameraMath.NormalizeAngle(way.X));
        InputManager.InputEvent.SendEvent(InputEventId.CameraInput, error * 3 + push);
        return error;
    }

    /// <summary>Holds the aim, and fires in short bursts while it is on the target.</summary>
    internal static void Shoot(bool isOnTarget)
    {
        InputManager.InputEvent.SendEvent(InputEventId.Aim, true);
        InputManager.InputEvent.SendEvent(InputEventId.Attack, isOnTarget && Time.Now % 0.25 < 0.12);
    }

    internal static void Press(Key key, bool isDown)
    {
        if (Devices.IsDown(key) != isDown)
            Devices.Feed(new InputEvent(isDown ? InputKind.KeyDown : InputKind.KeyUp, (int)key));
    }
}
