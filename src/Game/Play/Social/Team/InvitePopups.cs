using Veyra.Protocol;

namespace Veyra.Play.Social.Team;

/// <summary>
/// Shows requests from other players one after the other, starting with the one that expires first: invitations to teams and homes, and
/// applications.
/// </summary>
static class InvitePopups
{
    /// <summary>Text of an invitation to a team.</summary>
    internal const string ToTeam = "#正邀请你加入队伍。";

    static readonly List<(ulong Account, LittlePopInfo Info)> waiting = [];
    static (ulong Account, LittlePopInfo Info)? shown;

    /// <summary>Whether requests have to wait, because the player can't answer or is in a match.</summary>
    static bool IsBusy => !Define.isPlaying || TeleportToPointManager.IsTeleporting()
        || SceneManager.UniverseType == SceneTypeEnumProto.Dungeon;

    /// <summary>Adds a request, unless it is known already: the server repeats those about teams as long as they are open.</summary>
    internal static void Add(ulong account, string? name, long validUntil, string text, Action accept, Action refuse)
    {
        if (shown is { } open && IsThis(open) || waiting.Exists(IsThis))
            return;
        waiting.Add((account, new LittlePopInfo
        {
            title = name, content = text, validTimeStamp = validUntil,
            okCallback = () => Answer(accept), cancelCallback = () => Answer(refuse),
        }));
        waiting.Sort(static (one, other) => one.Info.validTimeStamp.CompareTo(other.Info.validTimeStamp));

        // The same friend may invite the player to a team and to a home.
        bool IsThis((ulong Account, LittlePopInfo Info) asked) => asked.Account == account && asked.Info.content == text;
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

    /// <summary>Refuses the waiting invitations to teams, because the player has joined one.</summary>
    internal static void RefuseTeams()
    {
        var open = shown;
        foreach (var asked in waiting.FindAll(static asked => asked.Info.content == ToTeam))
        {
            waiting.Remove(asked);
            asked.Info.cancelCallback!();
        }
        shown = open;
    }

    static void Answer(Action answer)
    {
        shown = null;
        answer();
    }
}
