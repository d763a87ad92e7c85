using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Veyra.Protocol;

/// <summary>A client without a game. It walks in a circle and records when its frames arrive.</summary>
sealed class Walker(int number) : IConnectionOwner, IDisposable
{
    const double FrameLength = 1000 / 30d;

    /// <summary>Row of the market in the table Shop.</summary>
    const int Market = 33;

    /// <summary>Cell of the bag for the bought drink: the first free one of a new player.</summary>
    const int DrinkCell = 5;

    /// <summary>Row of the tin in the table Item.</summary>
    const int Tin = 202;

    /// <summary>Row of the command to take a thing, in the table CommandDisplayInfo.</summary>
    const int TakeIt = 6010007;

    /// <summary>Row of the seat in the table SceneObject.</summary>
    const int Seat = 1;

    /// <summary>Row of the setting to talk to everybody nearby, in the table VoiceActionRule.</summary>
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

    /// <summary>If set, the walker changes clothes each second.</summary>
    public bool Dresses { get; set; }

    /// <summary>Milliseconds until the answer for each recent purchase. Empty unless the walker buys.</summary>
    readonly List<double> waits = [];
    Task? buying;
    bool hasDrink;

    /// <summary>Ids of the last tin and of the last seat that the walker has seen.</summary>
    ulong lying, seat;
    bool usesThings;

    /// <summary>Number of tins on the ground that the walker has seen.</summary>
    public int SeenTins { get; private set; }
    /// <summary>The walker at which this one shoots, ten times a second, or null.</summary>
    Walker? target;
    int rounds;
    Task? reloading;
    readonly ActionReq fight = new() { Action = new(), ShotData = { new ShotData { BulletNum = 1 } }, HitData = { new HitData
        { WeaponId = SubmachineGun, HitType = 1, BodyPart = 1, FirePosition = new(), HitPosition = new() } } };

    /// <summary>Row of the gun in the table Weapon.</summary>
    const int SubmachineGun = 50001;

    /// <summary>Row of the gun in the table Item.</summary>
    const int GunItem = 2002;

    /// <summary>Slot of the gun on the wheel.</summary>
    const int GunSlot = 2;

    /// <summary>Capacity of the gun's magazine.</summary>
    const int Rounds = 30;

    /// <summary>Number of hits by this walker that the server has reported to it.</summary>
    public int HitsSeen { get; private set; }

    /// <summary>
    /// The walker to which this one writes private messages, as often as the server allows. It also writes to everybody nearby.
    /// </summary>
    public Walker? Friend { get; set; }

    public bool Speaks { get; set; }

    /// <summary>If set, the walker frightens another neighbour each second, who then runs, hides or watches.</summary>
    public bool Frightens { get; set; }

    public ulong Account { get; private set; }

    public ulong Role { get; private set; }

    /// <summary>Bytes that the receiving thread has allocated, and the number of messages.</summary>
    public (long Bytes, long Messages) Allocated { get; private set; }

    /// <summary>False after the server has disconnected the walker.</summary>
    public bool IsIn { get; private set; } = true;

    /// <summary>Bytes of all received messages.</summary>
    public long Received { get; private set; }

    /// <summary>Numbers of received voice packets and chat messages.</summary>
    public (int Voices, int Lines) Heard { get; private set; }

    public int SeenPlayers { get; private set; }

    public int SeenVehicles { get; private set; }

    public int SeenNeighbours { get; private set; }

    /// <summary>Completes with the next scene to which the server sends the walker.</summary>
    TaskCompletionSource<EnterSceneRes> way = new();

    /// <summary>Returns by how many milliseconds each server frame arrived too early or too late, compared with the median delay.</summary>
    public IEnumerable<double> Errors()
    {
        lock (offsets)
        {
            var middle = offsets.Order().ElementAt(offsets.Count / 2);
            return offsets.Select(offset => Math.Abs(offset - middle)).ToArray();
        }
    }

    /// <summary>Resets all counters.</summary>
    public void Forget()
    {
        lock (offsets)
            offsets.Clear();
        Allocated = default;
        Received = 0;
        Heard = default;
        HitsSeen = 0;
    }

    /// <summary>Logs in and enters the city, from one of this machine's addresses.</summary>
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

