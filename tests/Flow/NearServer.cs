using ServerTests;
using Veyra.Protocol;
using Veyra.Server;

namespace FlowTests;

/// <summary>A game server in this process. It can be stopped and started again with its data.</summary>
sealed class NearServer : IDisposable
{
    readonly string data = Directory.CreateTempSubdirectory("server").FullName;
    readonly int webPort = Ports.Next(), gamePort = Ports.Next();
    readonly bool takesCommands;
    GameServer? running;

    /// <summary>Starts the server. Builds the content first, since the server reads its tables there.</summary>
    internal NearServer(double slowness = 1, bool takesCommands = false)
    {
        this.takesCommands = takesCommands;
        Clock = new() { Slowness = slowness };
        FlowContent.Build();
        StartAgain();
    }

    /// <summary>Logs in another player, who has no game.</summary>
    internal Player Join(string name) => Task.Run(async () =>
    {
        var player = await Player.Login(Address, name);
        await player.EnterCity(await player.Create(name));
        return player;
    }).Result;

    /// <summary>The server's clock. Turning it lets time pass for the server but not for the game.</summary>
    internal TurningClock Clock { get; }

    internal string Address => $"http://127.0.0.1:{webPort}";

    /// <summary>Changes the owner's notices to all players.</summary>
    internal void Say(string notices) => File.WriteAllText(Path.Combine(data, "notices.json"), notices);

    /// <summary>Writes a letter to all players. Letters with the same number are the same letter.</summary>
    internal void Write(string title, int number = 7) =>
        File.WriteAllText(Path.Combine(data, "letters.json"), $$"""[{"Number": {{number}}, "Title": "{{title}}", "Text": "Hello!"}]""");

    /// <summary>Changes the store's decisions on which accounts may play.</summary>
    internal void Judge(string verdicts) => File.WriteAllText(Path.Combine(data, "verdicts.json"), verdicts);

    /// <summary>Returns the reports that games have sent, by kind.</summary>
    internal Dictionary<string, string> Reports() => Kept("reports");

    /// <summary>Returns the feedback that players have written.</summary>
    internal Dictionary<string, string> Feedback() => Kept("feedback");

    Dictionary<string, string> Kept(string kind)
    {
        var folder = Path.Combine(data, kind);
        return Directory.Exists(folder) ? Directory.GetFiles(folder).ToDictionary(
            static file => Path.GetFileName(file).Split('.', 2)[1], File.ReadAllText) : [];
    }

    /// <summary>Sends the first player to another scene.</summary>
    internal void Send(int scene) => Task.Run(() =>
        running!.Features.Get<Veyra.Server.World.Scenes>().Send(account: 1, running.Universe.Open(new(scene))!)).Wait();

