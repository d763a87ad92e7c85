namespace Engine.Drawing;

/// A room that one looks and walks into from the street. Within the box around its object no light comes from outside but through its
/// front, along the object's forward axis: a lamp below the ceiling lights it by day and by night.
public sealed class RoomLight : Component
{
    internal static readonly List<RoomLight> Running = [];

    /// Metres from which nobody sees how a room is lit.
    const float Reach = 90;

    public Vector3 Size { get; set; } = new(6, 3, 6);

    /// What comes back from the ceiling, and from the floor.
    public Color32 Above { get; set; } = Color32.Rgb(0xC8B8A4);

    public Color32 Below { get; set; } = Color32.Rgb(0xA8917C);

    public Color32 Lamp { get; set; } = Color32.Rgb(0xFFEACB);

    /// The one that is nearest to a place, if it is near at all.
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

    /// This place lies in one of them.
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
