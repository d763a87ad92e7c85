/*
 * Feeds DataManager with the messages of a server and checks which entities it holds, how smoothly
 * others move and that steady frames allocate nothing. A test calls EnterScene and
 * UpdateFrameData, then Frame, which steps the game loop once and so lets removals and movement
 * take effect. DataManager is static and outlives each test, so the tests that add other entities
 * end with ClearAll.
 */
using Veyra.Protocol;

namespace GameTests;

public sealed class DataManagerTests
{
    const ulong Self = 1, Other = 2, Npc = 3, Car = 4;

    readonly ManualClock clock = new();
    readonly GameLoop loop;

    public DataManagerTests()
    {
        // Each test gets its own loop and clock, but the managers are created only once, because
        // their static state remains from test to test.
        loop = new GameLoop(clock);
        if (DataManager.IsInstanced)
            return;
        ManagerCenter.CreateInstance();
        DataManager.CreateInstance().Forget();
    }

    [Fact]
    public void A_removed_entity_stays_until_the_end_of_the_frame_or_if_it_is_updated_again()
    {
        DataManager.EnterScene(new EnterSceneRes { EntityId = Self, SelfInfo = Player(Self) });
        DataManager.UpdateFrameData(new FrameDataUpdate { Players = { Player(Self), Player(Other) }, Npcs = { new() { EntityId = Npc } },
            Vehicles = { new() { EntityId = Car } } }, true);
        // The own player is kept in Player and isn't counted among the Peds, so only Other is
        // there.
        Assert.Equal((Self, 1), (DataManager.Player!.EntityId, DataManager.Peds.Count));
        // Player() gives each player ten times his entity id as account id. The own account isn't
        // found by this query.
        Assert.True(DataManager.QueryDataByAccountId(Other * 10, out _));
        Assert.False(DataManager.QueryDataByAccountId(Self * 10, out _));

        // Names each kind, the own player and an unknown id. The unknown id is ignored, and the
        // own player stays.
        var gone = new FrameDataUpdate { RemoveEntity = { Self, Other, Npc, Car, 99 } };
        DataManager.UpdateFrameRemoveEntity(gone);
        // Only the vehicle goes at once; the player and the NPC wait for the end of the frame.
        Assert.Equal((1, 1, 0), (DataManager.Peds.Count, DataManager.Npcs.Count, DataManager.Vehicles.Count));
        // This update arrives before the frame ends, so it cancels the removal of the NPC, while
        // Other goes.
        DataManager.UpdateFrameData(new FrameDataUpdate { Npcs = { new() { EntityId = Npc } } }, false);
        Frame();
        Assert.Equal((0, 1), (DataManager.Peds.Count, DataManager.Npcs.Count));
        Assert.False(DataManager.QueryDataByAccountId(Other * 10, out _));

        // A full frame removes the characters that it doesn't name, but nothing else.
        DataManager.UpdateFrameData(new FrameDataUpdate { Players = { Player(Other) } }, false);
        DataManager.UpdateFrameData(new FrameDataUpdate { Npcs = { new() { EntityId = 8 } } }, true);
        Frame();
        // NPC 3 isn't named by the full frame and goes. Other isn't named either but stays,
        // because he is a player.
        Assert.Equal([8ul], DataManager.Npcs.Keys);
        Assert.Single(DataManager.Peds);

        DataManager.ClearAll();
        // ClearAll spares the own player; only RemoveMainPlayer drops him and sets his id back to
        // 0.
        Assert.NotNull(DataManager.Player);
        DataManager.RemoveMainPlayer();
        Assert.Equal((null, 0ul), (DataManager.Player, DataManager.PlayerEntityId));
    }

    /// <summary>Another player walks at 5 m/s. All messages arrive 300 ms late, or up to 40 ms later still.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(40)]
    public void Other_players_walk_evenly_although_their_messages_arrive_unevenly(int jitter)
    {
        // The fixed seed gives the same delays in each run, so a failure can be repeated.
        var random = new Random(5);
        var wire = new Queue<(double At, FrameDataUpdate Frame)>();
        DataManager.EnterScene(new EnterSceneRes { EntityId = Self });
        DataManager.UpdateFrameData(new FrameDataUpdate { Players = { Player(Other) } }, false);
        const long start = 1_766_000_000_000;
        var sent = 0;
        var arrived = 0d;
        var last = double.NaN;
        var speeds = new List<double>();
        for (var now = 0d; now < 6; now += 1 / 60d)
        {
            // Messages are sent 30 times a second and frames run 60 times a second, so about every
            // second frame sends one.
            for (; sent / 30d <= now; sent++)
            {
                var stamp = start + sent * 1000L / 30;
                // The maximum keeps the messages in order: one with a short delay can't overtake
                // one sent before it.
                arrived = Math.Max(arrived, sent / 30d + 0.3 + random.NextDouble() * jitter / 1000);
                // 1000 ms divided by 200 gives 5 m, hence the speed of 5 m/s.
                var update = new PlayerDataUpdate
                    { EntityId = Other, MoveInfo = new() { MoveList = { Step(stamp, (stamp - start) / 200f) } } };
                wire.Enqueue((arrived, new FrameDataUpdate { NowServerStamp = stamp, Players = { update } }));
            }
            while (wire.TryPeek(out var next) && next.At <= now)
                DataManager.UpdateFrameData(wire.Dequeue().Frame, false);
            Frame();
            // There is no position to measure until the queue exists.
            if (DataManager.Peds[Other].TransformQueue is not { } queue)
                continue;
            // The first two seconds are left out, so that the start of the movement doesn't count.
            // By then last is a number and no longer NaN.
            if (now > 2)
                speeds.Add((queue.Position.Z - last) * 60);
            last = queue.Position.Z;
        }
        DataManager.ClearAll();
        Assert.True(speeds.Min() > 4.4 && speeds.Max() < 5.6,
            $"The player's speed varies from {speeds.Min():F2} to {speeds.Max():F2} m/s.");
    }

