using Engine.Sound;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

public class SteadyWalk
{
    /// <summary>Running straight on allocates nothing, and a key takes effect two frames later.</summary>
    [Fact]
    public void Running_allocates_nothing_and_keys_take_effect_at_once()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Enter(content, new Vector3(0, 0.02f, -8));
        TestGround.Hold("", 1);
        var foot = TestGround.Player.AnimationComp.LayerPlayer.Bone("RightFoot")!;
        var still = foot.Position;
        var moved = 0f;
        TestGround.Hold("W", 2 / 60d, () => moved = Vector3.Distance(foot.Position, still));
        Assert.True(moved > 0.0005f, $"Two frames after the key the foot has only moved {moved * 1000:0.0} mm.");

        // The sound output must run, or the sounds of the steps would never end.
        TestGround.Hold("W", 2, Hear);
        var frame = 0;
        var allocated = new long[120];
        TestGround.Hold("W", 2, () =>
        {
            Hear();
            allocated[frame++] = GC.GetAllocatedBytesForCurrentThread();
        });
        Assert.Equal(0, allocated[^2] - allocated[0]);
    }

    static void Hear() => Sounds.Update(Vector3.Zero, Quaternion.Identity);
}
