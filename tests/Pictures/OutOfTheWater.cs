using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class OutOfTheWater
{
    static PlayerController Player => TestGround.Player;

    static bool IsOnLand => Player.Transform.Position.Y > 0 && Player.FsmComp.CurrentState is MoveState;

    /// <summary>
    /// From any place in the water the player holds W towards the nearest way out and soon stands on the pavement. He never gets below the
    /// way out.
    /// </summary>
    [Fact]
    public void Swimmers_can_leave_the_water_and_never_get_under_the_quay()
    {
        var ways = Seaside.Enter();
        var faults = new List<string>();
        for (var i = 0; i < 40; i++)
        {
            var place = new Vector3(-1350 + i * 68.3f, -2.9f, ways[0].Z - 0.6f - i % 4 * 5);
            var way = ways.MinBy(way => Vector3.Distance(way, place));
            // The bridge has no ways out below it.
            if (MathF.Abs(way.X - place.X) > 18)
                continue;
            Seaside.Put(place);
            for (var seconds = 0; seconds < 20 && !IsOnLand; seconds++)
                TestGround.Hold("W", 1, () => Seaside.Head(way + new Vector3(0, 0, 2)));
            if (!IsOnLand)
                faults.Add($"From {place} the player got to {Player.Transform.Position} in 20 s, and is in {Player.FsmComp.CurrentState}.");
        }
        for (var i = 0; i < 20; i++)
        {
            var way = ways[20 + i % 2];
            var place = way + new Vector3((i - 9.5f) * 1.1f, -5, -2 - i % 3 * 5);
            Seaside.Put(place);
            var isUnder = false;
            TestGround.Hold(i % 4 == 0 ? "W" : "W C", 4, () =>
            {
                Seaside.Head(way with { Y = 0 });
                isUnder |= Seaside.GroundAt(Player.Transform.Position) > Player.Transform.Position.Y + 0.2f;
            });
            if (isUnder)
                faults.Add($"From {place} the player dived into the quay, to {Player.Transform.Position}.");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
