using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>
/// A stage from which a mission goes on when its players try again, with the place where they were and what they had earned.
/// </summary>
sealed class CheckPointReached(SubMission stage, IEnumerable<RunPlayer> players)
{
    readonly Dictionary<ulong, (Vector3? Place, int Money, int Exp, int Score)> known = players.ToDictionary(static player => player.Role,
        static player => (player.Citizen?.Role.Place, player.Money, player.Exp, player.Score));

    internal int Stage => stage.missionID;

    internal Vector3? PlaceOf(ulong role) => known.GetValueOrDefault(role).Place;

    /// <summary>Forgets the money of a player who has been paid it, so that it isn't paid again.</summary>
    internal void ForgetMoney(ulong role)
    {
        if (known.TryGetValue(role, out var before))
            known[role] = before with { Money = 0 };
    }

    /// <summary>Gives players back the values that the check point passes on.</summary>
    internal void PassOn(IEnumerable<RunPlayer> players)
    {
        var names = stage.checkPoints.SelectMany(static point => point.passNextLevelVariables).ToHashSet();
        foreach (var player in players)
            if (known.TryGetValue(player.Role, out var before))
            {
                player.Money = names.Contains("money") ? before.Money : 0;
                player.Exp = names.Contains("exp") ? before.Exp : 0;
                player.Score = names.Contains("score") ? before.Score : 0;
            }
    }
}
