/*
 * Checks what the server keeps on disk while players move items and across restarts. The first
 * test lets four players exchange tins and a fifth build birdhouses on tasks of their own, while
 * Count keeps reading the database through a second connection and compares the totals. The second
 * starts the server four times on the same folder and clock. Both reach into the running world
 * through Meet, which holds the universe's lock.
 */
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;
using SavedRecords = Veyra.Server.Accounts.SavedRecords;

namespace ServerTests;

/// <summary>Tests items that lie on the ground or in bags, and items that players make from others.</summary>
public sealed class GroundTests : IDisposable
{
    const int Tin = 202, Board = 205, Screws = 207, Birdhouse = 261, Take = 6010007;

    /// <summary>
    /// This makes 20 tins in all, and enough boards and screws for four birdhouses at two of each.
    /// </summary>
    const int People = 4, Tins = 5, Boards = 8;

    /// <summary>
    /// Belongs to the test and not to a server, so time that has passed still counts after a
    /// restart.
    /// </summary>
    readonly TurningClock clock = new();
    readonly ServerOptions options;

    public GroundTests() =>
        options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0, Clock = clock };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// Four players drop tins and take them from each other, and one makes birdhouses. At any moment, the data on the disk must contain
    /// every item exactly once, since the server may be killed then.
    /// </summary>
    [Fact]
    public async Task The_disk_always_holds_every_item_exactly_once()
    {
        await using var server = await GameServer.Start(options);
        var players = new List<Player>();
        // Runs to People inclusive: the first four players exchange tins, and the last makes
        // birdhouses.
        for (var i = 0; i <= People; i++)
        {
            var player = await Player.Login(server, $"player {i}");
            await player.EnterCity(await player.Create($"Player {(char)('A' + i)}"));
            players.Add(player);
        }
        Meet(server, players[^1], citizen =>
        {
            var bench = server.Universe.City.Entities.Near<Thing>(citizen.Role.Place, 2000)
                .First(static thing => thing.Kind.Name == "Workbench");
            citizen.Scene.Teleport(citizen, bench.Place);
            Give(server, citizen, (Board, Boards), (Screws, Boards));
        });
        foreach (var player in players.SkipLast(1))
            Meet(server, player, citizen => Give(server, citizen, (Tin, Tins)));
        // Without pooling, disposing of the connection really closes the file, which could
        // otherwise still be open when the folder is deleted.
        using var disk = new SqliteConnection($"Data Source={options.DataFolder}/accounts.db;Mode=ReadOnly;Pooling=False");
        disk.Open();
        // Waits until the gifts have reached the disk. Before that the totals are too low, and the
        // loop below would fail without cause.
        Assert.True(SpinWait.SpinUntil(() => Count(disk).Sum == (People * Tins, Boards, Boards), TimeSpan.FromSeconds(20)));

        // Select is lazy, so these tasks start only when the next line spreads them, which must
        // happen just once.
        var exchanges = players.SkipLast(1).Select(player => Task.Run(() => Exchange(server, player)));
        var busy = Task.WhenAll([.. exchanges, Task.Run(() => Make(server, players[^1]))]);
        var states = new HashSet<(int, int)>();
        // Runs on another thread, because the players need this one to receive messages.
        await Task.Run(() =>
        {
            while (!busy.IsCompleted)
            {
                var (sum, lying, made) = Count(disk);
                Assert.Equal((People * Tins, Boards, Boards), sum);
                // Remembers each pair of tins on the ground and birdhouses made, to tell later
                // whether the disk changed at all while it was watched.
                states.Add((lying, made));
            }
        });
        // The loop ends as well when a player's task has failed. Awaiting here brings that
        // exception up.
        await busy;
        // Totals that match prove little if nothing moved, so at least four different states must
        // have been seen.
        Assert.InRange(states.Count, 4, int.MaxValue);
        players.ForEach(static player => player.Dispose());
    }

    /// <summary>After ten minutes a dropped tin has disappeared and the crate is full again, even if the server has restarted.</summary>
    [Fact]
    public async Task Dropped_items_and_open_crates_survive_a_restart()
    {
        Vector3 place = default;
        // The minutes add up to 0, 6, 12 and 12. The limit of ten is passed in the third round,
        // and the fourth checks that what has gone stays gone after one more restart.
        foreach (var (minutes, isThere) in new[] { (0, true), (6, true), (6, false), (0, false) })
        {
            await using var server = await GameServer.Start(options.SteppedBy(clock));
            var city = server.Universe.City;
            using var ada = await Player.Login(server, "ada");
            // The place is unset only in the first round, which therefore creates the character
            // and, below, drops the tin and opens the crate.
            await ada.EnterCity(place == default ? await ada.Create("Ada") : 0);
            if (place == default)
                Meet(server, ada, citizen =>
                {
                    var crate = city.Entities.All<Thing>().First(static thing => thing.Kind is { DropGroup: > 0, Seconds: > 0 });
                    city.Teleport(citizen, place = crate.Place);
                    server.Features.Get<Things>().Open(citizen, crate);
                    // The trait gives the tin something to lose: the check below wants its value
                    // back, so saving only item and count would not pass.
                    server.Features.Get<GroundFinds>().Drop(citizen, new Heap(Tin, 1) { Traits = [new Trait(7, 2.5)] });
                });
            clock.Turn(TimeSpan.FromMinutes(minutes));
            server.Step();
            var near = city.Entities.Near<Thing>(place, 2).ToArray();
            Assert.Equal((isThere, isThere), (near.Any(static thing => thing is { Item: Tin, DroppedBy: > 0, Traits: [{ Value: 2.5 }] }),
                near.Any(static thing => thing.Has(Veyra.Config.ConfigConst.GameplayFlag.ENTITY_ITEM_STATE_OPENED))));
        }
    }

    /// <summary>
    /// Counts the tins, boards and screws, including those used in birdhouses, as well as the tins on the ground and the birdhouses.
    /// </summary>
    static ((int, int, int) Sum, int Lying, int Made) Count(SqliteConnection disk)
    {
        var (things, lying) = (new Dictionary<int, int>(), 0);
        // Bags and ground are read by a single statement, which sees one state of the database.
        // With two, a tin picked up in between could be counted twice or not at all.
        using var command = new SqliteCommand("SELECT shelf, thing FROM things WHERE shelf IN ('belongings', 'things')", disk);
        using var row = command.ExecuteReader();
        while (row.Read())
        {
            var bytes = (byte[])row[1];
            if (row.GetString(0) == "things")
            {
                // Counts things and not their quantities, which is right because Exchange drops
                // tins one at a time.
                lying += JsonSerializer.Deserialize(bytes, SavedRecords.Default.LeftThings)!.Lying.Count(static thing => thing.Item == Tin);
                continue;
            }
            foreach (var cell in JsonSerializer.Deserialize(bytes, SavedRecords.Default.Goods)!.Bag.Cells)
                if (cell.Heap is { } heap)
                    things[heap.Item] = things.GetValueOrDefault(heap.Item) + heap.Count;
        }
        // Adds back what went into birdhouses: with three made and two boards left, 2 + 2 * 3
        // gives the 8 from the start.
        var made = things.GetValueOrDefault(Birdhouse);
        return ((things.GetValueOrDefault(Tin) + lying, things.GetValueOrDefault(Board) + 2 * made,
            things.GetValueOrDefault(Screws) + 2 * made),
            lying, made);
    }

    static async Task Exchange(GameServer server, Player player)
    {
        for (var i = 0; i < 40; i++)
        {
            // The values -1 and 0 stand for no tin in the bag and none on the ground. If both
            // remain, the round passes without a request.
            var (cell, lying) = (-1, 0ul);
            // Only the look around holds the lock. The request follows after it is released, so
            // the tin may be gone by then, and AskRaw hands back a refusal as an ordinary message.
            Meet(server, player, citizen =>
            {
                cell = citizen.Goods.Bag.FindItem(Tin)?.Number ?? -1;
                lying = citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, 2)
                    .FirstOrDefault(static thing => thing.Item == Tin)?.Entity ?? 0;
            });
            // Another player may be faster.
            if (lying != 0 && (i % 2 == 1 || cell < 0))
                await player.AskRaw(SceneCmd.StartAbility, new StartAbilityReq { CommandId = Take, Target = new() { Entity = lying } });
            else if (cell >= 0)
                await player.AskRaw(SceneCmd.DropItem, new DropItemReq { SourceCellIndex = cell, Quantity = 1 });
        }
    }

    async Task Make(GameServer server, Player player)
    {
        for (var made = 1; made <= Boards / 2; made++)
        {
            var bench = 0ul;
            Meet(server, player, citizen => bench = citizen.Scene.Entities.Near<Thing>(citizen.Role.Place, 1)
                .First(static thing => thing.Kind.Name == "Workbench").Entity);
            await player.Ask(SceneCmd.ComposeInMachine,
                new ComposeInMachineReq { FormulaId = Birdhouse, ProduceNum = 1, MachineEntity = bench });
            player.Tell(SceneCmd.GetComposeProduct, new OperateComposeProductReq { TargetEntity = bench });
            // Four turns make 12 seconds, far below the ten minutes after which dropped tins
            // disappear and the totals would no longer match.
            clock.Turn(TimeSpan.FromSeconds(3));
            // Looks every 20 milliseconds until the bag holds as many birdhouses as rounds so far,
            // so the next order starts only after this product has arrived.
            for (var count = 0; count < made; await Task.Delay(20))
                Meet(server, player, citizen => count = citizen.Goods.Bag.CountOf(Birdhouse));
        }
    }

    static void Give(GameServer server, Citizen citizen, params (int Item, int Count)[] things)
    {
        foreach (var (item, count) in things)
            Assert.True(server.Features.Get<Ledger>().Give(citizen, [new MailItem { Id = (uint)item, Num = (uint)count }]));
    }

    /// <summary>
    /// The callback runs at once and under the lock, so it should be short and must not await: an
    /// async lambda would go on after the lock is released. The player has to be online and in the
    /// city.
    /// </summary>
    static void Meet(GameServer server, Player player, Action<Citizen> happen)
    {
        lock (server.Universe.Door)
            happen(server.Online[player.Account].Citizen!);
    }
}
