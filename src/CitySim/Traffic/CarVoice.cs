using Engine.Sound;

namespace CitySim.Traffic;

/// How a kind of car sounds, where it doesn't sound as all others do.
public sealed class CarVoice
{
    internal static readonly CarVoice Common = new();

    internal static CarVoice Of(EntityWorld world, CarKind[] kinds, Entity car) =>
        world.Read<CarModelComponent>(car).Value is var model && model < kinds.Length ? kinds[model].Voice : Common;

    /// It runs on; null for the common one.
    public SoundClip? Engine { get; init; }

    /// Beside the usual height of each.
    public float EnginePitch { get; init; } = 1;

    public float HornPitch { get; init; } = 1;

    public float DoorPitch { get; init; } = 1;
}
