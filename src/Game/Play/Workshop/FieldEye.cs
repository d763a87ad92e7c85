using Engine.Drawing;
using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// <summary>Controls the camera above a field: the keys move it, the mouse wheel zooms, and the right mouse button rotates it.</summary>
sealed class FieldEye
{
    Vector2 look = new(55, 0);

    internal Vector3 Center { get; set; }

    internal float Distance { get; set; } = 140;

    /// <summary>Returns the point on the ground under the mouse, or null if there is none.</summary>
    internal static Vector3? PlaceUnderMouse()
    {
        // The mouse position is measured from the top, but cameras measure from the bottom.
        var mouse = Devices.MousePosition with { Y = Graphics.ScreenSize.Y - Devices.MousePosition.Y };
        if (Camera.Main?.ScreenToRay(mouse) is not { } ray || ray.Direction.Y > -0.01f)
            return null;
        return ray.Origin - ray.Direction * (ray.Origin.Y / ray.Direction.Y);
    }

    internal void Update()
    {
        if (Camera.Main?.Transform is not { } eye)
            return;
        if (Devices.IsDown(MouseButton.Right))
            look = new Vector2(Math.Clamp(look.X + Devices.MouseMovement.Y * 0.2f, 4, 89), look.Y + Devices.MouseMovement.X * 0.2f);
        if (!Pointers.IsOverInterface)
            Distance = Math.Clamp(Distance * MathF.Pow(0.9f, Devices.Wheel.Y), 4, 600);
        var turn = Angles.ToRotation(new Vector3(0, look.Y, 0));
        var way = Devices.IsTyping || Devices.IsDown(Key.LeftControl)
            ? Vector3.Zero : new Vector3(Axis(Key.D, Key.A), 0, Axis(Key.W, Key.S));
        Center += Vector3.Transform(way, turn) * (Distance * Time.UnscaledDelta);
        var rotation = Angles.ToRotation(new Vector3(look.X, look.Y, 0));
        eye.SetPose(Center - Vector3.Transform(Vector3.UnitZ, rotation) * Distance, rotation);

        static float Axis(Key more, Key less) => (Devices.IsDown(more) ? 1 : 0) - (Devices.IsDown(less) ? 1 : 0);
    }
}
