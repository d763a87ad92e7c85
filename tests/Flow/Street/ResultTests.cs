/*
 * Lets the server push mission results while the death camera is turning, and checks both the
 * events that subscribers receive and the camera's rest afterwards. Moves compares the camera's
 * pose over a tenth of a second, before and after the push.
 */
using Veyra.Protocol;

namespace FlowTests.Street;

public class ResultTests
{
    /// <summary>The server reports results while the camera turns to the player's killer. The camera then stays where it is.</summary>
    [Fact]
    public void The_game_hears_the_results_of_missions_and_matches() => SharedGame.Play((game, server) =>
    {
        var results = new List<string>();
        EventManager.Subscribe(MatchEvents.DungeonSucceed, match => results.Add($"{match} won"));
        EventManager.Subscribe(MatchEvents.DungeonFailed, match => results.Add($"{match} lost"));
        var killer = new SceneObject("killer");
        killer.Transform.Position = PlayerManager.PlayerTransform!.Position + new Vector3(9, 0, 9);
        CameraManager.Death.SetMurderer(killer.Transform);
        CameraManager.SwitchCameraMode(CameraMode.Death);
        var eye = CameraManager.CameraKit.CameraTrans;
        game.Run(0.2);
        // The camera must be moving now, or its standing still later would prove nothing.
        Assert.True(Moves());
        server.Meet(1, static (_, citizen) =>
        {
            citizen.Session.Push(SceneCmd.UpdatePlayerTaskSettleInfo, new TaskSettleInfo());
            // Sends one result of each type, with 5 plus the type's value as the id. Type 1
            // arrives as "6 won" and type 2 as "7 lost"; another type must add no entry.
            foreach (var result in Enum.GetValues<MissionResultType>())
                citizen.Session.Push(SceneCmd.MissionResult,
                    new MissionResultNtf { MissionCfgId = 5 + (int)result, MissionResultType = result });
        });
        game.RestUntil(() => results.Count > 1);
        Assert.False(Moves());
        Assert.Equal(["6 won", "7 lost"], results);
        // The camera lets go of the killer before he is destroyed.
        CameraManager.Death.SetMurderer(null);
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        killer.Destroy();

        bool Moves()
        {
            var before = (eye.Position, eye.Rotation);
            game.Run(0.1);
            return before != (eye.Position, eye.Rotation);
        }
    });
}
