using PicturesTests.Walking;
using Veyra.Config;

namespace PicturesTests;

/// <summary>The people who live where new players arrive, each in his own clothes and posture.</summary>
public class Neighbours : GroundPicture
{
    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, -20));
        var people = new Townspeople();
        for (var i = 0; i < 24; i++)
            people.Add(i + 1, new Vector3(i % 8 * 1.15f - 4, 0, i / 8 * 1.9f), 180 + (i % 8 - 3.5f) * 4);
        people.Appear();
        TestGround.AddCamera(23, new Vector3(0, 4.4f, -13), new Vector3(0, 0.5f, 1.2f));
        TestGround.Hold("", 1, people.Tell);
        return Graphics.Read();
    }
}
