namespace Veyra.World.Interaction.Seats;

/// A seat on which one moves.
public abstract class RoomySeat : Behaviour
{
    public ulong NetId => Get<NetObject>()?.NetId ?? 0;

    /// Somebody sits down on it.
    public abstract InteractWithSceneObj Take(ISeated owner);

    /// What he sits on at this place, and how he sits there.
    public abstract (ulong Thing, Vector3 Position, System.Numerics.Quaternion Turn) At(int place);

    private protected Transform Root => Get<NetObject>()?.CasterRoot.Alive() ?? Transform;
}
