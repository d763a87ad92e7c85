using System.Diagnostics;
using System.Numerics;
using Engine;
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Who is where. Thirty times a second everybody hears what has changed around him.
sealed class City : IAsyncDisposable
{
    internal const ulong SceneUnique = 1;
    const int SceneCfgId = 1;
    const float Sight = 200;

    /// Metres a second that nobody on foot or in a car exceeds, and how far a late message may carry him at once.
    const float FastestMove = 60, LongestJump = 15;

    /// Game seconds in a real one; the day began at noon.
    const int TimeRatio = 24, Noon = 43200;

    static readonly TimeSpan frameLength = TimeSpan.FromSeconds(1 / 30d);
    static readonly TimeSpan saveInterval = TimeSpan.FromSeconds(10);

    readonly Lock door = new();
    readonly Dictionary<ulong, Citizen> citizens = [];
    readonly List<Citizen> all = [];
    readonly FrameDataUpdate update = new();
    readonly AccountStore accounts;
    readonly TimeProvider clock;
    readonly long opened;
    readonly CancellationTokenSource closing = new();
    readonly Task life;
    ulong lastEntity = 1000;
    ulong frame;
    long lastSave;

    internal City(AccountStore accounts, TimeProvider clock)
    {
        (this.accounts, this.clock, opened, lastSave) = (accounts, clock, clock.GetTimestamp(), clock.GetTimestamp());
        life = Task.Run(Live);
    }

    long Stamp => clock.GetUtcNow().ToUnixTimeMilliseconds();

    public async ValueTask DisposeAsync()
    {
        closing.Cancel();
        await life;
        lock (door)
            foreach (var citizen in all)
                accounts.Save(citizen.Role);
    }

    /// The number under which he is known from now on.
    internal (Citizen Citizen, EnterSceneRes Reply) Enter(Role role, Session session)
    {
        lock (door)
        {
            var citizen = new Citizen(++lastEntity, role, session) { LastMove = clock.GetTimestamp(), Allowance = LongestJump };
            citizen.Move.Transform = new TransformSnapShot { Position = Of(role.Place), Rotate = Of(role.Turn) };
            citizen.Move.MoveTimeStamp = Stamp;
            citizens[citizen.Entity] = citizen;
            all.Add(citizen);
            return (citizen, Describe(citizen));
        }
    }

    /// From now on he gets frames, and others see him.
    internal void Appear(Citizen citizen)
    {
        lock (door)
        {
            citizen.IsLoaded = true;
            update.Clear();
            (update.Frame, update.SceneUnique, update.NowServerStamp, update.NewTime) = (citizen.Frame = 1, SceneUnique, Stamp, TimeOfDay());
            update.Players.ApplyOneData().CloneFrom(FullUpdate(citizen));
            citizen.Session.Push(ModuleCmd.Scene, 1013, update);
        }
    }

    internal void Leave(Citizen citizen)
    {
        lock (door)
            if (citizens.Remove(citizen.Entity))
            {
                all.Remove(citizen);
                accounts.Save(citizen.Role);
            }
    }

    /// False when nobody could have come so far so fast: he stays where he was for everybody else.
    internal bool Move(Citizen citizen, MoveReq move)
    {
        if (move.MoveInfo is not { Position: { } position } place)
            return false;
        var (to, turn) = (new Vector3(position.X, position.Y, position.Z), place.Rotate is { } rotate ? new Vector3(rotate.X, rotate.Y, rotate.Z) : default);
        if (!(to.LengthSquared() < 1e10f) || !(turn.LengthSquared() < 1e8f))
            return false;
        lock (door)
        {
            var now = clock.GetTimestamp();
            citizen.Allowance = MathF.Min(LongestJump, citizen.Allowance + FastestMove * (float)clock.GetElapsedTime(citizen.LastMove, now).TotalSeconds);
            citizen.LastMove = now;
            var way = Vector3.Distance(citizen.Role.Place, to);
            if (way > citizen.Allowance)
                return false;
            citizen.Allowance -= way;
            citizen.Role = citizen.Role with { Place = to, Turn = turn };
            citizen.Move.Transform = place;
            (citizen.Move.MoveTimeStamp, citizen.Move.State) = (Stamp, move.State);
            citizen.MovedIn = frame + 1;
            return true;
        }
    }

    internal void Act(Citizen citizen, Veyra.NetModule.Action action)
    {
        lock (door)
        {
            (citizen.Action ??= new()).CloneFrom(action);
            citizen.ActedIn = frame + 1;
        }
    }