    /// <summary>The player stood for two seconds. His first step must not look like a glide over all that time.</summary>
    [Fact]
    public void A_player_who_starts_to_walk_does_not_glide_before()
    {
        DataManager.EnterScene(new EnterSceneRes { EntityId = Self });
        // The queue belongs to no player here, so the test has to update it itself.
        var queue = Core.IData.Create<TransformSnapshotQueue>();
        queue.AddSnapshot(Step(10_000, 0));
        queue.AddSnapshot(Step(12_000, 1));
        DataManager.UpdateFrameData(new FrameDataUpdate { NowServerStamp = 12_000 }, false);
        queue.Update();
        // Plain mixing between the two stamps would already show a place between 0 and 1 here. The
        // queue must still stand at the old one.
        Assert.Equal(0, queue.Position.Z, 0.001f);
        for (var i = 0; i < 5; i++)
            Frame();
        // Five frames are about 83 ms; by then the step must be complete, although its stamps lie
        // 2 s apart.
        queue.Update();
        Assert.Equal(1, queue.Position.Z, 0.001f);
    }

    [Fact]
    public void Steady_frames_allocate_nothing()
    {
        DataManager.EnterScene(new EnterSceneRes { EntityId = Self, SelfInfo = Player(Self) });
        var frame = new FrameDataUpdate();
        // Makes 30 entities of each kind, with ids set 100 apart so that no two kinds share one.
        // Their nested lists are filled, so that copying lists is measured too.
        for (var i = 10ul; i < 40; i++)
        {
            var player = Player(i);
            player.Action = new() { InputXy = new() { X = 1 }, StateId = 4 };
            player.GasInfo = new()
                { AttributeList = { new() { Key = 1 }, new() { Key = 2 } }, GameplayFlagList = { new() { Flag = 1, Stack = 1 } } };
            player.EquipProto = new()
                { WeaponList = { new() { Weapon = new() { WeaponId = 2, WeaponType = 1, Attributes = { new() { Key = 191 } } } } } };
            player.MoveInfo = new() { MoveList = { Step(0, 0) } };
            frame.Players.Add(player);
            frame.Npcs.Add(new() { EntityId = i + 100, Transform = new(), MonsterInfo = new() { FovChecklist = { 1, 2 } },
                AnimStateInfo = new() });
            frame.Vehicles.Add(new()
                { EntityId = i + 200, Transform = new(), VehicleStatus = new() { SeatList = { new(), new() } }, VehicleInput = new() });
            frame.ObjectList.Add(new()
                { EntityId = i + 300, Transform = new(), InteractInfo = new() { InteractPointList = { new() { Index = 1 } } } });
        }
        var allocated = 0L;
        for (var i = 0; i < 400; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            // The same message is changed in place, so the test itself allocates nothing, yet each
            // frame brings a new stamp and new positions.
            frame.NowServerStamp = 1_766_000_000_000 + i * 33;
            for (var player = 0; player < frame.Players.Count; player++)
            {
                var move = frame.Players[player].MoveInfo!.MoveList[0];
                move.MoveTimeStamp = frame.NowServerStamp;
                move.Transform!.Position!.X = i;
            }
            DataManager.UpdateFrameData(frame, true);
            Frame();
            // The first 100 frames may allocate while storage grows and code is compiled; the
            // other 300 may not.
            if (i >= 100)
                allocated += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        DataManager.ClearAll();
        Assert.Equal(0, allocated);
    }

    static MoveProto Step(long stamp, float z) =>
        new() { MoveTimeStamp = stamp, Transform = new() { Position = new() { Z = z }, Rotate = new() } };

    static PlayerDataUpdate Player(ulong id) =>
        new() { EntityId = id, BaseInfo = new() { Id = id * 10, RoleId = id * 100 }, Transform = new() };

    void Frame()
    {
        clock.Advance(1 / 60d);
        loop.Step();
    }
}
