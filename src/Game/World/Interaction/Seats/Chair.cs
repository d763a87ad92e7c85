namespace Veyra.World.Interaction.Seats;

/// <summary>A single chair on which the player can turn to the neighbours.</summary>
public sealed class Chair : RoomySeat
{
    /// <summary>Angle in degrees by which the player can turn to each side.</summary>
    const float Turn = 38;

    public override InteractWithSceneObj Take(ISeated owner) => new InteractWithChairState(owner);

    public override (ulong, Vector3, System.Numerics.Quaternion) At(int place) =>
        (NetId, Root.Position, Root.Rotation * Angles.ToRotation(new Vector3(0, (1 - place) * Turn, 0)));
}
