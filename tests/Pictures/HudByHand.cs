/*
 * Drives the HUD without a player: each test sends events or server records, steps the game on,
 * and compares the texts or widgets that are then visible. xUnit makes a new instance for each
 * case, so the constructor runs before each of them; it starts the managers, enters a scene as Leo
 * with account 1, and opens the shared panel. Fifty steps are one second.
 */
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>The HUD's reaction to events and to the player's record.</summary>
public sealed class HudByHand : ByHand
{
    public HudByHand()
    {
        // The list holds functions and not tasks, so that each manager is started only when the
        // one before it is ready.
        foreach (var manager in new Func<Task>[] { static () => NetManager.CreateInstance(), static () => DataManager.CreateInstance(),
            static () => StoreManager.CreateInstance(), static () => DayTimeManager.CreateInstance() })
            WaitFor(manager());
        // Later updates name the same entity, PlayHud.Self, and so reach the player who is entered
        // here.
        DataManager.EnterScene(new EnterSceneRes
        {
            EntityId = PlayHud.Self, SelfInfo = new PlayerDataUpdate { EntityId = PlayHud.Self,
                BaseInfo = new HumanBaseInfo { Id = 1, Name = "Leo" }, GasInfo = PlayHud.Attributes(health: 50, stamina: 3000) },
        });
        WaitFor(UIManager.Open<HudSharedPanel>());
    }

    [Fact]
    public void The_feed_shows_the_latest_five_messages()
    {
        // The empty text is dropped, and of the other six the oldest, "a", has to make room. After
        // two seconds "c" with its one second is gone. "d" and "e" have no usable duration, yet
        // outlast "c" and are gone after ten seconds, so they get a time of their own.
        foreach (var (text, seconds) in new[] { ("a", 30f), ("b", 30), ("c", 1), ("", 30), ("d", 0), ("e", float.NaN), ("f", 30) })
            EventManager.SendEvent(HudEvents.ShowDynamicMessage, text, 0, seconds);
        Step();
        Assert.Equal("b c d e f", Feed());
        Step(100);
        Assert.Equal("b d e f", Feed());
        Step(400);
        Assert.Equal("b f", Feed());
        // Twenty messages arrive before a single step, and still just the last five remain.
        for (var i = 0; i < 20; i++)
            EventManager.SendEvent(HudEvents.ShowDynamicMessage, $"{i}", 0, 30f);
        Step();
        Assert.Equal("15 16 17 18 19", Feed());

        static string Feed() => string.Join(' ',
            Root.Find("gp-con")!.Children.Where(IsShown).Select(static item => item.Find<MLabelPro>("txtpro-info")!.value));
    }

    /// <summary>
    /// The HUD of each scene is a new one. An unread private message must not be an empty box there, and comes back after other messages.
    /// </summary>
    [Fact]
    public void The_last_unread_message_is_shown_again_in_the_next_scene_and_after_others()
    {
        const string unread = "Where are you?";
        // Both texts arrive before the window exists, so it must find the unread one by itself
        // when it is made.
        foreach (var text in new[] { "Hello!", unread })
            Talk.SayTo(other: 2, role: 2, text);
        ChatWindowWidget? window = null;
        WaitFor(Make());
        Assert.EndsWith(unread, Line());
        Talk.SayToAll(role: 3, "Good morning!");
        Assert.EndsWith("Good morning!", Line());
        // After 14 seconds the public message has had its time, and the next Update brings back
        // the private one.
        Step(700);
        window!.Update(0);
        Assert.EndsWith(unread, Line());

        string Line() => window!.RootElement!.Find<MLabelPro>("txtpro-logMessage")!.value;

        // The new widget is stored in the local variable, which Line reads; Line may therefore be
        // called only after the wait for this task.
        async Task Make() => window = await UIManager.CreateWidget<ChatWindowWidget>();
    }

