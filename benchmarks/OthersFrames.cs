/*
 * Measures what 30 other players add to a frame, as the difference between the game without them
 * and with them. Arrive turns the table of activities into one full update, and Run steps the game
 * until all the players exist. During the measured frames Tell moves them in circles and sends
 * only their movement. The message and the frame counter are shared by all these steps, and the
 * order of the players in the message has to match the table.
 */
using Veyra.Base.Authored;
using Veyra.Protocol;

/// <summary>Times 30 other players in sight, each with another activity.</summary>
static class OthersFrames
{
    const ulong First = 100;
    const double Frame = 1 / 60d;

    /// <summary>
    /// State, sub-state and speed in metres a second of each player, and the numbers of the pose, of the shown item and of the held item; 0
    /// for none.
    /// </summary>
    static readonly (int State, int Part, float Speed, int Pose, int Shown, int Held)[] people =
    [
        (0, 7, 0, 0, 0, 0), (0, 0, 1.4f, 0, 0, 0), (0, 0, 4, 0, 0, 0), (0, 12, 7, 0, 0, 0), (0, 7, 0, 0, 0, 101), (0, 0, 1.4f, 0, 0, 102),
        (4, 0, 0, 0, 0, 0), (4, 0, 0.7f, 0, 0, 0), (11, 0, 0, 0, 0, 0), (14, 0, 0, 0, 0, 0), (16, 0, 0, 0, 0, 0), (16, 0, 0.4f, 0, 0, 0),
        (17, 0, 0, 1, 0, 0), (17, 0, 0, 2, 0, 0), (17, 0, 0, 3, 0, 0), (17, 0, 0, 4, 0, 0), (17, 0, 0, 5, 0, 0), (17, 0, 0, 6, 0, 0),
        (17, 0, 0, 7, 0, 0), (17, 0, 0, 8, 0, 0), (17, 0, 0, 9, 0, 0), (17, 0, 0, 10, 0, 0), (18, 0, 0, 0, 102, 0), (27, 0, 0, 0, 0, 0),
        (30, 0, 0, 0, 0, 0), (31, 0, 0, 0, 0, 0), (31, 0, 1.4f, 0, 0, 0), (32, 0, 0, 0, 0, 0), (32, 0, 1.5f, 0, 0, 0), (32, 0, 4, 0, 0, 0),
    ];

    static readonly FrameDataUpdate news = new() { NowServerStamp = 1_000_000 };
    /// <summary>
    /// Counts frames for Tell: it decides which calls send and how far the players have walked.
    /// </summary>
    static int frames;

    internal static void Run()
    {
        OpenGround.Open();
        OpenGround.WaitFor(Task.WhenAll(FlagData.Init(), EffectManager.CreateInstance(), ObjectPoolUtility.CreateInstance(),
            DataManager.CreateInstance(), PedManager.CreateInstance()));
        // Taken before anyone arrives, so that subtracting it leaves the cost of the others.
        var alone = OpenGround.Measure(600, Frame);
        Arrive();
        // Nothing is sent while this waits; the one update from Arrive has to be enough to create
        // everyone.
        while (PedManager.PedList.Count < people.Length)
            OpenGround.Step(Frame);
        // Runs unmeasured for 15 seconds of game time, so that loading and first-time work don't
        // count.
        OpenGround.Measure(900, Frame, Tell);
        var together = OpenGround.Measure(1800, Frame, Tell);
        Console.WriteLine($"{people.Length} others, each doing something else (< 2 ms): {together.Time - alone.Time:0.00} ms a frame, "
            + $"{together.Bytes - alone.Bytes} bytes");
    }

    static void Arrive()
    {
        for (var i = 0; i < people.Length; i++)
        {
            var (_, _, _, pose, shown, held) = people[i];
            var person = news.Players.ApplyOneData();
            person.EntityId = First + (ulong)i;
            // The cast applies to i alone, so the genders alternate between 1 and 2.
            person.BaseInfo = new HumanBaseInfo { Id = person.EntityId, RoleId = person.EntityId,
                Gender = (uint)i % 2 + 1, Name = $"Other {i}" };
            person.Transform = new TransformSnapShot { Position = new(), Rotate = new() };
            person.Action = new Veyra.Protocol.Action { ShowItemStateId = shown,
                CustomAction = new CustomAction { PoseDataID = pose }.Marshal() };
            if (held != 0)
                person.EquipProto = new EquipmentCompProto
                    { HandholdList = { new HandholdCellProto { ItemInfo = new NormalItemProto { PropId = held, Quantity = 1 },
                        Anim = 1 } } };
            // Tell writes into the first entry of this list, so it has to exist before the call
            // below.
            person.MoveInfo = new MoveControlProto { MoveList = { new MoveProto { Transform = person.Transform } } };
        }
        // Relies on the counter being even, here 0. Otherwise nothing would be sent, and the
        // descriptions would be cleared before they had reached the game.
        Tell();
        // Drops what is needed only once. MoveInfo stays, since Tell goes on using it.
        foreach (var person in news.Players)
        {
            person.BaseInfo = null;
            person.Transform = null;
            person.Action = null;
            person.EquipProto = null;
        }
    }

    /// <summary>Sends an update as the server does, in every second frame. The players walk in circles.</summary>
    static void Tell()
    {
        if (frames++ % 2 != 0)
            return;
        news.NowServerStamp += 1000 / 30;
        for (var i = 0; i < people.Length; i++)
        {
            const float radius = 3;
            var (state, part, speed, _, _, _) = people[i];
            var move = news.Players[i].MoveInfo!.MoveList[0];
            // The angle is the distance walked divided by the radius: at 1.4 metres a second, 60
            // frames give 1.4 / 3 = 0.47 radians. With speed 0 it stays 0, and the player keeps
            // its place.
            var turned = (float)(frames * Frame) * speed / radius;
            var (sin, cos) = MathF.SinCos(turned);
            // The centres of the circles lie 7 metres apart, six in a row: that of number 8 is at
            // X = 2 * 7 - 17 = -3 and Z = 1 * 7 + 5 = 12.
            var place = move.Transform!.Position!;
            (place.X, place.Y, place.Z) = (i % 6 * 7 - 17 + radius * sin, 0, i / 6 * 7 + 5 + radius * cos);
            // At angle 0 the player is on the Z side of its circle and walks towards X, hence the
            // quarter turn. The result runs from 90 to just under 450 degrees.
            move.Transform.Rotate!.Y = (turned / MathF.Tau % 1 + 0.25f) * 360;
            // The state goes into the upper 16 bits and the sub-state into the lower: 4 and 0 give
            // 262,144, and 0 and 7 give 7. A sub-state of 65,536 or more would change the state.
            move.State = state << 16 | part;
            move.MoveTimeStamp = news.NowServerStamp;
        }
        DataManager.UpdateFrameData(news, false);
    }
}
