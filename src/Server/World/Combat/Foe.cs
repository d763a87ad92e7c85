namespace Veyra.Server.World;

/// <summary>The enemy of a person of the city: either a player or another person.</summary>
readonly record struct Foe(Citizen? Player, Npc? Person)
{
    internal ulong Entity => Player?.Entity ?? Person!.Entity;

    internal Vector3 Place => Player?.Role.Place ?? Person!.Place;

    internal float HeightAt(double now) => Player?.HeightAt(now) ?? 1.3f;

    /// <summary>The health that an attack reduces. For a player in a vehicle, it is the health of the vehicle.</summary>
    internal Vitals Vitals => Player is { } player ? player.Seat?.Vehicle.Vitals ?? player.Vitals : Person!.Vitals;

    internal bool IsOutOf(Scene? scene)
    {
        if (Player is not { } player)
            return Person!.Scene != scene || Person.Vitals.IsDead;
        return !player.IsIn(scene) || !player.Scene.IsInPlay(player) || player.Vitals.IsDead;
    }
}
