using PicturesTests.Walking;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// Three deaths: a person who is struck from behind falls forwards, one who lies dazed jerks once more, and one who is shot from afar sinks
/// to the ground. A fourth, on the right, was struck from behind before the player came.
/// </summary>
public class LastMoments : CoursePicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -9));
        TestGround.WaitFor(NetManager.CreateInstance());
        TestGround.WaitFor(ObjectPoolUtility.CreateInstance());
        TestGround.WaitFor(EffectManager.CreateInstance());
        var people = new Townspeople();
        var struck = people.Add(1, new Vector3(-1.6f, 0, 0), 90);
        var dazed = people.Add(2, new Vector3(1.6f, 0, 0), 90);
        var shot = people.Add(4, new Vector3(0.2f, 0, 2), 90);
        people.Add(5, new Vector3(3, 0, 1.5f), 200).Die(14);
        people.Appear();
        TestGround.AddCamera(34, new Vector3(1, 2.2f, -6.5f), new Vector3(0, 0.6f, 0.5f));
        var moments = new List<Picture>();
        dazed.TakeOver();
        dazed.Take(NpcState.Ground);
        TestGround.Hold("", 3, people.Tell);
        struck.Die(14);
        dazed.Die(13);
        shot.Die();
        foreach (var seconds in (ReadOnlySpan<double>)[0.1, 0.1, 0.15, 0.2, 0.2, 0.2, 0.25, 1, 1])
            See(seconds);
        return Sheet.Of(moments, 3);

        void See(double seconds)
        {
            TestGround.Hold("", seconds, people.Tell);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
    }
}