    /// <summary>Teleports the player. The server ignores the game's reports until one comes from near the new place.</summary>
    /// <param name="to">The new place.</param>
    /// <param name="within">
    /// Distance in metres that counts as near. It must be less than the way, or a late report from the old place puts the player back.
    /// </param>
    internal void Teleport(Vector3 to, float within = 5) => Meet((_, citizen) =>
    {
        citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, to));
        citizen.Expect(within);
    });

    internal void Kill() => Meet(static (_, citizen) =>
        citizen.Vitals.Hurt(new(Veyra.Server.World.HarmKind.Fall, double.MaxValue)));

    /// <summary>Returns the object of a kind that is nearest to the place where players arrive, and its direction in degrees.</summary>
    internal (ulong Entity, Vector3 Place, float Turn) Find(string kind)
    {
        Veyra.Server.World.Thing? found = null;
        Meet((server, citizen) => found = server.Universe.City.Entities.Near<Veyra.Server.World.Thing>(citizen.Role.Place, 1500)
            .Where(thing => thing.Kind.Name == kind).MinBy(thing => Vector3.Distance(thing.Place, citizen.Role.Place)));
        return (found!.Entity, found.Place, found.State.Transform!.Rotate!.Y);
    }

    /// <summary>Returns the place in front of the nearest shop with this id.</summary>
    internal Vector3 FindShop(int shop)
    {
        var found = default(Vector3);
        Meet((server, citizen) => found = server.Tables.ShopPlaces.Where(place => place.Shop == shop)
            .Select(static place => new Vector3(place.X, place.Y + 0.05f, place.Z))
            .MinBy(place => Vector3.Distance(place, citizen.Role.Place)));
        return found;
    }

    internal void Seat(ulong account, ulong vehicle, int seat) => Meet(account, (_, citizen) =>
        citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(vehicle)!.Seats[seat].Take(citizen));

    /// <summary>Stops a vehicle that an NPC drives.</summary>
    internal void Halt(ulong vehicle) => Meet((server, citizen) =>
    {
        var car = citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(vehicle)!;
        server.Features.Get<Veyra.Server.World.Chauffeurs>().Send(car, car.Place);
    });

    /// <summary>Puts the player's own car at the door of a home, with the player in it.</summary>
    internal void Park(uint vehicle, int home) => Meet((server, citizen) =>
    {
        var car = server.Universe.City.Entities.Near<Veyra.Server.World.Vehicle>(default, 5000)
            .First(one => one.State.OwnerInfo?.VehicleUnique == vehicle);
        foreach (var seat in car.Seats)
            seat.Free();
        var door = server.Tables.House[home].coordinate;
        var kerb = server.Tables.Kerbs.MinBy(kerb => Vector3.Distance(kerb.Place, door))!;
        car.Move(kerb.Place, new Vector3(0, kerb.Turn, 0), default, server.Universe.Now);
        citizen.Session.Push(SceneCmd.TeleportToPointNtf, citizen.Scene.Teleport(citizen, kerb.Place + new Vector3(0, 0, 3)));
        car.Seats[0].Take(citizen);
    });

    internal Vector3 PlaceOf(ulong vehicle)
    {
        lock (running!.Universe.Door)
            return running.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(vehicle)!.Place;
    }

    /// <summary>Creates a car with a driver of the city at the nearest free kerb, and sends it off.</summary>
    internal (ulong Entity, Vector3 From) SendChauffeur(Vector3 near)
    {
        var made = (0ul, default(Vector3));
        Meet((server, citizen) =>
        {
            var kerb = server.Tables.Kerbs.Where(kerb => Vector3.Distance(kerb.Place, near) > 12)
                .MinBy(kerb => Vector3.Distance(kerb.Place, near))!;
            var chauffeurs = server.Features.Get<Veyra.Server.World.Chauffeurs>();
            var car = chauffeurs.Put(citizen.Scene, 3, server.Tables.Npc.Values.First().name, kerb.Place, kerb.Turn);
            chauffeurs.Send(car);
            made = (car.Entity, kerb.Place);
        });
        return made;
    }

    internal void Hurt(double amount) => Meet((_, citizen) => citizen.Vitals.Hurt(new(Veyra.Server.World.HarmKind.Fall, amount)));

    internal void TakeAway(ulong thing) => Meet((server, _) =>
    {
        if (server.Universe.City.Entities.Find<Veyra.Server.World.Thing>(thing) is { } gone)
            server.Universe.City.Entities.Remove(gone);
    });

    /// <summary>Height in metres of the first player, as guards see him.</summary>
    internal float HeightOfFirst
    {
        get
        {
            var height = 0f;
            Meet((server, citizen) => height = citizen.HeightAt(server.Universe.Now));
            return height;
        }
    }

    internal void Heal() => Meet(static (_, citizen) => citizen.Vitals.Heal());

    internal void Give(int item, uint count) => Meet((server, citizen) =>
        server.Features.Get<Veyra.Server.World.Ledger>().Give(citizen, [new MailItem { Id = (uint)item, Num = count }]));

    /// <summary>Logs the first player out, as if his account were used on another device.</summary>
    internal void Expel() => Meet(static (_, citizen) => citizen.Session.Expel(PushSystemMessageType.OtherLogin));

    /// <summary>Teleports a player in front of the nearest object of a kind, and returns the object's id.</summary>
    internal ulong Put(ulong account, string kind)
    {
        var (entity, place, turn) = Find(kind);
        var before = place + Vector3.Transform(new Vector3(0, 0.05f, 1), Angles.ToRotation(new Vector3(0, turn, 0)));
        Meet(account, (_, citizen) => citizen.Scene.Teleport(citizen, before));
        return entity;
    }

    /// <summary>Returns the items that lie on the ground of the city.</summary>
    internal ulong[] Finds()
    {
        lock (running!.Universe.Door)
            return [.. running.Universe.City.Entities.Near<Veyra.Server.World.Thing>(default, 2000).Where(static thing => thing.Item > 0)
                .Select(static thing => thing.Entity)];
    }

    /// <summary>Returns the centre of one of a mission's areas.</summary>
    internal Vector3 AreaOf(int mission, int area) => running!.Tables.Missions.All[mission].areas[area].position;

    /// <summary>Returns the account that uses an object; 0 for none.</summary>
    internal ulong WhoUses(ulong thing)
    {
        lock (running!.Universe.Door)
            return running.Universe.City.Entities.Find<Veyra.Server.World.Thing>(thing)?.Use?.Who.Role.AccountId ?? 0;
    }

    /// <summary>Gives the player two items that can be dropped. Returns their cell in the bag and their number.</summary>
    internal (int Cell, int Count) FirstFind(ulong account)
    {
        var found = (0, 0);
        Meet(account, (server, citizen) =>
        {
            server.Features.Get<Veyra.Server.World.Ledger>().Give(citizen, [new MailItem { Id = 202, Num = 2 }]);
            var cell = citizen.Goods.Bag.FindItem(202)!;
            found = (cell.Number, cell.Heap!.Count);
        });
        return found;
    }

    internal void Earn(long money) => Meet((server, citizen) => server.Features.Get<Veyra.Server.World.Ledger>().Earn(citizen, money));

    internal void Give(int item) => Meet((server, citizen) =>
        server.Features.Get<Veyra.Server.World.Ledger>().Give(citizen, [new MailItem { Id = (uint)item, Num = 1 }]));

    /// <summary>Gives the first player money, in hundredths of a yuan.</summary>
    internal void Pay(long money) => Meet((server, citizen) => server.Features.Get<Veyra.Server.World.Ledger>().Earn(citizen, money));

    /// <summary>Returns the places of the neighbours who walk their rounds.</summary>
    internal Dictionary<ulong, Vector3> Walkers()
    {
        lock (running!.Universe.Door)
            return running.Universe.City.Entities.Near<Veyra.Server.World.Npc>(default, 5000)
                .Where(static npc => npc.State.MonsterInfo!.WeakStateCmd is { CommandType: WeakStateCommand.Patrol }
                    && npc.Control == NpcSyncState.WeakControl)
                .ToDictionary(static npc => npc.Entity, static npc => npc.Place);
    }

    /// <summary>Lets the server make a few frames.</summary>
    internal void Let() => Thread.Sleep(200);

    /// <summary>Runs an action on the first player.</summary>
    void Meet(Action<GameServer, Veyra.Server.World.Citizen> happen) => Meet(1, happen);

    internal void Meet(ulong account, Action<GameServer, Veyra.Server.World.Citizen> happen) => Task.Run(() =>
    {
        lock (running!.Universe.Door)
            happen(running, running.Online[account].Citizen!);
    }).Wait();

    internal void Stop()
    {
        // Stop on another thread: the server's threads must not wait for the game's main thread.
        if (running is { } old)
            Task.Run(() => old.DisposeAsync().AsTask()).Wait();
        running = null;
    }

    internal void StartAgain() =>
        running = Task.Run(() =>
            GameServer.Start(new ServerOptions(data)
                { WebPort = webPort, GamePort = gamePort, Clock = Clock, TakesCommands = takesCommands })).Result;

    public void Dispose()
    {
        Stop();
        Directory.Delete(data, recursive: true);
    }
}