    /// <summary>Ann has given up a delivery, and Mia has won it.</summary>
    [Fact]
    public void The_last_page_of_a_match_lists_those_who_have_given_up_at_the_end()
    {
        WaitFor(TouchGoldManager.CreateInstance());
        var camp = new MatchCampProto();
        var team = new GameTeamProto();
        // Ann comes first in the list and has the lower rank, 0, so sorting by rank alone would
        // put her ahead of Mia. The mark in ExtraParam2 has to move her to the end and replace her
        // place and money. Mia's 9000 is shown as ¥90.
        foreach (var (name, rank, result) in new[] { ("Ann", 0, RaceTimes.GivenUp), ("Mia", 1, 0) })
        {
            camp.PlayerList.Add(new UserBaseProto { RoleName = name });
            team.PlayerList.Add(new GamePlayerProto { Name = name, Rank = rank, Money = 9000, ExtraParam2 = result });
        }
        StoreManager.MatchInfo.Data.Match.CampInfo.Add(camp);
        MissionManager.gameSettle.UpdateData(1, new PBList<GameTeamProto> { team });
        WaitFor(UIManager.Open<ScoreBoardPanel>());
        Assert.Equal("Mia: 1st  ¥90, Ann: Given up", string.Join(", ", Root.Walk().Where(static card => card.Name == "widget-scoreCard")
            .Select(static card => $"{card.Find<MLabelPro>("txtpro-playerName")!.value}: {card.Find<MLabelPro>("txtpro-status")!.value}")));
        WaitFor(UIManager.Close(PanelEnum.ScoreBoard));
    }

    /// <summary>The fade to black is still running when the screen is asked to become bright.</summary>
    [Fact]
    public void The_screen_becomes_bright_again_even_during_the_fade_to_black()
    {
        WaitFor(Tween.CreateInstance());
        WaitFor(UIManager.Open<FadeInOutPanel>());
        var ended = 0;
        MuiUtil.ShowBlackFadeIn(1, () => ended++);
        // Thirty steps are 0.6 seconds of a fade that takes one second, so the next call
        // interrupts it. The callback of the fade must still run, and exactly once.
        Step(30);
        MuiUtil.HideBlackFadeOut(0);
        Step(60);
        Assert.Equal(1, ended);
        Assert.True(UIManager.TryGetPanel<FadeInOutPanel>(PanelEnum.FadeInOut, out var panel));
        Assert.Equal(Display.None, panel!.RootElement!.Resolved.Display);
    }

    /// <summary>The messages are shown to Leo, whose account is 1. The second text lists the accounts that the message names.</summary>
    [Theory]
    [InlineData(7, "{PlayerName} has come.", "2", "Mia has come.")]
    [InlineData(7, "{} met {}.", "2 3", "[Mia] met [Ann].")]
    [InlineData(7, "{} met {}.", "2", "[Mia] met [Leo].")]
    [InlineData(7, "{}, {} and {}.", "2", "[Mia], [Mia] and [Mia].")]
    [InlineData(7, "{PlayerNames}!", "2 3 4 5", "Mia, Ann, Bo and 1 more!")]
    [InlineData(7, "{PlayerName} found {ItemName}.", "2", "Mia found <color=#D5DAE0>Lemonade].")]
    [InlineData(7, "not this", "1", "self")]
    [InlineData(2, "not this", "2 1", "self")]
    [InlineData(2, "between others", "1 2", "between others")]
    public void Messages_contain_the_names_of_their_players(int newsId, string template, string who, string told)
    {
        // The index is the account, so the empty name at 0 only moves Leo to 1.
        string[] names = ["", "Leo", "Mia", "Ann", "Bo", "Cy"];
        WaitFor(AnnouncementManager.CreateInstance());
        // The entry replaces whatever the configuration has under this number. "self" is told when
        // the message concerns Leo: as the only account in message 7, but as the second one in
        // message 2, where "1 2" still gives the text for others.
        ConfigLoader.MessageMap[newsId] = new Veyra.Config.Message { id = newsId, otherMsg = template, selfMsg = "self" };
        var message = new WorldEventMsg { EventId = newsId, IdList = { 101 } };
        // The order of the accounts matters, as blanks are filled from the front. With two blanks
        // and only Mia named, the second becomes Leo, the reader; with three blanks, Mia is
        // repeated.
        foreach (var id in who.Split(' ').Select(int.Parse))
            message.UserList.Add(new UserBaseProto { AccountId = (ulong)id, RoleId = (ulong)id, RoleName = names[id] });
        new WorldNews().Show(new WorldMsgNtf { MsgList = { message } });
        Step();
        // The colour tag of player names is shortened to "[" and each closing tag to "]". Items
        // have another colour, which stays, hence the expected "<color=#D5DAE0>Lemonade]".
        Assert.Equal(told, Root.Find("gp-con")!.Children.Last(IsShown).Find<MLabelPro>("txtpro-info")!.value.Replace("<color=#ADBCD2>", "[")
            .Replace("</color>", "]"));
    }

