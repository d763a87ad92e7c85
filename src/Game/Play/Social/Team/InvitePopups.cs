using Veyra.Protocol;

namespace Veyra.Play.Social.Team;

/// Requests of others to the player, one after the other: who has least time left comes first.
static class InvitePopups
{
    static readonly List<(ulong Account, LittlePopInfo Info)> waiting = [];
    static (ulong Account, LittlePopInfo Info)? shown;

    /// While the player can't answer, or plays in a run or race, nobody asks; the next news of his team bring it again.
    static bool IsBusy => !Define.isPlaying || TeleportToPointManager.IsTeleporting()
        || SceneManager.UniverseType == SceneTypeEnumProto.Dungeon;

    /// The server names a request as long as it stands.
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
        var now = DayTimeManager.GetServerTimeSeconds();
        waiting.RemoveAll(asked => asked.Info.validTimeStamp <= now);
        if (shown?.Info.validTimeStamp <= now)
            shown = null;
        if (shown != null || waiting.Count == 0 || IsBusy)
            return;
        shown = waiting[0];
        waiting.RemoveAt(0);
        MuiUtil.ShowTeamInvitation(shown.Value.Info);
    }

    /// He has joined somebody else.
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
