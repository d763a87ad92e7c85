using Engine.Input;

namespace FlowTests;

/// Aims with the mouse, and shoots.
static class Marksman
{
    /// Degrees by which he still misses.
    internal static float Aim(Vector3 at)
    {
        var eye = CameraManager.CameraKit.CameraTrans;
        var way = Angles.FromRotation(Angles.Looking(at - eye.Position, Vector3.UnitY));
        var error = new Vector2(Angles.Difference(TPSCameraController.Instance.Yaw, way.Y), TPSCameraController.Instance.Pitch - CameraMath.NormalizeAngle(way.X));
        InputManager.InputEvent.SendEvent(InputEventId.CameraInput, error * 3);
        return error.Length();
    }

    /// Again and again.
    internal static void Shoot(bool isOnTarget)
    {
        InputManager.InputEvent.SendEvent(InputEventId.Aim, true);
        InputManager.InputEvent.SendEvent(InputEventId.Attack, isOnTarget && Time.Now % 0.25 < 0.12);
    }

    internal static void Press(Key key, bool isDown) => Devices.Feed(new InputEvent(isDown ? InputKind.KeyDown : InputKind.KeyUp, (int)key));
}
