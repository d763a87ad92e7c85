namespace Veyra.Server.World;

/// Whom somebody of the city fights: a player, or another one of the city.
readonly record struct Foe(Citizen? Player, Npc? Person)
{
    internal ulong Entity => Player?.Entity ?? Person!.Entity;

    internal Vector3 Place => Player?.Role.Place ?? Person!.Place;

    internal float HeightAt(double now) => Player?.HeightAt(now) ?? 1.3f;

    /// In a car it takes what is meant for him.
    internal Vitals Vitals => Player is { } player ? player.Seat?.Vehicle.Vitals ?? player.Vitals : Person!.Vitals;

    internal bool IsOutOf(Scene? scene) => Player is { } player ? player.Scene != scene || !player.Scene.IsInPlay(player) || player.Session.HasEnded && !player.IsAway || player.Vitals.IsDead
        : Person!.Scene != scene || Person.Vitals.IsDead;
}
