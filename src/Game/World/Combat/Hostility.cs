namespace Veyra.World.Combat;

/// <summary>Tells whom the local player may hurt. The server makes the final decision.</summary>
public static class Hostility
{
    /// <summary>Times at which other players have last hurt the local one, by role, in milliseconds on the server's clock.</summary>
    static readonly Dictionary<ulong, long> attackers = [];

    public static bool MayHurt(Controller target) => target switch
    {
        PedController ped => ped.Data is not { BaseStatus.IsDead: true } && WouldFight(ped) && IsOpen(ped),
        MonsterController npc => !npc.IsDead,
        PlayerController => false,
        _ => true,
    };

    /// <summary>
    /// Returns true if the other player is safe only because the police aren't after him, he hasn't attacked the local player, and the
    /// local player hasn't harmed people of the city.
    /// </summary>
    public static bool IsTruce(PedController ped) => WouldFight(ped) && !IsOpen(ped);

    /// <summary>Returns true if the player takes no part in fights, because of passive mode or the settings.</summary>
    internal static bool IsPeaceful(PlayerData? player) => player?.WantedStatusData is { PassiveMode: true } or { IsPeaceful: true };

    /// <summary>
    /// Stores that the local player was attacked by this entity. Attacks other than shots and explosions are also reported if they hurt
    /// nobody, and then don't count.
    /// </summary>
    internal static void Remember(ulong attacker, bool isShot = false)
    {
        if (PedManager.PedList.TryGetValue(attacker, out var ped)
            && (isShot || WouldFight(ped) && MayHurt(ped.Data!, DataManager.Player!, ped)))
            attackers[RoleOf(ped)] = DayTimeManager.GetServerTimeStamp();
    }

    static bool WouldFight(PedController ped) => DataManager.Player is { } own && ped.Data is { } other
        && !IsPeaceful(own) && !IsPeaceful(other)
        && !AreMates(own, other);

    static bool IsOpen(PedController ped) => MayHurt(DataManager.Player!, ped.Data!, ped);

    /// <summary>
    /// Tells whether one player may hurt another who takes part in fights. After an attack by <paramref name="ped"/>, who is one of the
    /// two, both may for a while, because the local player is expected to strike back.
    /// </summary>
    static bool MayHurt(PlayerData attacker, PlayerData victim, PedController ped) => FightRules.MayHurt(
        victim.WantedStatusData is { WantedStatusLevel: > 0 }, attacker.WantedStatusData is { IsGuilty: true }, SinceHurtBy(ped));

    static double SinceHurtBy(PedController ped) =>
        attackers.TryGetValue(RoleOf(ped), out var time) ? (DayTimeManager.GetServerTimeStamp() - time) / 1000d : double.PositiveInfinity;

    static ulong RoleOf(PedController ped) => ped.Data?.BaseInfo?.RoleId ?? 0;

    static bool AreMates(PlayerData one, PlayerData other) =>
        one.TeamInfo is { IsInTeam: true, TeamInfo.TeamId: var team } && other.TeamInfo is { IsInTeam: true, TeamInfo.TeamId: var his }
        && his == team;
}
