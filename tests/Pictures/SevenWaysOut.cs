using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>
/// Seven people of the city avoid a danger. It comes from ahead, from behind or from the side, and they step aside either fast or slowly.
/// All of them face the camera at first.
/// </summary>
public class SevenWaysOut() : GroundPicture(80, 60)
{
    static readonly (Vector3 From, Vector3 Way, bool IsFast)[] cases =
    [
        (-Vector3.UnitZ, -Vector3.UnitX, true), (-Vector3.UnitZ, Vector3.UnitX, true), (-Vector3.UnitZ, Vector3.UnitX, false),
        (Vector3.UnitZ, -Vector3.UnitX, true), (Vector3.UnitZ, Vector3.UnitX, false),
        (Vector3.UnitX, Vector3.UnitZ, true), (Vector3.UnitX, Vector3.UnitZ, false),
    ];

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -20));
        TestGround.WaitFor(NetManager.CreateInstance());
        var people = new Townspeople();
        var all = cases.Select((_, i) => people.Add(1, new Vector3(i * 3.6f - 10.8f, 0, 0), 180, number: i)).ToArray();
        people.Appear();
        TestGround.AddCamera(24, new Vector3(0, 7, -38), new Vector3(0, 0.8f, 0));
        TestGround.Hold("", 0.5, people.Tell);
        for (var i = 0; i < cases.Length; i++)
        {
            var body = Townspeople.Of(all[i]);
            body.FsmComp.Dodge(body.Transform.Position + cases[i].From * 4, cases[i].Way * 1.4f, cases[i].IsFast);
        }
        var moments = new List<Picture>();
        foreach (var seconds in new[] { 0.12, 0.15, 0.2, 0.35 })
        {
            TestGround.Hold("", seconds, people.Tell);
            moments.Add(Graphics.Read().Resized(1280, 720));
        }
        return Sheet.Of(moments, 2);
    }
}
