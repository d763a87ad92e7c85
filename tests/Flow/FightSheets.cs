/*
 * Plays scripted fights with the game and a NearServer in one process, steered through a Gunman
 * for the chosen device. Each test hands its fight to Play, which prepares the server, the game,
 * the drawer and the guns, runs the fight and joins the pictures into one sheet. The helpers rely
 * on the fields that Play sets, so they work only inside a fight. Until and Film move the game on
 * through Step, and Keep adds pictures to the shared list. Nothing is asserted: the results are
 * the pictures and the printed lines.
 */
using Engine.Assets;
using Engine.Drawing;
using Engine.Platform;
using PicturesTests.Walking;
using Veyra.Protocol;

namespace FlowTests;

/// <summary>
/// Takes pictures of fights against a real server, as the player sees them, and reports the results. The pictures are stored in
/// artifacts/fights. Each fight takes minutes, so they are explicit: DEVICE=pad FlowTests -method FlowTests.FightSheets.In_the_yard
/// -explicit only. DEVICE is mouse, pad or thumbs. WEAPON is the slot of another gun for the yard, and SECONDS the length of that fight.
/// </summary>
public class FightSheets
{
    /// <summary>
    /// Two kinds of numbers: Pistols, Throws and Rifles are wheel slots for Take, the others are
    /// items for server.Give.
    /// </summary>
    const int Pistols = 1, Throws = 7, Pistol = 2001, Rifle = 2003, Rifles = 4, Bottle = 2301, Banger = 2302;

    static readonly string device = Environment.GetEnvironmentVariable("DEVICE") ?? "mouse";

    /// <summary>
    /// A value that isn't a whole number throws while the class is initialised, so no fight starts.
    /// </summary>
    static readonly int weapon = int.Parse(Environment.GetEnvironmentVariable("WEAPON") ?? $"{Rifles}");

    /// <summary>
    /// The test framework creates a new instance for each test, so pictures, health and frames
    /// start afresh in every fight.
    /// </summary>
    readonly List<Picture> pictures = [];
    readonly Gunman hand = new(device);
    PlayedGame game = null!;
    NearServer server = null!;
    string sheet = "";
    /// <summary>
    /// Until keeps both up to date: health is the value after the latest frame, nextPicture the
    /// game time of the next regular picture. Starting at 0 makes the first picture due at once.
    /// </summary>
    double health = 100, nextPicture;
    int frames;

    static string Folder => Path.Combine(FlowContent.Root, "artifacts/fights");

    static PlayerController Player => PlayerManager.Controller!;

    /// <summary>
    /// Null while no gun is held. Comparing its missing bullet count with 0 then gives false, so
    /// Shoot neither aims nor fires.
    /// </summary>
    static GunComp? Gun => Player.GunFightComp.HeldGun?.Gun;

    /// <summary>
    /// The slot is part of the sheet's name, so runs with different guns don't overwrite each
    /// other: slot 4 with a mouse gives yard-4-mouse. SECONDS is parsed only when the fight begins,
    /// after the setup.
    /// </summary>
    [Fact(Explicit = true)]
    public void In_the_yard() => Play($"yard-{weapon}", 0, () =>
        FightGuards(seconds: double.Parse(Environment.GetEnvironmentVariable("SECONDS") ?? "60")));

    [Fact(Explicit = true)]
    public void At_night() => Play("night", hours: 11, () => FightGuards(seconds: 40));

    /// <summary>The player crouches behind low cover and shoots over it.</summary>
    [Fact(Explicit = true)]
    public void From_cover() => Play("cover", 0, () =>
    {
        var place = default(Vector3);
        // Picks the low cover nearest to a fixed point, and throws if there is none. The place is
        // used right after, so Meet must have run the callback by then.
        server.Meet(1, (_, citizen) => place = citizen.Scene.Terrain.Covers.Where(static cover => !cover.IsHigh)
            .MinBy(static cover => Vector3.Distance(cover.Place, new Vector3(-486, 0, -367)))!.Place);
        FightGuards(seconds: 25, place + Vector3.UnitY * 0.1f);
    });

