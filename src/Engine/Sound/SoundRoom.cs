namespace Engine.Sound;

/// <summary>
/// A room, or another place with its own echo: a box centred on its object. Where several overlap, the one with the highest priority is
/// used.
/// </summary>
public sealed class SoundRoom : Component
{
    public Vector3 Size { get; set; } = new(4, 3, 4);

    public int Priority { get; set; }

    /// <summary>Reverberation time in seconds.</summary>
    public float EchoSeconds { get; set; } = 0.6f;

    /// <summary>Share of the sound that is reflected, from 0 to 1.</summary>
    public float Echo { get; set; } = 0.25f;

    /// <summary>True for places such as courtyards and underpasses, which have an echo but don't block sounds.</summary>
    public bool IsOpen { get; set; }

    public bool Holds(Vector3 place)
    {
        var local = Vector3.Abs(Transform.ToLocal(place)) * 2;
        return local.X <= Size.X && local.Y <= Size.Y && local.Z <= Size.Z;
    }

    protected override void OnEnable() => SoundRooms.Add(this);

    protected override void OnDisable() => SoundRooms.Remove(this);
}
