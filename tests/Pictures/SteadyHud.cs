using Engine.Interface;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class SteadyHud
{
    /// The map turns and moves under the player, and nothing of it is left to the garbage collector.
    [Fact]
    public void The_hud_shows_what_the_server_tells_and_allocates_nothing()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(1280, 720);
        Course.Build();
        TestGround.Enter(content, new System.Numerics.Vector3(0, 0.02f, -8));
        for (var opening = PlayHud.Open(); !opening.IsCompleted;)
            Run("", 1 / 60d);
        Run("", 1);

        Assert.Equal("1,234", Find<MLabelPro>("txtpro-current").value);
        Assert.Equal(0.25f, Find<MArcProgress>("arcp-hp").value, 3);
        var map = Find<Element>("gp-map");
        var place = map.Style.Translate;
        Run("W D", 2);
        Assert.NotEqual(place, map.Style.Translate);

        MapManager.SetCustomDestination(new System.Numerics.Vector3(100, 0, 200));
        Run("W", 3);
        var frame = 0;
        var allocated = new long[60];
        Run("W", 1, () => allocated[frame++] = GC.GetAllocatedBytesForCurrentThread());
        // Twice a second the frame rate and the metres to the goal are written anew, and every few metres the way there.
        var steady = allocated.Zip(allocated.Skip(1)).Count(static pair => pair.First == pair.Second);
        Assert.True(steady >= 53, "Frames that allocate, with their bytes: " + string.Join(", ", allocated.Zip(allocated.Skip(1))
            .Index().Where(static entry => entry.Item.First != entry.Item.Second)
            .Select(static entry => $"{entry.Index}: {entry.Item.Second - entry.Item.First}")));
    }

    static T Find<T>(string name) where T : Element => UIManager.RootView.Find<T>(name)!;

    static void Run(string keys, double seconds, System.Action? eachFrame = null) => TestGround.Hold(keys, seconds, () =>
    {
        Roots.Update();
        // Steps that have sounded are taken for the next ones.
        Engine.Sound.Sounds.Update(default, System.Numerics.Quaternion.Identity);
        eachFrame?.Invoke();
    });
}
