using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Veyra.Protocol;

/// A client without a game that walks in a circle and notes when its frames come.
sealed class Walker(int number) : IConnectionOwner, IDisposable
{
    const double FrameLength = 1000 / 30d;

    /// A row of the table Shop, and the first free cell of a newcomer's bag: tools lie in the one before.
    const int Market = 33, DrinkCell = 1;

    /// Rows of the tables Item, CommandDisplayInfo and SceneObject.
    const int Tin = 202, TakeIt = 6010007, Seat = 1;

    /// Of the table VoiceActionRule.
    const int TalksToAll = 1;

    static readonly HttpClient http = new();

    readonly List<double> offsets = new(10_000);
    readonly FrameDataUpdate frame = new();
    readonly MoveReq move = new() { MoveInfo = new TransformSnapShot { Position = new(), Rotate = new() } };
    readonly DriveVehicleReq drive = new() { Position = new(), Rotate = new(), Speed = new(), Input = new() { ThrottleInput = 1 } };
    readonly VoiceProto voice = new() { Packet = new byte[60] };
    readonly SemaphoreSlim answered = new(0);
    Vector3 center = new();
    Connection? connection;
    PbObj? answer;
    ulong lastRequest, entity, neighbour;
    long hanging;
    bool drives;
    int steps;

    /// He puts on another hoodie each second.
    public bool Dresses { get; set; }

    /// For each that he has bought lately, how long he waited for the answer, in milliseconds. Empty unless he buys.
    readonly List<double> waits = [];
    Task? buying;
    bool hasDrink;

    /// The last tin and the last seat that he has seen.
    ulong lying, seat;
    bool usesThings;

    /// Tins that lay there, dropped by all around.
    public int SeenTins { get; private set; }
    /// Whom he shoots at, ten times a second, and how many rounds are left.
    Walker? target;
    int rounds;
    Task? reloading;
    readonly ActionReq fight = new() { Action = new(), ShotData = { new ShotData { BulletNum = 1 } }, HitData = { new HitData
        { WeaponId = SubmachineGun, HitType = 1, BodyPart = 1, FirePosition = new(), HitPosition = new() } } };

    /// A row of the table Weapon, its item, its place on the wheel and its magazine.
    const int SubmachineGun = 50001, GunItem = 2002, GunSlot = 2, Rounds = 30;

    /// Of which he was told himself.
    public int HitsSeen { get; private set; }

    /// Whom he writes to, as often as he may. All around read of him too.
    public Walker? Friend { get; set; }

    public bool Speaks { get; set; }

    /// Once a second he startles another one of the city's own people, who then runs, hides or looks on.
    public bool Frightens { get; set; }

    public ulong Account { get; private set; }

    public ulong Role { get; private set; }

    /// Bytes on the receiving thread, and the messages they were for.
    public (long Bytes, long Messages) Allocated { get; private set; }

    /// Until he is cut off.
    public bool IsIn { get; private set; } = true;

    /// Bytes of all messages.
    public long Received { get; private set; }

    /// Packets of voices, and lines of the chat.
    public (int Voices, int Lines) Heard { get; private set; }

    public int SeenPlayers { get; private set; }

    public int SeenVehicles { get; private set; }

    public int SeenNeighbours { get; private set; }

    /// Where he is sent next.
    TaskCompletionSource<EnterSceneRes> way = new();

    /// How far each frame was from its time, in milliseconds.
    public IEnumerable<double> Errors()
    {
        lock (offsets)
        {
            var middle = offsets.Order().ElementAt(offsets.Count / 2);
            return offsets.Select(offset => Math.Abs(offset - middle)).ToArray();
        }
    }

    /// What came until now doesn't count.
    public void Forget()
    {
        lock (offsets)
            offsets.Clear();
        Allocated = default;
        Received = 0;
        Heard = default;
        HitsSeen = 0;
    }