    /// <summary>Fights another player, who runs to and fro.</summary>
    [Fact(Explicit = true)]
    public void Against_somebody() => Play("duel", 0, () =>
    {
        using var other = server.Join("Bo");
        var (place, open, hidden) = DuelTests.FindCourse(server);
        server.Teleport(place);
        // Citizen 1 is the player and citizen 2 is Bo, in the order of joining.
        server.Meet(2, (_, citizen) => citizen.Scene.Teleport(citizen, open));
        game.Run(4);
        server.Meet(2, (_, citizen) => citizen.State.WantedStatusInfo!.WantedLevel = 1);
        Take(Pistols);
        var start = Time.Now;
        // Until also returns when its time is up, so First throws if Bo hasn't appeared within 5
        // seconds.
        Until(() => PedManager.PedList.Count > 0, 5, static () => { });
        var ped = PedManager.PedList.Values.First();
        Until(() => ped.Data!.BaseStatus is { IsDead: true }, 40, () =>
        {
            // The factor swings between 0 and 0.5, so Bo runs from the open place to halfway
            // towards the hidden one and back, in about 7 seconds. He is never completely hidden.
            if (frames % 2 == 0)
                other.Walk(Vector3.Lerp(open, hidden, 0.25f + 0.25f * MathF.Sin((float)(Time.Now - start) * 0.9f)));
            Shoot(ped.Transform.Position + Vector3.UnitY * 1.1f, 0.6f);
        });
        Console.WriteLine($"Beaten after {Time.Now - start:0.0} s");
        Film(2, 0.4);
    });

    [Fact(Explicit = true)]
    public void In_the_street() => Play("street", 0, () =>
    {
        Take(Pistols);
        game.Run(2);
        hand.TakeAim(true);
        Film(1, 0.5);
        // Each shot is a short press, filmed while the trigger is held, and then half a second
        // with the trigger released.
        for (var shot = 0; shot < 6; shot++)
        {
            hand.Fire(true);
            Film(0.06, 0.06);
            hand.Fire(false);
            Film(0.5, 0.25);
        }
        hand.TakeAim(false);
        Film(30, 2.5);
    });

    [Fact(Explicit = true)]
    public void With_throws() => Play("throws", 0, () =>
    {
        server.Teleport(new Vector3(-470, 0.3f, -392));
        game.Run(4);
        foreach (var item in new[] { Bottle, Banger })
        {
            server.Give(item);
            // The gift has to reach the game before its slot can be chosen.
            game.Run(0.5);
            Take(Throws);
            // Aiming is repeated before each of 60 steps, which gives the view time to turn before
            // the throw.
            for (var turning = 0; turning < 60; turning++)
            {
                hand.Aim(new Vector3(-490, 2, -372));
                Step();
            }
            hand.Rest();
            // The trigger is held for 0.9 seconds and then released. The pictures are closest
            // together, 0.1 seconds apart, right after the release.
            hand.Fire(true);
            Film(0.9, 0.3);
            hand.Fire(false);
            Film(0.5, 0.1);
            Film(2.6, 0.5);
        }
    });

    /// <summary>
    /// The player finishes off a beaten neighbour, shoots another from behind, throws a bottle before a third, and loses a protective vest.
    /// </summary>
    [Fact(Explicit = true)]
    public void At_close_quarters() => Play("close", 0, () =>
    {
        Take(Pistols);
        // The turn is added to the direction of the view: 180 makes the neighbour face the player,
        // 0 shows his back.
        Kill(Put("Leon", turn: 180, npc => npc.Vitals.Hurt(new(Veyra.Server.World.HarmKind.Blow, 1000))));
        Kill(Put("Celia", turn: 0, static npc => npc.Vitals.Set(1)));
        server.Give(Bottle);
        game.Run(0.5);
        Take(Throws);
        var scared = Put("Nuno", turn: 180, static _ => { });
        for (var turning = 0; turning < 60; turning++)
        {
            hand.Aim(scared.Transform.Position);
            Step();
        }
        hand.Rest();
        hand.Fire(true);
        Film(0.2, 0.2);
        hand.Fire(false);
        Film(1.6, 0.2);
        Film(4, 1);
        // The two shots below do 30 harm each. The first stays below the 50 points of protection,
        // both together exceed them.
        server.Meet(1, static (_, citizen) => citizen.Vitals.Protect(50));
        game.Run(0.5);
        foreach (var _ in new[] { 0, 1 })
        {
            server.Meet(1, static (_, citizen) => citizen.Vitals.Hurt(new(Veyra.Server.World.HarmKind.Shot, 30)));
            Film(0.6, 0.15);
        }

        // Puts a neighbour 2.6 units before the player, and returns the game's controller for him
        // once it is ready. The entity number links the server's neighbour to that controller.
        MonsterController Put(string name, float turn, Action<Veyra.Server.World.Npc> prepare)
        {
            ulong entity = 0;
            // Without the height, looking up or down changes neither the distance nor the
            // direction.
            var ahead = CameraManager.CameraKit.CameraTrans.Forward with { Y = 0 };
            var place = Player.Transform.Position + Vector3.Normalize(ahead) * 2.6f;
            server.Meet(1, (running, citizen) =>
            {
                // Atan2 with X first measures the angle from the Z axis: a view along Z gives 0
                // degrees, one along X gives 90.
                var npc = running.Features.Get<Veyra.Server.World.Neighbours>().Put(citizen.Scene, name, place,
                    MathF.Atan2(ahead.X, ahead.Z) * Angles.ToDegrees + turn);
                entity = npc.Entity;
                // Prepared in the same callback that creates him, so his condition is set before
                // the game's controller is awaited.
                prepare(npc);
            });
            game.RestUntil(() => MonsterManager.MonsterMap.GetValueOrDefault(entity) is { IsInit: true, FsmComp: not null });
            game.Run(2.5);
            return MonsterManager.MonsterMap[entity];
        }

        // Shoots at the spine for at most 12 seconds. The printed line tells whether he died,
        // since Until ends either way.
        void Kill(MonsterController npc)
        {
            Keep();
            Until(() => npc.IsDead, 12, () => Shoot(npc.GetBonePosition(BoneInfoUtil.BoneType.Spine), 1));
            Rest();
            Film(1.5, 0.25);
            Console.WriteLine($"{sheet}: {npc.NpcCreatorCfg?.name} dead {npc.IsDead}, {npc.ExecutedAnimation}");
        }
    });