    /// <summary>Looks for others and enters the match with them.</summary>
    public async Task Play(int game)
    {
        way = new();
        await Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = game, CanAddOther = true });
        // The server ignores this message until the other players are found.
        for (; !way.Task.IsCompleted; await Task.WhenAny(way.Task, Task.Delay(1000)))
            Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        await Arrive();
    }

    /// <summary>Returns to the city.</summary>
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

    /// <summary>Makes the walker drive a car from now on.</summary>
    public async Task TakeCar()
    {
        const int saloon = 1;
        var place = new Veyra.Protocol.Vector3 { X = center.X, Y = center.Y, Z = center.Z };
        var car = await Ask(SceneCmd.OnTrafficVehicle,
            new OnTrafficVehicleReq { VehicleCfgId = saloon, Location = place, Rotation = new() });
        await Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car.VehicleEntity });
        drives = true;
    }

    /// <summary>Makes the walker stand in the market from now on, buying and selling a drink five times a second.</summary>
    public async Task BeginToBuy()
    {
        var places = JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory,
            "../../../packages/ShopPlaces.json")))!.AsArray();
        var place = places.First(static place => (int)place!["Shop"]! == Market)!;
        (center.X, center.Y, center.Z) = ((float)place["X"]!, (float)place["Y"]!, (float)place["Z"]!);
        await Ask(SceneCmd.GmOperate, new GMOperateReq
            { OperateCmd = FormattableString.Invariant($"/ke* gm tp {center.X} {center.Y} {center.Z}") });
        await Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = "/ke* gm give 10000 10000000" });
        buying = Task.CompletedTask;
    }

    /// <summary>
    /// Makes the walker use things from now on: it drops a tin, takes one, sits down and gets up, five actions a second in all.
    /// </summary>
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

    /// <summary>Finds things that the walker can use.</summary>
    void Look()
    {
        foreach (var thing in frame.ObjectList)
            if (thing.EditorInfo?.AssetFlagId == Tin)
                (lying, SeenTins) = (thing.EntityId, SeenTins + 1);
            else if (thing.Object?.CfgId == Seat)
                seat = thing.EntityId;
    }

    /// <summary>Makes the walker shoot at another one from now on. The walkers are invincible.</summary>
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

        static void Put(Veyra.Protocol.Vector3 to, Veyra.Protocol.Vector3 place, float height) =>
            (to.X, to.Y, to.Z) = (place.X, place.Y + height, place.Z);
    }

    async Task Reload()
    {
        await Task.Delay(1800);
        await Ask(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq());
        rounds = Rounds;
    }

    /// <summary>Adds neighbours on a square around the walker.</summary>
    public async Task Gather(int count, int metres)
    {
        var names = new[] { "Amara", "Bruno", "Celia", "Dmitri", "Edda" };
        var side = (int)Math.Ceiling(Math.Sqrt(count));
        for (var i = 0; i < count; i++)
        {
            var (x, z) = (center.X + metres * (i % side / (float)side - 0.5f), center.Z + metres * (i / side / (float)side - 0.5f));
            await Ask(SceneCmd.GmOperate, new GMOperateReq
                { OperateCmd = FormattableString.Invariant($"/ke* gm person {names[i % names.Length]} {x},{center.Y},{z}") });
        }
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
            await Ask(SceneCmd.PurchaseGoodGlobal, new PurchaseGoodGlobalReq
                { ShopId = Market, PurchaseList = { new PurchaseGoodItem { PurchaseNum = 1 } } });
        else
            await Ask(SceneCmd.SellItemPatch, new SellItemPatchReq
                { SellItemList = { new SellItemInfo { CellIndex = DrinkCell, ItemNum = 1 } } });
        lock (waits)
            waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
    }

    /// <summary>Stops receiving for some time, as on a bad connection.</summary>
    public void Hang(TimeSpan time) => Volatile.Write(ref hanging, time.Ticks);

    public void Dispose() => connection?.Close("The walker leaves.");

    /// <summary>Sends the messages of one frame, like a client that moves.</summary>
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
            Tell(SceneCmd.EnterFastReflex, new FastReflexReq
                { ReflexEntity = somebody, InduceReflexEntity = entity, StressResponseType = FastReflexType.WitnessGunshot });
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

    /// <summary>Sends chat messages and voice packets. Called 30 times a second.</summary>
    void Talk()
    {
        if (Friend != null && (steps + number) % 15 == 0)
            Write(new ChatChannelKeyProto { Channel = ChatChannelTypeProto.Private, UniqueId = Friend.Role });
        if (Friend != null && (steps + number) % 30 == 0)
            Write(new ChatChannelKeyProto());
        // A voice packet lasts 20 ms.
        for (; Speaks && voice.Counter < steps * 50 / 30; voice.Counter++)
            Speak(voice);

        void Write(ChatChannelKeyProto to) =>
            Tell(LogicCmd.SendChatMsg, new SendChatMsgReq { Channel = to, Message = $"This is step {steps}." });
    }

    /// <summary>Lets the walker fall to death.</summary>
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
