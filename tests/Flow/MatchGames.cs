using Engine.Assets;
using Engine.Drawing;
using Engine.Input;
using Engine.Platform;
using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.World;
using Vehicle = Veyra.World.Vehicles.Vehicle;

namespace FlowTests;

/// Whole matches with a real server, by keys and mouse: races and deliveries along the lines on the street, runs from case to case. The sheets
/// lie in artifacts/matches, and the log says how it went. Each takes minutes, so it is only played when it is asked for:
/// FlowTests -method FlowTests.MatchGames.Drives -explicit only, with MATCH=11 for one of them.
public class MatchGames
{
    const int Width = 640, Height = 360, Columns = 4, Pistols = 1, StoreScene = 9;

    /// Seconds between two pictures.
    const double Pause = 15;

    readonly List<Picture> pictures = [];
    NearServer server = null!;
    PlayedGame game = null!;
    string name = "";
    double begun, drawn;

    static PlayerController Player => PlayerManager.Controller!;

    static int Match => int.TryParse(Environment.GetEnvironmentVariable("MATCH"), out var one) ? one : 0;

    [Fact(Explicit = true)]
    public void Drives()
    {
        using var running = Enter();
        foreach (var match in new[] { 11, 12, 13 }.Where(static match => Match is 0 || match == Match))
        {
            Begin(match, "btn-start", PanelEnum.RentVehicle);
            game.RestUntil(static () => DrivenCar() != null && !InputManager.CurrentModeNames.Contains("DisableAllMode"));
            begun = drawn = Time.Now;
            var (last, still, back, aside) = (DrivenCar()!.Transform.Position, Time.Now, 0.0, 3.5f);
            while (!IsOpen(PanelEnum.FinishBanner) && !IsOpen(PanelEnum.DungeonFailed) && Time.Now - begun < 600)
            {
                game.Step();
                Look();
                if (DrivenCar() is not { } car || InputManager.CurrentModeNames.Contains("DisableAllMode") || MapManager.MissionNavPoints.Count < 2)
                {
                    still = Time.Now;
                    continue;
                }
                var speed = Vector3.Distance(car.Transform.Position, last) / 0.02f;
                last = car.Transform.Position;
                if (speed > 1.5f)
                    still = Time.Now;
                else if (Time.Now - still > 2.5)
                    (back, still, aside) = (Time.Now + 1.6, Time.Now + 1.6, -aside);
                // Around what he ran into, on the other side each time.
                Steer(car, speed, goesBack: Time.Now < back, Time.Now < back + 3 ? aside : 0);
            }
            foreach (var key in new[] { Key.W, Key.S, Key.A, Key.D })
                Marksman.Press(key, false);
            Note($"{match} is over after {Time.Now - begun:0} s");
            GoThroughPages([(PanelEnum.FinishBanner, ""), (PanelEnum.AchieveRanking, ""), (PanelEnum.IndividualSettlement, "btn-nextStep"), (PanelEnum.ScoreBoard, "btn-continue")]);
        }
    }

