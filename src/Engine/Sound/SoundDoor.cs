namespace Engine.Sound;

/// <summary>An opening through which sound passes between the rooms on both sides. One of them may be outdoors.</summary>
public sealed class SoundDoor : Component
{
    /// <summary>The rooms of a door are looked up at two points: this many metres in front of it, and as far behind it.</summary>
    const float Step = 0.6f;

    /// <summary>How far the door is open, from 0 to 1.</summary>
    public float Openness { get; set; } = 1;

    internal Vector3 Place => Transform.Position;

    internal SoundRoom? Front => SoundRooms.At(Place + Transform.Forward * Step);

    internal SoundRoom? Back => SoundRooms.At(Place - Transform.Forward * Step);

    protected override void OnEnable() => SoundRooms.Add(this);

    protected override void OnDisable() => SoundRooms.Remove(this);
}
