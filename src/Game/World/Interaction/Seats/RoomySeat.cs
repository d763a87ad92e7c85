namespace Veyra.World.Interaction.Seats;

/// <summary>Base of seats on which the player can move.</summary>
public abstract class RoomySeat : Behaviour
{
    public ulong NetId => Get<NetObject>()?.NetId ?? 0;

    /// <summary>Creates the state for a character who sits down here.</summary>
    public abstract InteractWithSceneObj Take(ISeated owner);

    /// <summary>Returns the object, position and rotation of a place.</summary>
    public abstract (ulong Thing, Vector3 Position, System.Numerics.Quaternion Turn) At(int place);

    private protected Transform Root => Get<NetObject>()?.CasterRoot.Alive() ?? Transform;
}
