using Veyra.Protocol;
using Veyra.Server;
using static ServerTests.Cloakroom;

namespace ServerTests;

/// <summary>A server process that is killed during sales.</summary>
public sealed class KillTests : IDisposable
{
    const int Players = 8, Cash = 10000;

    readonly ServerOptions options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName).WithClothes();

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// Each player buys the blue hair colour for lemonades, then dyes her hair blue and red in turn, and gets the money back each time. A
    /// request without an answer must have been carried out either fully or not at all.
    /// </summary>
    [Fact]
    public async Task Confirmed_purchases_survive_a_killed_server_exactly_once()
    {
        var buyers = Enumerable.Range(0, Players).Select(static number => new Buyer($"Buyer {number}")).ToArray();
        for (var life = 0; life < 6; life++)
        {
            // Discard the log, which nobody reads: a full pipe would block the server.
            using var server = new ServerProcess(options.DataFolder,
                $"--port 0 --web-port 0 --console --packages '{options.PackageFolder}' 2>/dev/null");
            var (web, _) = await server.Addresses();
            var buying = (await Task.WhenAll(buyers.Select(buyer => buyer.Enter(web)))).Select(static buy => buy()).ToArray();
            // Wait until all buyers are busy, however slow the machine is.
            var all = Task.WhenAll(buying);
            while (!all.IsCompleted && Array.Exists(buyers, buyer => buyer.Confirmed < 4 * (life + 1)))
                await Task.Delay(10);
            await Task.Delay(Random.Shared.Next(100));
            server.Dispose();
            await all;
        }
        Assert.All(buyers, static buyer => Assert.True(buyer.Confirmed > 20));
    }

    sealed record Had(long Money, int Lemonades, bool HasBlue, int Hair);

    sealed class Buyer(string name)
    {
        Had sure = new(500_00, 0, false, 0), next = new(500_00, 0, false, 0);
        ulong role;

        internal int Confirmed { get; private set; }

        /// <summary>Checks what the player has after logging in, and returns a function that buys until the server is gone.</summary>
        internal async Task<Func<Task>> Enter(string web)
        {
            var player = await Player.Login(web, name);
            if (role == 0)
                role = await player.Create(name);
            var scene = await player.EnterCity(role);
            var now = new Had(scene.UserData!.WalletInfo!.MoneyList[0].Quantity,
                scene.UserData.BackpackInfo!.BackCellList.Sum(static cell => cell.ItemInfo?.Item?.Quantity ?? 0),
                scene.UserData.SalonStoreUnlockedInfo?.UnlockedItems.Contains(Blue) == true,
                scene.SelfInfo!.BaseInfo!.PartList.Find(static part => part.PartId == HairColor)?.ItemId ?? 0);
            Assert.Contains(now, new[] { sure, next });
            sure = now;
            return () => Buy(player);
        }

        async Task Buy(Player player)
        {
            while (true)
            {
                Task<(MessageKind Kind, byte[] Body)> asked;
                (next, asked) = sure switch
                {
                    { HasBlue: false, Lemonades: 0 } => (sure with { Lemonades = 2 }, Give(Lemonade, 2)),
                    { HasBlue: false } => (sure with { Lemonades = 0, HasBlue = true },
                        player.AskRaw(SceneCmd.UnlockSalonItme, new UnlockSalonItmeReq { ShopId = Salon, GoodIndex = 1 })),
                    { Money: < 500_00 } => (sure with { Money = sure.Money + 20_00 }, Give(Cash, 20)),
                    { Hair: Red } => (sure with { Money = sure.Money - 20_00, Hair = Blue }, Dye(1)),
                    _ => (sure with { Money = sure.Money - 20_00, Hair = Red }, Dye(0)),
                };
                if (await Task.WhenAny(asked, player.Closed) != asked)
                    return;
                Assert.Equal(MessageKind.Reply, (await asked).Kind);
                sure = next;
                Confirmed++;
            }

            Task<(MessageKind Kind, byte[] Body)> Give(int what, int count) =>
                player.AskRaw(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = $"/ke* gm give {what} {count}" });

            Task<(MessageKind Kind, byte[] Body)> Dye(int color) => player.AskRaw(SceneCmd.PurchaseGoodGlobal,
                new PurchaseGoodGlobalReq
                    { ShopId = Salon, PurchaseList = { new PurchaseGoodItem { GoodIndex = color, PurchaseNum = 1 } } });
        }
    }
}
