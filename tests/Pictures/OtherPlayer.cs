using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>Another player must follow the way that he took in his own game, and look the same on it.</summary>
public class OtherPlayer : CoursePicture
{
    /// <summary>The keys held before each picture, and for how many seconds.</summary>
    static readonly (string Keys, double Seconds)[] stretches =
    [
        ("", 0.6), ("W", 0.35), ("W", 0.9), ("", 0.35), ("", 0.8), ("LeftControl", 0.3), ("", 1), ("C", 0.6),
        ("W", 0.8), ("C", 0.7), ("Space", 0.3), ("", 0.35), ("", 0.6), ("W", 1.2), ("W LeftShift", 1.5), ("W LeftShift Space", 0.3),
        ("W LeftShift", 0.5), ("W", 1), ("D", 0.9), ("W", 3), ("", 0.8), ("W", 0.7), ("", 0.8), ("W LeftShift", 1),
    ];

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var twin = new Twin();
        var moments = new List<Picture>();
        var side = TestGround.AddCamera(24);
        foreach (var (keys, seconds) in stretches)
        {
            TestGround.Hold(keys, seconds, Follow);
            moments.Add(Graphics.Read().Resized(320, 180));
        }
        Assert.InRange(twin.Off, 0, 0.25f);
        return Sheet.Of(moments, 4);

        void Follow()
        {
            twin.Follow();
            var place = TestGround.Player.Transform.Position;
            side.Transform.Position = place + new Vector3(6.5f, 2.5f, -3.5f);
            side.Transform.LookAt(place + new Vector3(0.6f, 0.9f, 0.2f));
        }
    }
}
