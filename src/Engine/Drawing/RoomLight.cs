namespace Engine.Drawing;

/// <summary>
/// Lights a room that is open to the street. Inside the box around its object, daylight enters only through the front, which lies along the
/// forward axis. A lamp below the ceiling is always on.
/// </summary>
public sealed class RoomLight : Component
{
    internal static readonly List<RoomLight> Running = [];

    /// <summary>Distance in metres beyond which the room's light isn't noticed.</summary>
    const float Reach = 90;

    public Vector3 Size { get; set; } = new(6, 3, 6);

    /// <summary>Colour of the light reflected by the ceiling.</summary>
    public Color32 Above { get; set; } = Color32.Rgb(0xC8B8A4);

    /// <summary>Colour of the light reflected by the floor.</summary>
    public Color32 Below { get; set; } = Color32.Rgb(0xA8917C);

    public Color32 Lamp { get; set; } = Color32.Rgb(0xFFEACB);

    /// <summary>Returns the nearest room light within reach, or null.</summary>
    internal static RoomLight? Nearest(Vector3 eye)
    {
        RoomLight? nearest = null;
        var least = Reach * Reach;
        foreach (var room in Running)
        {
            var distance = Vector3.DistanceSquared(room.Transform.Position, eye);
            if (distance < least)
                (nearest, least) = (room, distance);
        }
        return nearest;
    }

    /// <summary>Returns whether the position lies in a lit room.</summary>
    internal static bool IsInside(Vector3 place)
    {
        foreach (var room in Running)
            if (Vector3.Abs(Vector3.Transform(place - room.Transform.Position, Quaternion.Inverse(room.Transform.Rotation))) is var away
                && away.X < room.Size.X / 2 && away.Y < room.Size.Y / 2 && away.Z < room.Size.Z / 2)
                return true;
        return false;
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
