using Veyra.Config;
using Veyra.Protocol;
using Item = Veyra.Config.Item;
using Message = Veyra.Config.Message;

namespace Veyra.Play.Hud;

/// <summary>Writes news of the open world with the texts from the table Message.</summary>
public sealed class WorldNews
{
    /// <summary>Seconds for which news are shown.</summary>
    const float DisplayTime = 10;

    /// <summary>
    /// ID of the event that involves two players. The second player reads the text <c>selfMsg</c>, everybody else <c>otherMsg</c>.
    /// </summary>
    const int Between = 2;

    /// <summary>Greatest number of players whose names are listed. If there are more, the text also gives their number.</summary>
    const int Named = 3;

    /// <summary>Value of <c>mianType</c> for messages that the player can switch off.</summary>
    const int Optional = 2;

    const string Wanted = "#F83E3E", Peaceful = "#ADBCD2";

    readonly HashSet<ulong> wantedRoles = [];

    public void Take(WorldWantedInfo message)
    {
        wantedRoles.Clear();
        foreach (var wanted in message.WantedList)
            wantedRoles.Add(wanted.RoleId);
    }

    public void Show(WorldMsgNtf message)
    {
        foreach (var news in message.MsgList)
            if (news.UserList.Count > 0 && ConfigLoader.MessageMap.TryGetValue(news.EventId, out var row)
                && (row.mianType != Optional || AnnouncementManager.IsOpen) && AnnouncementManager.CheckMessageFrequency(news.EventId))
                AnnouncementManager.ShowDynamicAnnouncement(Write(row, news), news.EventId switch { 3 or 4 => 1, 5 or 6 => 2, _ => 0 },
                    DisplayTime);
    }

    string Write(Message row, WorldEventMsg news)
    {
        var self = DataManager.Player?.BaseInfo?.Id;
        var users = news.UserList;
        var isOwn = news.EventId == Between ? users[0].AccountId != self && users.Count > 1 && users[1].AccountId == self
            : users[0].AccountId == self;
        var key = isOwn ? row.selfMsg : row.otherMsg;
        var names = string.Join(", ", users.Take(Named).Select(Written));
        return Phrase.Of(key,
        [
            .. NamesFor(LocalizationManager.GetString(key).Split("{}").Length - 1, users),
            $"PlayerName={Written(users[0])}",
            $"PlayerId={Colored($"{users[0].RoleId}", wantedRoles.Contains(users[0].RoleId) ? Wanted : Peaceful)}",
            $"PlayerCount={users.Count}",
            $"EventId={news.EventId}",
            $"PlayerNames={(users.Count > Named ? Phrase.Of("{0} 等{1}人", names, users.Count, users.Count - Named) : names)}",
            .. news.IdList.Where(ConfigLoader.ItemMap.ContainsKey)
            .Select(static id => $"ItemName={Colored(NameOf(ConfigLoader.ItemMap[id]), ColorOf(MuiUtil.GetItemQuality(id)))}"),
        ]);
    }

    /// <summary>
    /// Returns a name for each gap in a text. If there are as many players as gaps, each gap gets one of them. If a text with two gaps
    /// comes with a single player, the second gap gets the reader's own name. In all other cases, the first player's name fills every gap.
    /// </summary>
    static IEnumerable<string> NamesFor(int gaps, PBList<UserBaseProto> users) => Enumerable.Range(0, gaps).Select(i =>
        gaps == users.Count ? NameOf(users[i]) : gaps == 2 && users.Count == 1 && i == 1 ? Colored(DataManager.Player?.Name ?? "", Peaceful)
        : NameOf(users[0]));

    static string NameOf(Item item) =>
        Phrase.Of(ConfigLoader.ItemBaseMap.TryGetValue(item.id, out var row) && row.displayName is { Length: > 0 } name ? name : item.name);

    static string ColorOf(int quality) =>
        ConfigLoader.QualityColorMap.TryGetValue(quality, out var row) && ConfigLoader.CommonColorMap.TryGetValue(row.color, out var color)
        ? color.hex : "#FFFFFF";

    static string NameOf(UserBaseProto user) =>
        Colored(Written(user), DataManager.TryQuery_RoleId(user.RoleId, out var player)
            && player.WantedStatusData is { WantedStatusLevel: > 0 } ? Wanted : Peaceful);

    /// <summary>
    /// Returns the player's name as plain text. A zero-width space after each "&lt;" keeps names from being read as colour tags.
    /// </summary>
    static string Written(UserBaseProto user) => (user.RoleName ?? "").Replace("<", "<\u200b");

    static string Colored(string text, string color) => $"<color={color}>{text}</color>";
}
