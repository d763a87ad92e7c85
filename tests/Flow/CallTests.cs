/*
 * Checks which of two open pop-ups a key reaches. The server pushes the call, the client opens the
 * invitation itself, and each answer leaves its own trace, in calls or in hasJoined.
 */
using Engine.Assets;
using Engine.Input;
using Veyra.Protocol;

namespace FlowTests;

public class CallTests
{
    /// <summary>A phone call comes in, followed by an invitation to a team. The key Y must answer the invitation only.</summary>
    [Fact]
    public void A_key_answers_only_the_newest_question()
    {
        using var server = new NearServer();
        PlatformService.Address = server.Address;
        var game = new PlayedGame(new ContentFolder(FlowContent.Build()));
        game.GoOnUntil(static () => PlayedGame.IsPlaying && !InputManager.IsOff);
        var (hasJoined, calls) = (false, 0);
        EventManager.Subscribe(TipEvents.CallAccepted, _ => calls++);
        server.Meet(1, static (_, citizen) => citizen.Session.Push(SceneCmd.NpcPhoneCall, new NpcPhoneCallNotify { CallId = 1 }));
        // The call must be up before the invitation is opened, or the invitation wouldn't be the
        // newer one.
        game.RestUntil(static () => InputManager.CurrentModeNames.Contains("LittlePopMode"));
        game.Run(0.5);
        MuiUtil.ShowTeamInvitation(new LittlePopInfo
            { title = "Bo", validTimeStamp = DayTimeManager.GetServerTimeSeconds() + 25, okCallback = () => hasJoined = true });
        game.Run(0.5);
        game.Click(Key.Y);
        game.RestUntil(() => hasJoined);
        // The wait for hasJoined shows that the key has been handled, so a count of zero isn't
        // just a matter of looking too early.
        Assert.Equal(0, calls);
    }
}