    [Fact(Explicit = true)]
    public void Runs()
    {
        using var running = Enter();
        server.Meet(1, static (all, citizen) =>
        {
            all.Features.Get<Levels>().Add(citizen, 4000);
            all.Features.Get<Belongings>().Earn(citizen, 900_00);
        });
        var times = int.TryParse(Environment.GetEnvironmentVariable("TIMES"), out var count) ? count : 1;
        foreach (var match in new[] { 1, 2, 3 }.Where(static match => Match is 0 || match == Match).SelectMany(match => Enumerable.Repeat(match, times)))
        {
            // Newcomers have none, and can do without one only on the first level.
            if (match > 1 || Environment.GetEnvironmentVariable("ARMED") != null)
                server.Give(item: 2001);
            game.Run(1);
            Begin(match, "btn-confirm", PanelEnum.Config);
            game.RestUntil(static () => Run.Stage == PlayStage.Going && !InputManager.CurrentModeNames.Contains("DisableAllMode"));
            begun = drawn = Time.Now;
            NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols }).Forget();
            game.Run(1);
            Rob(match);
            var took = Time.Now - begun;
            game.RestUntil(static () => IsOpen(PanelEnum.GameResult), static () => $"No page, though he has {Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer?.SettleResult}, dead: {DataManager.Player?.BaseStatus?.IsDead}, "
                + $"loading: {IsOpen(PanelEnum.LoadingNew)}, in {Player.FsmComp.CurrentState}, in {SceneManager.UniverseType}.");
            Note($"{match} is over after {took:0} s; won: {Veyra.Play.Matches.TouchGoldManager.SettleData.IsWin}, "
                + $"worth {Veyra.Play.Matches.TouchGoldManager.SettleData.RewardList.Sum(Veyra.Play.Matches.TouchGoldManager.ValueOf)}");
            GoThroughPages([(PanelEnum.GameResult, "btn-checkout"), (PanelEnum.GameResultSuccess, "btn-close"), (PanelEnum.GameResultDefeat, "btn-continue"), (PanelEnum.ScoreBoard, "btn-continue")]);
        }
    }

    static TreasureHuntProto Run => Veyra.Play.Matches.TouchGoldManager.CurData;

    static bool IsOver => Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer is not { SettleResult: PlaySettleResult.None };

    NearServer Enter()
    {
        server = new NearServer();
        PlatformService.Address = server.Address;
        game = new PlayedGame(new ContentFolder(FlowContent.Build())) { Beside = server };
        var window = new Window("Matches", 64, 64, isHidden: true);
        Graphics.DrawWith(new OpenGlDrawer(window.Gl, new Vector2(1280, 720), isOffscreen: true));
        game.GoOnUntil(static () => PlayedGame.IsPlaying);
        game.Run(2);
        return server;
    }

    void Begin(int match, string button, PanelEnum before)
    {
        (name, drawn) = ($"{match}", double.MaxValue);
        pictures.Clear();
        var hasHall = ConfigLoader.DungeonMap[match].waitSceneId > 0;
        StoreManager.MatchInfo.Op.Start(match, takesOthers: hasHall).Forget();
        if (hasHall)
        {
            game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Match && PlayedGame.IsSeen("txt-modeIntro") && !IsOpen(PanelEnum.LoadingNew));
            game.Run(0.5);
            Draw();
        }
        game.RestUntil(() => IsOpen(before) && !IsOpen(PanelEnum.MatchSuccessful));
        game.Run(1);
        Draw();
        var started = Time.Now;
        Assert.True(game.Press(button));
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.Dungeon && PlayedGame.IsPlaying && !IsOpen(PanelEnum.LoadingNew));
        Note($"{match} was there after {Time.Now - started:0.0} s");
    }

    void GoThroughPages((PanelEnum Page, string Button)[] pages)
    {
        for (var end = Time.Now + 60; SceneManager.UniverseType != SceneTypeEnumProto.City && Time.Now < end;)
        {
            game.Run(2);
            foreach (var (page, button) in pages)
                if (IsOpen(page))
                {
                    Draw();
                    if (button != "")
                        game.Press(button);
                    else
                        game.Click(Key.Enter);
                    break;
                }
        }
        game.RestUntil(static () => SceneManager.UniverseType == SceneTypeEnumProto.City && PlayedGame.IsPlaying && !IsOpen(PanelEnum.LoadingNew));
        game.Run(2);
        Draw();
    }

    static Vehicle? DrivenCar() => DataManager.Player?.PersonStatus is { IsDriving: true } status && Player.FsmComp.CurrentState is DrivingCarState
        && VehicleManager.TryQuery(status.DriveVehicleId, out var car) ? car : null;

    /// Along the line on the street, slower before bends.
    static void Steer(Vehicle car, float speed, bool goesBack, float aside)
    {
        var way = MapManager.MissionNavPoints;
        var place = car.Transform.Position;
        var (near, far) = (Ahead(way, place, 7 + speed * 0.5f), Ahead(way, place, 14 + speed * 1.7f));
        if (aside == 0 && VehicleManager.VehiclesList.Values.FirstOrDefault(IsInTheWay) is { } other)
            aside = AsideOf(other) > 0 ? -2.5f : 2.5f;
        var turn = TurnTo(near + car.Transform.Right * aside);
        var bend = Math.Max(Math.Abs(TurnTo(far)), Math.Abs(turn));
        var wanted = bend switch { > 60 => 7, > 30 => 11, > 14 => 17, _ => 32f };
        // The way beyond a gate is only known once he is there.
        if (way.Count > 0)
            wanted = Math.Min(wanted, 9 + Vector3.Distance(way[^1], place) * 0.25f);
        Marksman.Press(Key.S, goesBack || speed > wanted + 3);
        Marksman.Press(Key.W, !goesBack && speed < wanted);
        Marksman.Press(Key.A, goesBack ? turn > 4 : turn < -4);
        Marksman.Press(Key.D, goesBack ? turn < -4 : turn > 4);

        float AsideOf(Vehicle other) => Vector3.Dot(other.Transform.Position - place, car.Transform.Right);

        bool IsInTheWay(Vehicle other) => other != car && Math.Abs(AsideOf(other)) < 2.2f && Vector3.Dot(other.Transform.Position - place, car.Transform.Forward) is > 0 and < 18;

        float TurnTo(Vector3 goal) => Angles.Difference(car.Transform.WorldAngles.Y, MathF.Atan2(goal.X - place.X, goal.Z - place.Z) * 180 / MathF.PI);
    }

    static Vector3 Ahead(List<Vector3> way, Vector3 place, float metres)
    {
        if (way.Count == 0)
            return place + Vector3.UnitZ;
        var from = 0;
        for (var i = 1; i < way.Count; i++)
            if (Vector3.Distance(way[i], place) < Vector3.Distance(way[from], place))
                from = i;
        for (var i = from; i < way.Count - 1; i++)
        {
            var gap = Vector3.Distance(way[i], way[i + 1]);
            if (gap >= metres)
                return Vector3.Lerp(way[i], way[i + 1], metres / gap);
            metres -= gap;
        }
        return way[^1];
    }

    /// Cases of each floor, far from guards first, until he carries enough and has the key, a locker on the way, and up.
    void Rob(int match)
    {
        var tried = new HashSet<ulong>();
        for (var floor = 0; floor < 3 && !IsOver; floor++)
        {
            while (!IsOver && !IsLate && !IsRich(2) && !(IsRich(floor) && IsNextOpen))
            {
                if (Nearest(thing => thing.Kind.DropGroup > 0 && !tried.Contains(thing.Entity) && !thing.Has(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED), 40) is not var (entity, place, turn))
                    break;
                tried.Add(entity);
                if (IsLoud)
                    PullSwitch();
                Walk(place + Vector3.Transform(new Vector3(0, 0, 1.05f), Angles.ToRotation(new Vector3(0, turn, 0))), 0.5f);
                Use(entity);
                for (var end = Time.Now + 3; !IsOpen(PanelEnum.QTE) && Time.Now < end && !IsOver;)
                    Step();
                game.Run(0.2);
                Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.F));
                for (var end = Time.Now + 6; Player.FsmComp.CurrentState is not MoveState && Time.Now < end && !IsOver;)
                    Step();
                Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.F));
                // Some ask for many presses.
                for (var presses = 0; presses < 40 && IsOpen(PanelEnum.QTE) && !IsOver; presses++)
                    game.Click(Key.F);
                if (IsOpen(PanelEnum.QTE))
                    game.Click(Key.Escape);
                game.Run(0.6);
                for (var takes = 0; takes < 6 && Nearest(static thing => thing.Item > 0, 3) is var (loot, lies, _); takes++)
                {
                    Walk(lies, 0.9f);
                    Use(loot);
                    game.Run(0.4);
                }
            }
            if (!IsOver && Nearest(static thing => thing.Kind.Name == "Locker", 40) is var (locker, at, facing))
            {
                Walk(at + Vector3.Transform(new Vector3(0, 0, 1.15f), Angles.ToRotation(new Vector3(0, facing, 0))), 0.5f);
                Use(locker);
                game.Run(1.5);
                Draw();
                game.Press("btn-submitAll");
                game.Run(1);
                if (IsOpen(PanelEnum.LootLocker))
                    game.Click(Key.Escape);
                game.Run(1);
            }
            Note($"{match}, floor {floor + 1}: {Run.TotalRewardValue} safe, {Health:0} left, alarm {Run.EmemyInfo?.NowNum}, {Time.Now - begun:0} s");
            if (IsOver)
                return;
            RideUp();
            if (Player.Transform.Position.X > 180)
                break;
        }
        Walk(new Vector3(194.4f, 0, -2), 0.6f);
        for (var end = Time.Now + 15; !IsOver && Time.Now < end;)
            Step();
    }

    static double Health => DataManager.Player!.GASData!.Attributes[ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT].CurrentValue;

    /// Enough for a third of the floors.
    static bool IsRich(int floor) => Run.TotalRewardValue + StoreManager.Backpack.Data.Items.Values
        .Where(static item => item.ItemBase?.itemFlags.Contains(ConfigConst.GameplayFlag.ENTITY_ITEM_TREASURE) == true)
        .Sum(static item => MuiUtil.GetItemPriceFromTable(item.CfgId) * item.Amount) >= (Veyra.Play.Matches.TouchGoldManager.Rules?.goalPriceValue ?? 0) * (floor + 1) / 3;

    /// Time to go up to the roof.
    bool IsLate => Time.Now - begun > Veyra.Play.Matches.TouchGoldManager.Rules!.playTime - 90;

    /// Little is missing until more guards come.
    static bool IsLoud => Run.EmemyInfo is { } alarm && alarm.NowNum >= alarm.MaxNum * 0.8;

    /// One of the cases has held the key.
    static bool IsNextOpen => Run.FloorList.Find(static floor => floor.FloorId == Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer!.NowFloorId + 1) is { UnlockRole: not 0 };

    void RideUp()
    {
        // Lifts stand still while the alarm is full, and above somebody may wait.
        if (IsLoud)
            PullSwitch();
        var lift = ConfigLoader.TreasureFloorMap[Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer!.NowFloorId].transferLocation;
        Walk(lift, 0.8f);
        Walk(lift + Vector3.UnitZ * 1.3f, 0.4f);
        // He looks at its door.
        for (var end = Time.Now + 0.8; Time.Now < end; Step())
            Marksman.Press(Key.W, Math.Abs(Marksman.Aim(lift + new Vector3(0, 1.5f, 6)).X) < 10);
        Marksman.Press(Key.W, false);
        for (var tries = 0; tries < 6 && !IsOver && !IsOpen(PanelEnum.InteractionHintLift); tries++)
        {
            game.Click(Key.F);
            game.Run(0.8);
        }
        if (!UIManager.TryGetPanel<Veyra.Play.Matches.InteractionHintLiftPanel>(PanelEnum.InteractionHintLift, out var panel))
            return;
        game.Run(0.5);
        Draw();
        var from = Player.Transform.Position.X;
        // The roof when he has enough, or nothing else is open.
        var next = IsNextOpen && !IsRich(2) && !IsLate;
        var buttons = panel!.View.itemHintContainerScrollView.Walk().OfType<MButton>().ToArray();
        buttons[next ? buttons.Length - 1 - Veyra.Play.Matches.TouchGoldManager.SelfTreasurePlayer!.NowFloorId : 0].onClick?.Invoke();
        game.Run(0.5);
        game.Press("btn-confirm");
        for (var end = Time.Now + 12; Math.Abs(Player.Transform.Position.X - from) < 30 && Time.Now < end;)
            Step();
        game.Run(1);
    }

    void PullSwitch()
    {
        if (Nearest(static thing => thing.Kind.Name == "FuseBox" && !thing.Has(ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED), 40) is not var (box, hangs, ahead))
            return;
        Walk(hangs + Vector3.Transform(new Vector3(0, 0, 1), Angles.ToRotation(new Vector3(0, ahead, 0))), 0.5f);
        Use(box);
        game.Run(1);
        Note($"He has pulled the switch: alarm {Run.EmemyInfo?.NowNum}, {Health:0} left");
    }

    void Use(ulong thing)
    {
        var before = Time.Now;
        for (var end = Time.Now + 4; Time.Now < end && !IsOver && NetObjectManager.TryQuery(thing, out _);)
        {
            if (Player.PlayerNewInteractComp.Offers.FirstOrDefault(offer => offer.Thing.NetId == thing) is { Thing: not null } offer)
            {
                Player.PlayerNewInteractComp.Take(offer);
                game.Run(0.5);
                return;
            }
            Step();
        }
        if (Time.Now - before > 3.9)
            Note($"Nothing is offered at {Player.Transform.Position} in {Player.FsmComp.CurrentState}: {Player.PlayerNewInteractComp.IsBusy}, {(NetObjectManager.TryQuery(thing, out var there) ? $"{there.Object.Name} at {there.Transform.Position}" : "gone")}.");
    }

    (ulong Entity, Vector3 Place, float Turn)? Nearest(Func<Thing, bool> suits, float metres = 30)
    {
        (ulong, Vector3, float)? found = null;
        server.Meet(1, (_, citizen) =>
        {
            if (citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, metres).Where(thing => MathF.Round(thing.Place.X / 64) == MathF.Round(citizen.Role.Place.X / 64) && suits(thing)).MinBy(thing => Vector3.Distance(thing.Place, citizen.Role.Place)
                + (citizen.Scene.Entities.Near<Veyra.Server.World.Npc>(thing.Place, 10).Any(static npc => !npc.Vitals.IsDead) ? 12 : 0)) is { } thing)
                found = (thing.Entity, thing.Place, thing.State.Transform!.Rotate!.Y);
        });
        return found;
    }

    /// Around what stands there. Whoever shoots at him is shot at.
    void Walk(Vector3 to, float near)
    {
        Vector3[] way = [];
        var (asked, end) = (0.0, Time.Now + 45);
        var (last, still, aside) = (Player.Transform.Position, Time.Now, Key.A);
        while (!IsOver && Time.Now < end && ((Player.Transform.Position - to) with { Y = 0 }).Length() is var left && left > near)
        {
            if (Fight())
                continue;
            if (Time.Now - asked > 0.7)
            {
                asked = Time.Now;
                var place = Player.Transform.Position;
                // Before a case one stands nearer to it than people walk.
                server.Meet(1, (_, citizen) =>
                {
                    var ground = citizen.Scene.Terrain;
                    if (ground.TryNearest(place, out var from) && ground.TryNearest(to, out var goal))
                        ground.TryFind(from, goal, out way);
                });
            }
            var next = way.FirstOrDefault(corner => ((corner - Player.Transform.Position) with { Y = 0 }).Length() > 0.35f, to);
            var isAhead = Math.Abs(Marksman.Aim(next with { Y = Player.Transform.Position.Y + 1.5f }).X) < 30;
            // What has held him up may have swallowed the key: he presses it anew.
            Marksman.Press(Key.W, isAhead && Time.Now % 1.5 > 0.04);
            Step();
            if (!isAhead || Vector3.Distance(last, Player.Transform.Position) > 0.3f)
                (last, still) = (Player.Transform.Position, Time.Now);
            else if (Time.Now - still > 1.5)
            {
                // Back from the corner that holds him up, and past it, on the other side each time.
                Marksman.Press(Key.W, false);
                foreach (var key in new[] { Key.S, aside })
                {
                    Marksman.Press(key, true);
                    for (var until = Time.Now + 0.5; Time.Now < until;)
                        Step();
                    Marksman.Press(key, false);
                }
                (still, aside) = (Time.Now, aside == Key.A ? Key.D : Key.A);
            }
        }
        Marksman.Press(Key.W, false);
        game.Run(0.2);
        if (Time.Now >= end)
            Note($"He doesn't get from {Player.Transform.Position} to {to}: {Player.FsmComp.CurrentState}, {string.Join(" ", InputManager.CurrentModeNames)}, by {string.Join(" ", way)}.");
    }

    /// True while he has somebody before him. Whoever hasn't noticed him is left alone, and so is who ducks.
    bool Fight()
    {
        if (Player.GunFightComp.HeldGun is not { } gun)
            return Box();
        Veyra.Server.World.Npc? foe = null;
        server.Meet(1, (_, citizen) => foe = citizen.Scene.Entities.Near<Veyra.Server.World.Npc>(citizen.Role.Place, 16)
            .Where(npc => !npc.Vitals.IsDead && (npc.Mind is Veyra.Server.World.Recruit { Foe: not null } || Vector3.Distance(npc.Place, citizen.Role.Place) < 5)
                && citizen.Scene.Terrain.IsClear(citizen.Role.Place + Vector3.UnitY * 1.5f, npc.Place + Vector3.UnitY * 1.3f))
            .OrderBy(npc => Vector3.Distance(npc.Place, citizen.Role.Place)).FirstOrDefault(static npc => npc.State.AnimStateInfo is not { MonsterState: NpcState.Shelter, IsAim: false }));
        Marksman.Press(Key.W, false);
        if (foe == null)
        {
            InputManager.InputEvent.SendEvent(InputEventId.Attack, false);
            InputManager.InputEvent.SendEvent(InputEventId.Aim, false);
            if (gun.Gun.Magazine is var rounds && rounds.CurrentCount < rounds.Capacity / 2 && Player.GunFightComp.CurrentSubState == GunFightComp.SubState.Idle)
                game.Click(Key.R);
            return false;
        }
        Marksman.Shoot(Marksman.Aim(foe.Place + Vector3.UnitY * 1.2f).Length() < 2);
        Step();
        return true;
    }

    /// Without a gun he waits until somebody has come up to him, and strikes.
    bool Box()
    {
        Vector3? foe = null;
        server.Meet(1, (_, citizen) => foe = citizen.Scene.Entities.Near<Veyra.Server.World.Npc>(citizen.Role.Place, 2.5f)
            .Where(static npc => !npc.Vitals.IsDead).OrderBy(npc => Vector3.Distance(npc.Place, citizen.Role.Place)).Select(static npc => (Vector3?)npc.Place).FirstOrDefault());
        if (foe is not { } at)
            return false;
        Marksman.Aim(at + Vector3.UnitY);
        Marksman.Press(Key.W, Vector3.Distance(at, Player.Transform.Position) > 1.1f);
        if (Player.HoldComp.Current != null)
            NetCmd.ChangeNowHandhold(new ChangeNowHandholdReq { HandholdCellIndex = -1 });
        InputManager.InputEvent.SendEvent(InputEventId.Attack, true);
        Step();
        InputManager.InputEvent.SendEvent(InputEventId.Attack, false);
        Step();
        return true;
    }

    void Step()
    {
        game.Step();
        Look();
    }

    void Look()
    {
        if (Time.Now - drawn <= Pause)
            return;
        if (SceneManager.MainSceneCfgId == StoreScene)
            Note($"  {Time.Now - begun:0} s: {Health:0} left, alarm {Run.EmemyInfo?.NowNum}, at {Player.Transform.Position:0}");
        Draw();
    }

    void Draw()
    {
        drawn = Time.Now;
        for (var i = 0; i < 3; i++)
            Graphics.DrawFrame();
        pictures.Add(Graphics.Read().Resized(Width, Height));
        Sheet.Of(pictures, Columns).Save(Path.Combine(FlowContent.Root, $"artifacts/matches/{name}.png"));
    }

    static void Note(string what) => Console.WriteLine(what);

    static bool IsOpen(PanelEnum panel) => UIManager.TryGetPanel<UIPanel>(panel, out var open) && open!.isOpen;
}
