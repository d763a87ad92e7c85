using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>The server leads a neighbour along a street in which the player stands, as after a fight.</summary>
public class PassedBy
{
    /// <summary>Distance in metres between two people whose bodies don't touch.</summary>
    const float Width = 0.45f;

    [Fact]
    public void A_neighbour_walks_round_the_player_and_not_through_him()
    {
        const int greta = 7;
        const float speed = 3, x = 0.05f;
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(60, 1, 60), 0xD9C6A5);
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var people = new Townspeople();
        var neighbour = people.Add(greta, new Vector3(x, 0, 4), 180);
        people.Appear();
        neighbour.TakeOver();
        var (nearest, begin) = (float.MaxValue, Time.Now);
        var body = Townspeople.Of(neighbour).Transform;
        TestGround.Hold("", 6, () =>
        {
            neighbour.PutAt(new Vector3(x, 0, 4 - (float)(Time.Now - begin) * speed));
            people.Tell();
            nearest = Math.Min(nearest, Vector3.Distance(body.Position, TestGround.Player.Transform.Position));
        });
        Assert.True(body.Position.Z < -2, $"She has only come to {body.Position}.");
        Assert.InRange(nearest, Width, 1.2f);
    }
}
