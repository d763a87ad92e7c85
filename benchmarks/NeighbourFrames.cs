/*
 * Measures what 30 neighbours add to a frame by timing the game without them, then with them, and
 * printing the difference. Run opens the ground and the managers, takes the base time, describes
 * the neighbours in one update and steps until they exist. From then on Tell plays the server
 * during the measured frames. All updates reuse the same message object, which Describe fills and
 * Tell changes.
 */
using Core.Ways;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

/// <summary>
/// Times 30 neighbours near the player: a third of them stand, a third walk around a block, and a third are moved by the server.
/// </summary>
static class NeighbourFrames
{
    const int Count = 30, Lane = 1;
    const double Frame = 1 / 60d;

    static readonly FrameDataUpdate news = new() { NowServerStamp = 1_000_000 };
    /// <summary>
    /// Counts the calls of Tell, which sends only when the count before the call is even.
    /// </summary>
    static int frames;

    internal static void Run()
    {
        OpenGround.Open();
        OpenGround.WaitFor(Task.WhenAll(FlagData.Init(), EffectManager.CreateInstance(), ObjectPoolUtility.CreateInstance(),
            DataManager.CreateInstance(), PedestrianWaypointManager.CreateInstance(), MonsterManager.CreateInstance()));
        // The block is a rectangle of 40 by 30 metres around the neighbours. It has to exist
        // before they arrive, since their patrol command names this lane.
        PedestrianWaypointManager.PedWpLane[Lane] = new PedWpLane(Lane, [new(-20, 0, 4), new(20, 0, 4), new(20, 0, 34), new(-20, 0, 34)]);
        DataManager.Interpolation.Init();
        var alone = OpenGround.Measure(600, Frame);
        for (var i = 0; i < Count; i++)
            Describe(news.Npcs.ApplyOneData(), i);
        // The counter is still 0, so this call sends at once. The loop below doesn't send again;
        // it only lets the game create the neighbours.
        Tell();
        while (MonsterManager.MonsterMap.Count < Count)
            OpenGround.Step(Frame);
        // The full descriptions have done their work. Later updates carry the transforms without
        // them, so the measurement doesn't include describing everyone anew.
        foreach (var npc in news.Npcs)
            (npc.BaseInfo, npc.Status, npc.PersonStatus, npc.GasInfo, npc.AnimStateInfo, npc.MonsterInfo) =
                (null, null, null, null, null, null);
        // The result is dropped: 15 seconds of game time let loading and compiling settle first.
        OpenGround.Measure(900, Frame, Tell);
        var together = OpenGround.Measure(1800, Frame, Tell);
        Console.WriteLine($"{Count} neighbours near (< 2 ms): {together.Time - alone.Time:0.00} ms a frame, "
            + $"{together.Bytes - alone.Bytes} bytes");
    }

    static void Describe(NpcDataUpdate npc, int i)
    {
        // Takes a different humanoid row for each neighbour and throws if the table has fewer than
        // 30.
        var row = ConfigLoader.NpcMap.Values.Where(static kind => kind.isHumanoid).ElementAt(i);
        npc.EntityId = 100 + (ulong)i;
        // Six stand in a row, 4 metres apart: number 8 gets X = 2 * 4 - 10 = -2 and Z = 1 * 4 + 6
        // = 10.
        npc.Transform = new TransformSnapShot { Position = new() { X = i % 6 * 4 - 10, Z = i / 6 * 4 + 6 }, Rotate = new() };
        npc.BaseInfo = new HumanBaseInfo { Id = npc.EntityId, Gender = (uint)row.tag, Name = row.name };
        foreach (var part in row.suitList)
            npc.BaseInfo.PartList.Add(new Veyra.Protocol.AvatarPart
                { PartId = (int)ConfigLoader.AvatarPartMap[part].partType, ItemId = part });
        (npc.Status, npc.PersonStatus, npc.GasInfo) = (new(), new(), new());
        npc.AnimStateInfo = new ServerAnimState { MonsterState = NpcState.Stand, InputXy = new() };
        // The remainder of i by 3 chooses the kind: 0 stands, 1 patrols, 2 is moved by the server.
        // The patrols enter the lane at different corners because of i % 4.
        npc.MonsterInfo = new Veyra.Protocol.MonsterData
        {
            UnitType = row.id, MonsterType = row.tag == 2 ? 46 : 45, MonsterCfgId = 1, MonsterAppearance = row.monsterAppearance[0],
            NavigateProto = new NavigateProto { ServerNav = true },
            SyncState = i % 3 == 2 ? NpcSyncState.Override : NpcSyncState.WeakControl,
            WeakStateCmd = new NpcWeakStateCommand
            {
                CommandType = i % 3 == 1 ? WeakStateCommand.Patrol : WeakStateCommand.Stop, PatrolLaneId = Lane, PatrolEnterPointId = i % 4,
                PatrolStartPos = new() { X = i - 15, Z = 4 }, PatrolClockwise = true, PatrolSpeed = 1.3f,
                PatrolStartTime = news.NowServerStamp,
            },
        };
    }

    /// <summary>Sends an update as the server does, in every second frame. The neighbours that the server moves walk to and fro.</summary>
    static void Tell()
    {
        if (frames++ % 2 != 0)
            return;
        // The integer division gives 33 milliseconds, about two frames of 1/60 second.
        news.NowServerStamp += 1000 / 30;
        // Only numbers 2, 5, 8 and so on are moved. Number 2 swings 3 metres to either side of X =
        // -2, and a full swing takes about 900 frames, or 15 seconds.
        for (var i = 2; i < Count; i += 3)
            news.Npcs[i].Transform!.Position!.X = i % 6 * 4 - 10 + 3 * MathF.Sin(frames * 0.007f);
        DataManager.UpdateFrameData(news, false);
    }
}
