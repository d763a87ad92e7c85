namespace Engine.Sound;

/// Lets sounds through between the two rooms on either side of it; out of doors is one as well.
public sealed class SoundDoor : Component
{
    /// Metres before and behind it, where its rooms are looked for.
    const float Step = 0.6f;

    /// 0 is shut, 1 wide open.
    public float Openness { get; set; } = 1;

    internal Vector3 Place => Transform.Position;

    internal SoundRoom? Front => SoundRooms.At(Place + Transform.Forward * Step);

    internal SoundRoom? Back => SoundRooms.At(Place - Transform.Forward * Step);

    protected override void OnEnable() => SoundRooms.Add(this);

    protected override void OnDisable() => SoundRooms.Remove(this);
}
