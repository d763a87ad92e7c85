namespace Veyra.World.Combat;

/// <summary>Tells whom the local player may hurt. The server makes the final decision.</summary>
public static class Hostility
{
    public static bool MayHurt(Controller target) => target switch
    {
        PedController ped => ped.Data is not { BaseStatus.IsDead: true } && WouldFight(ped) && IsHunted(ped),
        MonsterController npc => !npc.IsDead,
        PlayerController => false,
        _ => true,
    };

    /// <summary>Returns true if the other player is safe only because neither of the two is wanted by the police.</summary>
    public static bool IsTruce(PedController ped) => WouldFight(ped) && !IsHunted(ped);

    static bool WouldFight(PedController ped) => DataManager.Player is { } own && ped.Data is { } other
        && !IsPeaceful(own) && !IsPeaceful(other)
        && !AreMates(own, other);

    static bool IsHunted(PedController ped) => IsWanted(DataManager.Player!) || IsWanted(ped.Data!);

    static bool AreMates(PlayerData one, PlayerData other) =>
        one.TeamInfo?.TeamInfo is { TeamId: > 0 and var team } && other.TeamInfo?.TeamInfo?.TeamId == team;

    static bool IsWanted(PlayerData player) => player.WantedStatusData is { WantedStatusLevel: > 0 };

    static bool IsPeaceful(PlayerData player) => player.WantedStatusData is { PassiveMode: true };
}
