using Engine.Input;
using Veyra.Server.World;

namespace FlowTests.Street;

public class ConversationTests
{
    /// <summary>
    /// A mission fails while somebody explains it on the phone, and the player begins it again at once. The server must wait until he has
    /// heard the whole explanation, and the rest of the first call must not cut off the second one.
    /// </summary>
    [Fact]
    public void A_mission_waits_until_its_conversation_is_over() => SharedGame.Play((game, server) =>
    {
        const int juice = 1;
        server.Meet(1, static (running, citizen) => running.Features.Get<Missions>().Begin(juice, citizen));
        game.RestUntil(static () => MissionDialogueManager.IsPlay);
        server.Meet(1, static (running, citizen) => running.Features.Get<Runs>().Of(citizen.Role.Id)!.Fail("#Mission_WentWrong"));
        game.RestUntil(static () => MissionManager.curMissionCfg == null && PlayedGame.IsSeen("btn-hint"));
        game.Click(Key.F);
        game.RestUntil(static () => MissionDialogueManager.IsPlay);
        game.Run(6);
        Assert.True(MissionDialogueManager.IsPlay);
        Assert.False(IsHeard());
        game.RestUntil(IsHeard);
        Assert.False(MissionDialogueManager.IsPlay);

        bool IsHeard()
        {
            var isHeard = false;
            server.Meet(1, (running, citizen) =>
                isHeard = running.Features.Get<Runs>().Of(citizen.Role.Id)!.Stages[0].HasBeenHeard);
            return isHeard;
        }
    });
}
