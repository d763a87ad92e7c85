namespace Veyra.World.Interaction.Seats;

/// Stands alone: who sits on it turns to his neighbours.
public sealed class Chair : RoomySeat
{
    /// Degrees to each side.
    const float Turn = 38;

    public override InteractWithSceneObj Take(ISeated owner) => new InteractWithChairState(owner);

    public override (ulong, Vector3, System.Numerics.Quaternion) At(int place) =>
        (NetId, Root.Position, Root.Rotation * Angles.ToRotation(new Vector3(0, (1 - place) * Turn, 0)));
}
