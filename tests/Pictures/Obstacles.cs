/*
 * Sprints the player at boxes as large as the city's models, shifted sideways by a set amount, and
 * judges from his place, state and speed whether he stopped or got past. Faults are collected, so
 * one run reports every case that fails.
 */
using City;
using Engine.Physics;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class Obstacles
{
    const float Front = 6;

    /// <summary>
    /// For each obstacle: the distance of its end from the middle of the player's way, and whether a sprinting player gets past it.
    /// </summary>
    [Fact]
    public void The_player_stops_at_wide_obstacles_and_gets_past_those_that_cover_less_than_half_of_him()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var solids = Models.MakeThings(CityPlan.Make(1024)).ToLookup(static model => model.Name, static model => model.Solid!);
        var faults = new List<string>();
        var player = TestGround.Player;
        foreach (var (name, beside, getsPast) in new[]
        {
            ("Taxi", -0.9f, false), ("Taxi", -0.1f, false), ("Taxi", 0.05f, true), ("Taxi", 0.2f, true),
            ("Bench", -0.5f, false), ("Bench", 0.05f, true),
        })
        {
            var size = solids[name].First().Size;
            // Half the width is added, so the box's near end lies exactly at x = beside and its
            // front at z = 6. With -0.1 it reaches 10 cm beyond the middle of the player's way.
            var thing = TestGround.Box(new Vector3(size.X / 2 + beside, size.Y / 2, Front + size.Z / 2), size);
            player.Motor.SetPosition(new Vector3(0, 0.02f, 0));
            TestGround.Hold("", 1);
            // Short steps end the run-up close to z = 5.5, whatever his speed.
            while (player.Transform.Position.Z < Front - 0.5f)
                TestGround.Hold("W LeftShift", 0.02);
            TestGround.Hold("W LeftShift", 0.5);
            var there = player.Transform.Position.Z;
            var isStanding = player.FsmComp.CurrentState is MoveState state && state.GetSubStateId() == (int)MoveState.SubState.Idle;
            TestGround.Hold("W LeftShift", 0.3);
            var speed = (player.Transform.Position.Z - there) / 0.3f;
            // Getting past means having reached the front and still making 4 m/s. Stopping means
            // standing idle and moving at most 3 cm in the 0.3 s.
            if (getsPast ? there < Front || speed < 4 : !isStanding || speed > 0.1f)
                faults.Add($"{name}, {beside} m beside the player: "
                    + $"he {(isStanding ? "stands" : "runs")} at {there:0.0} and continues at {speed:0.0} m/s.");
            // The player starts again from the same place, so an old box would stand in the way of
            // the next case.
            thing.DestroyNow();
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
