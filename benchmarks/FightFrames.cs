/*
 * Measures what shooting adds to a frame in a crowded city. Run fills the streets, describes 52
 * people in one update message, and waits until they and the first gun are loaded. It then
 * measures the same scene twice, calling Tell in the calm frames and Fire in the others, each
 * after 900 frames of warm-up. Since Fire also calls Tell, the updates cancel out in the
 * difference. The message and the frame counter are shared by all these steps.
 */
using System.Numerics;
using CitySim.Core;
using CityTests;
using Veyra.Base.Authored;
using Veyra.Protocol;

/// <summary>Times a fight: 12 people fire ten shots a second each among 40 others, in streets full of people and cars.</summary>
static class FightFrames
{
    /// <summary>
    /// The people have the numbers 100 to 151, and the fighters are the first 12 of them.
    /// </summary>
    const ulong First = 100;
    const int Fighters = 12, Others = 40, Gun = 50001;
    const double Frame = 1 / 60d;

    /// <summary>Attributes of the gun: capacity of the magazine, loaded rounds, shots a second, and range in metres.</summary>
    const int Capacity = 190, Loaded = 191, Rate = 3, Range = 9;

    /// <summary>
    /// One message is reused for all updates, so that building new ones does not count as
    /// allocation of the game.
    /// </summary>
    static readonly FrameDataUpdate news = new() { NowServerStamp = 1_000_000 };
    static int frames;

    internal static void Run()
    {
        using var streets = new DrivenCity(1024, 500, world: DefaultWorldUtils.CreateWorld());
        streets.AddPeople(1500);
        streets.Run(100);
        OpenGround.Open();
        OpenGround.WaitFor(Task.WhenAll(FlagData.Init(), EffectManager.CreateInstance(), ObjectPoolUtility.CreateInstance(),
            DataManager.CreateInstance(), PedManager.CreateInstance()));
        for (var i = 0; i < Fighters + Others; i++)
            Describe(news.Players.ApplyOneData(), i);
        // The counter is still zero, so this call really sends the full descriptions.
        Tell();
        // Waits for the people and for the model of the first fighter's gun, so loading does not
        // fall into the measurement.
        while (PedManager.PedList.Count < Fighters + Others || PedManager.Query(First)?.GetComp<WeaponComp>()?.Gun?.Model == null)
            OpenGround.Step(Frame);
        // Later updates carry only movement. MoveInfo has to stay, because Tell stamps it each
        // time.
        foreach (var person in news.Players)
            (person.BaseInfo, person.Transform, person.Action, person.EquipProto) = (null, null, null, null);
        OpenGround.Measure(900, Frame, Tell);
        var calm = OpenGround.Measure(1200, Frame, Tell);
        OpenGround.Measure(900, Frame, Fire);
        var fight = OpenGround.Measure(1200, Frame, Fire);
        Console.WriteLine($"{Fighters} fire ten shots a second each among {Others} others (< 2 ms): {fight.Time - calm.Time:0.00} ms a "
            + $"frame, {fight.Bytes - calm.Bytes} bytes");
    }

    /// <summary>Places a person. The fighters stand in the middle, all others around them.</summary>
    static void Describe(PlayerDataUpdate person, int i)
    {
        // Both rings are centred on z = 20, with radii of 6 and 18 m. Fighter 0 stands at z = 26
        // and aims at z = 2, exactly where person 20 stands, half a turn further on the outer
        // ring.
        var (sin, cos) = MathF.SinCos(i * MathF.Tau / (i < Fighters ? Fighters : Others));
        var radius = i < Fighters ? 6 : 18;
        person.EntityId = First + (ulong)i;
        person.BaseInfo = new HumanBaseInfo
            { Id = person.EntityId, RoleId = person.EntityId, Gender = (uint)i % 2 + 1, Name = $"Other {i}" };
        person.Transform = new TransformSnapShot { Position = new() { X = radius * sin, Z = radius * cos + 20 }, Rotate = new() };
        person.MoveInfo = new MoveControlProto { MoveList = { new MoveProto { Transform = person.Transform } } };
        // The others get neither an action nor a weapon.
        if (i >= Fighters)
            return;
        // The fighter aims across the ring at one of the people behind it.
        var aim = new CustomAction { UpperBodyStateId = 4, IkTargetPosition = new() { X = -18 * sin, Y = 1.2f, Z = -18 * cos + 20 } };
        person.Action = new Veyra.Protocol.Action { CustomAction = aim.Marshal() };
        var weapon = new WeaponProto
        {
            WeaponId = Gun, WeaponType = 1,
            Attributes = { new() { Key = Capacity, CurrentValue = 30 }, new() { Key = Loaded, CurrentValue = 30 } },
            WeaponGunData = new GunDataProto
            {
                GunId = Gun, AppendixList = { new GunAppendixProto { AppendixCell = 1, AppendixId = Gun * 10 + 1 } },
                EnhanceList =
                {
                    new WeaponAppendixEnhanceProto { EnhanceType = Rate, Base = 12 },
                    new WeaponAppendixEnhanceProto { EnhanceType = Range, Base = 90 },
                },
            },
        };
        person.EquipProto = new EquipmentCompProto
        {
            ActiveHandheldCellIndex = -1, ActiveThrowItemCellIndex = -1, WeaponList = { new WeaponCellInfo { Weapon = weapon } },
        };
    }

    static void Fire()
    {
        // Tell advances the counter, so it must run in every frame. Each sixth frame then fires,
        // which at 60 frames a second makes ten shots.
        Tell();
        if (frames % 6 == 0)
            for (var i = 0ul; i < Fighters; i++)
                PedManager.Query(First + i)!.GetComp<WeaponComp>()!.Gun!.Gun.Fire(1);
    }

    /// <summary>Sends an update as the server does, in every second frame.</summary>
    static void Tell()
    {
        if (frames++ % 2 != 0)
            return;
        // Whole milliseconds: each update moves the time on by 33, about two frames of 1/60
        // second.
        news.NowServerStamp += 1000 / 30;
        foreach (var person in news.Players)
            person.MoveInfo!.MoveList[0].MoveTimeStamp = news.NowServerStamp;
        DataManager.UpdateFrameData(news, false);
    }
}