    internal void Dress(Citizen citizen, Role role)
    {
        lock (door)
        {
            citizen.Role = citizen.Role with { Parts = role.Parts };
            // They see him anew, with all that he is.
            foreach (var other in all)
                other.Seen.Remove(citizen.Entity);
        }
    }

    async Task Live()
    {
        using var timer = new PeriodicTimer(frameLength, clock);
        try
        {
            while (await timer.WaitForNextTickAsync(closing.Token))
                Tick();
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception exception)
        {
            Log.Exception(exception, "The city stands still");
        }
    }

    internal void Tick()
    {
        lock (door)
        {
            frame++;
            foreach (var citizen in all)
                if (citizen.IsLoaded)
                    Tell(citizen);
            if (clock.GetElapsedTime(lastSave) < saveInterval)
                return;
            lastSave = clock.GetTimestamp();
            foreach (var citizen in all)
                accounts.Save(citizen.Role);
        }
    }

    void Tell(Citizen to)
    {
        update.Clear();
        (update.Frame, update.SceneUnique, update.NowServerStamp) = (++to.Frame, SceneUnique, Stamp);
        foreach (var other in all)
        {
            if (other == to || !other.IsLoaded || Vector3.DistanceSquared(other.Role.Place, to.Role.Place) > Sight * Sight)
                continue;
            if (to.Seen.Add(other.Entity))
                update.Players.ApplyOneData().CloneFrom(FullUpdate(other));
            else if (other.MovedIn == frame || other.ActedIn == frame)
            {
                var news = update.Players.ApplyOneData();
                news.Clear();
                news.EntityId = other.Entity;
                if (other.MovedIn == frame)
                    news.MoveInfo = new MoveControlProto { MoveList = { other.Move } };
                if (other.ActedIn == frame)
                    news.Action = other.Action;
            }
        }
        foreach (var seen in to.Seen)
            if (!citizens.TryGetValue(seen, out var other) || Vector3.DistanceSquared(other.Role.Place, to.Role.Place) > Sight * Sight * 1.2f)
                update.RemoveEntity.Add(seen);
        foreach (var gone in update.RemoveEntity)
            to.Seen.Remove(gone);
        to.Session.Push(ModuleCmd.Scene, 1012, update);
    }

    EnterSceneRes Describe(Citizen citizen) => new()
    {
        AccountId = citizen.Role.AccountId, PlayerId = citizen.Role.Id, SceneUnique = SceneUnique, EntityId = citizen.Entity, RoleName = citizen.Role.Name,
        SceneCfgId = SceneCfgId, SceneType = new SceneTypeProto { SceneType = SceneTypeEnumProto.City }, SelfInfo = FullUpdate(citizen),
        UserData = new UserDataProto
        {
            WalletInfo = new WalletProto(), BackpackInfo = new BackpackProto { MaxSize = 40 },
            CommonWheel = new CommonWheelCompProto { WheelList = { new CommonWheelProto { WheelCfgId = 1 } } },
        },
        NowTime = TimeOfDay(), ServerStartStamp = Stamp,
    };

    /// Where he stands is in Transform; MoveInfo comes with his first step.
    static PlayerDataUpdate FullUpdate(Citizen citizen)
    {
        var role = citizen.Role;
        var info = new HumanBaseInfo { Id = role.AccountId, RoleId = role.Id, Name = role.Name, Gender = (uint)role.Gender };
        foreach (var (part, item) in role.Parts)
            info.PartList.Add(new AvatarPart { PartId = part, ItemId = item });
        return new PlayerDataUpdate
        {
            EntityId = citizen.Entity, Transform = citizen.Move.Transform, BaseInfo = info, Action = citizen.Action ?? new(), Status = new BaseStatus(), PersonStatus = new PersonStatusInfo(),
            EquipProto = new EquipmentCompProto { ActiveWeaponCellIndex = -1, ActiveThrowItemCellIndex = -1, ActiveHandheldCellIndex = -1 },
            StatisticsInfo = new StatisticsInfo { RoleLevel = 1 }, GasInfo = new GASProto(), WantedStatusInfo = new WantedStatusProto(), TeamInfo = new SceneTeamProto(),
        };
    }

    TimeInfo TimeOfDay() => new() { NowDayTime = (int)((Noon + clock.GetElapsedTime(opened).TotalSeconds * TimeRatio) % 86400), TimeRatio = TimeRatio };

    static Veyra.NetModule.Vector3 Of(Vector3 vector) => new() { X = vector.X, Y = vector.Y, Z = vector.Z };
}
