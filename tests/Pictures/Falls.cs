using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

public class Falls
{
    [Fact]
    public void Only_deep_falls_onto_ground_hurt()
    {
        var content = PictureTest.BuildContent();
        Stage.Open(320, 180);
        Course.Build();
        TestGround.Box(new(0, 7.4f, -12), new(6, 1, 6));
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var player = TestGround.Player;

        Assert.Equal(0, DropFrom(8));
        Assert.Equal(40, DropFrom(10.02f));
        Assert.InRange(DropFrom(11.3f), 106, 110);

        // The roof is 7.9 m high. A step off it does no harm; a jump off it does a little.
        Put(new(0, 7.92f, -10));
        TestGround.Hold("", 0.5);
        Assert.Equal(0, Damage());
        TestGround.Hold("W Space", 0.4);
        TestGround.Hold("W", 3);
        Assert.InRange(Damage(), 1, 40);

        // Water breaks the fall, even when the player reaches its bottom.
        Put(new(0, 15, 37));
        TestGround.Hold("", 3);
        Assert.Equal(0, Damage());

        // The server puts the player back onto the ground: that is no fall.
        Put(new(0, 40, 0));
        TestGround.Hold("", 1);
        Put(new(0, 0.5f, 0));
        TestGround.Hold("", 1);
        Assert.Equal(0, Damage());

        int DropFrom(float height)
        {
            Put(new(0, height, 0));
            TestGround.Hold("", 2);
            return Damage();
        }

        void Put(Vector3 place)
        {
            player.SetPosition(place);
            player.FsmComp.ChangeState<MoveState>();
        }

        int Damage() => player.CollectAndUploadData()?.FallData.Sum(static fall => fall.Damage) ?? 0;
    }
}