    /// <summary>Two messages within ten seconds are shown; a third blocks them for twenty.</summary>
    [Fact]
    public void Messages_that_come_too_often_are_blocked_for_a_while()
    {
        WaitFor(AnnouncementManager.CreateInstance());
        ConfigLoader.MessageMap[9] = new Veyra.Config.Message { id = 9, timeWindow = 10, maxCount = 2, blockDuration = 20 };
        // The seconds are gaps between checks, which fall at 0, 8, 12, 13, 31 and 35. At 12 the
        // first has left the window of ten seconds, so only two count. At 13 there are three,
        // which blocks until 33: 31 is refused, and 35 is allowed.
        foreach (var (seconds, isShown) in new[] { (0, true), (8, true), (4, true), (1, false), (18, false), (4, true) })
        {
            Step(seconds * 50);
            Assert.Equal(isShown, AnnouncementManager.CheckMessageFrequency(9));
        }
    }

    /// <summary>Levels that the player has reached before, or only regains, aren't announced.</summary>
    [Fact]
    public void A_card_announces_each_new_level_of_stamina_once()
    {
        var card = Root.Find("widget-dynamicAttri")!;
        // The card shows stamina divided by 200: 4000 gives 20 and 8200 gives 41. 3999 is silent
        // though it is more than the 3000 at the start, so not every rise is a new level. 4100 is
        // silent because 4000 was announced before the fall to 3500.
        foreach (var (stamina, told) in new[] { (3999, ""), (4000, "20"), (3500, ""), (4100, ""), (8200, "41"), (20_000, "100") })
        {
            PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self, GasInfo = PlayHud.Attributes(health: 50, stamina) });
            Step();
            Assert.Equal(told, IsShown(card) ? card.Find<MLabelPro>("txtpro-current")!.value : "");
            // The card must have gone after eight seconds; otherwise the next round could mistake
            // the old one for its own.
            Step(401);
            Assert.False(IsShown(card));
        }
    }

    [Fact]
    public void A_dying_player_sees_his_remaining_time_or_his_helper()
    {
        // Each row follows from the state that the row before has left, so their order matters.
        // The rows with None also check that the buttons disappear again.
        foreach (var (state, isDying, shown) in new[]
        {
            (RevivalStateProto.None, true, "widget-dyingProgress"), (RevivalStateProto.RevivalByOther, true, "widget-reviveBtn"),
            (RevivalStateProto.None, true, "widget-dyingProgress"),
            (RevivalStateProto.None, false, ""), (RevivalStateProto.RevivalOther, false, "widget-reviveBtn btn-cancel"),
            (RevivalStateProto.None, false, ""),
        })
        {
            PlayHud.Tell(new PlayerDataUpdate { EntityId = PlayHud.Self,
                RevivalInfo = new PersonRevivalProto { State = state, DeadStamp = isDying ? 90_000ul : 0, EndStamp = 5000 } });
            Step(2);
            // The names are joined in the order of this array, which the expected texts have to
            // follow.
            Assert.Equal(shown, string.Join(' ', new[]
                { "widget-dyingProgress", "widget-reviveBtn", "btn-cancel" }.Where(static name => IsShown(Root.Find(name)!))));
        }
    }

    static Root Root => UIManager.RootView;

    /// <summary>
    /// An element's own display doesn't tell whether a parent is hidden, so the walk goes up to the
    /// root. Null counts as shown, because the loop then ends at once.
    /// </summary>
    static bool IsShown(Element? element)
    {
        for (; element != null; element = element.Parent)
            if (element.Resolved.Display == Display.None)
                return false;
        return true;
    }
}