    /// <summary>Fights a guard who shoots from the other side of a parked car.</summary>
    [Fact(Explicit = true)]
    public void Behind_a_car() => Play("car", 0, () =>
    {
        server.Teleport(new Vector3(14, 0.3f, -48));
        // FindCar reads the cars from the game's entity world, so those around the new place need
        // time to appear.
        game.Run(6);
        var (car, way) = FindCar();
        // The player stands 2.2 units before the car and the guard 8 units behind it, on the line
        // that FindCar found clear.
        server.Teleport((car - way * 2.2f) with { Y = 0.3f });
        server.Meet(1, (running, citizen) => running.Features.Get<Veyra.Server.World.Neighbours>()
            .Hire(citizen.Scene, "Leon", (car + way * 8) with { Y = 0.2f }, 0, Veyra.Server.World.Side.Rivals, 20001)
            .Alert(new(citizen, null)));
        server.Meet(1, (_, citizen) => citizen.Vitals.Changed += harm => Console.WriteLine($"{Time.Now:0.0} {harm}"));
        MonsterController? guard = null;
        // Takes the armed character nearest to the player for the hired guard, and so relies on no
        // other being nearer.
        game.RestUntil(() => (guard = MonsterManager.MonsterMap.Values.Where(static npc => npc.GetComp<WeaponComp>()?.Gun != null)
            .MinBy(npc => Vector3.Distance(npc.Transform.Position, Player.Transform.Position))) != null,
            () => $"{car} {way} {Player.Transform.Position}");
        hand.Crouch(true);
        game.Run(0.2);
        hand.Crouch(false);
        var shots = 0;
        void Count() => shots++;
        guard!.GetComp<WeaponComp>()!.Gun!.Gun.onFireEvent += Count;
        // Looks along the line from the guard's upper body to the crouching player. A hit with
        // Streets set counts as a car, whereas IsBlocked goes by Surface to find walls.
        bool IsCarBetween() =>
            LineOfFire.Find(guard!.Transform.Position + Vector3.UnitY * 1.4f,
                Player.Transform.Position + Vector3.UnitY * 0.9f, guard, out var met)
            && !met.Streets.IsNone;
        for (var second = 0; second < 25; second++)
        {
            // The condition is never true, so each round lasts a full second. The player only
            // aims, and all the counted shots are the guard's.
            Until(static () => false, 1, () => hand.Aim(guard!.Transform.Position + Vector3.UnitY));
            Console.WriteLine($"{sheet}: health {health}, {shots} shots from {guard!.Transform.Position}, "
                + $"the player is at {Player.Transform.Position}, a car between them: {IsCarBetween()}");
        }
    });

