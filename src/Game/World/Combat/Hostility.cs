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
    /// Returns true if the other player is safe only because neither of the two is wanted by the police, and the other one hasn't attacked.
    /// </summary>
    public static bool IsTruce(PedController ped) => WouldFight(ped) && !IsOpen(ped);

    /// <summary>
    /// Stores that the local player was attacked by this entity. Attacks other than shots and explosions are also reported if they hurt
    /// nobody, and then don't count.
    /// </summary>
    internal static void Remember(ulong attacker, bool isShot = false)
    {
        if (PedManager.PedList.TryGetValue(attacker, out var ped) && (isShot || WouldFight(ped) && IsOpen(ped)))
            attackers[RoleOf(ped)] = DayTimeManager.GetServerTimeStamp();
    }

    static bool WouldFight(PedController ped) => DataManager.Player is { } own && ped.Data is { } other
        && !IsPeaceful(own) && !IsPeaceful(other)
        && !AreMates(own, other);

    /// <summary>
    /// Returns true if the other player may be hurt now. For the server it also matters why the police look for somebody, which the client
    /// doesn't know.
    /// </summary>
    static bool IsOpen(PedController ped) => FightRules.MayHurt(IsWanted(ped.Data!), IsWanted(DataManager.Player!), SinceHurtBy(ped));

    static double SinceHurtBy(PedController ped) =>
        attackers.TryGetValue(RoleOf(ped), out var time) ? (DayTimeManager.GetServerTimeStamp() - time) / 1000d : double.PositiveInfinity;

    static ulong RoleOf(PedController ped) => ped.Data?.BaseInfo?.RoleId ?? 0;

    static bool AreMates(PlayerData one, PlayerData other) =>
        one.TeamInfo?.TeamInfo is { TeamId: > 0 and var team } && other.TeamInfo?.TeamInfo?.TeamId == team;

    static bool IsWanted(PlayerData player) => player.WantedStatusData is { WantedStatusLevel: > 0 };

    static bool IsPeaceful(PlayerData player) => player.WantedStatusData is { PassiveMode: true };
}
