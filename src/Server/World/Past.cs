using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>
/// What a player takes along from one visit to a scene to the next. It doesn't refer to the scene, which may end meanwhile.
/// </summary>
/// <param name="citizen">The player at the end of the visit.</param>
/// <param name="until">End of the visit, in seconds on the server's clock.</param>
sealed class Past(Citizen citizen, double until)
{
    /// <summary>Unique number of the scene.</summary>
    internal ulong Scene { get; } = citizen.Scene.Unique;

    internal double Until => until;

    internal double Health { get; } = citizen.Vitals.Health;

    /// <summary>The player's health outside of matches.</summary>
    internal double HealthAtHome { get; } = citizen.Scene is MatchScene ? citizen.HealthAtHome : citizen.Vitals.Health;

    internal double Armor { get; } = citizen.Vitals.Armor;

    internal int Deeds { get; } = citizen.Deeds;

    internal double DeedAt { get; } = citizen.DeedAt;

    internal double LastFight { get; } = citizen.LastFight;

    internal Dictionary<ulong, double> Attackers { get; } = citizen.Attackers;

    internal Dictionary<int, long> SeenShops { get; } = citizen.SeenShops;

    /// <summary>Things and weapons in the player's hands.</summary>
    internal EquipmentCompProto? Hands { get; } = citizen.State.EquipProto;

    internal CommonWheelProto Wheel { get; } = Affairs.WheelOf(citizen);
}
