/*
 * Runs the opening camera flight twice and measures how high the camera is above the player. The
 * flight task runs beside the test, which permits stages through AddState and checks the height
 * and the phone button between them.
 */
using Engine.Drawing;
using Veyra.Protocol;

namespace FlowTests.Street;

public class FlightTests
{
    static float Height => Camera.Main!.Transform.Position.Y - PlayerManager.PlayerTransform!.Position.Y;

    /// <summary>
    /// The camera rises above the city, waits until it may continue, and comes down again. The second time it skips the last move.
    /// </summary>
    [Fact]
    public void The_camera_flight_waits_for_each_permitted_stage() => SharedGame.Play((game, server) =>
    {
        game.RestUntil(() => !TeleportToPointManager.IsTeleporting() && Height < 4);
        foreach (var last in new[] { TeleportToPointState.Lower, TeleportToPointState.End })
        {
            var flight = TeleportToPointManager.ExecuteInitSequence();
            game.Run(seconds: 3);
            // Only the start has been permitted, so three seconds later the camera must still hang
            // at the first height.
            Assert.InRange(Height, 4, 12);
            Assert.False(PlayedGame.IsSeen("btn-phone"));
            TeleportToPointManager.AddState(TeleportToPointState.Height);
            game.Run(seconds: 4);
            Assert.InRange(Height, 140, 170);
            TeleportToPointManager.AddState(TeleportToPointState.MoveToTarget);
            // Both remaining stages are permitted at once. The first round ends with Lower, the
            // second goes straight to End.
            TeleportToPointManager.AddState(last);
            game.RestUntil(() => flight.IsCompleted);
            game.RestUntil(() => Height < 4);
            Assert.True(CameraManager.CurrentMode == CameraMode.ThirdPerson && !TeleportToPointManager.IsTeleporting());
            Assert.True(PlayedGame.IsSeen("btn-phone"));
        }
    });
}
