namespace Engine.Sound;

/// A room, or a place with an echo of its own: a box around its object. Where several overlap, the highest priority counts.
public sealed class SoundRoom : Component
{
    public Vector3 Size { get; set; } = new(4, 3, 4);

    public int Priority { get; set; }

    /// Seconds in which its echo dies away.
    public float EchoSeconds { get; set; } = 0.6f;

    /// The share that the room sends back.
    public float Echo { get; set; } = 0.25f;

    /// A courtyard or an underpass has an echo, but lets all sounds in and out.
    public bool IsOpen { get; set; }

    public bool Holds(Vector3 place)
    {
        var local = Vector3.Abs(Transform.ToLocal(place)) * 2;
        return local.X <= Size.X && local.Y <= Size.Y && local.Z <= Size.Z;
    }

    protected override void OnEnable() => SoundRooms.Add(this);

    protected override void OnDisable() => SoundRooms.Remove(this);
}
