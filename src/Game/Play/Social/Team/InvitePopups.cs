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

    /// <summary>
    /// Requests that haven't expired. Answered ones stay as well, because the server may repeat a request before the answer reaches it.
    /// </summary>
    static readonly List<(ulong Account, LittlePopInfo Info)> known = [];

    /// <summary>Whether requests have to wait, because the player can't answer or is in a match.</summary>
    static bool IsBusy => !Define.isPlaying || TeleportToPointManager.IsTeleporting() || UIManager.IsOpen(PanelEnum.LoadingNew)
        || SceneManager.UniverseType == SceneTypeEnumProto.Dungeon;

    /// <summary>Adds a request, unless it is known already: the server repeats those about teams as long as they are open.</summary>
    internal static void Add(ulong account, string? name, long validUntil, string text, Action accept, Action refuse)
    {
        // The same friend may invite the player to a team and to a home, and once more after an answer.
        if (known.Exists(asked => asked.Account == account && asked.Info.content == text
            && (!asked.Info.isAnswered || asked.Info.validTimeStamp == validUntil)))
            return;
        known.Add((account, new LittlePopInfo
        {
            account = account, title = name, content = text, validTimeStamp = validUntil, okCallback = accept, cancelCallback = refuse,
        }));
        known.Sort(static (one, other) => one.Info.validTimeStamp.CompareTo(other.Info.validTimeStamp));
    }

    /// <summary>
    /// Shows a request again that the player has accepted but can't follow now, for example because he sits in a car. He can answer until
    /// it expires.
    /// </summary>
    internal static void Return(ulong account, string text)
    {
        foreach (var (from, info) in known)
            if (from == account && info.content == text)
                info.isAnswered = false;
    }

    internal static void Update()
    {
        if (known.Count == 0)
            return;
        var now = DayTimeManager.GetServerTimeSeconds();
        // Without a lambda, which would allocate memory in each frame.
        for (var i = known.Count - 1; i >= 0; i--)
            if (known[i].Info.validTimeStamp <= now)
                known.RemoveAt(i);
        if (!IsBusy && !MuiUtil.IsTeamInvitationShown && known.Find(static asked => !asked.Info.isAnswered).Info is { } next)
            MuiUtil.ShowTeamInvitation(next);
    }

    /// <summary>Refuses all invitations to teams, because the player has joined one.</summary>
    internal static void RefuseTeams()
    {
        foreach (var (_, info) in known)
            if (info.content == ToTeam)
                info.Answer(info.cancelCallback);
    }

    /// <summary>Forgets all requests, because they were meant for the player who has logged out.</summary>
    internal static void Clear() => known.Clear();
}
