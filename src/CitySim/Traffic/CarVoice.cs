using Engine.Sound;

namespace CitySim.Traffic;

/// <summary>Describes how the sounds of a kind of car differ from the common ones.</summary>
public sealed class CarVoice
{
    internal static readonly CarVoice Common = new();

    internal static CarVoice Of(EntityWorld world, CarKind[] kinds, Entity car) =>
        world.Read<CarModelComponent>(car).Value is var model && model < kinds.Length ? kinds[model].Voice : Common;

    /// <summary>Looping engine sound, or null for the common one.</summary>
    public SoundClip? Engine { get; init; }

    /// <summary>Pitch relative to the common engine sound.</summary>
    public float EnginePitch { get; init; } = 1;

    public float HornPitch { get; init; } = 1;

    public float DoorPitch { get; init; } = 1;
}
