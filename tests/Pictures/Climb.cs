/*
 * Loads the ground and design of the city, lets the player walk for 45 seconds and compares his
 * height once a second with that from Hills. The final check for a height above 15 fails a player
 * who stays on the ground at the foot.
 */
using City.Streets;
using Engine.Assets;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class Climb
{
    /// <summary>The player walks from the fields up a hill. His feet must stay on the visible ground all the way.</summary>
    [Fact]
    public void The_player_can_walk_up_the_hills()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        TestGround.Enter(content, new Vector3(60, 0.2f, 612));
        foreach (var part in new[] { "Ground/City_Ground", "Prefab/City_Design" })
            AssetStore.Default.LoadNow($"Scene/City/{part}.prefab").Get<Template>()!.Instantiate();
        var hills = new Hills(CityWays.Plan.Streets);
        var faults = new List<string>();
        TestGround.Hold("", 3);
        for (var second = 0; second < 45; second++)
        {
            // The goal is far off and has the x of the start, so the course stays straight along
            // z.
            TestGround.Hold("W LeftShift", 1, () => Seaside.Head(new Vector3(60, 0, 2000)));
            var place = TestGround.Player.Transform.Position;
            // Ground lower than 0.15 counts as 0.15: over a height of 0, a player at 0.6 passes
            // and one at 0.7 fails.
            var ground = MathF.Max(hills.HeightAt(place.X, place.Z), 0.15f);
            if (MathF.Abs(place.Y - ground) > 0.5f)
                faults.Add($"The player is at {place}, but the ground is {ground:0.0} m high.");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.True(TestGround.Player.Transform.Position.Y > 15, $"The player only got to {TestGround.Player.Transform.Position}.");
    }
}