    /// <summary>Returns the nearest parked car with enough free space on both sides, and the direction through it.</summary>
    (Vector3 Place, Vector3 Way) FindCar()
    {
        var world = DefaultWorldUtils.DefaultWorld!;
        var found = new List<(Vector3 Place, Vector3 Way)>();
        // Only cars that stay for more than 60 further seconds count, as the fight takes 25. Each
        // yields two candidates, one for either side.
        foreach (var rows in world.Query().All<CitySim.Traffic.Parking.TrafficParkingComponent, Engine.Entities.LocalTransform>())
            foreach (var i in rows)
                if (rows.Read<CitySim.Traffic.Parking.TrafficParkingComponent>()[i] is
                    { State: CitySim.Traffic.Parking.ParkingState.Standing } stay
                    && stay.Until > Time.Now + 60 && rows.Read<Engine.Entities.LocalTransform>()[i] is var place)
                    foreach (var side in new[] { Vector3.UnitX, -Vector3.UnitX })
                        found.Add((place.Position, Vector3.Transform(side, place.Rotation)));
        found.RemoveAll(car =>
        {
            var isFree = false;
            // Checks from 2.5 units before the car to 9 behind it, one unit above its place. That
            // includes the places of the player at 2.2 and the guard at 8.
            var (from, to) = (car.Place - car.Way * 2.5f + Vector3.UnitY, car.Place + car.Way * 9 + Vector3.UnitY);
            server.Meet(1, (_, citizen) => isFree = citizen.Scene.Terrain.IsClear(from, to));
            return !isFree;
        });
        // Throws if no car is left. Both directions of a car are equally near, and the first one
        // found wins.
        return found.MinBy(static car => Vector3.Distance(car.Place, Player.Transform.Position));
    }

    /// <summary>
    /// Sets up everything in the order that the game needs, runs the fight and saves the sheet. If
    /// the fight throws, the single pictures remain but there is no sheet.
    /// </summary>
    void Play(string where, double hours, Action fight)
    {
        sheet = $"{where}-{device}";
        // The local variable disposes of the server at the end, the field lends it to the helpers.
        using var running = server = new NearServer();
        // The hours are divided by 24: 11 turns the clock by 27.5 minutes.
        server.Clock.Turn(TimeSpan.FromHours(hours / 24));
        PlatformService.Address = server.Address;
        // Has to be set before the game is created, so that it starts as on a phone.
        if (hand.HasThumbs)
            Define.platformType = EPlatformType.Mobile;
        game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        // The hidden window only provides the OpenGL context. Its size doesn't matter, as the
        // drawer works offscreen at 1280 by 720.
        var window = new Window("Fights", 64, 64, isHidden: true);
        Graphics.DrawWith(new OpenGlDrawer(window.Gl, new Vector2(1280, 720), isOffscreen: true));
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        game.Run(2);
        hand.Begin();
        server.Give(Pistol);
        server.Give(Rifle);
        // Slots and items aren't numbered alike: slot 3 needs item 2004 and slot 6 item 2005. Any
        // slot not listed gets a pistol.
        if (weapon != Rifles)
            server.Give(weapon switch { 2 => 2002, 3 => 2004, 5 => 2006, 6 => 2005, _ => Pistol });
        fight();
        Sheet.Of(pictures, 4).Save(Path.Combine(Folder, $"{sheet}.png"));
    }

    /// <summary>Fights guards, either on foot or from behind cover.</summary>
    void FightGuards(double seconds, Vector3? cover = null)
    {
        server.Teleport(cover ?? new Vector3(-482, 0.3f, -366));
        game.Run(4);
        if (cover != null)
        {
            hand.Crouch(true);
            game.Run(0.2);
            hand.Crouch(false);
        }
        Take(weapon);
        var (start, beaten, fired, hits, deaths) = (Time.Now, 0, 0, 0, 0);
        var isDead = false;
        void Count(BodyPartType part) => hits++;
        void Shot() => fired++;
        void Beat(KillInfo kill) => beaten++;
        EventManager.Subscribe(CombatEvents.HitOthers, Count);
        EventManager.Subscribe(CombatEvents.FireBullet, Shot);
        EventManager.Subscribe(EntityEvents.EKilled, Beat);
        Until(static () => false, seconds, () =>
        {
            // Reacts only to a change. Going from alive to dead adds one death, and coming back to
            // life adds none.
            if (Player.Data!.BaseStatus is { IsDead: true } != isDead)
            {
                deaths += isDead ? 0 : 1;
                isDead = !isDead;
            }
            // Repeated in every frame until the game sees the player alive again.
            if (isDead)
                server.Heal();
            var foe = MonsterManager.MonsterMap.Values.Where(static npc => npc.GetComp<WeaponComp>()?.Gun != null && !npc.IsDead)
                .MinBy(static npc => Vector3.Distance(npc.Transform.Position, Player.Transform.Position));
            if (foe == null)
            {
                Rest();
                return;
            }
            var distance = Vector3.Distance(foe.Transform.Position, Player.Transform.Position);
            // On foot, the player sidesteps during the first of every three seconds, left or right
            // by the sign of the sine, and advances while the foe is more than 16 units away.
            // Behind cover he stays put.
            if (cover == null)
                hand.Walk(new Vector2(Time.Now % 3 < 1 ? MathF.Sign(MathF.Sin((float)Time.Now)) : 0, distance > 16 ? 1 : 0));
            // The allowed miss shrinks with the distance: 8 at 5 units or nearer, 2 at 20.
            Shoot(foe.Transform.Position + Vector3.UnitY * 1.2f, 40 / MathF.Max(distance, 5));
        });
        Rest();
        Console.WriteLine($"{sheet}: {beaten} beaten, {fired} shots, {hits} hits, dead {deaths} times in {Time.Now - start:0} s");
    }

