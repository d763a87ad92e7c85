/*
 * Turns the server's news of the open world into announcements on the screen. Take keeps the list
 * of wanted roles, which Write later uses to colour a player's id. Show sorts out what is not to
 * be seen, and Write picks the text for the reader's side, then fills its named gaps, the item
 * names and last the plain gaps.
 */
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.Localization;
using Veyra.NetModule;
using Item = Veyra.Gameplay.Config.Item;
using Message = Veyra.Gameplay.Config.Message;

namespace Veyra.Gameplay.Flow;

/// What happens in the open world, in the words of the table of messages.
public sealed class WorldNews
{
    /// In seconds.
    const float DisplayTime = 10;

    /// Of two players; the second reads it from his side.
    const int Between = 2;

    /// Messages of this kind can be switched off.
    const int Optional = 2;

    const string Wanted = "#F83E3E", Peaceful = "#ADBCD2", Names = "{PlayerNames}", ItemName = "{ItemName}", Next = "{}";

    readonly HashSet<ulong> wantedRoles = [];

    public void Take(WorldWantedInfo message)
    {
        // Each message replaces the whole list: who is not in it counts as wanted no longer.
        wantedRoles.Clear();
        foreach (var wanted in message.WantedList)
            wantedRoles.Add(wanted.RoleId);
    }

    public void Show(WorldMsgNtf message)
    {
        // The frequency check stands last, so it is asked only about news that has players, a row
        // in the table and is not switched off.
        foreach (var news in message.MsgList)
            if (news.UserList.Count > 0 && ConfigLoader.MessageMap.TryGetValue(news.EventId, out var row)
                && (row.mianType != Optional || AnnouncementManager.IsOpen) && AnnouncementManager.CheckMessageFrequency(news.EventId))
                AnnouncementManager.ShowDynamicAnnouncement(Write(row, news), news.EventId switch { 3 or 4 => 1, 5 or 6 => 2, _ => 0 }, DisplayTime);
    }

    string Write(Message row, WorldEventMsg news)
    {
        var (self, users) = (DataManager.Player?.BaseInfo?.Id, news.UserList);
        // With event 2 and the users A and B, only B reads selfMsg, while A and all others read
        // otherMsg. For other events the first user reads selfMsg. Before the reader's own data is
        // there, self is null and matches nobody.
        var isOwn = news.EventId == Between ? users[0].AccountId != self && users.Count > 1 && users[1].AccountId == self : users[0].AccountId == self;
        // Of five users, {PlayerNames} shows the first three and then 等5人; up to three are simply
        // listed.
        var text = LocalizationManager.GetString(isOwn ? row.selfMsg : row.otherMsg)
            .Replace("{PlayerName}", users[0].RoleName)
            .Replace("{PlayerId}", Colored($"{users[0].RoleId}", wantedRoles.Contains(users[0].RoleId) ? Wanted : Peaceful))
            .Replace("{PlayerCount}", $"{users.Count}")
            .Replace("{EventId}", $"{news.EventId}")
            .Replace(Names, string.Join(", ", users.Take(3).Select(static user => user.RoleName)) + (users.Count > 3 ? $" 等{users.Count}人" : ""));
        // Each known item takes the first gap still open. An unknown id takes none, so the next
        // item moves up; ids beyond the last gap change nothing.
        foreach (var id in news.IdList)
            if (ConfigLoader.ItemMap.TryGetValue(id, out var item))
                text = ReplaceFirst(text, ItemName, Colored(NameOf(item), ColorOf(MuiUtil.GetItemQuality(id))));
        return FillNames(text, users);
    }

    /// Each gap takes the next name. Of two gaps and one name, the second is the reader's; else the first stands everywhere.
    static string FillNames(string text, PBList<UserBaseProto> users)
    {
        // A text with two gaps splits into three parts. Counted before any is filled, as the
        // number decides how all of them are filled.
        var gaps = text.Split(Next).Length - 1;
        for (var i = 0; i < gaps; i++)
            text = ReplaceFirst(text, Next, gaps == users.Count ? NameOf(users[i]) : gaps == 2 && users.Count == 1 && i == 1 ? Colored(DataManager.Player?.Name ?? "玩家", Peaceful) : NameOf(users[0]));
        return text;
    }

    static string NameOf(Item item) =>
        LocalizationManager.GetString(ConfigLoader.ItemBaseMap.TryGetValue(item.id, out var row) && row.displayName is { Length: > 0 } name ? name : item.name);

    /// <summary>
    /// Two lookups, from quality to colour key and from key to hex value; if either fails, the text
    /// is white.
    /// </summary>
    static string ColorOf(int quality) =>
        ConfigLoader.QualityColorMap.TryGetValue(quality, out var row) && ConfigLoader.CommonColorMap.TryGetValue(row.color, out var color) ? color.hex : "#FFFFFF";

    /// <summary>
    /// The colour comes from the live data of that player, not from wantedRoles. One whom
    /// DataManager doesn't know is shown as peaceful.
    /// </summary>
    static string NameOf(UserBaseProto user) =>
        Colored(user.RoleName ?? "", DataManager.TryQuery_RoleId(user.RoleId, out var player) && player.WantedStatusData is { WantedStatusLevel: > 0 } ? Wanted : Peaceful);

    static string Colored(string text, string color) => $"<color={color}>{text}</color>";

    /// <summary>
    /// Returns the text unchanged when the gap isn't in it.
    /// </summary>
    static string ReplaceFirst(string text, string gap, string value) => text.IndexOf(gap, StringComparison.Ordinal) is var at and >= 0 ? text[..at] + value + text[(at + gap.Length)..] : text;
}
