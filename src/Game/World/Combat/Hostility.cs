namespace Veyra.World.Combat;

/// Whom the local player may hurt, as far as his game knows it. The server has the last word.
public static class Hostility
{
    public static bool MayHurt(Controller target) => target switch
    {
        PedController ped => DataManager.Player is { } own && ped.Data is { } other && !IsPeaceful(own) && !IsPeaceful(other)
            && !AreMates(own, other)
            && (IsWanted(own) || IsWanted(other)),
        PlayerController => false,
        _ => true,
    };

    static bool AreMates(PlayerData one, PlayerData other) =>
        one.TeamInfo?.TeamInfo is { TeamId: > 0 and var team } && other.TeamInfo?.TeamInfo?.TeamId == team;

    static bool IsWanted(PlayerData player) => player.WantedStatusData is { WantedStatusLevel: > 0 };

    static bool IsPeaceful(PlayerData player) => player.WantedStatusData is { PassiveMode: true };
}
