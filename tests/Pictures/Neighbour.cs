/*
 * Walks the local player through a list of key stretches and feeds his own movement back as that
 * of a second player, shifted to the side. Follow runs in each frame: it records the way, sends an
 * update through Tell in every second frame, moves the camera and measures how far the neighbour
 * is from where he should be. The recorded way is also the clock, since Stamp derives the server's
 * time from its length.
 */
using PicturesTests.Walking;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;
using Xunit;
using Vector3 = System.Numerics.Vector3;

namespace PicturesTests;

/// Another player, as the server tells of him, does beside the local one what that one does, a moment later. He must go the
/// same way, and look the same on it.
public class Neighbour : PictureTest
{
    const ulong Entity = 2;
    const int FramesPerSecond = 60;

    /// He is shown so many frames late, and no further than this from where he was then.
    const int Late = 4;
    const float Off = 0.15f;

    /// <summary>
    /// Fixed in world axes and not turned with the player, so the neighbour's way is an exact copy
    /// of the player's, 1.3 m along x.
    /// </summary>
    static readonly Vector3 aside = new(1.3f, 0, 0);

    /// What is held for how long before a picture.
    static readonly (string Keys, double Seconds)[] stretches =
    [
        ("", 0.6), ("W", 0.35), ("W", 0.9), ("W", 1.95), ("", 0.35), ("", 1.2), ("W LeftShift", 1.5), ("W LeftShift Space", 0.3),
        ("W LeftShift", 0.5), ("W", 1), ("D", 0.9), ("W", 3), ("", 0.8), ("W", 1.3), ("W LeftShift", 1), ("W", 2.5),
        ("LeftControl", 0.3), ("", 1), ("C", 0.6), ("W", 1), ("C", 0.7), ("Space", 0.3), ("", 0.35), ("", 0.6),
    ];

    /// <summary>
    /// One message object serves for all updates; what is null in it is simply not told.
    /// </summary>
    readonly PlayerDataUpdate news = new() { EntityId = Entity };
    readonly List<Vector3> way = [];
    string content = "";

    /// <summary>
    /// Server time in milliseconds, counted in frames and not by a real clock, so a slow machine
    /// changes nothing. After 90 frames it is 1,000,000 + 1,500.
    /// </summary>
    long Stamp => 1_000_000 + way.Count * 1000L / FramesPerSecond;

    protected override void Build()
    {
        content = BuildContent();
        Course.Build();
    }

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        TestGround.WaitFor(DataManager.CreateInstance());
        TestGround.WaitFor(PedManager.CreateInstance());
        var side = new SceneObject("side") { Tag = "MainCamera" }.Add<Camera>();
        side.FieldOfView = 24;
        news.BaseInfo = new HumanBaseInfo { Id = 2, RoleId = 2, Gender = 1, Name = "Neighbour" };
        news.Transform = Place();
        // Only this first message says who he is and where he stands; both are cleared after it,
        // so later ones carry movement alone.
        Tell();
        (news.BaseInfo, news.Transform) = (null, null);
        var (moments, furthest, at) = (new List<Picture>(), 0f, 0);
        foreach (var (keys, seconds) in stretches)
        {
            TestGround.Hold(keys, seconds, Follow);
            moments.Add(Graphics.Read().Resized(320, 180));
        }
        Assert.True(furthest < Off, $"In frame {at} he is {furthest:0.00} m off his way.");
        return Sheet.Of(moments, 4);

        void Follow()
        {
            var place = TestGround.Player.Transform.Position;
            way.Add(place);
            if (way.Count % 2 == 0)
            {
                var move = new MoveProto { Transform = Place(), State = TestGround.Player.FsmComp.StateId, MoveTimeStamp = Stamp };
                news.MoveInfo = new MoveControlProto { MoveList = { move } };
                Tell();
            }
            side.Transform.Position = place + new Vector3(6.5f, 2.5f, -3.5f);
            side.Transform.LookAt(place + new Vector3(0.6f, 0.9f, 0.2f));
            // The index below reaches five entries back, so it needs at least five, and the
            // neighbour must exist by then.
            if (way.Count <= Late || PedManager.Query(Entity) is not { } ped)
                return;
            // The newest entry is ^1, so ^5 is the place four frames earlier: with 100 entries,
            // index 95 and not 99.
            var off = Vector3.Distance(ped.Transform.Position, way[^(Late + 1)] + aside);
            if (off > furthest)
                (furthest, at) = (off, way.Count);
        }
    }

    static TransformSnapShot Place()
    {
        var (place, turn) = (TestGround.Player.Transform.Position + aside, TestGround.Player.Transform.WorldAngles);
        return new() { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() { X = turn.X, Y = turn.Y, Z = turn.Z } };
    }

    void Tell() => DataManager.UpdateFrameData(new FrameDataUpdate { NowServerStamp = Stamp, Players = { news } }, false);
}
