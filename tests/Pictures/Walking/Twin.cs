using Veyra.Gameplay.Modules.BigWorld;
using Veyra.NetModule;
using Vector3 = System.Numerics.Vector3;

namespace PicturesTests.Walking;

/// Another player, as the server tells of him. Beside the local one he does what that one does.
sealed class Twin
{
    internal const ulong Entity = 2;
    const int FramesPerSecond = 60;

    /// He is shown so many frames late.
    const int Late = 4;

    static readonly Vector3 aside = new(1.3f, 0, 0);

    readonly PlayerDataUpdate news = new() { EntityId = Entity };
    readonly List<Vector3> way = [];

    internal Twin()
    {
        TestGround.WaitFor(DataManager.CreateInstance());
        TestGround.WaitFor(PedManager.CreateInstance());
        news.BaseInfo = new HumanBaseInfo { Id = 2, RoleId = 2, Gender = 1, Name = "Twin" };
        news.Transform = Place();
        Tell();
        (news.BaseInfo, news.Transform) = (null, null);
        TestGround.WaitFor(Appear());
        TestGround.Settle();
        DataManager.Interpolation.Init();
        PedManager.Query(Entity)!.AnimationComp.Stop(AnimLayers.Base);
    }

    /// How far he has been at most from where he should be.
    internal float Off { get; private set; }

    long Stamp => 1_000_000 + way.Count * 1000L / FramesPerSecond;

    /// In each frame; the server sends half as many.
    internal void Follow()
    {
        way.Add(TestGround.Player.Transform.Position);
        if (way.Count % 2 == 0)
        {
            var move = new MoveProto { Transform = Place(), State = TestGround.Player.FsmComp.StateId, MoveTimeStamp = Stamp };
            news.MoveInfo = new MoveControlProto { MoveList = { move } };
            Tell();
        }
        if (way.Count > Late)
            Off = MathF.Max(Off, Vector3.Distance(PedManager.Query(Entity)!.Transform.Position, way[^(Late + 1)] + aside));
    }

    static async Task Appear()
    {
        while (!PedManager.Contains(Entity))
            await Frame.Next();
    }

    static TransformSnapShot Place()
    {
        var (place, turn) = (TestGround.Player.Transform.Position + aside, TestGround.Player.Transform.WorldAngles);
        return new() { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() { X = turn.X, Y = turn.Y, Z = turn.Z } };
    }

    void Tell() => DataManager.UpdateFrameData(new FrameDataUpdate { NowServerStamp = Stamp, Players = { news } }, false);
}