    /// <summary>
    /// Releases all controls, so that no trigger or step is still held in the frames that follow.
    /// </summary>
    void Rest()
    {
        hand.Rest();
        hand.Fire(false);
        hand.TakeAim(false);
        hand.Walk(default);
    }

    /// <summary>Fires in bursts while the target is near the middle of the screen.</summary>
    void Shoot(Vector3 at, float within)
    {
        hand.TakeAim(Gun?.Magazine.CurrentCount > 0);
        var miss = hand.Aim(at);
        // Fires during the first 0.45 of every 0.7 seconds, if bullets are left and no wall is in
        // the way. A character under the crosshair counts even if the miss is too large.
        hand.Fire((miss < within || CrossHairTarget.Target is MonsterController)
            && !IsBlocked(at) && Time.Now % 0.7 < 0.45 && Gun?.Magazine.CurrentCount > 0);
    }

    /// <summary>Returns true if a wall blocks the shot.</summary>
    static bool IsBlocked(Vector3 at) =>
        LineOfFire.Find(CameraManager.CameraKit.CameraTrans.Position, at, PlayerManager.Controller, out var met) && met.Surface != null;

    void Take(int slot)
    {
        // The answer isn't awaited. The run below gives the server and the game time to change
        // what the player holds.
        NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = slot }).Forget();
        game.Run(1.5);
    }

    /// <summary>Plays frame by frame. Takes a picture every few seconds and whenever the player is hit.</summary>
    void Until(Func<bool> isOver, double seconds, Action play)
    {
        // Ends silently when the time is up, so callers must check the outcome themselves. The
        // action runs before each step, so that its input counts in that frame.
        for (var end = Time.Now + seconds; Time.Now < end && !isOver();)
        {
            play();
            Step();
            var now = DataManager.Player!.GASData!
                .Attributes[Veyra.Config.ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT].CurrentValue;
            // After a picture at 10 seconds the next is due after 13, but a loss of health brings
            // it forward to any time after 11.5. Many hits in a row thus don't flood the sheet.
            if (now < health && Time.Now > nextPicture - 1.5 || Time.Now > nextPicture)
            {
                nextPicture = Time.Now + 3;
                Keep();
            }
            health = now;
        }
    }

    void Film(double seconds, double pause)
    {
        // Leaves the controls as they are. The last pause is cut at the end, and the margin of
        // 0.001 keeps rounding errors from adding a step.
        for (var end = Time.Now + seconds; Time.Now < end - 0.001;)
        {
            for (var next = Math.Min(Time.Now + pause, end); Time.Now < next - 0.001;)
                Step();
            Keep();
        }
    }

    /// <summary>Steps the game, and draws every eighth frame: animations and new letters need that.</summary>
    void Step()
    {
        // The count goes on across all helpers, and the duel also uses it to move Bo in every
        // second frame.
        if (++frames % 8 == 0)
            Graphics.DrawFrame();
        game.Step();
    }

    /// <summary>Takes a picture of what the player sees. Draws several frames, since new assets have to load first.</summary>
    void Keep()
    {
        for (var i = 0; i < 3; i++)
            Graphics.DrawFrame();
        var picture = Graphics.Read();
        // Saved in full size and numbered from 0, while the sheet gets a copy of half the width
        // and height.
        picture.Save(Path.Combine(Directory.CreateDirectory(Path.Combine(Folder, sheet)).FullName, $"{pictures.Count}.png"));
        pictures.Add(picture.Resized(640, 360));
    }

}
