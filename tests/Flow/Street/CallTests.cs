using Engine.Input;
using Veyra.Protocol;

namespace FlowTests.Street;

public class CallTests
{
    /// <summary>
    /// A phone call comes in while the player is asked to get ready. It rings after that answer, and is followed by an invitation to a
    /// team. Each press of Y must answer one of them only.
    /// </summary>
    [Fact]
    public void A_key_answers_one_question() => SharedGame.Play((game, server) =>
    {
        var (hasJoined, calls, ready, isCalled) = (false, 0, 0, false);
        EventManager.Subscribe(TipEvents.CallAccepted, _ => calls++);
        NetManager.Subscribe(SceneCmd.NpcPhoneCall, _ => isCalled = true);
        var team = new Question(isStanding: true);
        team.Ask(() => ready++, null);
        server.Meet(1, static (_, citizen) => citizen.Session.Push(SceneCmd.NpcPhoneCall, new NpcPhoneCallNotify { CallId = 1 }));
        game.RestUntil(() => isCalled);
        game.Run(0.5);
        game.Click(Key.Y);
        game.Run(0.5);
        Assert.Equal((1, 0, true), (ready, calls, team.HasKeys));
        team.IsAnswered = true;
        game.RestUntil(static () => InputManager.CurrentModeNames.Contains("LittlePopMode"));
        Assert.False(team.HasKeys);
        Assert.True(PlayedGame.IsSeen("widget-LittlePopPhoneIncoming"));
        // A lasting message returns after one that passes.
        MuiUtil.ShowNotification("#请先下车", false);
        MuiUtil.ShowNotification("#新信提示", true);
        game.Run(5);
        Assert.True(UIManager.RootView.Find("widget-notification")!.IsShown);
        MuiUtil.HideNotification();
        MuiUtil.ShowTeamInvitation(new LittlePopInfo
            { title = "Bo", validTimeStamp = DayTimeManager.GetServerTimeSeconds() + 25, okCallback = () => hasJoined = true });
        game.Run(0.5);
        game.Click(Key.Y);
        game.RestUntil(() => hasJoined);
        game.RestUntil(() => team.HasKeys);
        Assert.Equal((1, 0), (ready, calls));
        team.End();
    });
}
