using Veyra.Protocol;

namespace Veyra.Play.Social.Team;

/// <summary>Shows team requests from other players one after the other, starting with the one that expires first.</summary>
static class InvitePopups
{
    static readonly List<(ulong Account, LittlePopInfo Info)> waiting = [];
    static (ulong Account, LittlePopInfo Info)? shown;

    /// <summary>
    /// Whether requests are ignored for now, because the player can't answer or is in a match. The server repeats open requests with each
    /// message about the team.
    /// </summary>
    static bool IsBusy => !Define.isPlaying || TeleportToPointManager.IsTeleporting()
        || SceneManager.UniverseType == SceneTypeEnumProto.Dungeon;

    /// <summary>Adds a request, unless it is known already: the server repeats it as long as it is open.</summary>
    internal static void Add(ulong account, string? name, long validUntil, string text, Action accept, Action refuse)
    {
        if (IsBusy || shown?.Account == account || waiting.Exists(asked => asked.Account == account))
            return;
        waiting.Add((account, new LittlePopInfo
        {
            title = name, content = text, validTimeStamp = validUntil,
            okCallback = () => Answer(accept), cancelCallback = () => Answer(refuse),
        }));
        waiting.Sort(static (one, other) => one.Info.validTimeStamp.CompareTo(other.Info.validTimeStamp));
    }

    internal static void Update()
    {
        if (shown == null && waiting.Count == 0)
            return;
        RemoveExpired(DayTimeManager.GetServerTimeSeconds());
        if (shown != null || waiting.Count == 0 || IsBusy)
            return;
        shown = waiting[0];
        waiting.RemoveAt(0);
        MuiUtil.ShowTeamInvitation(shown.Value.Info);
    }

    static void RemoveExpired(long now)
    {
        waiting.RemoveAll(asked => asked.Info.validTimeStamp <= now);
        if (shown?.Info.validTimeStamp <= now)
            shown = null;
    }

    /// <summary>Refuses all requests, because the player has joined another team.</summary>
    internal static void RefuseAll()
    {
        foreach (var (_, info) in waiting.ToArray())
            info.cancelCallback!();
        waiting.Clear();
        shown = null;
    }

    static void Answer(Action answer)
    {
        shown = null;
        answer();
    }
}