    /// From one of this machine's addresses.
    public async Task Enter(string web, IPAddress? from = null)
    {
        var key = new { kid = "k", mac_key = "m", unionid = $"walker {number}" };
        var login = (await (await http.PostAsJsonAsync(web + "/taptap_login", key)).Content.ReadFromJsonAsync<JsonNode>())!;
        if ((int)login["code"]! != 0)
            throw new IOException((string?)login["msg"]);
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true, ReceiveBufferSize = 16 << 10 };
        socket.Bind(new IPEndPoint(from ?? IPAddress.Loopback, 0));
        await socket.ConnectAsync(IPEndPoint.Parse((string)login["addr"]!));
        connection = new Connection(new NetworkStream(socket, ownsSocket: true), socket.RemoteEndPoint, this);
        connection.Start();
        Account = (ulong)login["user_id"]!;
        await Ask(GatewayCmd.AuthenticateUser, new AuthenticateUserReq { UserId = Account, Token = (string)login["token"]! });
        if ((await Ask(LogicCmd.UserAvatar, new UserAvatarReq())).UserAvatar!.AvatarList.Count == 0)
            await Ask(LogicCmd.AvatarEdit, new AvatarEditReq { Avatar = new Avatar { Name = $"Walker {number}", Gender = 1 } });
        await Ask(GatewayCmd.EnterGame, new EnterGameReq());
        var scene = await Ask(LogicCmd.TmpFirstEnterScene, new EnterCityReq());
        Role = scene.PlayerId;
        entity = scene.EntityId;
        center = scene.SelfInfo!.Transform!.Position.ToVec3();
        await Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        Tell(LogicCmd.SetVoiceRule, new VoiceRuleProto { Rule = TalksToAll });
    }

    /// Looks for others and enters the match with them.
    public async Task Play(int game)
    {
        way = new();
        await Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = game, CanAddOther = true });
        // It only counts once they have been found.
        for (; !way.Task.IsCompleted; await Task.WhenAny(way.Task, Task.Delay(1000)))
            Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        await Arrive();
    }

    /// Back into the city.
    public async Task GoHome()
    {
        way = new();
        Tell(LogicCmd.StartEnterCity, new EnterCityReq());
        await Arrive();
    }

    async Task Arrive()
    {
        var scene = await way.Task;
        entity = scene.EntityId;
        center = scene.SelfInfo!.Transform!.Position.ToVec3();
        await Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
    }

    /// From now on he goes by car.
    public async Task TakeCar()
    {
        const int saloon = 1;
        var place = new Veyra.Protocol.Vector3 { X = center.X, Y = center.Y, Z = center.Z };
        var car = await Ask(SceneCmd.OnTrafficVehicle,
            new OnTrafficVehicleReq { VehicleCfgId = saloon, Location = place, Rotation = new() });
        await Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car.VehicleEntity });
        drives = true;
    }

    /// From now on he stands in the market and buys a drink, and sells it again, five times a second.
    public async Task BeginToBuy()
    {
        var places = JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "../../../packages/ShopPlaces.json")))!.AsArray();
        var place = places.First(static place => (int)place!["Shop"]! == Market)!;
        (center.X, center.Y, center.Z) = ((float)place["X"]!, (float)place["Y"]!, (float)place["Z"]!);
        await Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = FormattableString.Invariant($"/ke* gm tp {center.X} {center.Y} {center.Z}") });
        await Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = "/ke* gm give 10000 10000000" });
        buying = Task.CompletedTask;
    }

    /// From now on he drops a tin, takes one, sits down and gets up again, five times a second in all.
    public async Task BeginToUse()
    {
        await Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = $"/ke* gm give {Tin} 5000" });
        usesThings = true;
    }

    void Use()
    {
        switch (steps / 6 % 4)
        {
            case 0:
                Tell(SceneCmd.DropItem, new DropItemReq { SourceCellIndex = DrinkCell, Quantity = 1 });
                break;
            case 1 when lying != 0:
                Tell(SceneCmd.StartAbility, new StartAbilityReq { CommandId = TakeIt, Target = new() { Entity = lying } });
                lying = 0;
                break;
            case 2 when seat != 0:
                Tell(SceneCmd.OccupyFurnitureInteractPoint, new OccupyFurnitureInteractPointReq { EntityId = seat });
                break;
            case 3 when seat != 0:
                Tell(SceneCmd.ReleaseFurnitureInteractPoint, new ReleaseFurnitureInteractPointReq { EntityId = seat });
                break;
        }
    }

    /// What is there to be used.
    void Look()
    {
        foreach (var thing in frame.ObjectList)
            if (thing.EditorInfo?.AssetFlagId == Tin)
                (lying, SeenTins) = (thing.EntityId, SeenTins + 1);
            else if (thing.Object?.CfgId == Seat)
                seat = thing.EntityId;
    }

    /// From now on. Nobody is hurt by it.
    public async Task BeginToShoot(Walker target)
    {
        await Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = "/ke* gm invincible" });
        await Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = $"/ke* gm give {GunItem} 1" });
        await Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = GunSlot });
        await Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 1 });
        (this.target, rounds) = (target, Rounds);
    }

    void Shoot()
    {
        if (rounds == 0 && reloading is not { IsCompleted: false })
            reloading = Reload();
        if (rounds == 0)
            return;
        rounds--;
        fight.ShotData[0].ShooterEntity = entity;
        var hit = fight.HitData[0];
        (hit.AttackEntity, hit.TargetEntity) = (entity, target!.entity);
        Put(hit.FirePosition!, move.MoveInfo!.Position!, 1.4f);
        Put(hit.HitPosition!, target.move.MoveInfo!.Position!, 1.2f);
        Tell(SceneCmd.Action, fight);

        static void Put(Veyra.Protocol.Vector3 to, Veyra.Protocol.Vector3 place, float height) => (to.X, to.Y, to.Z) = (place.X, place.Y + height, place.Z);
    }

    async Task Reload()
    {
        await Task.Delay(1800);
        await Ask(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq());
        rounds = Rounds;
    }

    /// More people of the city, on a square around him.
    public async Task Gather(int count, int metres)
    {
        var names = new[] { "Amara", "Bruno", "Celia", "Dmitri", "Edda" };
        var side = (int)Math.Ceiling(Math.Sqrt(count));
        for (var i = 0; i < count; i++)
            await Ask(SceneCmd.GmOperate, new GMOperateReq
            {
                OperateCmd = FormattableString.Invariant(
                    $"/ke* gm person {names[i % names.Length]} {center.X + metres * (i % side / (float)side - 0.5f)},{center.Y},{center.Z + metres * (i / side / (float)side - 0.5f)}"),
            });
    }

    public double[] TakeWaits()
    {
        lock (waits)
        {
            var all = waits.ToArray();
            waits.Clear();
            return all;
        }
    }

    async Task Buy()
    {
        var start = Stopwatch.GetTimestamp();
        hasDrink = !hasDrink;
        if (hasDrink)
            await Ask(SceneCmd.PurchaseGoodGlobal, new PurchaseGoodGlobalReq { ShopId = Market, PurchaseList = { new PurchaseGoodItem { PurchaseNum = 1 } } });
        else
            await Ask(SceneCmd.SellItemPatch, new SellItemPatchReq { SellItemList = { new SellItemInfo { CellIndex = DrinkCell, ItemNum = 1 } } });
        lock (waits)
            waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }

    /// His line delivers nothing meanwhile.
    public void Hang(TimeSpan time) => Volatile.Write(ref hanging, time.Ticks);

    public void Dispose() => connection?.Close("He leaves.");

    /// As a client does in each frame in which he moves.
    public void Step(double time, float leap = 0)
    {
        center.X += leap;
        steps++;
        Talk();
        if (Dresses && (steps + number) % 30 == 0)
            Tell(SceneCmd.WearClothing, new WearClothingReq { ItemId = steps / 30 % 2 == 0 ? 14102 : 14103 });
        if (target != null && (steps + number) % 3 == 0)
            Shoot();
        if (Frightens && (steps + number) % 30 == 0 && Volatile.Read(ref neighbour) is > 0 and var somebody)
        {
            Tell(SceneCmd.EnterFastReflex, new FastReflexReq { ReflexEntity = somebody, InduceReflexEntity = entity, StressResponseType = FastReflexType.WitnessGunshot });
            Tell(SceneCmd.ExitFastReflex, new ExitFastReflexReq { ReflexEntity = somebody });
        }
        if (buying is { IsCompleted: true } && (steps + number) % 6 == 0)
            buying = Buy();
        if (usesThings && (steps + number) % 6 == 0)
            Use();
        var (sin, cos) = Math.SinCos(time + number);
        if (drives)
        {
            (drive.Position!.X, drive.Position.Y, drive.Position.Z) = (center.X + 5 * (float)sin, center.Y, center.Z + 5 * (float)cos);
            drive.Rotate!.Y = (float)(time * 57 % 360);
            (drive.Speed!.X, drive.Speed.Z) = (5 * (float)cos, -5 * (float)sin);
            var pose = drive.GetBuffer();
            connection!.Send(MessageKind.Push, (byte)ModuleCmd.Scene, SceneCmd.DriveVehicle.Number,
                0, pose.AsSpan(0, drive.MarshalTo(pose, 0)));
            return;
        }
        var position = move.MoveInfo!.Position!;
        (position.X, position.Y, position.Z) = (center.X + 5 * (float)sin, center.Y, center.Z + 5 * (float)cos);
        move.MoveInfo.Rotate!.Y = (float)(time * 57 % 360);
        move.MoveStamp = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        var buffer = move.GetBuffer();
        connection!.Send(MessageKind.Push, (byte)ModuleCmd.Scene, SceneCmd.MoveReq.Number, 0, buffer.AsSpan(0, move.MarshalTo(buffer, 0)));
    }

    /// 30 times a second.
    void Talk()
    {
        if (Friend != null && (steps + number) % 15 == 0)
            Write(new ChatChannelKeyProto { Channel = ChatChannelTypeProto.Private, UniqueId = Friend.Role });
        if (Friend != null && (steps + number) % 30 == 0)
            Write(new ChatChannelKeyProto());
        // A packet lasts 20 ms.
        for (; Speaks && voice.Counter < steps * 50 / 30; voice.Counter++)
            Speak(voice);

        void Write(ChatChannelKeyProto to) =>
            Tell(LogicCmd.SendChatMsg, new SendChatMsgReq { Channel = to, Message = $"This is step {steps}." });
    }

    /// To his death.
    public void Fall() =>
        Tell(SceneCmd.Action, new ActionReq { Action = new(), FallData = { new FallData { Entity = entity, Damage = 1000, Height = 9 } } });

    public void Speak(VoiceProto packet) => Tell(LogicCmd.SendVoice, packet);

    void Tell<T>(Command<T> what, T message) where T : PbObj =>
        connection!.Send(MessageKind.Push, (byte)what.Module, what.Number, 0, message.Marshal());

    public async Task<TReply> Ask<TRequest, TReply>(Request<TRequest, TReply> what, TRequest question) where TRequest : PbObj
        where TReply : PbObj, new()
    {
        var reply = new TReply();
        answer = reply;
        connection!.Send(MessageKind.Request, (byte)what.Module, what.Number, ++lastRequest, question.Marshal());
        await answered.WaitAsync();
        return IsIn ? reply : throw new IOException("The connection has ended.");
    }

    unsafe void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        Thread.Sleep(new TimeSpan(Interlocked.Exchange(ref hanging, 0)));
        var before = GC.GetAllocatedBytesForCurrentThread();
        Received += body.Length;
        if (header.Kind == MessageKind.Push)
            Heard = (Heard.Voices + (LogicCmd.VoiceNtf.Is(header) ? 1 : 0), Heard.Lines + (LogicCmd.ChatMsgNtf.Is(header) ? 1 : 0));
        if (header.Kind == MessageKind.Push && LogicCmd.SwitchSceneNtf.Is(header))
        {
            var scene = new EnterSceneRes();
            fixed (byte* bytes = body)
                scene.Unmarshal(bytes, body.Length);
            way.TrySetResult(scene);
        }
        if (header.Kind == MessageKind.Push && !SceneCmd.UpdateFrameChange.Is(header))
            return;
        var message = header.Kind == MessageKind.Push ? frame : answer!;
        message.Clear();
        fixed (byte* bytes = body)
            if (header.Kind == MessageKind.Error || message.Unmarshal(bytes, body.Length) != 0)
                throw new IOException($"{header.Module}/{header.Command} failed: {System.Text.Encoding.UTF8.GetString(body)}");
        if (header.Kind != MessageKind.Push)
        {
            answered.Release();
            return;
        }
        Allocated = (Allocated.Bytes + GC.GetAllocatedBytesForCurrentThread() - before, Allocated.Messages + 1);
        Look();
        foreach (var happened in frame.Event)
            HitsSeen += happened.Hit?.AttackEntity == entity ? 1 : 0;
        SeenPlayers = Math.Max(SeenPlayers, frame.Players.Count);
        SeenNeighbours = Math.Max(SeenNeighbours, frame.Npcs.Count);
        if (frame.Npcs.Count > 0)
            Volatile.Write(ref neighbour, frame.Npcs[steps % frame.Npcs.Count].EntityId);
        SeenVehicles = Math.Max(SeenVehicles, frame.Vehicles.Count);
        lock (offsets)
            offsets.Add(Stopwatch.GetElapsedTime(0).TotalMilliseconds - frame.Frame * FrameLength);
    }

    void IConnectionOwner.Closed(Connection from, string reason)
    {
        if (IsIn)
            Console.Error.WriteLine($"Walker {number} is out: {reason}");
        IsIn = false;
        answered.Release();
    }
}
