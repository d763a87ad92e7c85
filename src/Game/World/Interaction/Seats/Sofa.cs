namespace Veyra.World.Interaction.Seats;

/// <summary>One place of a sofa. The neighbouring places are objects of their own, on which other players may sit.</summary>
public sealed class Sofa : RoomySeat
{
    /// <summary>All places of the sofa, from the sitters' right to their left.</summary>
    readonly List<Sofa> row = [];

    public override InteractWithSceneObj Take(ISeated owner)
    {
        row.Clear();
        row.Add(this);
        while (Beside(row[0], 1) is { } next)
            row.Insert(0, next);
        while (Beside(row[^1], -1) is { } next)
            row.Add(next);
        return new InteractWithSofaState(owner, row.Count, row.IndexOf(this));
    }

    public override (ulong, Vector3, System.Numerics.Quaternion) At(int place) =>
        row[place].Alive() is { } seat ? (seat.NetId, seat.Root.Position, seat.Root.Rotation) : (0, Root.Position, Root.Rotation);

    /// <summary>Returns the neighbouring place to the right (1) or left (-1); null if there is none.</summary>
    static Sofa? Beside(Sofa seat, int side)
    {
        foreach (var thing in NetObjectManager.Objects.Values)
            if (thing.Alive()?.Get<Sofa>() is { } other && other != seat && other.Root.Position - seat.Root.Position is var way
                && way.Length() < SeatRules.Apart && Vector3.Dot(way, seat.Root.Right) * side > SeatRules.Apart / 2
                && Vector3.Dot(seat.Root.Forward, other.Root.Forward) > 0.9f)
                return other;
        return null;
    }
}
